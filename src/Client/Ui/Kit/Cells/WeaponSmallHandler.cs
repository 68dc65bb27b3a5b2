/*
 * Shows a weapon, an empty place or a locked one as a small icon. SetInfo is the entry: it looks
 * up ids above 0 and goes to Show or ShowEmpty, which set Rarity, texts, frame and effects, and
 * then it passes the drag state on. The effect fields hold what Decoration.Change last returned
 * and are handed back to it at the next change. SetAlpha, SetEnoughMoney and the name methods
 * adjust an icon that is already filled.
 */
using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A weapon as a small icon. It shows an empty place for 0 and a locked one for -1.</summary>
public sealed class WeaponSmallHandler : Component
{
    /// <summary>
    /// Frames and gems are numbers in one icon group. An empty place is 15 + 0 and a locked one 15
    /// - 1 = 14; a weapon of rarity 3 has frame 4 + 3 = 7 and gem 8 + 3 = 11.
    /// </summary>
    private const int EmptyFrame = 15;
    private const int FirstFrame = 4;
    private const int FirstGem = 8;
    private const float TooDear = 0.45f;

    public Sprite spIcon = null!;
    public Sprite spFrame = null!;
    public Sprite spGem = null!;
    public Label lbPrice = null!;
    public Label lbName = null!;
    public Sprite? spSelect;

    private int _weaponID;
    private bool _enable;
    private SceneObject? _gemEffect;
    private SceneObject? _refinedEffect;

    /// <summary>0 for a place without a weapon.</summary>
    public int Rarity { get; private set; }

    public bool isSelected
    {
        // Without a select sprite this is false, and setting it does nothing.
        get => spSelect is { Object.Active: true };
        set
        {
            if (spSelect is not null)
                spSelect.Object.Active = value;
        }
    }

    /// <param name="enable">It can be dragged.</param>
    public void SetInfo(int weaponID, bool enable)
    {
        (_weaponID, _enable) = (weaponID, enable && weaponID > 0);
        var weapon = weaponID > 0 ? ManagerWeapon.Instance.GetItem(weaponID) : null;
        spIcon.Object.Active = spGem.Object.Active = weapon is not null;
        // An id above 0 that the manager doesn't know is cut to 0 and looks like an empty place;
        // -1 stays -1 and gives the locked frame.
        if (weapon is null)
            ShowEmpty(Math.Min(weaponID, 0));
        else
            Show(weapon);
        SetEnable(_enable);
    }

    public void SetEnable(bool enable)
    {
        if (Get<UIDragDropWeapon>() is { } drag)
            drag.interactable = enable;
    }

    public void SetActive(bool active) => Object.Active = active;

    public void SetAlpha(float alpha)
    {
        foreach (var widget in (ReadOnlySpan<Widget?>)[spIcon, spFrame, spGem, lbPrice, lbName, spSelect])
        {
            if (widget is not null)
                widget.Alpha = alpha;
        }
    }

    /// <summary>What the player can't afford is dim.</summary>
    public void SetEnoughMoney(bool enough)
    {
        var light = enough ? 1 : TooDear;
        // The icon's present alpha is carried over, so dimming doesn't undo a fade made by
        // SetAlpha.
        var color = new Color(light, light, light, spIcon.Alpha);
        spIcon.Color = spFrame.Color = spGem.Color = color;
        if (spSelect is not null)
            spSelect.Color = color;
    }

    /// <summary>
    /// Works by alpha and leaves the object active, so a later SetAlpha overrides it.
    /// </summary>
    public void SetNameShow(bool show) => lbName.Alpha = show ? 1 : 0;

    /// <summary>A name of the screen's own, which needs the price's place.</summary>
    public void SetName(string name)
    {
        lbName.Text = name;
        lbPrice.Object.Active = false;
    }

    public void SetNameColor(Color color) => lbName.Color = color;

    public int GetWeaponID() => _weaponID;

    /// <summary>
    /// Assigned and not added, so calling this again doesn't open the details twice. The id is read
    /// at the click and follows later SetInfo calls.
    /// </summary>
    public void InitPressEvent() => UIEventListener.Get(this).onClick = _ =>
        ItemCells.ShowDetails(new ShowWeaponPram { ItemId = _weaponID, count = 1 });

    private void ShowEmpty(int id)
    {
        Rarity = 0;
        lbName.Text = lbPrice.Text = "";
        SetFrame(EmptyFrame + id);
        // Just the refined effect is cleared here; the gem's effect was made for spGem, which
        // SetInfo has already switched off.
        _refinedEffect = Decoration.Change(_refinedEffect, "", spFrame.Object);
    }

    private void Show(SingleWeapon weapon)
    {
        Rarity = weapon.Rarity;
        lbName.Text = weapon.Name;
        lbPrice.Text = weapon.Price.ToString(CultureInfo.InvariantCulture);
        PanelBase.SetUIIcon(spIcon, IconDefineGameData.ICON_DEF_WEAPON, weapon.Shape);
        SetFrame(FirstFrame + weapon.Rarity);
        PanelBase.SetUIIcon(spGem, IconDefineGameData.ICON_DEF_WEAPON_FRAME, FirstGem + weapon.Rarity);
        _gemEffect = Decoration.Change(_gemEffect, $"fx_weaponsmall_{weapon.Rarity:00}", spGem.Object);
        // The refined effect needs a unique weapon with a prefix above 1; prefix 1 gets none.
        var isRefined = weapon.IsUnique && weapon.PrefixID > 1;
        _refinedEffect = Decoration.Change(_refinedEffect, isRefined ? "fx_refine_weaponsmall" : "", spFrame.Object);
    }

    private void SetFrame(int number) => PanelBase.SetUIIcon(spFrame, IconDefineGameData.ICON_DEF_WEAPON_FRAME, number, resize: true);
}
