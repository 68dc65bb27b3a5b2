/*
 * Draws the rune page with each redraw of the panel. UpdateScreen hands the current page to
 * UpdateEquipRuneData, which writes the points, lets PageCells fill the slots and lists the summed
 * abilities in rows. A row turns its ability flag into a title, an explanation and a picture by
 * way of TitleOf, which makes a position in looks out of a single bit. The order of looks must
 * therefore stay that of the flag bits and of the title texts.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

// The page itself: its slots, its points, and what its runes give together.
public sealed partial class PanelEquipRune
{
    private const int NoUniqueText = 200;
    private const int RowsAboveHowTo = 9;

    /// <summary>By an ability's title. A number and its percentage share explanation and picture.</summary>
    private static readonly (int Tooltip, int Icon)[] looks =
    [
        (115, 1), (115, 1), (102, 2), (102, 2), (104, 3), (104, 3), (106, 4), (106, 4), (103, 5), (103, 5), (105, 6), (105, 6), (107, 7), (107, 7),
        (109, 8), (111, 9), (110, 10), (101, 11), (100, 12), (112, 13), (116, 14),
    ];

    public Label RestPoint = null!;
    public Label lbUniqueText = null!;

    /// <summary>Stands where the last row of sums would.</summary>
    public PYXLabel lbHowTo = null!;
    public Label[] Label_Rune_Type = [];
    public Label[] Label_Rune_Num = [];
    public Sprite[] Sprite_Rune_Type = [];

    /// <summary>
    /// TitleOf gives 0 for a flag that is no single ability, which is raised to 1 here, so such a
    /// flag gets the first title. Bit 4 (16) gives 4 - 3 = 1, and bit 24 gives 21, the last entry
    /// of looks.
    /// </summary>
    public static string GetRuneAbilityTitle(EnumSearchRuneFlags flag) => GameData.GetUIString(PanelUiDefine.RUNE_ABILLITY_TITLE, Math.Max(1, TitleOf(flag)));

    /// <summary>
    /// Titles count from 1 and looks from 0. Title 0 asks for index -1, where ElementAtOrDefault
    /// gives (0, 0) instead of throwing.
    /// </summary>
    public static int GetRuneAbilityTooltipID(EnumSearchRuneFlags flag) => looks.ElementAtOrDefault(TitleOf(flag) - 1).Tooltip;

    public static int GetRuneAbilitySprite(EnumSearchRuneFlags flag) => looks.ElementAtOrDefault(TitleOf(flag) - 1).Icon;

    /// <summary>The titles stand in the order of the bits above the rarities; 0 for what is no single ability.</summary>
    private static int TitleOf(EnumSearchRuneFlags flag) =>
        BitOperations.IsPow2((int)flag) && BitOperations.Log2((uint)flag) - 3 is > 0 and var title && title <= looks.Length ? title : 0;

    private void UpdateEquipRuneData(SingleEquipRune page)
    {
        RestPoint.Text = page.EquipPonit.ToText();
        lbUniqueText.Text = PageCells.ShowRunes(btnEquipRune, page)?.Description ?? GetUIString(NoUniqueText);
        lbHowTo.Object.Active = page.AbilityValue.Count <= RowsAboveHowTo;
        // Rows are reused from page to page: with 4 sums, those from index 4 on are hidden and
        // keep their old texts.
        for (var row = 0; row < Label_Rune_Type.Length; row++)
        {
            var ability = page.AbilityValue.ElementAtOrDefault(row);
            Label_Rune_Type[row].Object.Active = Label_Rune_Num[row].Object.Active = ability is not null;
            if (ability is null)
                continue;
            Label_Rune_Type[row].Text = GetRuneAbilityTitle(ability.AttrFlag);
            Label_Rune_Type[row].Get<PYXShowTooltip>()!.SetUIStringID(GetRuneAbilityTooltipID(ability.AttrFlag));
            Label_Rune_Num[row].Text = ability.AttrValue.ToText();
            SetUIIcon(Sprite_Rune_Type[row], IconDefineGameData.ICON_DEF_ABILITY, GetRuneAbilitySprite(ability.AttrFlag));
        }
    }
}
