/*
 * Shows a reward as a card with a back, a face and a frame for the outcome. SetReardInfo records
 * the reward and fills the matching view, ShowContent then makes that view visible, and SetChioce
 * adds the frame. The latter two go by the recorded type, so SetReardInfo has to come before them.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>A bonus card for layouts that turn their cards themselves: back, face, and a frame for chosen or passed over.</summary>
public sealed class LoginBonusCardHandler : Component
{
    public Sprite _spCard = null!;
    public WeaponCardHandler _weaponHandler = null!;
    public RuneListHandler _runeHandler = null!;
    public SceneObject _itemObj = null!;
    public Sprite _spItem = null!;
    public Label _lbItem = null!;

    // Weapons have frames by their rarity
    public SceneObject _choice = null!;
    public Sprite _choiceWeapon = null!;
    public SceneObject _choiceOther = null!;
    public Sprite UnSelectWeapon = null!;
    public SceneObject UnSelectOther = null!;

    public int RewardType { get; private set; }

    public int RewardID { get; private set; }

    public int RewardNum { get; private set; }

    /// <summary>
    /// A rune's rarity comes from its table, or is 0 if the ID is unknown. Every other type, plain
    /// items included, gets the weapon view's value.
    /// </summary>
    public int Rarity => IsRune ? ManagerRune.Instance.GetItem(RewardID)?.Rarity ?? 0 : _weaponHandler.Rarity;

    private bool IsWeapon => RewardType == GameDef.REWARD_TYPE_WEAPON;

    private bool IsRune => RewardType == GameDef.REWARD_TYPE_RUNE;

    public void InitHandler() => (RewardType, RewardID, RewardNum) = (0, 0, 0);

    public void SetReardInfo(int type, int id, int count)
    {
        (RewardType, RewardID, RewardNum) = (type, id, count);
        // A weapon or rune with an unknown ID fills no view, though its type and ID are recorded.
        // The last branch tests the type again so that such a reward isn't drawn as a plain item.
        if (IsWeapon && ManagerWeapon.Instance.GetItem(id) is not null)
        {
            _weaponHandler.SetInfo(id, count, EnumWeaponDisplayMode.Normal, eShowType.INFO);
        }
        else if (IsRune && ManagerRune.Instance.GetItem(id) is not null)
        {
            _runeHandler.SetRuneID(id, count, EnumRuneDisplayMode.Normal, eShowType.INFO);
        }
        else if (!IsWeapon && !IsRune)
        {
            PanelBase.SetUIIcon(_spItem, IconDefineGameData.ICON_DEF_REWARD, type);
            _lbItem.Text = $"{GameData.GetRewardName(type, id)} \n x {count}";
        }
    }

    /// <summary>
    /// Exactly one of the three views becomes active. The card sprite serves as the background for
    /// runes and items and is switched off for weapons.
    /// </summary>
    public void ShowContent()
    {
        (_spCard.SpriteName, _spCard.Object.Active) = ("Card back2", !IsWeapon);
        (_weaponHandler.Object.Active, _runeHandler.Object.Active, _itemObj.Active) = (IsWeapon, IsRune, !IsWeapon && !IsRune);
    }

    public void ShowCardBack() => ShowBack("Card back");

    public void ShowCardBackRune() => ShowBack("RuneCard0");

    public void HideCardBack() => _spCard.Object.Active = false;

    public void Hide() => _runeHandler.Object.Active = _weaponHandler.Object.Active = _itemObj.Active = _spCard.Object.Active = false;

    /// <summary>
    /// Only tints the card; whether it is visible stays as it was.
    /// </summary>
    public void SetCardbackState(bool enabled) => _spCard.Color = enabled ? Color.White : new Color(0.5f, 0.5f, 0.5f, 0.75f);

    public void SetChioce(bool isChoice, bool hideUnSelect)
    {
        // There are three outcomes: chosen, passed over, or no frame at all when the card isn't
        // chosen and hideUnSelect is set.
        var isPassedOver = !isChoice && !hideUnSelect;
        _choice.Active = isChoice;
        (_choiceWeapon.Object.Active, _choiceOther.Active) = (isChoice && IsWeapon, isChoice && !IsWeapon);
        (UnSelectWeapon.Object.Active, UnSelectOther.Active) = (isPassedOver && IsWeapon, isPassedOver && !IsWeapon);
        // The passed-over frame uses the sprite one rarity lower: a weapon of rarity 4 gets
        // weapon_r4 when chosen and weapon_r3 when not.
        if (IsWeapon)
            (_choiceWeapon.SpriteName, UnSelectWeapon.SpriteName) = ($"weapon_r{Rarity}", $"weapon_r{Rarity - 1}");
    }

    private void ShowBack(string sprite)
    {
        // Has to come before the sprite is shown, because Hide switches the card off too.
        Hide();
        (_spCard.SpriteName, _spCard.Object.Active) = (sprite, true);
    }
}
