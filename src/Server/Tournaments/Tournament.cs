using Runemarch.Client.Data;
using Runemarch.Server.Goods;
using Runemarch.Server.People;

namespace Runemarch.Server.Tournaments;

/// <summary>A PvP event at one moment: its rows, and its round that runs or comes next. A timed one comes back every week.</summary>
public sealed class Tournament
{
    private const long Week = 7 * Agenda.SecondsOfDay;

    /// <summary>1970 began on a Thursday.</summary>
    private const int FirstMonday = 4;

    private Tournament(List<ChallengeGameData> rows, long now)
    {
        Rows = rows;
        if ((Root.flag & ChallengeGameData.CHALLENGE_FLAG_ACTIVITY) == 0)
            return;
        var length = (long)Root.days * Agenda.SecondsOfDay;
        var sinceStart = (now - (long)(FirstMonday + Root.weekday) * Agenda.SecondsOfDay) % Week;
        StartsIn = sinceStart < length ? 0 : (int)(Week - sinceStart);
        Ends = now - sinceStart + length + (IsRunning ? 0 : Week);
    }

    /// <summary>The event itself, then a row for each win.</summary>
    public List<ChallengeGameData> Rows { get; }

    public ChallengeGameData Root => Rows[0];

    public int StartsIn { get; }

    /// <summary>Seconds since 1970.</summary>
    public long Ends { get; } = long.MaxValue;

    public bool IsRunning => StartsIn == 0;

    public static Tournament? Find(int group, long now) =>
        ChallengeDataPacket.Instance.GetChallengeGroupData(group) is { Count: > 0 } rows ? new Tournament(rows, now) : null;

    public static IEnumerable<Tournament> All(long now) =>
        Enumerable.Range(1, ChallengeDataPacket.Instance.GetMaxGroupID()).Select(group => Find(group, now)).OfType<Tournament>();

    /// <summary>At the top, out of lives, or out of time.</summary>
    public bool IsOver(TournamentRun run) => run.Wins >= Rows.Count - 1 || run.Losses >= Root.max_fail || run.Ends != Ends;

    /// <summary>What a run has won, equal things added up.</summary>
    public IEnumerable<Reward> PrizesOf(TournamentRun run) => Rows.Take(run.Wins + 1)
        .SelectMany(static row => Reward.Of(row.r_type, row.r_id, row.r_num))
        .GroupBy(static reward => (reward.Type, reward.Id), static (thing, all) => new Reward(thing.Type, thing.Id, all.Sum(static reward => reward.Count)));

    public Reward SpecialOf(int stage) => Rows.ElementAtOrDefault(stage) is { } row ? new Reward(row.spr_type, row.spr_id, row.spr_num) : default;

    /// <summary>Those of earlier rounds don't count.</summary>
    public TournamentEntries EntriesOf(PlayerState state) =>
        state.Entries.GetValueOrDefault(Root.group) is { } entries && entries.Ends == Ends ? entries : new TournamentEntries { Ends = Ends };
}
