using System.Numerics;
using MemoryPack;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class GridTests : IDisposable
{
    /// <summary>Where the pieces of the arrow reach the edge of their cell, unturned.</summary>
    private static readonly Dictionary<string, Vector3[]> openings = new()
    {
        ["line"] = [new(0, 0.5f, 0), new(0, -0.5f, 0)],
        ["corner"] = [new(0.5f, 0, 0), new(0, -0.5f, 0)],
        ["end"] = [new(0, -0.5f, 0)],
    };

    private readonly TestBattle battle = new(isShown: true);
    private readonly GridPoolManager grid = new();

    public GridTests() => Host.Current.Assets.BuiltIn = Bundle.Read("marks", Bundle.Write(
        [.. new[] { "prefabs/GridUnit", "prefabs/TowerGround" }.Select(static path => (path, AssetKinds.Template, MemoryPackSerializer.Serialize(Template())))]));

    public void Dispose() => battle.Dispose();

    [Theory]
    [InlineData(1, "0,0 0,1 1,1 1,0 2,0 3,0 3,1 2,1 2,2 1,2 0,2 0,3 0,4 1,4 1,3 2,3")]
    [InlineData(2, "0,0 0,1 1,1 1,0 2,0 3,0 3,1 2,1 2,2 1,2 0,2 0,3 0,4 1,4 1,3 2,3")]
    [InlineData(1, "5,7 5,6 4,6 4,7 3,7 3,6 2,6 2,5 3,5")]
    public void The_arrow_runs_on_from_cell_to_cell(int team, string path)
    {
        battle.Battle.AddPlayer(new BattlePlayer(8, 0, "Q", 0), team, true);
        MapVector[] cells = [.. path.Split(' ').Select(Cells.Parse)];
        grid.SetPathGrid(cells);
        for (var i = 1; i < cells.Length; i++)
        {
            var edge = ((Map.Instance.MapToWorldPoint(cells[i], 1) + Map.Instance.MapToWorldPoint(cells[i - 1], 1)) / 2) with { Y = 0 };
            Assert.Contains(Ends(cells[i - 1]), end => Vector3.Distance(end, edge) < 0.01f);
            Assert.Contains(Ends(cells[i]), end => Vector3.Distance(end, edge) < 0.01f);
        }
        grid.CleanDragGrid();
        Assert.All(cells, cell => Assert.Empty(Ends(cell)));
    }

    [Fact]
    public void The_way_that_a_person_draws_stays_while_a_computer_walks()
    {
        Map.Instance.SetPathGrid([new(2, 2), new(2, 3)]);
        var mate = battle.Place(battle.Monster(), 4, 4);
        mate.isAIControl = true;
        mate.RequestMove([new(4, 4), new(4, 5)]);
        Assert.Contains(Map.Instance.GridManager.GetUnit(2, 3)!.gridDrag!.Children, static piece => piece.ActiveInHierarchy);
    }

    [Fact]
    public void An_outline_runs_around_the_painted_cells_and_goes_with_them()
    {
        Paint("1,1 2,1 1,2", GridType.R);
        // Top and right lead to the cell 0,0.
        Assert.Equal(["tr", "tlb", "lbr"], new[] { "1,1", "2,1", "1,2" }.Select(Sides));
        Paint("1,1", GridType.R);
        Assert.Equal(["tlbr", "", ""], new[] { "1,1", "2,1", "1,2" }.Select(Sides));
        grid.CleanGridAdvanced(GridType.R);
        Assert.Equal("", Sides("1,1"));
    }

    [Fact]
    public void The_ground_that_foes_towers_reach_is_marked_while_they_stand()
    {
        var row = battle.Monster(TARGET_TYPE.TOWER);
        row.AttackSkill = battle.Skill(new SkillGameData { UseRange = 8, MiniDistance = 1, Distance = 1, Type = SkillGameData.FLAG_NORMALATTACK }).id;
        battle.Place(row, 0, 0, 1);
        var (left, right) = (battle.Place(row, 0, 7, 2), battle.Place(row, 2, 7, 2));
        Assert.Equal(["0,6", "1,7", "2,6", "3,7"], Marked());
        left.Dead(null, 0);
        Assert.Equal(["1,7", "2,6", "3,7"], Marked());
        right.Dead(null, 0);
        Assert.Empty(Marked());

        string[] Marked()
        {
            battle.Board.UpdateTowerGround();
            var places = Host.Current.Roots.Where(static root => root.Name == "GridRoot").SelectMany(static root => root.Children)
                .Where(static unit => unit.Get<GridUnit>()?.gridEnemyAttack?.Active == true).Select(static unit => unit.LocalPosition with { Y = 0 }).ToList();
            return [.. from x in Enumerable.Range(0, 6) from y in Enumerable.Range(0, 8)
                where places.Contains(Map.Instance.MapToWorldPoint(new MapVector(x, y), 1) with { Y = 0 }) select $"{x},{y}"];
        }
    }

    private static TemplateData Template()
    {
        var unit = new TemplateComponent { Type = "GridUnit" };
        var root = new TemplateNode { Name = "GridUnit", Components = [unit] };
        var count = 0;
        TemplateNode Add(TemplateNode parent, string name, string field)
        {
            var node = new TemplateNode { Name = name, Active = false };
            parent.Children.Add(node);
            unit.Fields.Add(new TemplateField { Path = field, Target = ++count });
            return node;
        }
        var arrow = Add(root, "arrow", "gridDrag");
        foreach (var piece in openings.Keys)
            Add(arrow, piece, piece);
        Add(root, "red", "gridR");
        Add(root, "reach", "gridEnemyAttack");
        for (var i = 0; i < 4; i++)
            Add(root, "side", $"gridEdgeR[{i}]");
        return new TemplateData { Root = root };
    }

    private void Paint(string cells, GridType mark)
    {
        var set = new ServerBitArray();
        foreach (var cell in cells.Split(' ').Select(Cells.Parse))
            set.SetBit(cell.x + 8 * cell.y, true);
        grid.SetGridAdvanced(set, mark);
    }

    private string Sides(string cell)
    {
        var (x, y) = (Cells.Parse(cell).x, Cells.Parse(cell).y);
        var unit = grid.GetUnit(x, y)!;
        var sides = string.Concat("tlbr".Where((_, i) => unit.gridEdgeR[i].Active));
        grid.ReleaseUnit(x, y);
        return sides;
    }

    private List<Vector3> Ends(MapVector cell)
    {
        var unit = grid.GetUnit(cell.x, cell.y)!;
        var ends = new List<Vector3>();
        foreach (var piece in unit.gridDrag!.Children.Where(piece => piece.ActiveInHierarchy))
            ends.AddRange(openings[piece.Name].Select(end => unit.Object.LocalPosition with { Y = 0 } + Vector3.Transform(end, unit.gridDrag.LocalRotation)));
        grid.ReleaseUnit(cell.x, cell.y);
        return ends;
    }
}
