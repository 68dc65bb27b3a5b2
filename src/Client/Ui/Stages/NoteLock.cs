using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Net;

namespace Runemarch.Client.Ui.Stages;

/// <summary>Holds back mission notes while a reward is asked for. A page that goes away releases it, for its task then waits no more.</summary>
internal sealed class NoteLock
{
    private bool _isHeld;

    public IEnumerator coWhileWaiting(FlashAsyncRequest request)
    {
        Set(true);
        yield return request;
        Release();
    }

    public void Release()
    {
        if (_isHeld)
            Set(false);
    }

    private void Set(bool isHeld)
    {
        _isHeld = isHeld;
        SceneGlobal.Instance.SetMissionNoteLock(isHeld, eMissionNoteLock.REWARD);
    }
}
