using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;

namespace Runemarch.Client.Ui.Guild;

/// <summary>A guild's rules as two rows of switches. In each at most one is on, and a click on that one turns it off.</summary>
internal readonly record struct RuleSwitches(UISwitch[] WaysIn, UISwitch[] Grades)
{
    /// <summary>Each row has a switch on.</summary>
    public bool IsComplete => Array.Exists(WaysIn, static one => one.Value) && Array.Exists(Grades, static one => one.Value);

    public uint Config => Bits.Where(static bit => bit.Switch.Value).Aggregate(0u, static (all, bit) => all | bit.Value);

    private IEnumerable<(UISwitch Switch, uint Value)> Bits =>
        WaysIn.Select(static (one, index) => (one, ManagerGuild.GUILD_CONFIG_CHECK << index))
            .Concat(Grades.Select(static (one, index) => (one, ManagerGuild.GUILD_CONFIG_RANK_0 << index)));

    public void Bind(PanelBase panel)
    {
        foreach (var row in (UISwitch[][])[WaysIn, Grades])
        {
            foreach (var clicked in row)
                panel.UIEvent(clicked).onClick = _ => Array.ForEach(row, one => one.SetToggle(one == clicked && !one.Value));
        }
    }

    public void Show(uint config)
    {
        foreach (var (one, bit) in Bits)
            one.SetToggle((config & bit) != 0);
    }
}
