using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Lets its object stay behind in the world. Both times count from its start.</summary>
public sealed class FxUnparent : Component
{
    public float unparentWait;

    /// <summary>0 or less for never.</summary>
    public float destroyWait;

    protected override void OnStart()
    {
        StartRoutine(coLetGo());
        if (destroyWait > 0)
            Object.Destroy(destroyWait);
    }

    private IEnumerator coLetGo()
    {
        if (unparentWait > 0)
            yield return new WaitSeconds(unparentWait);
        Object.SetParent(null);
    }
}
