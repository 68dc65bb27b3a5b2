/*
 * Puts one reward on a card by switching between ready-made parts: hero, weapon, rune, or a
 * picture with a name. SetInfo hides the parts, fills and shows the one that fits the type, and
 * then turns up the front. ShowCardBack hides the parts too, so SetInfo must be called again to
 * bring a reward back; ShowCardFront alone switches just the frame.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A plain reward card of one size, whose sides are switched without a flip.</summary>
public sealed class RewardHandler : Component
{
    public Sprite Sprite_RewardPic = null!;
    public Label Label_name = null!;
    public Label? Label_count;

    /// <summary>Holds the picture and the name.</summary>
    public SceneObject OtherReward = null!;

    public HeroBigHandler HeroBig = null!;
    public WeaponCardHandler? WeaponCard;

    /// <summary>For a card that has no weapon card.</summary>
    public WeaponSmallHandler? WeaponCardSmall;

    public RuneListHandler RuneList = null!;
    public SceneObject cardBack = null!;
    public SceneObject cardFront = null!;
    public SceneObject cardFx = null!;
    public TweenComponent? cardFxTween;

    public void SetInfo(int type, int id, int count)
    {
        // Cards are used again for other rewards, so without this the part for the last type would
        // stay visible beside the new one.
        HideContent();
        switch (type)
        {
            case GameDef.REWARD_TYPE_HERO or GameDef.REWARD_TYPE_SKIN:
                ShowHero(type, id);
                break;
            case GameDef.REWARD_TYPE_WEAPON:
                ShowWeapon(id, count);
                break;
            case GameDef.REWARD_TYPE_RUNE:
                RuneList.SetActive(true);
                RuneList.SetRuneID(id, count, EnumRuneDisplayMode.Normal, eShowType.EQUIP);
                break;
            default:
                ShowOther(type, id, count);
                break;
        }
        ShowCardFront(type);
    }

    public void ShowCardBack()
    {
        (cardBack.Active, cardFront.Active, cardFx.Active) = (true, false, false);
        HideContent();
    }

    public void ShowCardFx()
    {
        cardFx.Active = true;
        cardFxTween?.PlayForward();
        cardFxTween?.ResetToBeginning();
    }

    /// <summary>A weapon brings its own frame.</summary>
    public void ShowCardFront(int rewardType) => (cardBack.Active, cardFront.Active) = (false, rewardType != GameDef.REWARD_TYPE_WEAPON);

    private void HideContent()
    {
        OtherReward.Active = HeroBig.Object.Active = false;
        WeaponCard?.SetActive(false);
        WeaponCardSmall?.SetActive(false);
        RuneList.SetActive(false);
    }

    private void ShowHero(int type, int id)
    {
        HeroBig.Object.Active = true;
        HeroBig.isLock = false;
        // A look is found by its own id, while a hero is shown by hero number with look 0.
        if (type == GameDef.REWARD_TYPE_SKIN)
            HeroBig.SetSkin(id);
        else
            HeroBig.SetHero(id, 0);
    }

    private void ShowWeapon(int id, int count)
    {
        // The full weapon card wins when both are set. The small one has no place for the count,
        // so it gets the id alone.
        if (WeaponCard is not null)
        {
            WeaponCard.SetActive(true);
            WeaponCard.SetInfo(id, count, EnumWeaponDisplayMode.Normal, eShowType.EQUIP);
            return;
        }
        WeaponCardSmall?.SetActive(true);
        WeaponCardSmall?.SetInfo(id, true);
    }

    private void ShowOther(int type, int id, int count)
    {
        // A skill without an entry gets an empty name but keeps its icon. A drop with icon type 0
        // falls back to the common reward icon for its type. Other types show name and amount,
        // such as "x 50" for a count of 50. Null comes from an unknown drop alone, and then
        // picture and name are left untouched.
        OtherReward.Active = true;
        (string Name, int IconType, int Icon)? look = type switch
        {
            GameDef.REWARD_TYPE_SKILL => (ManagerSkill.Instance.GetItem(id)?.Name ?? "", IconDefineGameData.ICON_DEF_SKILL, id),
            GameDef.REWARD_TYPE_DROP => GameData.Instance.GetDropData(id) switch
            {
                null => null,
                { icontype: 0 } drop => (drop.name, IconDefineGameData.ICON_DEF_REWARD, type),
                var drop => (drop.name, drop.icontype, drop.iconid),
            },
            _ => ($"{GameData.GetRewardName(type, 0)} x {count}", IconDefineGameData.ICON_DEF_REWARD, type),
        };
        if (look is not var (name, iconType, icon))
            return;
        Label_name.Text = name;
        PanelBase.SetUIIcon(Sprite_RewardPic, iconType, icon);
    }
}
