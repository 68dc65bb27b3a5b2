using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Data.EnumSearchRuneFlags;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>Draws a hero's page of weapons or runes into the cells of a screen.</summary>
public static class PageCells
{
    private const int PointsText = 14;
    private const int FromLevelText = 34;
    private const int FlatText = 38;
    private const int PercentText = 39;
    private const int OverwriteRunesText = 20;
    private const int OverwriteWeaponsText = 21;

    /// <summary>What runes add to each of a hero's twelve numbers, plainly and in percent.</summary>
    private static readonly (EnumSearchRuneFlags Flat, EnumSearchRuneFlags Percent)[] bonuses =
    [
        (vAttackDamage, pAttackDamage), (vAttackResistance, pAttackResistance), (vAttackPenetration, pAttackPenetration), (vLifeSteal, 0),
        (vMagicDamage, pMagicDamage), (vMagicResistance, pMagicResistance), (vMagicPenetration, pMagicPenetration), (vLifeRecover, 0),
        (vTrueDamage, 0), (0, 0), (vJumpDollor, 0), (vAttackReflect, 0),
    ];

    /// <summary>The preset's own weapons and runes have its name. None where a hero has fewer presets.</summary>
    public static AutoWeaponGameData? PresetOf(int hero, int index) =>
        GameData.Instance.GetHeroData(hero)?.EquipCase.ElementAtOrDefault(index) is > 0 and var id ? GameData.Instance.GetAutoWeaponData(id) : null;

    /// <summary>Before a page loses what lies on it.</summary>
    public static PYXKelmMsgbox AskToOverwrite(bool isRunes, string with) =>
        SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, isRunes ? OverwriteRunesText : OverwriteWeaponsText, $"[A8500A]{with}[-]"));

    /// <summary>Without a page every slot is locked.</summary>
    public static void ShowWeapons(IReadOnlyList<WeaponSmallHandler> cells, SingleEquipWeapon? page)
    {
        for (var slot = 0; slot < cells.Count; slot++)
            cells[slot].SetInfo(page is null || slot >= page.SlotLimit ? GameDef.WEAPON_LOCK : page.EquipList.ElementAtOrDefault(slot), true);
    }

    /// <summary>Gives the last unique rune among them.</summary>
    public static SingleRune? ShowRunes(IReadOnlyList<RuneListHandler> cells, SingleEquipRune page)
    {
        SingleRune? unique = null;
        for (var slot = 0; slot < cells.Count; slot++)
        {
            var isOpen = page.CheckPosVaild(slot);
            var rune = isOpen ? ManagerRune.Instance.GetItem(page.GetRuneID(slot)) : null;
            cells[slot].SetActive(true);
            cells[slot].SetRuneSlotType((byte)((slot <= GameDef.UNIQUE_RUNE_EQUIP_POS ? 2 : 0) + (isOpen ? 1 : 0)));
            ShowRune(cells[slot], rune?.ID ?? 0);
            // Other closed ones can be bought at once.
            if (!isOpen && !FunctionStateManager.Instance.CheckFunctionState(slot + 1) && GameData.Instance.GetFunctionData(slot + 1) is { } feature)
                cells[slot].SetNeedLv(true, Text(FromLevelText, feature.lv));
            if (rune is { IsUnique: true })
                unique = rune;
        }
        return unique;
    }

    /// <summary>Its stone alone; 0 for none.</summary>
    public static void ShowRune(RuneListHandler cell, int runeID)
    {
        cell.SetRuneID(runeID, runeID > 0 ? 1 : 0, EnumRuneDisplayMode.Normal, eShowType.INFO);
        cell.SetNameShow(false);
    }

    public static string PointsLeft(SingleEquipRune? page) => Text(PointsText, page?.EquipPonit ?? GameDef.MAX_HERO_RUNE_POINT);

    /// <summary>The sum of one ability over the page.</summary>
    public static int SumOf(SingleEquipRune? page, EnumSearchRuneFlags ability) =>
        page?.AbilityValue.Find(line => line.AttrFlag == ability)?.AttrValue ?? 0;

    /// <summary>Beside each of the hero's numbers.</summary>
    public static void ShowRuneBonus(IReadOnlyList<Label> labels, SingleEquipRune? page)
    {
        for (var i = 0; i < bonuses.Length; i++)
        {
            (int Text, int Value)[] lines = [(FlatText, SumOf(page, bonuses[i].Flat)), (PercentText, SumOf(page, bonuses[i].Percent))];
            labels[i].Text = string.Join('\n', lines.Where(static line => line.Value != 0).Select(static line => Text(line.Text, line.Value)));
        }
    }

    private static string Text(int number, int value) => GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, number, value.ToText());
}
