using Runemarch.Client.Net;

namespace Runemarch.Server.Messages;

/// <summary>One thing that a player has won, and what came instead when there was no room for it.</summary>
public readonly record struct Reward(int Type, int Id, int Count, int InsteadType = 0, int InsteadId = 0, int InsteadCount = 0)
{
    /// <summary>The cards of a battle's result: kept for the page that shows them.</summary>
    public static FlashBaseRequest OfBattle(IReadOnlyList<Reward> rewards, long expBefore, int levelBefore) =>
        Tell(rewards, expBefore, levelBefore, log: 3, opensNow: false);

    /// <summary>Shown wherever the player is.</summary>
    public static FlashBaseRequest AtOnce(IReadOnlyList<Reward> rewards, long expBefore, int levelBefore) =>
        Tell(rewards, expBefore, levelBefore, log: 6, opensNow: true);

    private static FlashBaseRequest Tell(IReadOnlyList<Reward> rewards, long expBefore, int levelBefore, int log, bool opensNow)
    {
        var message = new FlashBaseRequest(Protocol.PRT_GAIN_REWARD_DATA)
            .I32(log).I32(0).I32((int)expBefore).I32(levelBefore).I32(0).U8(opensNow ? 1 : 0).I32(rewards.Count);
        foreach (var reward in rewards)
            message.U8(reward.Type).I32(reward.Id).I32(reward.Count).U8(reward.InsteadType).I32(reward.InsteadId).I32(reward.InsteadCount);
        return message;
    }
}
