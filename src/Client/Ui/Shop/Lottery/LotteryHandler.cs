using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>A prize on the wheel.</summary>
public sealed class LotteryHandler : Component
{
    private const int IconSize = 110;

    public WeaponSmallHandler _weaponHandler = null!;
    public RuneListHandler _runeHandler = null!;
    public Sprite _spItem = null!;
    public Label _lbCount = null!;

    /// <summary>The light that runs round the wheel leaves this behind, fading.</summary>
    public Sprite _choice = null!;

    private Tween? fading;

    public int RewardType { get; private set; }

    public int RewardID { get; private set; }

    public int RewardNum { get; private set; }

    public void SetReardInfo(int type, int id, int count)
    {
        (RewardType, RewardID, RewardNum) = (type, id, count);
        var (isWeapon, isRune) = (type == GameDef.REWARD_TYPE_WEAPON, type == GameDef.REWARD_TYPE_RUNE);
        (_weaponHandler.Object.Active, _runeHandler.Object.Active, _spItem.Object.Active) = (isWeapon, isRune, !isWeapon && !isRune);
        _lbCount.Text = (isWeapon || isRune ? 1 : count).ToText();
        if (isWeapon)
            ShowWeapon(id);
        else if (isRune)
            ShowRune(id);
        else
            ShowItem(type, count);
    }

    public void SetReardInfo(SingleBonusCard? card)
    {
        if (card is not null)
            SetReardInfo(card.RewardType, card.RewardID, card.RewardNum);
    }

    public void SetChioce(bool isOn)
    {
        if (isOn || !_choice.Object.Active)
        {
            fading?.Stop();
            (_choice.Alpha, _choice.Object.Active) = (1, isOn);
        }
        else if (fading is not { IsRunning: true })
        {
            fading = _choice.FadeTo(0, 0.3f).OnComplete(() => _choice.Object.Active = false);
        }
    }

    private void ShowWeapon(int id)
    {
        if (ManagerWeapon.Instance.GetItem(id) is null)
            return;
        _weaponHandler.SetInfo(id, true);
        _weaponHandler.SetNameShow(false);
        _weaponHandler.InitPressEvent();
    }

    private void ShowRune(int id)
    {
        if (ManagerRune.Instance.GetItem(id) is null)
            return;
        _runeHandler.SetRuneID(id, 1, EnumRuneDisplayMode.Normal, eShowType.INFO);
        _runeHandler.InitClickEvent(EnumRuneDisplayMode.Normal);
        _runeHandler.SetNameShow(false);
        _runeHandler.SetDescriptionShow(false);
        _runeHandler.SetCountShow(false);
    }

    private void ShowItem(int type, int count)
    {
        var (iconType, icon) = type switch
        {
            GameDef.REWARD_TYPE_CRAFTING => (IconDefineGameData.ICON_DEF_REWARD_ICON, RewardItemHandler.GetCraftingNumSprite(count)),
            GameDef.REWARD_TYPE_UPGRADE_STONE => (IconDefineGameData.ICON_DEF_REWARD_ICON, RewardItemHandler.GetUpgradeStoneNumSprite(count)),
            GameDef.REWARD_TYPE_MONEY => (IconDefineGameData.ICON_DEF_REWARD_ICON, RewardItemHandler.GetMoneyNumSprite(count)),
            _ => (IconDefineGameData.ICON_DEF_REWARD, type),
        };
        PanelBase.SetUIIcon(_spItem, iconType, icon);
        _spItem.SetSize(IconSize, IconSize);
    }
}
