using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

/// <summary>Computer players ask a quicker way; it must say what the skill itself says.</summary>
public class ReachTests
{
    private static readonly int[] UseShapes = [0, -3, 2, 3, 4, 6, 8, 9];
    private static readonly int[] FireShapes = [-3, 1, 2, 4, 5, 8, 9, 11, 13];
    private static readonly int[] Kinds = [46, 1, 2, 14, 47];
    private static readonly int[] Classes = [0, 310, 1911, 2031];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void It_finds_the_same_cells_and_units_in_the_same_order(int volume)
    {
        for (var seed = 0; seed < 150; seed++)
        {
            var random = new Random(seed);
            using var field = new CastField("2,3", volume);
            for (var i = 0; i < 8; i++)
                PlaceAnybody(field, random);
            var action = field.Ask(field.Skill(row => Shuffle(row, random)));
            var from = new MapVector(random.Next(7 - volume), random.Next(9 - volume));
            Compare(action, from, $"seed {seed}");
        }
    }

    private static void Compare(SkillAction action, MapVector from, string hint)
    {
        var reach = new SkillReach(action);
        var cells = new List<MapVector>();
        reach.FindCastCells(from, cells);
        Assert.Equal(hint + Cells.Text(action.GetCastRange(from, true)), hint + Cells.Text(cells));
        var hits = new List<CharObject>();
        foreach (var cell in cells)
        {
            reach.FindHits(from, cell, hits);
            Assert.Equal(action.GetCastTarget(from, cell, false), hits);
        }
        Assert.Equal(action.GetCastTarget(from, action.GetCastRange(from, true), false), reach.FindTargets(from, false));
    }

    private static void PlaceAnybody(CastField field, Random random)
    {
        var cell = $"{random.Next(5)},{random.Next(7)}";
        switch (random.Next(4))
        {
            case 0:
                field.Enemy(cell); break;
            case 1:
                field.Giant(cell); break;
            case 2:
                field.Friend(cell); break;
            default:
                field.EnemyHero(cell); break;
        }
    }

    private static void Shuffle(SkillGameData row, Random random)
    {
        row.SkillLogic = Classes[random.Next(Classes.Length)];
        (row.UseRange, row.MiniDistance, row.Distance) = (UseShapes[random.Next(UseShapes.Length)], random.Next(2), random.Next(1, 4));
        (row.FireRange, row.DamageMiniDistance, row.DamageDistance) = (FireShapes[random.Next(FireShapes.Length)], random.Next(2), random.Next(1, 4));
        // Shapes with a direction are aimed along the lines.
        if (row.FireRange is 5 or 11 or 13)
            (row.UseRange, row.MiniDistance) = (2, 1);
        (row.Target, row.AffectTarget) = (Kinds[random.Next(Kinds.Length)], Kinds[random.Next(Kinds.Length)]);
        (row.Team, row.AffectTeam) = (random.Next(3), random.Next(3));
    }
}
