using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>Weapons or runes: all that the screens which treat both alike must know about the one or the other.</summary>
public sealed class EquipmentKind
{
    public static readonly EquipmentKind Weapons = new()
    {
        Command = Protocol.CMD_WEAPON,
        Texts = PanelUiDefine.PANEL_WEAPON,
        BreakEffect = "gui/uifx/fx_break_weapon",
        Panels = [PanelWeapon.PanelName, PanelEquipWeapon.PanelName],
        Switches = AbilityFilter.OfWeapons,
        GetItems = static () => ManagerWeapon.Instance.GetItems(),
        GetItem = static id => ManagerWeapon.Instance.GetItem(id),
        GetChosen = static () => ManagerWeapon.Instance.GetSelectWeaponList(),
        ClearChosen = static () => ManagerWeapon.Instance.ClearSelectWeapon(),
    };

    public static readonly EquipmentKind Runes = new()
    {
        Command = Protocol.CMD_RUNE,
        Texts = PanelUiDefine.PANEL_RUNE,
        BreakEffect = "gui/uifx/fx_break_rune",
        Panels = [PanelRune.PanelName, PanelEquipRune.PanelName],
        Switches = AbilityFilter.OfRunes,
        GetItems = static () => ManagerRune.Instance.GetItems(),
        GetItem = static id => ManagerRune.Instance.GetItem(id),
        GetChosen = static () => ManagerRune.Instance.GetSelectRuneList(),
        ClearChosen = static () => ManagerRune.Instance.ClearSelectRune(),
    };

    public required uint Command { get; init; }

    public required PanelUiDefine Texts { get; init; }

    public required string BreakEffect { get; init; }

    /// <summary>The screens that list items of this kind.</summary>
    public required IReadOnlyList<string> Panels { get; init; }

    /// <summary>What each switch of the filter asks for.</summary>
    public required IReadOnlyList<AbilityFilter> Switches { get; init; }

    public required Func<IReadOnlyList<IEquipment>> GetItems { get; init; }

    public required Func<int, IEquipment?> GetItem { get; init; }

    /// <summary>What is chosen to be broken, in a list of its own.</summary>
    public required Func<IReadOnlyList<IEquipment>> GetChosen { get; init; }

    public required Action ClearChosen { get; init; }
}
