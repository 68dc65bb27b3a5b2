/*
 * Tests a list whose rows differ in height and can be opened. The list sits on a clipped panel,
 * and SetContent fills rows made from the template that Row builds. Tests change heights or click
 * rows, let time pass with Pass where the change is gradual, and compare the upper edges that
 * Places returns.
 */
using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Ui.Kit;

public sealed class VariableHeightListTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;
    private readonly UIVariableHeightItemList list;

    public VariableHeightListTests()
    {
        scope = host.Enter();
        var panel = new SceneObject("list").Add<UiPanel>();
        panel.Clipping = Clipping.Soft;
        panel.ClipRegion = new Vector4(0, 0, 400, 500);
        list = panel.Object.Add<UIVariableHeightItemList>();
    }

    public void Dispose()
    {
        host.Dispose();
        scope.Dispose();
    }

    [Fact]
    public void Rows_stand_below_each_other_by_their_heights()
    {
        int[] heights = [100, 50, 80, 20, 30];
        var template = Row();
        list.SetContent<UIExpandableItem>(template, 5, (row, i) => (row.normalHeight, row.margin) = (heights[i], 0));
        list.ForEach(static row => ((UIExpandableItem)row).Expand(false));
        list.Reposition();
        // Each place is minus the sum of the heights above: 100, 150, 230, 250. The last height,
        // 30, moves nothing.
        Assert.Equal([0, -100, -150, -230, -250], Places());

        // This callback sets no heights, so the earlier 100 and 50 still apply. Row 1 fails but
        // keeps its place, and the two surplus rows become inactive.
        list.SetContent<UIExpandableItem>(template, 3, static (_, i) =>
        {
            if (i == 1)
                throw new InvalidOperationException();
        });
        Assert.Equal([0, -100, -150], Places());
    }

    [Fact]
    public void Opening_a_row_closes_the_open_one_and_moves_those_below()
    {
        list.SetContent<UIExpandableItem>(Row(), 3, static (_, _) => { });
        var rows = Rows();
        rows[0].OnClickItem(rows[0].button);
        // Two steps only, so that the row is caught between its closed height of 200 and its open
        // 400.
        Pass(0.1);
        Assert.InRange(rows[0].Get<Widget>()!.Height, 201, 399);
        Assert.InRange(rows[0].spreadArea.Alpha, 0.05f, 0.95f);

        // The first row is still opening at this moment and has to turn back.
        rows[1].OnClickItem(rows[1].button);
        Pass(3);

        Assert.Equal([false, true, false], rows.Select(static row => row.IsExpanded));
        Assert.Equal([200, 400, 200], rows.Select(static row => row.Get<Widget>()!.Height));
        // Rows here keep their default margin of 4: 200 + 4 = 204, and 204 + 400 + 4 = 608.
        Assert.Equal([0, -204, -608], Places());
        Assert.All(rows, static row => Assert.False(row.IsDirty));
        Assert.True(list.IsVisible(rows[1]));
    }

    private static UIExpandableItem Row()
    {
        var template = new SceneObject("row");
        // With the pivot at the top, a row's position is its upper edge, on which the expected
        // places rely.
        var outline = template.Add<Widget>();
        (outline.Width, outline.Height, outline.Pivot) = (300, 200, Pivot.Top);
        var row = template.Add<UIExpandableItem>();
        row.button = new SceneObject("button", template);
        row.selected = new SceneObject("selected", template);
        row.spreadArea = new SceneObject("more", template).Add<UiPanel>();
        row.spreadArea.Alpha = 0;
        return row;
    }

    private void Pass(double seconds)
    {
        // Advances in steps of 0.05, so gradual changes pass through their middle states instead
        // of jumping to the end.
        for (var time = 0.0; time < seconds; time += 0.05)
            host.Step(0.05);
    }

    private UIExpandableItem[] Rows()
    {
        var rows = new List<UIExpandableItem>();
        list.ForEach(row => rows.Add((UIExpandableItem)row));
        return [.. rows];
    }

    /// <summary>
    /// Leaves out inactive rows, which the list still hands out after its content has shrunk.
    /// </summary>
    private IEnumerable<float> Places() => Rows().Where(static row => row.Object.Active).Select(static row => row.Object.LocalPosition.Y);
}
