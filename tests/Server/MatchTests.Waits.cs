using Runemarch.Client.Net;
using Runemarch.Server.Matches;
using Runemarch.Server.People;

namespace Runemarch.Tests.Server;

// What the server promises to end, it ends in time, whatever those do who are waited for, and everybody else.
public sealed partial class MatchTests
{
    private const double Absence = 120;

    /// <summary>What somebody waits for.</summary>
    public enum Wait
    {
        FirstTurn,
        OpponentsTurn,
        TurnOfThreeOthers,
        TurnOfPartners,
        Result,
        FalseEnd,
        Partner,
        Guest,
        SearchOfTwo,
    }

    /// <summary>What the late ones do instead.</summary>
    public enum Instead
    {
        Nothing,
        SayAllElse,
        StayAway,
        StayAtLogin,
        SignInAgainAndAgain,
        ComeAndGo,
    }

    /// <summary>Seconds that anybody waits at most: for those who are there, who don't come back, and who come and go.</summary>
    public static IEnumerable<TheoryDataRow<Wait, Instead, double>> Waits =>
        from row in new (Wait Wait, double? There, double? Away, double? Both)[]
        {
            (Wait.FirstTurn, 60 + 45, 60 + 45, 60 + 45),
            (Wait.OpponentsTurn, 30, 30, Absence),
            // Partners have the time of a turn, and only then anybody waits.
            (Wait.TurnOfThreeOthers, 60 + 30, 30, Absence),
            (Wait.TurnOfPartners, 60 + 30, 60 + 30, 60 + Absence),
            (Wait.Result, 30, 30, Absence + 30),
            // Somebody has named a winner in the middle of the match, and two others never come to the next turn.
            (Wait.FalseEnd, 30 + Absence, 30 + 2 * Absence, 30 + 2 * Absence),
            // Whose partner is there isn't kept: the room has a way out.
            (Wait.Partner, null, 30, null),
            (Wait.Guest, 58, 58, 58),
            (Wait.SearchOfTwo, 20, 30, 30),
        }
        from instead in Enum.GetValues<Instead>()
        let seconds = instead <= Instead.SayAllElse ? row.There : instead < Instead.ComeAndGo ? row.Away : row.Both
        where seconds is not null
        select new TheoryDataRow<Wait, Instead, double>(row.Wait, instead, seconds.Value);

    [Theory]
    [MemberData(nameof(Waits))]
    public void Nobody_keeps_others_waiting(Wait wait, Instead instead, double seconds)
    {
        const double slack = 12;
        using var home = new TestRealm();
        var (waits, watcher) = (new Fighter(home, "bob", halfTurns: 100), new Fighter(home, "eve"));
        string[] names = wait switch { Wait.TurnOfThreeOthers or Wait.FalseEnd => ["ada", "cy", "dan"], Wait.TurnOfPartners => ["ada", "cy"], _ => ["ada"] };
        var late = names.Select(name => new Fighter(home, name, halfTurns: 100)).ToArray();
        Fighter[] there = wait == Wait.TurnOfPartners ? [waits, new Fighter(home, "dan", halfTurns: 100)] : [waits];
        Begin(wait, home, there, late);
        var (player, room, battle) = (waits.Client.Player, waits.Client.Player.Room, waits.Client.Player.Battle);

        var (total, standing, longest) = (0, 0, 0);
        for (; total < 600 && StillPlays(); total++)
        {
            var stand = waits.Script.SyncTurn;
            foreach (var (place, one) in late.Index())
                Act(one, instead, total - 5 * place, player);
            if (instead == Instead.SayAllElse)
                SayAllElse(watcher.Client, player);
            Fighter.PlayFor(home, 1, there);
            standing = waits.Script.SyncTurn == stand ? standing + 1 : 0;
            longest = Math.Max(longest, standing);
        }
        Assert.InRange(longest, 1, seconds + slack);
        if (instead is Instead.StayAway or Instead.StayAtLogin or Instead.SignInAgainAndAgain)
            Assert.InRange(total, 1, Math.Max(seconds, Absence) + slack);

        bool StillPlays() => player.Room == room && player.Battle == battle
            && battle?.Fighters.All(fighter => fighter.HasLost || there.Any(one => one.Client.Player == fighter.Player)) != true;
    }

    private static void Begin(Wait wait, TestRealm home, Fighter[] there, Fighter[] late)
    {
        var waits = there[0];
        switch (wait)
        {
            case Wait.Partner or Wait.Guest:
                Invite(waits, late[0]);
                if (wait == Wait.Partner)
                    Assert.Equal(0, Accept(late[0], waits));
                return;
            case Wait.SearchOfTwo:
                waits.Client.Player.State.Friends.Add(late[0].Client.Id);
                var stage = waits.Client.Ask(63, message => message.U8(ManagerMatch.FIGHT_RANK_2V2).U32(late[0].Client.Id));
                Assert.Equal(0, stage.ReadUInt8());
                Assert.Equal(0, late[0].Client.Ask(50, message => message.U8(ManagerMatch.FIGHT_RANK_2V2).I32(stage.ReadInt32()).U32(waits.Client.Id)).ReadUInt8());
                Assert.Equal(0, waits.Client.Ask(59, static message => message.U16(1).U8(0)).ReadUInt8());
                Assert.Equal(0, late[0].Client.Ask(59, static message => message.U16(2).U8(0)).ReadUInt8());
                return;
        }
        Fighter[] all = [.. late, .. there];
        foreach (var one in all)
            one.Search(all.Length > 2 ? ManagerMatch.FIGHT_RANK_2V2 : Ranked);
        if (wait == Wait.FirstTurn)
            return;
        // Opponents of partners who act have no more to say.
        Fighter.PlayOn(home, () => wait == Wait.TurnOfPartners ? waits.Script.SyncTurn % 16 == 10 : waits.Script.Total >= 16, all);
        if (wait == Wait.FalseEnd)
            late[0].Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
        if (wait != Wait.Result)
            return;
        waits.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [2, 2]);
        waits.AskResult();
        waits.Script.IsIdle = true;
    }

    private static void Act(Fighter late, Instead instead, int second, Player waits)
    {
        const int rhythm = 20;
        var isRepeated = instead is Instead.SignInAgainAndAgain or Instead.ComeAndGo;
        if (instead == Instead.SayAllElse)
            SayAllElse(late.Client, waits);
        else if (instead >= Instead.StayAway && (isRepeated && second >= 0 ? second % rhythm : second) == 0)
            late.Client.Drop();
        else if (instead > Instead.StayAway && (isRepeated && second >= 0 ? second % rhythm : second) == 3)
            late.Reconnect(isWhole: instead == Instead.ComeAndGo);
    }

    /// <summary>But for what somebody waits for, and for a farewell.</summary>
    private static void SayAllElse(TestClient from, Player waits)
    {
        var player = from.Player;
        from.EnterMap(player.Battle?.SetUp.Stage ?? player.Room?.Stage ?? 0, 1_000_000);
        from.Tell(6, static message => message.U16(1));
        from.Tell(13, static message => message.U16(0).U16(1).U16((int)ProtocolFight.FIGHT_PASS_MOVE).U16(1).U8(0));
        from.Tell(14, static message => message.U16((int)Protocol.PASS_TYPE_BATTLE_CHAT).I32(1).I32(1));
        from.Tell(326, static message => message.U8(0).U32(Protocol.CSIMP_CMD_BATTLE_LOADING).I32(50));
        from.Request(74, static message => message.U16(2).U8(0));
        from.Request(329, message => message.U32(Protocol.CSIMP_CMD_VIEW_BATTLE).U32(waits.Id));
        from.Request(351, static message => message.I32(3).I32(2).I32(1).I32(9));
    }

    /// <summary>The other's client says at once that her time is up. Her link may break meanwhile.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    public void Who_thinks_has_the_whole_turn(int away)
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 4);
        ada.Script.IsIdle = true;
        if (away > 0)
        {
            ada.Client.Drop();
            Fighter.PlayFor(home, away, bob);
            ada.Reconnect();
        }
        Fighter.PlayFor(home, 60 - away, bob);
        Assert.Equal(PassRules.Steps + PassRules.HeroStep, bob.Script.SyncTurn);
    }

    /// <summary>Their clients count ten seconds of such a turn, and may be slow.</summary>
    [Fact]
    public void Nobody_is_late_in_the_turn_of_two_whose_links_are_cut()
    {
        const int theirTurn = 3 * PassRules.Steps + PassRules.FullSync;
        using var home = new TestRealm();
        var all = Array.ConvertAll(["ada", "cy", "bob", "dan"], name => new Fighter(home, name, halfTurns: 100));
        var (away, there) = (all[..2], all[2..]);
        Array.ForEach(all, static one => one.Search(ManagerMatch.FIGHT_RANK_2V2));
        Fighter.PlayOn(home, () => Array.TrueForAll(all, static one => one.Script.SyncTurn == theirTurn - PassRules.Steps), all);
        Array.ForEach(away, static one => one.Client.Drop());
        Fighter.PlayOn(home, () => Array.TrueForAll(there, static one => one.Script.SyncTurn == theirTurn), there);
        home.Pass(70);
        var ended = there[0].Client.Heard.Where(static message => message[0] == Protocol.PRT_FIGHT_PASS && message[10] == ProtocolFight.FIGHT_PASS_PLAYER_STATE)
            .Select(static message => BitConverter.ToUInt32(message, 12));
        Assert.Equal(away.Select(static one => one.Client.Id), ended);
    }

    /// <summary>All others who search for the same would be sent to that one's board.</summary>
    [Fact]
    public void Who_searches_before_having_come_in_and_hangs_up_leaves_no_search_behind()
    {
        using var home = new TestRealm();
        home.Enter("ada").Drop();
        var half = home.Connect();
        half.LogIn("ada");
        Player player = half.Player;
        half.Ask(Protocol.CMD_BATTLE_MATCH, static message => message.U8(Ranked).U16(2).U8(0).U8(0));
        Assert.NotNull(player.Room);
        half.Drop();
        home.Pass(31);
        Assert.Null(player.Room);
    }
}
