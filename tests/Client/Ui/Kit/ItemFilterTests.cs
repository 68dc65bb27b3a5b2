/*
 * Clicks the switches of an ItemFilter and compares the events it raises, its mask and the state
 * of the switches.
 */
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Ui.Kit;

public sealed class ItemFilterTests
{
    [Fact]
    public void Clicks_turn_switches_over_and_tell_the_screen_the_mask()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var filter = new SceneObject("filter").Add<ItemFilter>();
        filter.switches = [.. Enumerable.Range(0, 17).Select(i => Switch(filter.Object, i))];
        var heard = new List<string>();
        filter.onMultiSelect = (_, index, mask) => heard.Add($"{index}: {mask:x}");
        filter.onSelect = (_, index) => heard.Add($"{index}");
        host.Step(0.05);

        Click(16);
        Click(3);
        Click(16);
        // Switch i is bit i: 16 gives 10000, adding 3 gives 10008, and a second click on 16 leaves
        // 8. The mask is reported before the plain index.
        Assert.Equal(["16: 10000", "16", "3: 10008", "3", "16: 8", "16"], heard);
        Assert.Equal([3], On());

        filter.AddSelection(40);
        // Bit 40 is kept although there are just 17 switches.
        Assert.Equal(0x100_0000_0008UL, filter.Flags);
        // Index 17 is one past the last switch, so it clears the whole selection, and no event is
        // raised.
        filter.Index = 17;
        Assert.Equal((-1, 0UL, 6), (filter.Index, filter.Flags, heard.Count));
        Assert.Empty(On());

        void Click(int i) => UIEventListener.Get(filter.switches[i]!).onClick!(filter.switches[i]!.Object);

        IEnumerable<int> On() => Enumerable.Range(0, 17).Where(i => filter.switches[i]!.Value);
    }

    private static UISwitch Switch(SceneObject parent, int i)
    {
        var item = new SceneObject($"switch{i}", parent);
        item.Add<Button>();
        return item.Add<UISwitch>();
    }
}
