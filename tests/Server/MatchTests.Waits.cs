using Runemarch.Client.Net;
using Runemarch.Server.People;

namespace Runemarch.Tests.Server;

// What the server promises to end, it ends in time: also while somebody else does again and again whatever might begin a wait anew.
public sealed partial class MatchTests
{
    private const string Peace = "nothing";
    private const string SaysBack = "the late one says again and again to be back";
    private const string AsksToWatch = "a third one asks again and again to watch";
    private const string ComesAndGoes = "the late one's link comes and goes";
    private const string OnlySignsIn = "the late one's link comes back as far as the login, and goes";

    private const string StaysAtLogin = "signs in once and stays there";
    private const double SlowPlayer = 30;
    private const double Absence = 120;
    private const double Preparation = 60 + 45;
    private const double LastCall = 2 * 15;
    private const double Room = 30;
    private const double Invitation = 58;

    /// <summary>The seconds are those that anybody waits in peace; who isn't there, or comes and goes, has two minutes in all.</summary>
    [Theory]
    [InlineData("the match", Peace, Preparation)]
    [InlineData("the match", SaysBack, Preparation)]
    [InlineData("the match", AsksToWatch, Preparation)]
    [InlineData("the match", ComesAndGoes, Preparation)]
    [InlineData("the match", OnlySignsIn, Preparation)]
    [InlineData("a half-turn", Peace, SlowPlayer)]
    [InlineData("a half-turn", SaysBack, SlowPlayer)]
    [InlineData("a half-turn", AsksToWatch, SlowPlayer)]
    [InlineData("a half-turn", ComesAndGoes, Absence)]
    [InlineData("a half-turn", OnlySignsIn, Absence)]
    [InlineData("the victory", Peace, Absence)]
    [InlineData("the victory", AsksToWatch, Absence)]
    [InlineData("the victory", OnlySignsIn, Absence)]
    [InlineData("the victory", StaysAtLogin, Absence)]
    [InlineData("a half-turn", StaysAtLogin, SlowPlayer)]
    [InlineData("the result", StaysAtLogin, Absence + LastCall)]
    [InlineData("a partner", StaysAtLogin, Room)]
    [InlineData("a guest", StaysAtLogin, Invitation)]
    [InlineData("the match", StaysAtLogin, Preparation)]
    [InlineData("the result", Peace, LastCall)]
    [InlineData("the result", SaysBack, LastCall)]
    [InlineData("the result", AsksToWatch, LastCall)]
    [InlineData("the result", ComesAndGoes, Absence + LastCall)]
    [InlineData("the result", OnlySignsIn, Absence + LastCall)]
    [InlineData("a partner", Peace, Room)]
    [InlineData("a partner", OnlySignsIn, Room)]
    [InlineData("a guest", Peace, Invitation)]
    [InlineData("a guest", ComesAndGoes, Invitation)]
    [InlineData("a guest", OnlySignsIn, Invitation)]
    public void Nobody_makes_others_wait_longer(string wait, string meanwhile, double seconds)
    {
        const double slack = 12;
        using var home = new TestRealm();
        var (eve, late, waiting) = (new Fighter(home, "eve"), new Fighter(home, "ada", halfTurns: 100), new Fighter(home, "bob", halfTurns: 100));
        var player = late.Client.Player;
        if (wait is "a partner" or "a guest")
        {
            Invite(waiting, late);
            if (wait == "a partner")
                Assert.Equal(0, Accept(late, waiting));
        }
        else
        {
            late.Search(Ranked);
            waiting.Search(Ranked);
            if (wait != "the match")
                Fighter.PlayOn(home, () => waiting.Script.Total >= 8, late, waiting);
        }
        if (wait == "the result")
        {
            waiting.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [2, 2]);
            waiting.AskResult();
            waiting.Script.IsIdle = true;
        }
        if (wait is "the victory" or "a partner")
            late.Client.Drop();

        var (longest, standing, battle) = (0, 0, player.Battle);
        for (var passed = 1; passed <= 600 && !IsOver(); passed++)
        {
            var stand = waiting.Script.SyncTurn;
            Disturb(passed);
            Fighter.PlayFor(home, 1, waiting);
            standing = waiting.Script.SyncTurn == stand ? standing + 1 : 0;
            longest = wait == "a half-turn" ? Math.Max(longest, standing) : passed;
        }
        Assert.InRange(longest, 1, seconds + slack);

        bool IsOver() => wait switch
        {
            "a partner" or "a guest" => waiting.Client.Player.Room is null,
            "the match" or "the result" => waiting.Client.Player.Battle is null,
            _ => battle!.Fighters.Single(fighter => fighter.Player == player).HasLost,
        };

        void Disturb(int second)
        {
            if (meanwhile == StaysAtLogin)
            {
                if (second == 1 && wait is not ("the victory" or "a partner"))
                    late.Client.Drop();
                if (second == 3)
                    late.Reconnect(isWhole: false);
            }
            else if (meanwhile == SaysBack && second % 5 == 0)
                late.Client.EnterMap(3, 1_000_000);
            else if (meanwhile == AsksToWatch && second % 5 == 0)
                eve.Client.Ask(329, message => message.U32(Protocol.CSIMP_CMD_VIEW_BATTLE).U32(player.Id));
            else if (meanwhile is ComesAndGoes or OnlySignsIn && second % 20 == 0)
                late.Client.Drop();
            else if (meanwhile is ComesAndGoes or OnlySignsIn && second % 20 == 3)
                late.Reconnect(isWhole: meanwhile == ComesAndGoes);
        }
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
        home.Pass(Room + 1);
        Assert.Null(player.Room);
    }
}
