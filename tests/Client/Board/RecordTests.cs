using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class RecordTests
{
    [Theory]
    // Effects as target, kind and value: a and b are pikes, c is a sling, h the hero itself. Then the lines that they make.
    [InlineData("aD50 bD50 cD50", "sling 50 x1, pike 50 x2")]
    [InlineData("aD50 bD60", "pike 60 x1, pike 50 x1")]
    [InlineData("hD10 hD10 aD20", "pike 20 x1, self 20 x1")]
    // Only the first effect on a unit takes up others of its kind.
    [InlineData("aD10 aH5 aH7 aD1", "pike 7 x1, pike 5 x1, pike 11 x1")]
    [InlineData("aN0 aD10 aN0", "pike 10 x1")]
    [InlineData("", "nobody 0 x0")]
    public void Equal_effects_share_a_line(string effects, string expected)
    {
        using var battle = new TestBattle();
        var (pike, sling) = (battle.Monster(), battle.Monster());
        var hero = battle.PlaceHero(0, 0);
        var units = new Dictionary<char, CharObject>
        {
            ['a'] = battle.Place(pike, 1, 0, 2),
            ['b'] = battle.Place(pike, 2, 0, 2),
            ['c'] = battle.Place(sling, 3, 0, 2),
            ['h'] = hero,
        };
        var record = battle.Scene.recordManager.GetNewRecord(hero)!;
        record.hType = HistoryHType.Skill;
        foreach (var effect in effects.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            record.AddEvent(units[effect[0]], effect[1] switch { 'D' => HistoryCType.Damage, 'H' => HistoryCType.Heal, _ => HistoryCType.Nothing }, int.Parse(effect[2..]));
        battle.Scene.recordManager.ArrangeRecord();
        Assert.Equal(expected, string.Join(", ", battle.Scene.recordManager.GetRecordList().Select(line => $"{Name(line)} {line.val} x{line.num}")));

        string Name(ArrangeHEvent line) => line.isSelf ? "self" : line.dataID == pike.id ? "pike" : line.dataID == sling.id ? "sling" : "nobody";
    }

    [Fact]
    public void The_log_keeps_the_newest_actions_that_matter()
    {
        using var battle = new TestBattle();
        var log = battle.Scene.recordManager;
        var minion = battle.Place(battle.Monster(), 0, 1, 2);
        var hero = battle.PlaceHero(0, 0);
        Assert.Null(log.GetNewRecord(battle.Place(battle.Monster(flag: MonsterGameData.FLAG_HIDE_INFO), 5, 5)));
        for (var i = 0; i < 11; i++)
            log.GetNewRecord(hero)!.param = i;
        log.GetNewRecord(minion)!.AddEvent(minion, HistoryCType.Damage, 5);
        Assert.Empty(log.GetRecordList());
        log.ArrangeRecord();
        Assert.Equal((12, 9), (log.arrangedID, log.GetRecordList().Count));
        Assert.Equal([10, 9, 8], log.GetRecordList().Take(3).Select(static line => line.param));
        Assert.Null(log.GetRecord(12));
        Assert.Null(log.GetRecord(1));
        Assert.NotNull(log.GetRecord(11));
        Assert.Null(log.GetRecord(-1));
        log.ClearRecord();
        Assert.Equal(1, log.GetNewRecord(hero)!.id);
    }

    [Theory]
    // Two members: h a human, c a computer player; then L lost, B out of time, S ended by the server, and the sync turn reached.
    [InlineData("h20 h20", "synced reached burnt")]
    [InlineData("h20 h19", "reached")]
    [InlineData("h19B h20", "reached burnt")]
    [InlineData("h19S h19S", "synced server burnt")]
    [InlineData("h20 c0", "synced reached")]
    [InlineData("h19L h20", "synced reached")]
    [InlineData("h19L h19L", "synced lost")]
    public void A_team_knows_how_far_its_members_are(string members, string expected)
    {
        using var battle = new TestBattle();
        var team = new BattleTeam(1);
        foreach (var member in members.Split(' '))
        {
            var player = new BattlePlayer(member[0] == 'h' ? 5u : 0, member[0] == 'c' ? 5u : 0, "", 0)
            {
                syncTurn = int.Parse(member[1..].TrimEnd('L', 'B', 'S')),
            };
            player.syncState |= member[^1] switch
            {
                'L' => BattlePlayer.SYNC_STATE_C_LOSE,
                'B' => BattlePlayer.SYNC_STATE_S_ROPEBURN,
                'S' => BattlePlayer.SYNC_STATE_S_SWITCH,
                _ => 0,
            };
            team.AddMember(player);
        }
        var answers = new (string Name, bool Holds)[]
        {
            ("synced", team.IsAllSyncTurn(20)), ("reached", team.CheckSyncTurn(20)), ("server", team.isServerSyncTurn()), ("burnt", team.IsRopeBurn(20)), ("lost", team.IsLose()),
        };
        Assert.Equal(expected, string.Join(" ", answers.Where(static answer => answer.Holds).Select(static answer => answer.Name)));
    }
}
