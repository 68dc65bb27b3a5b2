using Runemarch.Client.Battle.Ai;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Ai;

public class NodeTests
{
    private const int Rule = 5;
    private const int Turn = 3;

    private static AINode Tree(params NodeaiGameData[] rows)
    {
        foreach (var row in rows)
            row.turn_e = row.turn_e == 0 ? 9999 : row.turn_e;
        return new AINode(new AIRuleSet(1, [.. rows]));
    }

    private static NodeaiGameData Row(int imp, int flag = 0, int value = 0, int parm = 0, int exact = 0) =>
        new() { type = Rule, imp = imp, flag = flag, if_value = value, if_parm = parm, parm = exact };

    [Fact]
    public void Scores_multiply_down_and_add_up()
    {
        // Ratio 3/4, weight 200 %, two leaves of 0.5 and -0.2.
        var root = Tree(Row(200, NodeaiGameData.FLAG_ROOT, 1), Row(50, 0, 2), Row(-20, 0, 3));
        var node = root.AddSubNode(Turn, Rule, 1, 0, 0, 3, 4)!;
        node.AddLeaf(Turn, Rule, 2, 0, 0, 1, 1);
        node.AddLeaf(Turn, Rule, 3, 0, 0, 7, 7);
        Assert.Equal(0.75 * 2 * (0.5f - 0.2f), node.GetNormalValue(Turn), 6);
    }

    [Fact]
    public void Of_equals_the_first_one_wins_and_a_lone_loser_too()
    {
        var root = Tree(Row(100), Row(-100, 0, 1));
        Assert.Null(root.GetMaxSubNode(Turn));
        root.AddSubNode(Turn, Rule, 1, 0, NodeaiGameData.FLAG_MY_PHASE, 1, 1);
        root = Tree(Row(-30));
        var lone = root.AddSubNode(Turn, Rule, 0, 0, 0, 1, 1);
        Assert.Same(lone, root.GetMaxSubNode(Turn));
        var equal = root.AddSubNode(Turn, Rule, 0, 0, 0, 1, 1, 7);
        Assert.NotSame(lone, equal);
        Assert.Same(lone, root.GetMaxSubNode(Turn));
    }

    [Theory]
    // A row's turns, its exact value and the situations that it leaves out.
    [InlineData(1, 3, 0, 0, 0, true)]
    [InlineData(4, 9, 0, 0, 0, false)]
    [InlineData(1, 9, 5, 0, 0, true)]
    [InlineData(1, 9, 4, 0, 0, false)]
    [InlineData(1, 9, 0, NodeaiGameData.FLAG_MY_PHASE, NodeaiGameData.FLAG_MY_PHASE, false)]
    [InlineData(1, 9, 0, NodeaiGameData.FLAG_MY_PHASE, NodeaiGameData.FLAG_OTHER_PHASE, true)]
    public void A_row_counts_only_where_it_applies(int from, int to, int exact, int flag, int context, bool counts)
    {
        var row = Row(100, flag, 0, 0, exact);
        (row.turn_s, row.turn_e) = (from, to);
        Assert.Equal(counts, Tree(row).AddSubNode(Turn, Rule, 0, 0, context, 5, 10) is not null);
    }

    [Fact]
    public void Some_nodes_take_only_their_best_child()
    {
        var root = Tree(Row(100, NodeaiGameData.FLAG_ROOT | NodeaiGameData.FLAG_HIGHEST, 1), Row(100, 0, 2));
        var node = root.AddSubNode(Turn, Rule, 1, 0, 0, 1, 1)!;
        foreach (var value in (int[])[2, 7, 7])
            node.AddSubNode(Turn, Rule, 2, 0, 0, value, 10, node.AISubNode.Count);
        Assert.Equal(0.7f, node.GetNormalValue(Turn));
        Assert.Equal(1, node.GetMaxSubNode(Turn)!.Parm1);
    }

    [Fact]
    public void The_same_keys_gather_value()
    {
        var root = Tree(Row(100));
        Assert.Same(root.AddSubNode(Turn, Rule, 0, 0, 0, 1, 4, 9), root.AddSubNode(Turn, Rule, 0, 0, 0, 2, 4, 9));
        Assert.Equal(3 / 8f, root.GetMaxSubNode(Turn)!.GetNormalValue(Turn));
        root.ClearTable();
        Assert.Null(root.GetMaxSubNode(Turn));
    }
}
