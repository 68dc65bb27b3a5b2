/*
 * Runs the timed work and the surroundings that both ways of opening share. Tweens are listed in
 * moving, waits go to CoroutineWorker and copied effects are listed in made, so StopAnimations can
 * end them together and hide the parts for the next pack. ShowButton swaps the visible button by
 * fading, CountCraftingUp and Burst bring a pack's material into the counter, and coFBSharePhoto
 * takes a picture and hands it to Facebook or reports that it wasn't saved.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// What stands around both ways of opening: the buttons, the counter of crafting material, and the picture to share.
public sealed partial class PanelItemPack
{
    private const float LongestCapture = 5;
    private const int SharePause = 3;

    private static readonly WorldValue<int?> _timeBlock = new();

    // Two buttons, of which one at most is shown
    public Label _lbText = null!;
    public Label _lbDecomp = null!;
    public SceneObject _lbLimitWarn = null!;
    public SceneObject lbTurnCards = null!;

    public SceneObject craftingCounter = null!;
    public SceneObject _transCrafingIcon = null!;
    public Label _lbCrafingNum = null!;

    /// <summary>
    /// OfferToShare turns it on with |=, so a later common card doesn't hide it; StopAnimations
    /// does.
    /// </summary>
    public SceneObject groupFBshare = null!;
    public SceneObject btnFBshare = null!;

    /// <summary>What moves now, and the effects that were made for it: all of it ends with the pack, or when the player leaves.</summary>
    private readonly List<Tween> moving = [];
    private readonly List<SceneObject> made = [];

    private Label? shownButton;
    private int shownCrafting;

    private Tweens Tweens => Object.Host!.Tweens;

    /// <summary>
    /// Rarities from rare up take consecutive sounds, 33 for rare and 34 for the next; below rare
    /// it is silent.
    /// </summary>
    private static void PlayRarity(int rarity)
    {
        const int soundOfRare = 33;
        if (rarity >= GameDef.WEAPON_RARITY_RARE)
            PlayAudio(soundOfRare + rarity - GameDef.WEAPON_RARITY_RARE);
    }

    private Tween Run(Tween tween)
    {
        moving.Add(tween);
        return tween;
    }

    /// <summary>Calls with the fraction of the way, from 0 to 1.</summary>
    private Tween Over(float seconds, Action<float> step) => Run(Tweens.Value(this, static () => 0f, step, 1, seconds));

    /// <summary>
    /// Waits in CoroutineWorker, so an act that is still pending falls away when StopAnimations
    /// clears it.
    /// </summary>
    private void After(float seconds, Action act) => _ = CoroutineWorker + TweenForCoroutine.WaitAndDo(seconds, act);

    /// <summary>
    /// Gives null where there is no template, so callers can pass an empty entry. The copy is shown
    /// after its layer and place are set, and StopAnimations destroys it.
    /// </summary>
    private SceneObject? Make(SceneObject? template, SceneObject under, Vector3 position)
    {
        if (template?.Copy(under) is not { } effect)
            return null;
        effect.SetLayerBelow(Object.Layer);
        (effect.Position, effect.Active) = (position, true);
        made.Add(effect);
        return effect;
    }

    /// <summary>Leaves an empty table.</summary>
    private void StopAnimations()
    {
        // Waits and tweens go first, because their callbacks touch the effects that are destroyed
        // next.
        CoroutineWorker.Clear();
        moving.ForEach(static tween => tween.Stop());
        made.ForEach(static effect => effect.Destroy());
        moving.Clear();
        made.Clear();
        flights.Clear();
        slotEffects.Clear();
        openAllCards.ResetHandler();
        // The labels are switched off below without a fade. Were this kept, ShowButton would take
        // the same button as shown already and leave it hidden.
        shownButton = null;
        foreach (var part in (ReadOnlySpan<SceneObject>)
            [ipbox_weapon.Object, ipbox_rune.Object, _btnPackBox.Object, _lbPackNum.Object, _cardGroupObj, lbTurnCards, _uniqueCardObj.Object, _lbResult.Object,
             wpcrdOpAllFx, runeOpAllFx, _lbText.Object, _lbDecomp.Object, _lbLimitWarn, groupFBshare])
            part.Active = false;
    }

    /// <summary>Fades from the button that is shown to this one, or to none.</summary>
    private void ShowButton(Label? button)
    {
        _lbLimitWarn.Active = button == _lbDecomp && _curPackGetCraftNum > 0;
        if (button == shownButton)
            return;
        if (shownButton is not null)
            SetButtonActive(shownButton, false);
        if ((shownButton = button) is not null)
            SetButtonActive(shownButton, true);
    }

    /// <summary>It takes no touch while it fades.</summary>
    private void SetButtonActive(Label button, bool isActive)
    {
        var touch = button.Get<Collider>()!;
        Tweens.Stop(button);
        (button.Object.Active, button.Alpha, touch.Enabled) = (true, isActive ? 0 : 1, false);
        Run(button.FadeTo(isActive ? 1 : 0, 0.3f)).OnComplete(() => (touch.Enabled, button.Object.Active) = (true, isActive));
    }

    private void SetCraftingIconActive(bool isActive)
    {
        // This tween isn't handed to Run, so StopAnimations leaves it alone and the next call
        // stops it here.
        Tweens.Stop(craftingCounter);
        craftingCounter.ScaleTo(isActive ? 1 : 0, 0.25f).SetEase(isActive ? Ease.OutCubic : Ease.InCubic);
    }

    private void ShowCrafting(float amount) => _lbCrafingNum.Text = (shownCrafting = (int)MathF.Floor(amount)).ToText();

    private void CountCraftingUp(float seconds)
    {
        // Adds the pack's material to the total, so it may run once per pack. From 450 with 30 to
        // come, the counter climbs to 480.
        _oldCraftingNum += _curPackGetCraftNum;
        var (from, to) = (shownCrafting, _oldCraftingNum);
        Over(seconds, t => ShowCrafting(float.Lerp(from, to, t)));
    }

    /// <summary>Dust bursts at a place, shrinks and flies into the counter.</summary>
    private void Burst(SceneObject template, Vector3 position, float pulse)
    {
        // Half a second to burst and half to fly: the dust lands 1 s after the call, which
        // PlayCardDestoryAnim counts on.
        const float half = 0.5f;
        var dust = Make(template, Object, position)!;
        // Cards that all stay leave nothing behind.
        dust.Active = _curPackGetCraftNum > 0;
        var counter = _lbCrafingNum.Position;
        Run(dust.ScaleTo(0.05f, half)).SetDelay(half);
        Run(dust.MoveTo(0, counter.X, half)).SetDelay(half).SetEase(Ease.InCubic);
        Run(dust.MoveTo(1, counter.Y, half)).SetDelay(half).SetEase(Ease.InSine).OnComplete(() =>
        {
            Over(pulse, t => _transCrafingIcon.LocalScale = new Vector3(1 + 0.1f * t));
            dust.Destroy(1);
        });
    }

    /// <summary>Only the rarest finds are worth it.</summary>
    private void OfferToShare(int rarity) =>
        groupFBshare.Active |= rarity == GameDef.WEAPON_RARITY_UNIQUE && PYXPlugin.Instance.LAN is not { Show_FBShare: false };

    private IEnumerator coFBSharePhoto()
    {
        var second = (int)Time.RealNow;
        // No picture yet means null, and this comparison with null is false, so the first touch
        // passes. After one at second 100, touches are ignored up to 103.
        if (second - _timeBlock.Value <= SharePause)
            yield break;
        _timeBlock.Value = second;
        var picture = ScreenPicture.coTake(ScreenPicture.SharedName, LongestCapture);
        yield return picture;
        if (PyxCoroutine.GetResult<string>(picture) is { } path && ScreenPicture.Read(path) is { } bytes)
            FacebookPlatform.Instance.SharePhoto(bytes);
        else
            yield return SceneGlobal.RequestMsgbox_Confirm(SdkText.PictureNotSaved.Read());
    }
}
