/*
 * Turns a reward card over as one sequence of tweens, and switches what the card shows. The public
 * flip and fold methods pass Flip a callback that changes the face, and Flip runs it halfway, when
 * the card is edge-on. SetInfo must have stored the reward before, since ShowContent and the
 * rarity check read it. While a card shows off it is listed in performingCards, shared between
 * cards, so that callers can ask IsPeformingCard before they go on.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Cards that are turned over. An epic or unique item may show itself to all before it lies down again.</summary>
public sealed partial class RewardItemHandler
{
    private const int FlipSound = 40;
    /// <summary>
    /// Added to the depth of the card's widgets for the length of a turn, so that it moves above
    /// its neighbours, and taken off again at the end.
    /// </summary>
    private const int Lift = 2000;
    private const float TurnTime = 0.3f;
    private const float SettleTime = 0.05f;
    private const float ShowTime = 1;
    /// <summary>
    /// Slightly longer than the show it lies behind: 0.3 s to the middle, 1 s of rest and 0.3 s
    /// back make 1.6 s.
    /// </summary>
    private const float BackgroundTime = 1.7f;

    private static readonly WorldValue<List<RewardItemHandler>> performingCards = new(static () => []);

    private Sequence? flip;

    /// <summary>Some card still shows off: the next touch must wait.</summary>
    public static bool IsPeformingCard
    {
        get
        {
            // A card destroyed in the middle of its show may not reach the callback that takes it
            // off the list, and would block the next touch for good.
            performingCards.Value.RemoveAll(static card => card.IsDestroyed);
            return performingCards.Value.Count > 0;
        }
    }

    /// <summary>It is being turned.</summary>
    public bool opening { get; private set; }

    public void ShowCardBack(CardBackSprite spriteType)
    {
        Hide();
        Show(m_cardBig, true);
        if (m_cardBigBackSprite is null)
            return;
        m_cardBigBackSprite.SpriteName = spriteType == CardBackSprite.Rune ? "RuneCard0" : "Card back";
        Show(m_cardBigBackSprite, true);
    }

    /// <summary>Shows the face of the reward that was set.</summary>
    public void ShowContent(bool showContentEffect)
    {
        var isSmall = Size == LayoutSize.Small;
        // Adds parts without hiding those of another reward, so FlipCard calls Hide first.
        ShowFrame(true);
        switch (RewardType)
        {
            case GameDef.REWARD_TYPE_HERO or GameDef.REWARD_TYPE_SKIN:
                Show(m_heroBig, IsBig);
                Show(m_heroSmall, isSmall);
                break;
            case GameDef.REWARD_TYPE_WEAPON:
                // Weapon cards have a frame of their own, so the common card is switched off after
                // ShowFrame.
                Show(m_cardBig, false);
                Show(m_cardSmall, false);
                Show(m_weaponCardBig, IsBig);
                Show(m_weaponCardSmall, isSmall);
                break;
            case GameDef.REWARD_TYPE_RUNE:
                Show(m_runeXForm, true);
                break;
            default:
                Show(m_itemXForm, true);
                Show(m_itemSkillFrame, RewardType == GameDef.REWARD_TYPE_SKILL);
                break;
        }
        Show(m_onShowContentFxBig, IsBig && showContentEffect);
        Show(m_onShowContentFxSmall, isSmall && showContentEffect);
    }

    public void SetSelection(bool selected)
    {
        // Both sizes are set, so the effect of the size not in use goes out.
        Show(m_onSelectFxBig, IsBig && selected);
        Show(m_onSelectFxSmall, Size == LayoutSize.Small && selected);
    }

    /// <summary>Lays the card face down with a new reward and turns it up.</summary>
    public void FlipCardSetInfo(int type, int id, int count, bool selected, float delay, bool bounce, bool showContentEffect, CardBackSprite spriteType)
    {
        // The reward is stored now, but its face waits for the callback in the middle of the turn.
        SetInfo(type, id, count, LayoutSize.Big, false);
        ShowCardBack(spriteType);
        FlipCard(selected, delay, bounce, showContentEffect, false);
    }

    /// <summary>Turns the card from the face it shows to that of another reward.</summary>
    public void FlipCardChangeInfo(int type, int id, int count, bool selected, float delay, bool bounce, bool showContentEffect, CardBackSprite spriteType)
    {
        SetInfo(type, id, count, LayoutSize.Big, false);
        FlipCard(selected, delay, bounce, showContentEffect, false);
    }

    public void FoldCard(float delay, CardBackSprite spriteType) => Flip(delay, false, false, () => ShowCardBack(spriteType));

    /// <summary>Turns up a card that lies face down.</summary>
    /// <param name="rarityScaleUp">An epic or unique item shows itself to all.</param>
    public void FlipCard(bool selected, float delay, bool bounce, bool showContentEffect, bool rarityScaleUp) =>
        Flip(delay, bounce, rarityScaleUp && Rarity > GameDef.WEAPON_RARITY_RARE, () =>
        {
            Hide();
            ShowContent(showContentEffect);
            SetSelection(selected);
        });

    private void Flip(float delay, bool bounce, bool showsOff, Action changeFace)
    {
        // A turn that still goes on would leave its half-way size behind.
        flip?.Complete();
        if (showsOff)
            performingCards.Value.Add(this);
        opening = true;
        Raise(Lift);
        // Read after the last turn was completed, since the card returns to exactly these values.
        var (scale, place) = (Object.LocalScale, Object.LocalPosition);
        // Steps that are appended follow each other; a joined one runs beside the step before it.
        // After the delay a plain turn takes 0.4 s, a bounce adds 0.1 s and a show 1.6 s.
        flip = Object.Host!.Tweens.Sequence();
        flip.AppendInterval(delay);
        flip.AppendCallback(static () => PanelBase.PlayAudio(FlipSound));
        flip.Append(Object.TurnLocalTo(new Vector3(0, -90, 0), TurnTime).SetEase(Ease.InCubic));
        flip.Join(Object.ScaleTo(Wide(scale, 1.2f), TurnTime).SetEase(Ease.InCubic));
        flip.AppendCallback(() =>
        {
            // At -90 degrees the card is edge-on and can't be seen. The rotation is reset and the
            // width set to 0, so the new face opens by growing wider and is not seen mirrored.
            Object.LocalRotation = Quaternion.Identity;
            Object.LocalScale = new Vector3(0, 1.2f * scale.Y, 1);
            changeFace();
        });
        flip.Append(Object.ScaleTo(Wide(scale, 1.1f), SettleTime).SetEase(Ease.Linear));
        flip.Append(Object.ScaleTo(scale, SettleTime).SetEase(Ease.Linear));
        if (bounce)
        {
            flip.Append(Object.ScaleTo(scale * 1.1f, SettleTime).SetEase(Ease.InOutCubic));
            flip.Append(Object.ScaleTo(scale, SettleTime).SetEase(Ease.InCubic));
        }
        if (showsOff)
            AppendShow(flip, scale, place);
        flip.AppendCallback(() =>
        {
            // Sets the exact size again and undoes the lift. opening was true during the delay
            // too, not just while the card moved.
            Object.LocalScale = scale;
            Raise(-Lift);
            performingCards.Value.Remove(this);
            opening = false;
        });
    }

    /// <summary>The card comes to the middle, grows, stays for a moment and goes back.</summary>
    private void AppendShow(Sequence sequence, Vector3 scale, Vector3 place)
    {
        sequence.AppendCallback(ShowBackground);
        // Zero is the middle of the card's parent, so where the show takes place depends on where
        // the parent lies.
        sequence.Append(Object.MoveLocalTo(Vector3.Zero, TurnTime).SetEase(Ease.OutCubic));
        sequence.Join(Object.ScaleTo(scale * (Rarity == GameDef.WEAPON_RARITY_EPIC ? 1.8f : 2), TurnTime).SetEase(Ease.OutCubic));
        sequence.AppendInterval(ShowTime);
        sequence.Append(Object.MoveLocalTo(place, TurnTime).SetEase(Ease.OutCubic));
        sequence.Join(Object.ScaleTo(scale, TurnTime).SetEase(Ease.OutCubic));
    }

    private void ShowBackground()
    {
        var name = Rarity == GameDef.WEAPON_RARITY_EPIC ? "fx_itempack_raritybg_03" : "fx_itempack_raritybg_04";
        // Without the effect or a parent the card still performs, just with no background.
        if (Host.Current.Assets.Load<SceneObject>("gui/uifx/" + name) is not { } template || Object.Parent is not { } parent)
            return;
        var shown = template.Copy(parent);
        shown.SetLayerBelow(Object.Layer);
        shown.Destroy(BackgroundTime);
    }

    /// <summary>
    /// Shifts each depth instead of setting it, so the widgets keep their order among themselves
    /// and the opposite call restores them.
    /// </summary>
    private void Raise(int by)
    {
        foreach (var widget in Object.GetAllBelow<Widget>(true))
            widget.Depth += by;
    }

    private static Vector3 Wide(Vector3 scale, float by) => new(scale.X * by, scale.Y * by, scale.Z);
}
