using Runemarch.Client.Data;

namespace Runemarch.Server.Goods;

/// <summary>One thing to give or that was given, and what came instead when there was no room for it.</summary>
public readonly record struct Reward(int Type, int Id, int Count, int InsteadType = 0, int InsteadId = 0, int InsteadCount = 0)
{
    public static Reward Money(int count) => new(GameDef.REWARD_TYPE_MONEY, 0, count);

    public static Reward Gold(int count) => new(GameDef.REWARD_TYPE_GOLD, 0, count);

    public static Reward Energy(int count) => new(GameDef.REWARD_TYPE_ENERGY, 0, count);

    public static Reward Exp(int count) => new(GameDef.REWARD_TYPE_EXP, 0, count);

    public static Reward Crafting(int count) => new(GameDef.REWARD_TYPE_CRAFTING, 0, count);

    /// <summary>Equal things become one card.</summary>
    public static IEnumerable<Reward> Summed(IEnumerable<Reward> rewards) => rewards
        .GroupBy(static reward => (reward.Type, reward.Id), static reward => reward.Count)
        .Select(static same => new Reward(same.Key.Type, same.Key.Id, (int)Math.Min(int.MaxValue, same.Sum(static count => (long)count))));

    /// <summary>The three columns of a design row, side by side.</summary>
    public static IEnumerable<Reward> Of(int[] types, int[] ids, int[] counts) =>
        types.Select((type, i) => new Reward(type, ids[i], counts[i])).Where(static reward => reward.Type != GameDef.REWARD_TYPE_NONE);
}

/// <summary>Why something is given, which decides who shows it.</summary>
public enum RewardCause
{
    /// <summary>Pops up at once.</summary>
    Mail = 1,

    /// <summary>Kept for the result page; a second one replaces the first.</summary>
    Battle = 3,

    /// <summary>Pops up at once: a quest, a bonus, a chest, a choice.</summary>
    Prize = 6,
}
