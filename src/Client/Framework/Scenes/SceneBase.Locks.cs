using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public abstract partial class SceneBase
{
    private readonly Dictionary<string, int> _eventLocker = [];

    /// <summary>
    /// Silences the interface as long as anybody holds a lock. Locks are counted by name; the last one that is given
    /// back frees the name.
    /// </summary>
    public void LockPanelEvent(string strName, bool bLock)
    {
        var count = _eventLocker.GetValueOrDefault(strName);
        if (bLock)
        {
            _eventLocker[strName] = count + 1;
            if (count == 0)
                SetPanelEventLock(true);
        }
        else if (count > 1)
        {
            _eventLocker[strName] = count - 1;
        }
        else
        {
            UnlockPanelEvent(strName);
        }
    }

    /// <summary>Frees a name, however often it was locked.</summary>
    public void UnlockPanelEvent(string strName)
    {
        if (_eventLocker.Remove(strName))
            SetPanelEventLock(_eventLocker.Count > 0);
    }

    public virtual void SetPanelEventLock(bool Lock)
    {
        if (UICamera is { } camera)
            camera.InputMask = Lock ? 0 : Layers.Mask(camera.Object.Layer);
    }
}
