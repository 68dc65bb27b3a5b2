using Runemarch.Client.Battle.Board;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

public class RangeDisplayTests
{
    [Theory]
    // What is shown, with a weak enemy on 2,3 and a strong one on 3,2, and how many cells carry which mark.
    [InlineData("attack", "ZoomRed 2, Skull 1")]
    [InlineData("attack always", "R 4, ZoomRed 2, Skull 1")]
    [InlineData("attack from 4,5", "R 4")]
    [InlineData("enemy's attack", "EnemyAttack 4")]
    [InlineData("skill", "B 4, BFlash 2")]
    [InlineData("second step", "MultiStep 4, MultiStepFlash 2")]
    [InlineData("hit", "ZoomRed 1, Skull 1, RFlash 9")]
    // Only one of the two will be struck, and chance says which.
    [InlineData("hit of one", "ZoomRed 1, RFlash 9")]
    [InlineData("help", "ZoomBlue 1, FriendRange 9")]
    public void Each_range_has_its_marks(string shown, string marks)
    {
        using var field = new CastField();
        field.Enemy("2,3").hpBase = 50;
        field.Enemy("3,2");
        var action = field.Ask(field.Skill(row =>
        {
            (row.UseRange, row.MiniDistance, row.Distance, row.VAttackDamage) = (2, 1, 1, 100);
            (row.FireRange, row.DamageDistance) = (4, 1);
            row.MaxAffectNum = shown == "hit of one" ? 1 : 0;
            if (shown == "help")
                (row.LockColor, row.DamageColor) = (1, 1);
            else
                row.DamageLogic = 1;
        }));
        Host.Current.Assets.Open(ContentFolder.Find());
        BoardScene.IsShown = true;
        GameGlobal.Instance.AlwaysShowAttack = shown == "attack always";
        if (shown.Contains("attack"))
            action.SetHurtType(AttackType.Attack);
        switch (shown)
        {
            case "hit" or "hit of one" or "help":
                action.ShowSkillFireRange(new MapVector(2, 3)); break;
            case "attack from 4,5":
                action.ShowSkillUseRange(new MapVector(4, 5), false); break;
            default:
                action.ShowSkillUseRange(shown is "enemy's attack" or "second step"); break;
        }
        Assert.Equal(marks, Marks());
    }

    private static string Marks()
    {
        var counts = new SortedDictionary<int, int>();
        for (var i = 0; i < MapVector.MAP_WIDTH * MapVector.MAP_HEIGHT; i++)
        {
            var unit = Map.Instance.GridManager.GetUnit(i % MapVector.MAP_WIDTH, i / MapVector.MAP_WIDTH)!;
            SceneObject?[] kinds = [unit.gridR, unit.gridB, unit.gridBFlash, unit.gridMS, unit.gridMSFlash, unit.gridEnemyAttack, unit.gridZoomR, unit.gridZoomB, unit.gridSkull, unit.gridRFlash, unit.gridFriend];
            for (var kind = 0; kind < kinds.Length; kind++)
            {
                if (kinds[kind]!.Active)
                    counts[kind] = counts.GetValueOrDefault(kind) + 1;
            }
        }
        return string.Join(", ", counts.Select(static count => $"{names[count.Key]} {count.Value}"));
    }

    private static readonly string[] names = ["R", "B", "BFlash", "MultiStep", "MultiStepFlash", "EnemyAttack", "ZoomRed", "ZoomBlue", "Skull", "RFlash", "FriendRange"];
}
