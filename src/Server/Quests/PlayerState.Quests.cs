namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    public QuestBook Quests { get; set; } = new();
}

public sealed partial class DayCounts
{
    public int QuestsGivenUp { get; set; }
}

public sealed class QuestBook
{
    /// <summary>Daily and expert quests and the hunt, as they were dealt. Achievements need no dealing.</summary>
    public SortedSet<int> Dealt { get; set; } = [];

    public SortedDictionary<int, int> Counts { get; set; } = [];

    /// <summary>Their rewards have been given.</summary>
    public SortedSet<int> Done { get; set; } = [];

    /// <summary>For each list the day on which it was last dealt.</summary>
    public SortedDictionary<int, int> DealtOn { get; set; } = [];

    public void Drop(int quest)
    {
        Dealt.Remove(quest);
        Counts.Remove(quest);
        Done.Remove(quest);
    }
}
