/*
 * Chooses and plays one battle at a time, with a random draw for the result. Fight asks WantsMatch
 * and ChooseStage what comes next, hands over to PlayStage or PlayMatch, which send the commands
 * and move the clock, and then updates the diary. The diary's count of battles steers WantsMatch
 * in turn, and the stages in _lostToday steer ChooseStage until Play clears them for the next
 * visit.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.Stages;
using Runemarch.Tests.Players;
using static Runemarch.Client.Data.ActivityGameData;
using static Runemarch.Client.Data.FunctionStateManager;
using static Runemarch.Client.Net.ManagerMatch;

namespace Runemarch.Tests.Bench;

// Which battle comes next. It isn't fought: luck says who wins.
internal sealed partial class Regular
{
    /// <summary>
    /// Play begins a battle only if this much time is left. With the lobby a round takes 4.5
    /// minutes, so half an hour without lessons has room for six.
    /// </summary>
    private const double BattleMinutes = 4;
    private const double LobbyMinutes = 0.5;
    private const double MatchChance = 0.5;
    private const int FirstHero = 2;
    private const int RankedDuels = FUNCTION_TYPE_LEGEND_2;

    /// <summary>Along the three stages of a level or a place, as the command "adventures" finds them.</summary>
    private static readonly double[] chances = [0.95, 0.8, 0.55];

    /// <summary>A stage that was lost waits for the next day, or until nothing else is new.</summary>
    private readonly HashSet<int> _lostToday = [];

    private void Fight()
    {
        var stage = WantsMatch() ? null : ChooseStage();
        // Too little energy doesn't end the visit: it is counted, and a match is played instead,
        // even by a habit that otherwise plays none.
        if (stage is not null && Owned(GameDef.REWARD_TYPE_ENERGY) < stage.ap)
        {
            Diary.Stops++;
            stage = null;
        }
        if (stage is null)
            PlayMatch();
        else
            PlayStage(stage);
        Diary.Battles++;
        Diary.LeastEnergy = Math.Min(Diary.LeastEnergy, Owned(GameDef.REWARD_TYPE_ENERGY));
        Spend(LobbyMinutes);
    }

    /// <summary>
    /// Battles counts those already over, so with MatchEvery 3 the third, sixth and ninth are
    /// matches. A quest can claim only every second battle, which leaves room for stages. The very
    /// first is never a match by choice.
    /// </summary>
    private bool WantsMatch() => _habit.MatchEvery > 0 && Diary.Battles > 0
        && ((Diary.Battles + 1) % _habit.MatchEvery == 0 || (Diary.Battles % 2 == 1 && OpenQuests().Any(static quest => quest is { post: GameDef.ACTIVITY_POST_DAY, goal: GOAL_MATCHES or GOAL_MATCH_WINS })));

    private IEnumerable<ActivityGameData> OpenQuests() =>
        ActivityDataPacket.Instance.DataList.Where(row => State.Quests.Dealt.Contains(row.id) && !State.Quests.Done.Contains(row.id));

    /// <summary>What was never won, the easiest first; then what a quest asks for; then what pays best.</summary>
    private StageGameData ChooseStage()
    {
        // FightTypeOf checks features, daily runs and the needed hero; IsOpen has its own say. A
        // stage must pass both.
        var open = _home.Realm.Rules.Stages.Where(row => FightTypeOf(row) != FIGHT_NONE && StageDesk.IsOpen(State, row)).ToList();
        var asked = OpenQuests().Where(static quest => quest.goal == GOAL_STAGE_WINS).Select(static quest => quest.goal_id).ToList();
        // False sorts before true, so at equal difficulty the ids from BATTLE_HERO_NORMAL_STAGEID
        // upwards come first. Without a new stage, one that a quest asks for beats any pay; then
        // 100 money at 0.95 beats 150 at 0.55. If nothing is open the result is null despite its
        // type, and Fight plays a match.
        return open.Where(row => !IsWon(row) && !_lostToday.Contains(row.id)).MinBy(static row => (row.event_difficulty, row.id < GameDef.BATTLE_HERO_NORMAL_STAGEID))
            ?? open.MaxBy(row => (asked.Contains(FightTypeOf(row)), row.r_money * ChanceOf(row)))!;
    }

    /// <summary>
    /// A stage with a group is judged by the group's entry, so a win there counts for all its
    /// stages. No entry means not won.
    /// </summary>
    private bool IsWon(StageGameData row) => (row.group != 0 ? State.Groups.GetValueOrDefault(row.group) : State.Stages.GetValueOrDefault(row.id))?.Stars[0] ?? false;

    /// <summary>None for a stage that this player can't enter now.</summary>
    private int FightTypeOf(StageGameData row) => row.id switch
    {
        > GameDef.BATTLE_DAILY_STAGEID and < GameDef.BATTLE_WEAPON_STAGEID when Has(FUNCTION_TYPE_DAILY_STAGE) && State.Today.DailyRuns < StagePushes.DailyRuns => FIGHT_DAILY,
        > GameDef.BATTLE_WEAPON_STAGEID and < GameDef.BATTLE_EVENT_STAGEID when Has(FUNCTION_TYPE_LEGEND_STAGE) => FIGHT_WEAPON_HUNT,
        > GameDef.BATTLE_EVENT_STAGEID and < GameDef.BATTLE_HERO_NORMAL_STAGEID when Has(FUNCTION_TYPE_ACTIVITY_STAGE) => FIGHT_EVENT_CHALLENGE,
        > GameDef.BATTLE_HERO_NORMAL_STAGEID and < GameDef.BATTLE_HERO_END when State.OwnsHero(row.needhero[0]) => FIGHT_HERO_ADVENTURE,
        _ => FIGHT_NONE,
    };

    /// <summary>
    /// sortid counts from 1 and the chances repeat: 1, 2, 3 give 0.95, 0.8, 0.55, and 4 gives 0.95
    /// again.
    /// </summary>
    private static double ChanceOf(StageGameData row) => chances[(row.sortid - 1) % chances.Length];

    private void PlayStage(StageGameData row)
    {
        // Whether the stage is new must be read before the result is sent, because a win changes
        // the state that IsWon looks at.
        var (fightType, isNew, isWon) = (FightTypeOf(row), !IsWon(row), _luck.NextDouble() < ChanceOf(row));
        var (halfTurns, towersLost) = (_luck.Next(8, 24), _luck.Next(2));
        Do(Protocol.CMD_SINGLE_BATTLE_STAGE, message => message.I32(row.id).I32(fightType));
        Spend(BattleMinutes);
        Do(Protocol.CMD_SINGLE_BATTLE_END, message => message
            .I32(row.id).U8(0).U8(isWon ? StageDesk.Win : StageDesk.Lose).U8(1).I32(FirstHero).U8(halfTurns).I32(towersLost).I32(0));
        // The special reward is asked for only after a first win, and only where the row has one
        // and the stage is no hunt; Do would throw on a refusal.
        if (!isWon)
            _lostToday.Add(row.id);
        else if (isNew && row.spr_type != 0 && !StageKinds.IsHunt(row.id))
            Do(Protocol.CMD_STAGE_SPECIAL_REWARD, message => message.I32(row.id));
    }

    /// <summary>Nobody else searches, so the computer comes.</summary>
    private void PlayMatch()
    {
        var end = Minute + BattleMinutes;
        var script = new MatchScript(_client.Id, _client.Send) { HalfTurns = 2, Winner = _luck.NextDouble() < MatchChance ? 1 : 2 };
        Do(Protocol.CMD_BATTLE_MATCH, message => message.U8(Has(RankedDuels) ? FIGHT_RANK_1V1 : FIGHT_FREE_1V1).U16(FirstHero).U8(0).U8(0));
        while (!script.IsFinished)
        {
            // Gives up after four minutes of game time instead of looping forever.
            if (Minute >= end)
                throw new InvalidOperationException($"the match stands still in minute {Minute:0}");
            // Each pass moves the clock by a second, gives the script what was heard and clears
            // it, so that no message is handled twice, and then lets the script act.
            _home.Sleep(TimeSpan.FromSeconds(1));
            _client.Heard.ForEach(script.Hear);
            _client.Clear();
            script.Go();
        }
        Do(Protocol.CMD_PVP_BATTLE_END, static message => message.I32(0).I32(0).I32(0).I32(0));
        // Fills up the rest, so that a match costs as much time as a stage.
        Spend(end - Minute);
    }
}
