/*
 * Shows one weapon from ManagerWeapon as a large card with picture, texts, count badge and
 * effects. SetInfo is the entry, and its order matters: mode and Rarity are stored first because
 * the later steps read them. SetWeaponCount also works alone, as when a drag takes a weapon and
 * gives it back. Clicks lead to ShowDetails, which hands the card's present state to the details
 * view.
 */
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A weapon as a large card, with all that it does.</summary>
public sealed class WeaponCardHandler : Component
{
    private static readonly Vector3 abilityPlace = new(0, -95, 0);

    public Sprite Sprite_WeaponPic = null!;
    public Sprite Sprite_background = null!;
    public Sprite? Sprite_ribbon;
    public Sprite? Sprite_WeaponShadow;

    /// <summary>The name of plain weapons, and that of epic and unique ones.</summary>
    public UICurveLabel Label_name00 = null!;
    public UICurveLabel Label_name01 = null!;
    public Label Label_affix = null!;
    public Sprite? Sprite_extend;
    public Label? Label_text01;
    public Label Label_money = null!;
    public Label Label_attr00 = null!;
    public Label Label_attr01 = null!;
    public Label Label_attr02 = null!;

    /// <summary>One badge a rarity for how many the player has.</summary>
    public SceneObject[] Group_count = [];
    public bool showCardBackEffect = true;
    public UISwitch? btnSelect;

    private int _weaponID;
    private int _weaponCount;
    private SceneObject? _weaponEffect;
    private SceneObject? _cardbackEffect;
    private eShowType _showType;
    private EnumWeaponDisplayMode _mode;
    private Vector3 _cardScale = Vector3.One;

    /// <summary>The count shown isn't the one that the player has.</summary>
    public bool IsTmpWeaponCount { get; set; }

    /// <summary>
    /// 0 without a weapon, which matches no badge and gives no card back effect.
    /// </summary>
    public int Rarity { get; private set; }

    /// <summary>
    /// Resets IsTmpWeaponCount, so a caller with a temporary count must set that flag after this
    /// call. A negative count shows no badge.
    /// </summary>
    public void SetInfo(int id, int count, EnumWeaponDisplayMode mode, eShowType type)
    {
        (_weaponID, _showType, _mode, IsTmpWeaponCount) = (id, type, mode, false);
        var weapon = ManagerWeapon.Instance.GetItem(id);
        Rarity = weapon?.Rarity ?? 0;
        ShowPicture(weapon?.Shape ?? 0);
        ShowTexts(weapon);
        if (btnSelect is not null)
        {
            btnSelect.Object.Active = mode == EnumWeaponDisplayMode.Choice;
            btnSelect.SetToggle(weapon is { IsSelected: true });
        }
        // Comes after ShowPicture has tinted the card. SetWeaponCount recolours just the Normal
        // and Choice modes, so the tints of Enabled and Disabled survive.
        SetWeaponCount(count);
        ShowEffects(weapon?.Shape ?? 0);
    }

    public void SetWeaponCount(int count)
    {
        _weaponCount = count;
        // With 0 or less there is nothing to take, so the card can't be dragged.
        SetDragEnable(count > 0);
        for (var i = 0; i < Group_count.Length; i++)
        {
            var badge = Group_count[i];
            // Badges are ordered by rarity from 1: rarity 3 lights index 2, and the others go off.
            badge.Active = count >= 0 && i == Rarity - 1;
            if (badge.Active)
                PanelBase.SetButtonText(badge, count.ToString(CultureInfo.InvariantCulture));
        }
        if (_mode is EnumWeaponDisplayMode.Normal or EnumWeaponDisplayMode.Choice)
            SetColor(count == 0 ? ItemCells.darkCard : Color.White);
    }

    public void SetColor(Color c)
    {
        // The ribbon, the shadow and the extension sprite aren't in this list and keep their own
        // colours.
        foreach (var widget in (ReadOnlySpan<Widget?>)
            [Sprite_WeaponPic, Sprite_background, Label_name00, Label_name01, Label_affix, Label_money, Label_text01, Label_attr00, Label_attr01, Label_attr02])
        {
            if (widget is not null)
                widget.Color = c;
        }
    }

    public void SetActive(bool active) => Object.Active = active;

    public int GetWeaponID() => _weaponID;

    public int GetWeaponCount() => _weaponCount;

    public EnumWeaponDisplayMode GetDisplayMode() => _mode;

    /// <summary>
    /// The weapon is read at the click, so a card that is refilled later needs no new handler.
    /// </summary>
    public void InitClickEvent(EnumWeaponDisplayMode mode) =>
        ItemCells.ShowDetailsOn(this, mode == EnumWeaponDisplayMode.Choice, _ => ShowDetails());

    public void SetDragEnable(bool enable)
    {
        if (Get<UIDragDropWeapon>() is { } drag)
            drag.interactable = enable;
    }

    /// <summary>Out of sight until <see cref="showDetial"/>, at the size it had.</summary>
    public void hideDetail()
    {
        // A second call finds the scale already zero; storing that would make showDetial bring the
        // card back at no size.
        if (Object.LocalScale != Vector3.Zero)
            _cardScale = Object.LocalScale;
        Object.LocalScale = Vector3.Zero;
        if (Sprite_WeaponShadow is not null)
            Sprite_WeaponShadow.Object.Active = false;
    }

    public void showDetial()
    {
        Object.LocalScale = _cardScale;
        Sprite_WeaponPic.Object.Active = true;
    }

    /// <summary>
    /// A temporary count is replaced by the manager's own, or by 0 if it doesn't know the weapon.
    /// Position and scale are those of the card at the moment of the click.
    /// </summary>
    private void ShowDetails() => ItemCells.ShowDetails(new ShowWeaponPram
    {
        ItemId = _weaponID,
        ShowType = _showType,
        count = IsTmpWeaponCount ? ManagerWeapon.Instance.GetItem(_weaponID)?.Count ?? 0 : _weaponCount,
        useAnim = true,
        oPos = Object.Position,
        oScale = Object.LocalScale,
    });

    private void ShowPicture(int shape)
    {
        if (Sprite_WeaponShadow is not null)
            Sprite_WeaponShadow.SpriteName = $"weapon_r{Rarity - 1}";
        // Negative numbers show grey pictures.
        var sign = _mode is EnumWeaponDisplayMode.Enabled or EnumWeaponDisplayMode.Disabled ? -1 : 1;
        // Shape 12 is asked for as -12 in the Enabled and Disabled modes, and the frame follows
        // the same sign. The tint below is laid over these pictures.
        PanelBase.SetUIIcon(Sprite_WeaponPic, IconDefineGameData.ICON_DEF_WEAPON, sign * shape);
        PanelBase.SetUIIcon(Sprite_background, IconDefineGameData.ICON_DEF_WEAPON_FRAME, sign * Rarity);
        if (_mode is EnumWeaponDisplayMode.Enabled)
            SetColor(ItemCells.EnabledTint);
        else if (_mode is EnumWeaponDisplayMode.Disabled)
            SetColor(ItemCells.DisabledTint);
    }

    private void ShowTexts(SingleWeapon? weapon)
    {
        if (Sprite_ribbon is not null)
        {
            Sprite_ribbon.Object.Active = weapon is { PrefixID: > 0 };
            // Two digits at least: prefix 7 gives "weribbon07".
            Sprite_ribbon.SpriteName = $"weribbon{weapon?.PrefixID ?? 0:00}";
        }
        Label_affix.Text = weapon?.Prefix ?? "";
        Label_money.Text = weapon?.Price.ToString(CultureInfo.InvariantCulture) ?? "";
        ShowName(weapon);
        ShowAbility(weapon);
    }

    private void ShowName(SingleWeapon? weapon)
    {
        var isPrecious = Rarity is GameDef.WEAPON_RARITY_EPIC or GameDef.WEAPON_RARITY_UNIQUE;
        // The unused label is switched off each time, so a reused card doesn't show two names when
        // its rarity changes.
        var (shown, hidden) = isPrecious ? (Label_name01, Label_name00) : (Label_name00, Label_name01);
        shown.Text = weapon?.Name ?? "";
        shown.Object.Active = true;
        hidden.Object.Active = false;
        if (Sprite_extend is null)
            return;
        // The pattern fails for a missing weapon and for a null or empty description as well.
        Sprite_extend.Object.Active = weapon is { Description.Length: > 0, IsUnique: false, IsConsumable: false };
        Sprite_extend.SpriteName = Rarity == GameDef.WEAPON_RARITY_EPIC ? "WeaponCardExtendEpic" : "WeaponCardExtendRare";
    }

    private void ShowAbility(SingleWeapon? weapon)
    {
        var isConsumable = weapon is { IsConsumable: true };
        if (Label_text01 is not null)
            Label_text01.Text = isConsumable ? "" : weapon?.Description ?? "";
        // A consumable shows its description here in place of abilities, which is why Label_text01
        // was left blank for it. The weapon can't be null in that branch, since isConsumable is
        // true only for a weapon that exists.
        Label_attr00.Text = (isConsumable ? weapon!.Description : weapon?.AbilityText) ?? "";
        Label_attr01.Text = Label_attr02.Text = "";
        Label_attr00.MaxLines = 0;
        Label_attr00.LineSpacing = 5;
        Label_attr00.Pivot = Pivot.Top;
        Label_attr00.Object.LocalPosition = abilityPlace;
        Label_attr00.SetSize(400, 160);
    }

    private void ShowEffects(int shape)
    {
        var shine = showCardBackEffect && Rarity > 0 ? $"fx_weaponcard_{Rarity:00}" : "";
        // An effect that already bears the wanted name is kept, so filling the card again at the
        // same rarity doesn't replace it. Rarity 3 asks for "fx_weaponcard_03".
        if (_cardbackEffect.OrNull()?.Name != shine || shine.Length == 0)
        {
            _cardbackEffect = Decoration.Change(_cardbackEffect, shine, Sprite_background.Object);
            if (_cardbackEffect is not null)
                Decoration.Stack(_cardbackEffect, Sprite_background.Depth);
        }
        // Only the Normal mode has a weapon effect. The Atlas field of the icon's entry serves as
        // its name here, and a missing entry gives the empty name.
        var effect = _mode == EnumWeaponDisplayMode.Normal
            ? GameServices.Current.GetIcon(IconDefineGameData.ICON_DEF_WEAPON_FX, shape)?.Atlas ?? ""
            : "";
        _weaponEffect = Decoration.Change(_weaponEffect, effect, effect, Sprite_WeaponPic.Object);
    }
}
