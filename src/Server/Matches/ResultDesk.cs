using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Chests;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Stages;
using Runemarch.Server.Tournaments;

namespace Runemarch.Server.Matches;

/// <summary>Keeps the books of matches: results, ladders and pay.</summary>
public sealed class ResultDesk
{
    public const int BestForm = 5;

    private readonly Realm _realm;

    public ResultDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_PVP_BATTLE_END, End);
        realm.Events.NewDay.Tell += TellRecord;
        realm.Events.Entered.Change += BookOpen;
        realm.Events.Entered.Tell += TellRecord;
        realm.Events.CameHome += PayOpen;
    }

    private void TellRecord(Player player) => player.Send(PlayerPushes.MatchRecord(player.Glance, _realm.Rules, _realm.Agenda));

    private void End(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        body.ReadInt32();
        body.ReadInt32();
        var heroKills = Math.Clamp(body.ReadInt32(), 0, 100);
        var minionKills = Math.Clamp(body.ReadInt32(), 0, 1000);
        if (player is { Battle: null, Glance.FinishedStage: not 0 })
        {
            // The first answer went into a link that had died without a word.
            TellScore(LadderRules.ShownOf(player.Glance).Score);
            return;
        }
        var battle = player.Battle ?? throw new Refusal();
        question.Hold(_realm.Options.GiveUpTime + 3 * _realm.Options.EndTime);
        Refusal.Unless(battle.AskResult(player, result =>
        {
            if (result.Counts)
                CountKills(player.State, battle.SetUp.FightType, heroKills, minionKills);
            if (result.IsOpen)
                player.Send(MatchPushes.Say(RoomNote.ResultLater));
            ShowPay(battle, player, result);
            // Another match may have been booked since this one began: its points are none of this page's.
            TellScore(Math.Max(Ladder.FirstScore, battle.ScoreOf(player) + result.Points));
        }));

        void TellScore(int score) => question.Reply(Question.Answer(Question.Done).I32(PlayerRank.GetRank(score)).I32(score));
    }

    /// <summary>Writes a match into its player's books, the moment that the result stands. Tells what is left of the result there.</summary>
    public MatchResult Book(Player player, MatchOutcome match)
    {
        var state = player.State;
        // A win is claimed against the computer, or handed over by a friend, perhaps for the rank alone. A loss stays one.
        var isWon = match.WinType == StageDesk.Win;
        if ((match.IsPaid || isWon) && !_realm.Stages.IsPossible(player, _realm.Rules.GetStage(match.Stage)))
        {
            if (isWon)
                return MatchResult.Void;
            match.IsPaid = false;
        }
        if (match.IsPaid)
            state.OpenPays.Add(match);
        // At the next visit the player reads why the match was lost.
        state.HasFled |= match.IsFlight;
        return new MatchResult(match.WinType, Counts: true, match.IsPaid) { Points = match.FightType == ManagerMatch.FIGHT_FRIEND_WEAPON ? 0 : Record(player, match) };
    }

    /// <summary>The server has ended before these matches had a result.</summary>
    private void BookOpen(Player player)
    {
        foreach (var match in player.Glance.OpenMatches.Where(match => !_realm.Matches.IsOn(match.Match)).ToList())
        {
            player.State.OpenMatches.Remove(match);
            Book(player, match);
        }
    }

    /// <summary>Ladder and wins, of which the player hears. Returns the points on the ladder that everybody sees.</summary>
    private int Record(Player player, MatchOutcome match)
    {
        // It may have begun in the old season, and counts for the new one.
        _realm.Desk<SeasonDesk>().Close(player);
        var (type, state) = (match.FightType, player.State);
        var before = LadderRules.ShownOf(state).Score;
        if (IsRanked(type))
            LadderRules.Settle(LadderRules.ShownOf(state), match.ScoreAgainst, match.WinType);
        if (type == ManagerMatch.FIGHT_RANK_1V1)
            LadderRules.Settle(state.OneOnOne, match.DuelScoreAgainst, match.WinType);
        // A player who has left never asks for the result, so it is sent now.
        _realm.Then(() => TellRecord(player));
        if (TournamentDesk.IsEventMatch(type))
            _realm.Desk<TournamentDesk>().Book(player, match.WinType);
        else if (MatchDesk.IsSearched(type))
            state.Form = Math.Clamp(state.Form + (match.WinType == StageDesk.Win ? 1 : match.WinType == StageDesk.Lose ? -1 : 0), 0, BestForm);
        if (match.WinType == StageDesk.Win)
        {
            CountsOf(state, type).Wins++;
            state.HeroWins[match.Hero] = state.HeroWins.GetValueOrDefault(match.Hero) + 1;
        }
        return LadderRules.ShownOf(state).Score - before;
    }

    /// <summary>All that goes out before the result page opens.</summary>
    private void ShowPay(Battle battle, Player player, MatchResult result)
    {
        if (player.Glance.OpenPays.Find(pay => pay.Match == battle.SetUp.Name) is { } pay)
        {
            PayOut(player, pay, RewardCause.Battle);
            return;
        }
        _realm.Purse.Grant(player, RewardCause.Battle);
        if (battle.SetUp.FightType == ManagerMatch.FIGHT_FRIEND_WEAPON)
            return;
        TellRecord(player);
        player.SendHeroes(battle.HeroOf(player));
        if (result is { Counts: true, WinType: StageDesk.Lose })
            _realm.Deeds.Report(player, DeedKind.BattleLeft, battle.SetUp.Stage);
    }

    /// <summary>
    /// A player is back in the lobby. What the last matches owe is given there if no result page could show it: the player had closed the
    /// game, the result came late, or the server ended before.
    /// </summary>
    public void PayOpen(Player player)
    {
        if (player is not { Session.IsInside: true, Activity: GameDef.PLAYER_STATE_LOBBY, Battle: null })
            return;
        if (player.Glance.MatchEnergy > 0)
        {
            if (!_realm.Options.IsGuest)
                _realm.Purse.Give(player, Reward.Energy(player.State.MatchEnergy));
            player.State.MatchEnergy = 0;
        }
        foreach (var pay in player.Glance.OpenPays.ToList())
            PayOut(player, pay, RewardCause.Prize);
        if (player.Glance.IsResultVoid)
        {
            player.State.IsResultVoid = false;
            player.Send(MatchPushes.Say(RoomNote.ResultVoid));
        }
    }

    private void PayOut(Player player, MatchOutcome pay, RewardCause cause)
    {
        player.State.OpenPays.RemoveAll(other => other.Match == pay.Match);
        var (type, row) = (pay.FightType, _realm.Rules.GetStage(pay.Stage));
        if (row is null)
            _realm.Purse.Grant(player, cause);
        else if (type == ManagerMatch.FIGHT_FRIEND_WEAPON)
            _realm.Stages.SettleShared(player, row, pay.WinType, cause);
        else
            _realm.Stages.PayMatch(player, row, pay.WinType, ChestFor(pay), cause);
        if (type == ManagerMatch.FIGHT_FRIEND_WEAPON)
            return;
        TellRecord(player);
        player.SendHeroes(pay.Hero);
        ReportDeeds(player, type, pay.Hero, pay.WinType == StageDesk.Win);
    }

    /// <summary>Friends could hand each other chests, and events have prizes of their own.</summary>
    private Reward ChestFor(MatchOutcome pay) =>
        pay.WinType == StageDesk.Win && MatchDesk.IsSearched(pay.FightType) && !TournamentDesk.IsEventMatch(pay.FightType) ? _realm.Desk<ChestDesk>().Draw() : default;

    private void ReportDeeds(Player player, int type, int hero, bool isWon)
    {
        _realm.Deeds.Report(player, DeedKind.MatchPlayed, hero, detail: type);
        if (isWon)
            _realm.Deeds.Report(player, DeedKind.MatchWon, hero, detail: type);
        if (IsRanked(type))
            _realm.Deeds.Report(player, DeedKind.RankHeld, PlayerRank.GetRank(LadderRules.ShownOf(player.State).Score), detail: type);
    }

    /// <summary>The client's word, so they are only ever shown, never paid for.</summary>
    private static void CountKills(PlayerState state, int type, int heroes, int minions)
    {
        if (type == ManagerMatch.FIGHT_FRIEND_WEAPON)
            return;
        CountsOf(state, type).HeroKills += heroes;
        CountsOf(state, type).MinionKills += minions;
    }

    private static MatchCounts CountsOf(PlayerState state, int type) => IsRanked(type) ? state.Ranked : state.Free;

    private static bool IsRanked(int type) => type is ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_RANK_2V2;
}
