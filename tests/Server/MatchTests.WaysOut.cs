using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Matches;
using Runemarch.Server.People;
using Runemarch.Server.Stages;
using Runemarch.Server.Tournaments;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Server;

// Nobody fares better by leaving than by playing on.
public sealed partial class MatchTests
{
    private const int Early = 3, Late = 13, Pairs = 2;

    private enum Outcome
    {
        Lost,
        None,
        Won,
    }

    /// <summary>By the moment and what the player does then: what stands in the ladder or the cup, and what the match pays.</summary>
    private static readonly Dictionary<string, (Outcome Outcome, int Exp, int Money)> waysOut = new()
    {
        ["end: has won"] = (Outcome.Won, 30, 50),
        ["end: has lost"] = (Outcome.Lost, 20, 0),
        ["end: has lost and closes the game"] = (Outcome.Lost, 0, 0),
        ["end: has lost and starts anew"] = (Outcome.Lost, 0, 0),
        ["search: cancels"] = (Outcome.None, 0, 0),
        ["search: closes the game"] = (Outcome.None, 0, 0),
        ["search: starts anew"] = (Outcome.None, 0, 0),
        ["loading: closes the game"] = (Outcome.Lost, 0, 0),
        ["loading: starts anew"] = (Outcome.Lost, 0, 0),
        ["set-up: closes the game"] = (Outcome.Lost, 0, 0),
        ["set-up: starts anew"] = (Outcome.Lost, 0, 0),
        ["early: gives up"] = (Outcome.Lost, 0, 0),
        ["early: closes the game"] = (Outcome.Lost, 0, 0),
        ["early: starts anew"] = (Outcome.Lost, 0, 0),
        ["late: gives up"] = (Outcome.Lost, 20, 0),
        ["late: closes the game"] = (Outcome.Lost, 0, 0),
        ["late: starts anew"] = (Outcome.Lost, 0, 0),
        ["late: cuts the link"] = (Outcome.None, 0, 0),
        ["late: cuts the link for the fourth time"] = (Outcome.Lost, 0, 0),
    };

    /// <summary>Only friends meet no computer; a legend they fight side by side. With other people a match goes on after a cut link.</summary>
    public static TheoryData<string, int, bool> WaysOut => new(
        from way in waysOut.Keys
        from fightType in new[]
        {
            ManagerMatch.FIGHT_FREE_1V1, ManagerMatch.FIGHT_RANK_1V1, ManagerMatch.FIGHT_FREE_2V2, ManagerMatch.FIGHT_RANK_2V2,
            ManagerMatch.FIGHT_CHALLENGE_1V1, ManagerMatch.FIGHT_CHALLENGE_2V2, ManagerMatch.FIGHT_FRIEND_1V1, ManagerMatch.FIGHT_FRIEND_WEAPON,
        }
        from isAgainstPeople in new[] { false, true }
        where isAgainstPeople
            ? !MatchPushes.IsTeamFight(fightType) && !way.Contains("cuts the link", StringComparison.Ordinal)
            : !IsAmongFriends(fightType)
        select (way, fightType, isAgainstPeople));

    [Theory]
    [MemberData(nameof(WaysOut))]
    public void No_way_out_of_a_match_is_better_than_to_play_on(string way, int fightType, bool isAgainstPeople)
    {
        using var home = new TestRealm(static options => options with { ShortestWin = 10, ContentFolder = ContentFolder.Find(), PrepareNewcomer = Prepare });
        var (moment, act) = way.Split(": ") is [var first, var second] ? (first, second) : throw new ArgumentException(way);
        var winner = act == "has won" ? 1 : 2;
        var ada = new Fighter(home, "ada", halfTurns: Late + 1, winner);
        Fighter[] others = isAgainstPeople ? [new Fighter(home, "bob", halfTurns: Late + 1, winner)] : [];
        var player = ada.Client.Player;
        if (fightType == ManagerMatch.FIGHT_CHALLENGE_2V2)
            player.State.Run = new TournamentRun { Group = Pairs, Ends = Tournament.Find(Pairs, home.Realm.Agenda)!.Ends };
        var (exp, money) = (player.State.Exp, player.State.Money);

        var legend = fightType == ManagerMatch.FIGHT_FRIEND_WEAPON ? home.Realm.Rules.Stages.First(row => StageKinds.Fits(row.id, fightType) && StageDesk.IsOpen(player.State, row)) : null;
        if (IsAmongFriends(fightType))
            Invite(ada, others[0], legend?.id ?? 0);
        else
            ada.Search(fightType);
        if (moment != "search")
        {
            if (IsAmongFriends(fightType))
                Follow(others[0], ada, legend?.id ?? 0);
            else
                Array.ForEach(others, other => other.Search(fightType));
            home.Pass(others.Length > 0 ? 1 : 21);
            ada.Listen();
            PlayUntil(moment);
        }
        switch (act)
        {
            case "cancels":
                ada.Client.Ask(329, static message => message.U32(Protocol.CSIMP_CMD_CANCEL_BATTLE).I32(0));
                break;
            case "gives up":
                ada.Pass(ProtocolFight.FIGHT_PASS_SURRENDER, ada.Script.SyncTurn, new byte[5]);
                ada.EndMatch();
                break;
            case "has won" or "has lost":
                ada.EndMatch();
                break;
            default:
                player.State.Today.CutMatches = act.EndsWith("fourth time", StringComparison.Ordinal) ? 3 : 0;
                ada.Client.Drop();
                if (act.EndsWith("closes the game", StringComparison.Ordinal))
                    break;
                var again = home.Connect();
                again.LogIn("ada", code: act.EndsWith("starts anew", StringComparison.Ordinal) ? "another sign-in" : "TryLogin");
                again.EnterMap();
                break;
        }
        Fighter.PlayFor(home, 200, others);

        var state = player.State;
        var outcome = (state.TwoOnTwo.Score - 600, state.Run!.Wins - state.Run.Losses) switch
        {
            ( > 0, _) or (_, > 0) => Outcome.Won,
            ( < 0, _) or (_, < 0) => Outcome.Lost,
            _ => Outcome.None,
        };
        var isCounted = fightType is not (ManagerMatch.FIGHT_FREE_1V1 or ManagerMatch.FIGHT_FREE_2V2) && !IsAmongFriends(fightType);
        var pay = waysOut[way];
        if (legend is not null && pay.Outcome == Outcome.Won)
            (pay.Exp, pay.Money) = (legend.r_exp, legend.r_money);
        Assert.Equal(pay with { Outcome = isCounted ? pay.Outcome : Outcome.None }, (outcome, (int)(state.Exp - exp), state.Money - money));

        void PlayUntil(string moment)
        {
            if (moment == "loading")
                return;
            ada.Script.Go();
            if (moment == "set-up")
                return;
            home.Pass(12);
            var turn = moment == "early" ? Early : Late;
            Fighter.PlayOn(home, () => moment == "end" ? ada.Script.IsFinished : ada.Script.SyncTurn / 8 >= turn, [ada, .. others]);
        }
    }

    /// <summary>Two programs of one person, perhaps: the one leaves again and again, for the other's experience and rank.</summary>
    [Theory]
    [InlineData("gives up", 30)]
    [InlineData("closes the game at once", 0)]
    public void Wins_that_are_handed_over_bring_no_more_than_fast_play(string how, int ofWin)
    {
        const int rounds = 20;
        using var home = new TestRealm(static options => options with { ShortestWin = 10, ContentFolder = ContentFolder.Find(), PrepareNewcomer = Prepare });
        for (var round = 0; round < rounds; round++)
        {
            var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
            ada.Search(ManagerMatch.FIGHT_FREE_1V1);
            bob.Search(ManagerMatch.FIGHT_FREE_1V1);
            if (how != "gives up")
            {
                bob.Client.Tell(Protocol.CMD_LOGOUT);
                continue;
            }
            Fighter.PlayOn(home, () => bob.Script.SyncTurn / 8 >= Early, ada, bob);
            home.Pass(10);
            bob.Pass(ProtocolFight.FIGHT_PASS_SURRENDER, bob.Script.SyncTurn, new byte[5]);
            bob.EndMatch();
            ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
            ada.EndMatch();
        }
        var (winner, loser) = (home.Realm.People.FindKnown("ada")!.State, home.Realm.People.FindKnown("bob")!.State);
        Assert.InRange(winner.Free.Wins, 5, 10);
        Assert.Equal((ofWin * winner.Free.Wins, 0), (winner.Exp, loser.Exp));
    }

    private static bool IsAmongFriends(int fightType) => fightType is ManagerMatch.FIGHT_FRIEND_1V1 or ManagerMatch.FIGHT_FRIEND_WEAPON;

    private static void Follow(Fighter guest, Fighter host, int legend)
    {
        Assert.Equal(0, Accept(guest, host, legend));
        guest.Client.Player.State.HeroOf(1).IsBought = true;
        foreach (var (fighter, hero) in new[] { (host, 2), (guest, 1) })
            Assert.Equal(0, fighter.Client.Ask(59, message => message.U16(hero).U8(0)).ReadUInt8());
    }

    private static void Prepare(Realm realm, Player player)
    {
        player.State.OneOnOne.Score = player.State.TwoOnTwo.Score = 600;
        player.State.Quests = Seeds.WithoutQuests();
        player.State.Run = new TournamentRun { Group = 1, Ends = Tournament.Find(1, realm.Agenda)!.Ends };
    }
}
