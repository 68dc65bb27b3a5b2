using Runemarch.Client.Data;
using Runemarch.Server.Goods;
using Runemarch.Server.People;

namespace Runemarch.Server.Tournaments;

/// <summary>A PvP event at one moment: its rows, and its round that runs or comes next. A timed one comes back every week.</summary>
public sealed class Tournament
{
    private const int Week = 7;

    /// <summary>1970 began on a Thursday.</summary>
    private const int FirstMonday = 4;

    private Tournament(List<ChallengeGameData> rows, Agenda agenda)
    {
        Rows = rows;
        if ((Root.flag & ChallengeGameData.CHALLENGE_FLAG_ACTIVITY) == 0)
            return;
        var start = agenda.Day - (agenda.Day - FirstMonday - Root.weekday) % Week;
        if (agenda.Day >= start + Root.days)
        {
            start += Week;
            StartsIn = (int)(agenda.StartOf(start) - agenda.Seconds);
        }
        Ends = agenda.StartOf(start + Root.days);
    }

    /// <summary>The event itself, then a row for each win.</summary>
    public List<ChallengeGameData> Rows { get; }

    public ChallengeGameData Root => Rows[0];

    public int StartsIn { get; }

    /// <summary>Seconds since 1970.</summary>
    public long Ends { get; } = long.MaxValue;

    public bool IsRunning => StartsIn == 0;

    public static Tournament? Find(int group, Agenda agenda) =>
        ChallengeDataPacket.Instance.GetChallengeGroupData(group) is { Count: > 0 } rows ? new Tournament(rows, agenda) : null;

    public static IEnumerable<Tournament> All(Agenda agenda) =>
        Enumerable.Range(1, ChallengeDataPacket.Instance.GetMaxGroupID()).Select(group => Find(group, agenda)).OfType<Tournament>();

    /// <summary>At the top, out of lives, or out of time.</summary>
    public bool IsOver(TournamentRun run) => run.Wins >= Rows.Count - 1 || run.Losses >= Root.max_fail || !IsThisRound(run.Ends);

    /// <summary>What a run has won, equal things added up.</summary>
    public IEnumerable<Reward> PrizesOf(TournamentRun run) => Rows.Take(run.Wins + 1)
        .SelectMany(static row => Reward.Of(row.r_type, row.r_id, row.r_num))
        .GroupBy(static reward => (reward.Type, reward.Id), static (thing, all) => new Reward(thing.Type, thing.Id, all.Sum(static reward => reward.Count)));

    public Reward SpecialOf(int stage) => Rows.ElementAtOrDefault(stage) is { } row ? new Reward(row.spr_type, row.spr_id, row.spr_num) : default;

    /// <summary>Those of earlier rounds don't count.</summary>
    public TournamentEntries EntriesOf(PlayerState state) =>
        state.Entries.GetValueOrDefault(Root.group) is { } entries && IsThisRound(entries.Ends) ? entries : new TournamentEntries { Ends = Ends };

    /// <summary>Summer time, or a machine that has travelled, moves the end by some hours.</summary>
    private bool IsThisRound(long ends) => Math.Abs(ends - Ends) < Agenda.SecondsOfDay;
}
