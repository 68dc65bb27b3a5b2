using Runemarch.Client.Data;
using Runemarch.Server.People;

namespace Runemarch.Tests.Bench;

/// <summary>What became of a scripted player, and when.</summary>
internal sealed class Diary
{
    private readonly HashSet<string> _known = [];

    public readonly record struct Evening(int Level, int Heroes, long Money, long Gold, int Battles, int Stops);

    public List<(double Minute, string What)> News { get; } = [];

    public List<Evening> Days { get; } = [];

    /// <summary>Earned so far, whatever became of it.</summary>
    public long Money { get; private set; }

    public long Gold { get; private set; }

    public int Battles { get; set; }

    /// <summary>In the end the player had every hero that is sold.</summary>
    public bool IsComplete { get; set; }

    /// <summary>How often the chosen stage cost more energy than there was.</summary>
    public int Stops { get; set; }

    public long LeastEnergy { get; set; } = long.MaxValue;

    public void Hear(Deed deed)
    {
        Money += deed is { Kind: DeedKind.Gained, Id: GameDef.REWARD_TYPE_MONEY } ? deed.Count : 0;
        Gold += deed is { Kind: DeedKind.Gained, Id: GameDef.REWARD_TYPE_GOLD } ? deed.Count : 0;
    }

    /// <summary>What a newcomer begins with is no news.</summary>
    public void Begin(PlayerState state) => _known.UnionWith(Belongings(state, level: 1));

    public void Note(double minute, PlayerState state, int level) => News.AddRange(Belongings(state, level).Where(_known.Add).Select(what => (minute, what)));

    public void EndDay(PlayerState state, int level) => Days.Add(new Evening(level, state.Heroes.Keys.Count(state.OwnsHero), Money, Gold, Battles, Stops));

    /// <summary>In minutes, up to that one.</summary>
    public double LongestLull(double until)
    {
        double[] minutes = [0, .. News.Select(static news => news.Minute).Where(minute => minute < until), until];
        return minutes.Zip(minutes.Skip(1), static (earlier, later) => later - earlier).Max();
    }

    /// <summary>The day, from 1, at whose end the player has so many.</summary>
    public int DayOf(int heroes) => Days.FindIndex(day => day.Heroes >= heroes) is >= 0 and var index ? index + 1 : int.MaxValue;

    /// <summary>All that counts as new when it is first seen. Money, material and further copies don't.</summary>
    private static IEnumerable<string> Belongings(PlayerState state, int level) =>
    [
        $"level {level}",
        .. state.Features.Where(FunctionStateManager.isFunctionActive).Select(static id => $"feature {id}"),
        .. state.Heroes.Keys.Where(state.OwnsHero).Select(static id => $"hero {id}"),
        .. state.Stages.Where(static stage => stage.Value is { IsOpen: true, Stars: [false, ..] }).Select(static stage => $"stage {stage.Key}"),
        .. state.Weapons.Keys.Select(static id => $"weapon {id}"),
        .. state.Runes.Keys.Select(static id => $"rune {id}"),
        .. ActivityDataPacket.Instance.DataList
            .Where(row => row.post == GameDef.ACTIVITY_POST_ACHIEVEMENT && state.Quests.Done.Contains(row.id)).Select(static row => $"achievement {row.id}"),
    ];
}
