/*
 * Shows the hero's figure in front of the loadout screen and takes it away again. OpenModelPage
 * puts model, border and backdrop in place and starts the entrance animation, whose start event
 * adds effect and sound. CloseModelPage has one way out for the story and a shorter one elsewhere,
 * and both end in CloseModelOnComplete. The fades belong to btnModelBackGround and the flight to
 * modelRoot, so stopping the tweens of these two halts everything.
 */
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// The hero as it stands on the board, large and over everything. A tap sends it back into its picture.
public sealed partial class PanelHeroEquip
{
    /// <summary>
    /// The player's rank grade is added to it: grade 3 takes border 10003.
    /// </summary>
    private const int FirstHeroBorder = 10000;
    private const int EntranceSound = 4;
    private const float Unseen = 0.001f;

    /// <summary>
    /// CloseModelOnComplete puts the root back here, since the story's way out moves and enlarges
    /// it.
    /// </summary>
    private static readonly Vector3 modelPlace = new(0, -1, 10);
    private static readonly Vector3 borderPlace = new(0, -1, 0.33f);
    private static readonly Vector3 borderShape = new(1.25f, 1, 0.33f);

    /// <summary>Its units are cells of the board.</summary>
    public SceneObject modelRoot = null!;
    public Widget btnModelBackGround = null!;
    public SceneObject fxModelClose = null!;

    /// <summary>
    /// Made at the first showing and then reused. The fades and CloseModelPage count on it, so they
    /// must not run before OpenModelPage has got past its unit check.
    /// </summary>
    private ModelObject? skinModel;
    private EffectObject? _intoFx;

    /// <summary>False asks the next redraw to show the figure.</summary>
    private bool _skinShowed = true;

    private void OnClickShowModel()
    {
        _skinShowed = false;
        MarkUIDirty();
    }

    private void OpenModelPage()
    {
        // Set before the unit is looked up, so that a skin without one isn't tried again at each
        // redraw.
        _skinShowed = true;
        if (HeroFacts.UnitOf(Skin) is not { } unit)
            return;
        // Finishes a closing that may still be running. It also hides the backdrop, so it has to
        // come before the backdrop is switched on.
        CloseModelOnComplete();
        SetStoryHero(storyHeroDarkColor);
        (btnModelBackGround.Object.Active, fxModelClose.Active) = (true, false);
        skinModel ??= MakeModel();
        skinModel.SetMonModel(unit.id, false);
        skinModel.SetBorderModel(FirstHeroBorder + PlayerGlobal.Instance.Rank_Grade);
        // The board is seen from above, the pedestal from the side.
        if (skinModel._border is { } border)
            (border.LocalPosition, border.LocalEuler, border.LocalScale) = (borderPlace, Vector3.Zero, borderShape);
        // Comes after the model and its border are made, so that both are included.
        Adopt();
        skinModel.SetNextAnim(ANIM_DEF.INTO, false);
        // Applied at once, so that the figure isn't seen in full before the fade takes its first
        // step.
        ShowModelSetter(Unseen);
        Fade(ShowModelSetter, Unseen, 1, 0.25f);
    }

    private ModelObject MakeModel()
    {
        var model = new ModelObject();
        model.SetParent(modelRoot);
        // Attached here, once for each model; attached at every opening, it would play the
        // entrance several times over.
        model.onAnimStart += MonAnimStartEvent;
        return model;
    }

    /// <summary>What was made for the board is drawn with the screen.</summary>
    private void Adopt()
    {
        modelRoot.SetLayerBelow(modelRoot.Layer);
        modelRoot.Get<DrawWithWidget>()!.Refresh();
    }

    private void MonAnimStartEvent(int anim)
    {
        if (anim != ModelObject.GetAnimHash(ANIM_DEF.INTO) || HeroFacts.UnitOf(Skin) is not { } unit)
            return;
        DropEntrance();
        // The effect hangs on the model's own effect point, or on its root when there is none.
        // With neither, only the sound is played.
        if (unit.intofx > 0 && (skinModel!.GetEffectHP(EffectPositionType.Default_3D) ?? skinModel.root) is { } point)
        {
            _intoFx = EffectObject.PlayEffect(unit.intofx, Vector3.Zero, point);
            Adopt();
        }
        PlayAudio(unit.charsound.ElementAtOrDefault(EntranceSound));
    }

    private void CloseModelPage()
    {
        Tweens.Stop(btnModelBackGround);
        DropEntrance();
        fxModelClose.Position = (IsStory ? storyHero : BigHero).Object.Position;
        if (!IsStory)
        {
            fxModelClose.Active = true;
            // Figure and backdrop fade together, from 0.1 to 0.2 seconds after the tap.
            Fade(ShowModelSetter, 1, Unseen, 0.1f).SetDelay(0.1f).OnComplete(CloseModelOnComplete);
            return;
        }
        skinModel!.SetAnim(ANIM_DEF.IDLE, false);
        // In the story the figure flies to its picture for half a second, keeping its depth, while
        // the backdrop fades. Only then does the figure itself fade, so the whole takes 0.6
        // seconds.
        modelRoot.MoveTo(storyHero.Object.Position with { Z = modelRoot.Position.Z }, 0.5f).SetEase(Ease.OutQuad);
        modelRoot.ScaleTo(1.5f, 0.5f).SetEase(Ease.OutQuad);
        Fade(v => btnModelBackGround.Alpha = v, 1, Unseen, 0.5f).OnComplete(() => fxModelClose.Active = true);
        Fade(HideModelOnlySetter, 1, Unseen, 0.1f).SetDelay(0.5f).OnComplete(CloseModelOnComplete);
    }

    /// <summary>
    /// The getter returns the given start, so a fade begins there and not at the value on screen.
    /// </summary>
    private Tween Fade(Action<float> set, float from, float to, float seconds) => Tweens.Value(btnModelBackGround, () => from, set, to, seconds);

    private void ShowModelSetter(float val)
    {
        skinModel!.SetAlpha(val);
        btnModelBackGround.Alpha = val;
    }

    /// <summary>The picture brightens as the figure fades.</summary>
    private void HideModelOnlySetter(float val)
    {
        skinModel!.SetAlpha(val);
        // At 1 the picture has the dark colour, at 0.5 it is halfway, and near 0 it is almost
        // white.
        var color = Color.Lerp(Color.White, storyHeroDarkColor, val);
        storyHero.SetColor(color, color);
    }

    private void CloseModelOnComplete()
    {
        Tweens.Stop(btnModelBackGround);
        // The flight has to be stopped before the root is put back, or it would go on moving it.
        Tweens.Stop(modelRoot);
        (modelRoot.LocalPosition, modelRoot.LocalScale) = (modelPlace, Vector3.One);
        btnModelBackGround.Object.Active = false;
        storyHero.isSelect = true;
    }

    /// <summary>
    /// Does nothing when no effect was played. The field is cleared so that an effect isn't
    /// destroyed twice.
    /// </summary>
    private void DropEntrance()
    {
        _intoFx.OrNull()?.Destroy();
        _intoFx = null;
    }
}
