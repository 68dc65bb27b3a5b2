using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>An item that floats up over a unit and fades. Where the unit goes meanwhile doesn't matter.</summary>
public abstract class UIHUDBase : Component
{
    /// <summary>Seconds until the next item of the same place may start.</summary>
    [NotSaved] public float delayTime;

    /// <summary>Seconds that it is shown.</summary>
    [NotSaved] public float animTime;

    [NotSaved] public int hashPos;
    [NotSaved] public Action<int>? onDelayTimeUp;
    [NotSaved] public Action<UIHUDBase>? onAnimTimeUp;
    [NotSaved] public UIHUDType type;

    protected float _alpha = 1;

    public float alpha
    {
        get => _alpha;
        set => SetAlpha(value);
    }

    protected Tweens Tweens => Object.Host!.Tweens;

    public void SetAlpha(float value)
    {
        _alpha = value;
        V_SetAlpha();
    }

    public virtual void SetInfo(UIHUDParam param)
    {
        type = param.type;
        hashPos = param.GetPosHash();
        Object.Position = SceneBattle.Instance.WorldToGridPoint(param.pos);
        Object.LocalScale = Vector3.Zero;
    }

    public void AnimStart()
    {
        Tweens.Stop(this);
        Object.Active = true;
        V_Anim();
        Tweens.Call(animTime, OnAnimTimeUp, this);
        Tweens.Call(delayTime, OnDelayTimeUp, this);
    }

    protected virtual void V_SetAlpha()
    {
    }

    protected virtual void V_Anim()
    {
    }

    protected virtual void OnDelayTimeUp() => onDelayTimeUp?.Invoke(hashPos);

    protected virtual void OnAnimTimeUp()
    {
        Object.Active = false;
        onAnimTimeUp?.Invoke(this);
    }

    protected Tween Rise(float way, float seconds) => Straight(Object.MoveLocalTo(1, Object.LocalPosition.Y + way, seconds));

    protected void Fall(float way, float seconds, float delay = 0) => Rise(-way, seconds).SetDelay(delay);

    protected Tween Grow(float to, float seconds, float delay = 0) => Straight(Object.ScaleTo(to, seconds)).SetDelay(delay);

    protected Tween Fade(float seconds, float delay = 0) =>
        Straight(Tweens.Value(this, () => alpha, SetAlpha, 0f, seconds, TweenKind.Alpha)).SetDelay(delay);

    private static Tween Straight(Tween tween) => tween.SetEase(Ease.Linear);
}
