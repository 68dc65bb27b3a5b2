using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

// While something is made the buttons are out of the way. The result is drawn in the middle of its effect.
public sealed partial class PanelShowWeapon
{
    private const float inSec = 0.25f;
    private const float halfShakeSec = 0.1f;

    public SceneObject effectBlocker = null!;

    /// <summary>The anvil at rest, and at work.</summary>
    public SceneObject itemMakeDefault = null!;
    public SceneObject fxJoinWp_itemMaker = null!;
    public SceneObject fxJoinRn_itemMaker = null!;

    public SceneObject fxJoinWp = null!;
    public SceneObject fxJoinRn = null!;
    public SceneObject fxBreakWp = null!;
    public SceneObject fxBreakRn = null!;
    public SceneObject fxRefine0 = null!;
    public SceneObject fxRefine1 = null!;
    public SceneObject fxRevertJoinWp = null!;
    public SceneObject fxRevertJoinRn = null!;
    public SceneObject fxRevertBreakWp = null!;
    public SceneObject fxRevertBreakRn = null!;
    public PYXUIPlaysound seCrafting = null!;

    private SceneObject[] playing = [];
    private Sequence? timeline;

    // Of the two cells
    private (SceneObject Ribbon, Vector3 Place)[] wpCountRibbons = [];
    private Label[] wpCountLbs = [];
    private Label[] wpAttrLbs = [];
    private Label rnCountLb = null!;

    private static void LockSides(bool isLocked) => SceneLobby.Current?.SetSideEventLock(isLocked, eSideLock.SHOW_WEAPON);

    private void InitEffect()
    {
        foreach (var button in buttons)
            button.originPos = button.buttonObject.LocalPosition;
        wpCountRibbons = Array.ConvertAll(WeaponPage.Group_count, static badge => (badge, badge.LocalPosition));
        wpCountLbs = Array.ConvertAll(WeaponPage.Group_count, static badge => badge.GetBelow<Label>(true)!);
        wpAttrLbs = [WeaponPage.Label_attr00, WeaponPage.Label_attr01, WeaponPage.Label_attr02];
        rnCountLb = RunePage.runeLabelCount.Get<Label>()!;
    }

    private void PlayEffectJoin()
    {
        var maker = IsRune ? fxJoinRn_itemMaker : fxJoinWp_itemMaker;
        Begin(IsRune ? fxJoinRn : fxJoinWp, maker);
        itemMakeDefault.Active = false;
        seCrafting.Play();
        At(3.5f, () =>
        {
            (maker.Active, itemMakeDefault.Active) = (false, true);
            MarkUIDirty();
        });
        FlyButtons(returnAt: 3.5f);
        At(5.45f, ResetEffect);
    }

    private void PlayEffectBreak()
    {
        Begin(IsRune ? fxBreakRn : fxBreakWp);
        At(0.6f, FadeCountOut);
        At(0.7333f, () =>
        {
            rnCountLb.Enabled = false;
            MarkUIDirty();
        });
        At(1.5833f, () => FadeCountIn(punchDelay: 0));
        FlyButtons(returnAt: 2.2333f);
        At(2.6833f, ResetEffect);
    }

    private void PlayEffectRefine(SceneObject effect)
    {
        Begin(effect);
        At(1.5f, SpinAbilities);
        At(1.9f, () =>
        {
            MarkUIDirty();
            foreach (var label in wpAttrLbs)
            {
                // Only its fading: the whirl goes on until the line stands upright.
                Tweens.Stop(label, TweenKind.Value);
                label.Alpha = 1;
            }
        });
        FlyButtons(returnAt: 2.9f);
        At(3.85f, ResetEffect);
    }

    private void PlayEffectRevert(SceneObject effect)
    {
        Begin(effect);
        FadeCountOut();
        At(0.5f, () =>
        {
            MarkUIDirty();
            FadeCountIn(punchDelay: inSec);
        });
        At(1.8f, ResetEffect);
    }

    private void Begin(params SceneObject[] effects)
    {
        StopEffect();
        (isPlayingFx, effectBlocker.Active, playing) = (true, true, effects);
        LockSides(true);
        foreach (var effect in effects)
        {
            effect.Active = true;
            TweenComponent.RestartAll(effect);
        }
        timeline = Tweens.Sequence();
    }

    private void At(float seconds, Action step) => timeline!.InsertCallback(seconds, step);

    private void ResetEffect()
    {
        (isPlayingFx, effectBlocker.Active, itemMakeDefault.Active) = (false, false, true);
        LockSides(false);
        Array.ForEach(playing, static effect => effect.Active = false);
        Array.ForEach(buttons, static button => button.fxDust.Active = false);
    }

    /// <summary>Ends an effect where it is, with everything back in its place.</summary>
    private void StopEffect()
    {
        timeline?.Stop();
        ResetEffect();
        foreach (var button in buttons)
        {
            Tweens.Stop(button.buttonObject);
            (button.buttonObject.LocalPosition, button.buttonObject.LocalScale) = (button.originPos, Vector3.One);
            button.SetEffectState(true);
        }
        foreach (var (ribbon, place) in wpCountRibbons)
        {
            Tweens.Stop(ribbon);
            (ribbon.LocalPosition, ribbon.LocalEuler) = (place, Vector3.Zero);
        }
        foreach (var label in wpCountLbs.Concat(wpAttrLbs).Append(rnCountLb))
        {
            Tweens.Stop(label);
            (label.Enabled, label.Alpha, label.Object.LocalRotation, label.Object.LocalScale) = (true, 1, Quaternion.Identity, Vector3.One);
        }
    }

    private void FlyButtons(float returnAt)
    {
        foreach (var button in buttons)
        {
            var body = button.buttonObject;
            button.SetEffectState(false);
            body.MoveLocalTo(button.away, inSec);
            body.ScaleTo(3, inSec);
            At(returnAt, () =>
            {
                body.MoveLocalTo(button.originPos, inSec).SetEase(Ease.InSine);
                body.ScaleTo(1, inSec).SetEase(Ease.InSine);
            });
            At(returnAt + inSec, () =>
            {
                button.fxDust.Active = body.Active;
                body.ScaleTo(1.1f, halfShakeSec).SetEase(Ease.OutSine);
            });
            At(returnAt + inSec + halfShakeSec, () => body.ScaleTo(1, halfShakeSec).SetEase(Ease.OutSine));
            At(returnAt + inSec + 2 * halfShakeSec, () => button.SetEffectState(true));
        }
    }

    private void FadeCountOut()
    {
        foreach (var label in wpCountLbs.Append(rnCountLb))
            label.FadeTo(0, 0.13f);
        foreach (var (ribbon, place) in wpCountRibbons)
        {
            ribbon.MoveLocalTo(0, place.X - 30, inSec);
            ribbon.TurnLocalTo(new Vector3(-45, -90, 0), inSec);
        }
    }

    private void FadeCountIn(float punchDelay)
    {
        foreach (var (ribbon, place) in wpCountRibbons)
        {
            ribbon.MoveLocalTo(0, place.X, inSec);
            ribbon.TurnLocalTo(Vector3.Zero, inSec);
        }
        foreach (var label in wpCountLbs)
        {
            label.Alpha = 0;
            label.FadeTo(1, inSec);
            label.Object.PunchScale(new Vector3(2), 0.6f, vibrato: 0, elasticity: 0).SetDelay(punchDelay);
        }
        (rnCountLb.Enabled, rnCountLb.Alpha, rnCountLb.Object.LocalScale) = (true, 1, new Vector3(0, 0, 1));
        rnCountLb.Object.ScaleTo(2, 0.3f).SetEase(Ease.OutSine).OnComplete(() => rnCountLb.Object.ScaleTo(1, 0.3f).SetEase(Ease.InSine));
    }

    /// <summary>The lines whirl like the drums of a gaming machine.</summary>
    private void SpinAbilities()
    {
        for (var i = 0; i < wpAttrLbs.Length; i++)
        {
            var (label, seconds) = (wpAttrLbs[i], 0.5f + 0.1f * i);
            label.Object.TurnLocalBy(new Vector3(2160, 0, 0), seconds);
            Tweens.Value(label, static () => 0f, v => label.Alpha = (MathF.Sin(v) + 1) / 2, 6 * MathF.PI, seconds);
        }
    }
}
