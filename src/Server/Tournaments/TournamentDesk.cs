/*
 * Takes a player through a PvP event, from entry to payout. Join charges for the entry and puts a
 * TournamentRun into the player's state, Admit checks each match search against it, Book adds the
 * result, and TakePrizes removes it and grants what was won. The run keeps just its group, end and
 * score, so RunOf looks up the event's rows anew through Tournament.Find. Steps that change the
 * run end up in Tell, which sends the full picture rather than a difference.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Tournaments;

/// <summary>PvP events: a player joins one, plays its matches until the run is over, and takes what it has won.</summary>
public sealed class TournamentDesk
{
    private const int FreeEntry = -1;

    private readonly Realm _realm;

    public TournamentDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD3, Protocol.CSIMP_CMD_JOIN_CHALLENGE, Join);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD3, Protocol.CSIMP_CMD_COLLECT_CHALLENGE_REWARD, TakePrizes);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD3, Protocol.CSIMP_CMD_COLLECT_CHALLENGE_SP_REWARD, TakeSpecial);
        realm.Events.Entered.Tell += Tell;
        realm.Events.NewDay.Tell += Tell;
    }

    public static bool IsEventMatch(int fightType) => fightType is ManagerMatch.FIGHT_CHALLENGE_1V1 or ManagerMatch.FIGHT_CHALLENGE_2V2;

    /// <summary>Refuses a search that doesn't belong to a run that goes on.</summary>
    public void Admit(Player player, int fightType, int hero)
    {
        var (run, tournament) = RunOf(player) ?? throw new Refusal(MsgboxCase.ACK_TYPE_CHALLENGE_JOIN_INVAILD);
        Refusal.If(tournament.IsOver(run), MsgboxCase.ACK_TYPE_CHALLENGE_FINISHED);
        // The last match may still turn out to have ended the run.
        Refusal.If(_realm.Matches.AwaitsEventResult(player), MsgboxCase.ACK_TYPE_CHALLENGE_NOT_FINISHED);
        // An event whose type is 0 is played one against one.
        Refusal.Unless(fightType == (tournament.Root.type > 0 ? tournament.Root.type : ManagerMatch.FIGHT_CHALLENGE_1V1), Ack.WrongFightType);
        Refusal.Unless(tournament.Root.heros == 0 || tournament.Root.heros == hero, Ack.BadData);
    }

    /// <summary>A draw neither climbs nor costs a life.</summary>
    public void Book(Player player, int winType)
    {
        // A result that comes when no run is left is dropped, which is why TakePrizes waits for
        // pending matches.
        if (player.State.Run is not { } run)
            return;
        run.Wins += winType == StageDesk.Win ? 1 : 0;
        run.Losses += winType == StageDesk.Lose ? 1 : 0;
        Tell(player);
    }

    private void Join(Session from, FlashAsyncResponse body, Question question)
    {
        var (player, group, payType) = (from.Player!, body.ReadInt32(), body.ReadInt32());
        var tournament = Tournament.Find(group, _realm.Agenda) ?? throw new Refusal(Ack.BadData);
        Refusal.Unless(tournament.IsRunning, Ack.NotNow);
        // A finished run blocks a new entry too, until TakePrizes has cleared it.
        Refusal.If(RunOf(player) is not null, MsgboxCase.ACK_TYPE_CHALLENGE_JOIN_INVAILD);
        // EntriesOf makes a new object when the stored one is missing or from an earlier round.
        // Storing it here lets the count below reach the player's state: three entries of last
        // week become 0, then 1.
        var (root, entries) = (tournament.Root, player.State.Entries[group] = tournament.EntriesOf(player.State));
        // The free entry is open only as the first of a round. Otherwise the position of payType
        // in CostType also picks the amount and the id: a match at index 1 costs CostCount[1] of
        // CostID[1].
        if (payType == FreeEntry)
            Refusal.Unless((root.flag & ChallengeGameData.CHALLENGE_FLAG_FIRST_FREE) != 0 && entries.Count == 0, Ack.BadData);
        else if (payType > 0 && Array.IndexOf(root.CostType, payType) is >= 0 and var price)
            _realm.Purse.Pay(player, payType, root.CostCount[price], root.CostID[price]);
        else
            throw new Refusal(Ack.BadData);
        (entries.Count, entries.WerePrizesTaken) = (entries.Count + 1, false);
        // The end is copied so that IsOver can tell later that the run's round has passed.
        player.State.Run = new TournamentRun { Group = group, Ends = tournament.Ends };
        Tell(player);
        question.Reply(Ack.Done);
    }

    /// <summary>Ends the run. Special rewards that were left behind come along.</summary>
    private void TakePrizes(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        var (run, tournament) = RunIn(player, body.ReadInt32());
        Refusal.Unless(tournament.IsOver(run) && player is { Battle: null, Room: null } && !_realm.Matches.AwaitsEventResult(player), MsgboxCase.ACK_TYPE_CHALLENGE_NOT_FINISHED);
        // The local variable still holds the score for the grant below, while a second request
        // finds no run and is refused.
        player.State.Run = null;
        // This sticks only while the round lasts; after it, EntriesOf returns an object that isn't
        // stored.
        tournament.EntriesOf(player.State).WerePrizesTaken = true;
        Tell(player);
        // With 3 wins and special 2 already taken, stages 1 and 3 are granted here.
        var specials = Enumerable.Range(1, run.Wins).Except(run.Specials).Select(tournament.SpecialOf);
        _realm.Purse.Grant(player, RewardCause.Prize, tournament.PrizesOf(run).Concat(specials));
        question.Reply(Ack.Done);
    }

    private void TakeSpecial(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        var (run, tournament) = RunIn(player, body.ReadInt32());
        var stage = body.ReadInt32();
        // Stage 0 is the event's own row, so stages count from 1 up to the wins.
        Refusal.If(stage < 1 || stage > run.Wins || tournament.SpecialOf(stage).Type == 0, MsgboxCase.ACK_TYPE_CHALLENGE_SPREWARD_INVAILD);
        // Add both marks the stage and returns false if it was marked before, so a special is
        // granted once per run.
        Refusal.Unless(run.Specials.Add(stage), MsgboxCase.ACK_TYPE_CHALLENGE_SPREWARD_MULTI_RECEIVE);
        Tell(player);
        _realm.Purse.Grant(player, RewardCause.Prize, tournament.SpecialOf(stage));
        question.Reply(Ack.Done);
    }

    /// <summary>A run in an event that the tables no longer have is none.</summary>
    private (TournamentRun Run, Tournament Tournament)? RunOf(Player player) =>
        player.Glance.Run is { } run && Tournament.Find(run.Group, _realm.Agenda) is { } tournament ? (run, tournament) : null;

    /// <summary>
    /// The group that the client names must be that of its own run.
    /// </summary>
    private (TournamentRun Run, Tournament Tournament) RunIn(Player player, int group) =>
        player.State.Run?.Group == group && RunOf(player) is { } joined ? joined : throw new Refusal(Ack.BadData);

    private void Tell(Player player)
    {
        const int runPart = 102, specialsPart = 104, prizesPart = 105, overPart = 106;
        var now = _realm.Agenda.Seconds;
        var (message, all) = (new Parts(Protocol.PRT_CHALLENGE), Tournament.All(_realm.Agenda).ToList());
        foreach (var one in all)
        {
            // The count is capped at 65535 to fit its 16 bits. An event without an end sends 0,
            // others the seconds left.
            message.Add(one.Root.group).U8(one.IsRunning ? 1 : 0).U16(Math.Min(one.EntriesOf(player.Glance).Count, ushort.MaxValue))
                .I32(one.StartsIn).I32(one.Ends == long.MaxValue ? 0 : (int)(one.Ends - now));
            for (var price = 0; price < one.Root.CostType.Length; price++)
                message.U16(one.Root.CostType[price]).I32(one.Root.CostID[price]).I32(one.Root.CostCount[price]);
        }
        var joined = RunOf(player);
        // Without a run, this empty one yields zeros and no specials, so the lambda that reads
        // joined below isn't called.
        var run = joined?.Run ?? new TournamentRun();
        player.Send(message
            .Add(runPart).I32(run.Group).I32(run.Wins).I32(run.Losses)
            .Add(specialsPart).Bits(run.Specials.Select(stage => joined!.Value.Tournament.Rows.ElementAtOrDefault(stage)?.id ?? 0))
            .Add(prizesPart).Bits(all.Where(one => one.EntriesOf(player.Glance).WerePrizesTaken).Select(static one => one.Root.group))
            .Add(overPart).Bits(joined?.Tournament.IsOver(run) is true ? [run.Group] : Enumerable.Empty<int>()));
    }
}
