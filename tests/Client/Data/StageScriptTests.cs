using Runemarch.Client.Battle.Flow;
using Runemarch.Tests.Client.Skills;
using Xunit;

namespace Runemarch.Tests.Client.Data;

public class StageScriptTests
{
    private const int Match = 101, Watchstone = 2101;

    [Theory]
    [InlineData("2001", "", 1)]
    [InlineData("1002", "", 2)]
    [InlineData("1001 2001", "", -1)]
    [InlineData("1001 2001", "1002", 2)]
    [InlineData("", "2002", 1)]
    public void Turn_21_decides_for_more_towers_and_after_it_the_next_one_counts(string fallenBefore, string fallenAfter, int winner)
    {
        using var set = new FirstSet(stage: Match);
        Fell(set, fallenBefore);
        Assert.Equal(-1, SceneBattle.Instance.CurBattleResult);
        for (var turn = 2; turn <= 11; turn++)
            BattleGlobal.Instance.OnEventNextTurn();
        BattleGlobal.Instance.OnEventStartTurn();
        Fell(set, fallenAfter);
        Assert.Equal(winner, SceneBattle.Instance.CurBattleResult);
    }

    private static void Fell(FirstSet set, string tags)
    {
        foreach (var tag in tags.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var tower = set.Place(Watchstone, "1,0", tag[0] - '0');
            tower.chessTag = int.Parse(tag);
            BattleGlobal.Instance.OnEventCharDie(tower);
        }
    }
}
