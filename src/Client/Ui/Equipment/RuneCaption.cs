using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>Beside a rune: what it gives, and how many of a page's points it takes. Where the cell hides its name, the caption has it.</summary>
public sealed class RuneCaption : Component
{
    public Label? lbName;
    public Label lbAbilities = null!;
    public Label lbPoints = null!;

    /// <summary>A small cell has room for the first ability alone.</summary>
    public int lines = GameDef.MAX_RUNE_ATTR_NUM;

    public void Show(SingleRune rune)
    {
        var more = rune.Ability.Count > lines ? " …" : "";
        lbAbilities.Text = string.Join('\n', rune.Ability.Take(lines).Select(static ability => ability.AbilityText)) + more;
        lbPoints.Text = rune.Cost.ToText();
        lbName?.Text = rune.Name;
    }
}
