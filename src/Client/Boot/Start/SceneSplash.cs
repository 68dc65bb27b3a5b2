using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>The first picture, while the next scene loads behind it.</summary>
public sealed class SceneSplash : Component
{
    public const int UsualFrameRate = 30;

    private const float FadeSeconds = 0.3f;
    private const float StaySeconds = 1.2f;

    /// <summary>Lies over the pictures.</summary>
    public Widget mask = null!;
    public SceneObject[] splashes = [];

    protected override void OnCreated()
    {
        Object.Host!.Input.TooltipsOn = false;
        Object.Host.TargetFrameRate = UsualFrameRate;
        mask.Alpha = 1;
        foreach (var splash in splashes)
            splash.Active = false;
    }

    protected override void OnStart() => StartRoutine(coShowSplash());

    private IEnumerator coShowSplash()
    {
        var load = Object.Host!.Scenes.Load(GameStart.InitScene)!;
        load.AllowActivation = false;
        yield return null;
        yield return coShowSingle(splashes[0]);
        load.AllowActivation = true;
    }

    private IEnumerator coShowSingle(SceneObject splash)
    {
        splash.Active = true;
        Object.Host!.Tweens.Value(mask, () => mask.Alpha, alpha => mask.Alpha = alpha, 0, FadeSeconds, TweenKind.Alpha).SetEase(Ease.Linear);
        yield return new WaitSeconds(FadeSeconds + StaySeconds);
    }
}
