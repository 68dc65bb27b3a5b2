using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The PvP events, and the player's run in one of them. A group's first entry is the event, the others are its wins.</summary>
public sealed class ManagerChallenge
{
    /// <summary>An event is listed this many seconds before it begins.</summary>
    private const int Announced = 3 * 24 * 3600;

    private static readonly WorldValue<ManagerChallenge?> _instance = new();

    private readonly SortedDictionary<int, List<SingleChallenge>> _challengeList = [];
    private ServerBitArray _spRewardStatus = new();
    private ServerBitArray _rewardStatus = new();
    private ServerBitArray _completedStatus = new();

    private ManagerChallenge() => Init();

    public static ManagerChallenge Instance => _instance.Value ??= new ManagerChallenge();

    /// <summary>0 for none.</summary>
    public uint dwJoinChallengeGroup { get; set; }

    public int nWinsNum { get; set; }

    public int nLoseNum { get; set; }

    public SingleChallenge currentChallenge => GetChallengeInfo((int)dwJoinChallengeGroup, 0);

    public void Init()
    {
        _challengeList.Clear();
        var table = ChallengeDataPacket.Instance;
        foreach (var group in Enumerable.Range(1, table.GetMaxGroupID()).Where(group => table.GetMaxID(group) > 0))
            _challengeList[group] = [.. Enumerable.Range(0, table.GetMaxID(group)).Select(index => new SingleChallenge(group, index))];
    }

    /// <summary>Takes what the present tables say of the events.</summary>
    public void Reload()
    {
        foreach (var entry in _challengeList.Values.SelectMany(static entries => entries))
            entry.Reload(-1);
    }

    public List<SingleChallenge> GetListByGroup(int group) => [.. _challengeList.GetValueOrDefault(group) ?? []];

    /// <summary>An empty entry where there is none.</summary>
    public SingleChallenge GetChallengeInfo(int groupID, int index) =>
        _challengeList.GetValueOrDefault(groupID)?.ElementAtOrDefault(index) ?? new SingleChallenge(0, 0);

    /// <summary>The events that run, that begin soon, and the joined one.</summary>
    public List<SingleChallenge> GetAllChallenge() => [.. _challengeList.Values.Select(static entries => entries[0])
        .Where(root => root.bStatus || IsJoinChallenge(root.nGroup) || root.StartTime.GetLifeSeconds() is > 0 and <= Announced)];

    /// <param name="group">0 asks for any.</param>
    public bool IsJoinChallenge(int group) => group == 0 ? dwJoinChallengeGroup != 0 : group == dwJoinChallengeGroup;

    public bool IsChallengeFinish(int group, int index) => IsJoinChallenge(group) && nWinsNum >= index;

    public bool IsSpRewardCollect(int group, int index) => _spRewardStatus.GetBit(GetChallengeInfo(group, index).nID);

    public bool IsRewardCollect(int group) => _rewardStatus.GetBit(group);

    public bool IsChallengeCompleted(int group) => _completedStatus.GetBit(group);

    /// <summary>What a run with so many wins brings, equal things added up.</summary>
    public List<SingleReward> GetChallengeReward(int group, int wins)
    {
        var rewards = new List<SingleReward>();
        foreach (var entry in GetListByGroup(group).Where(entry => entry.nGroupIndex <= wins))
        {
            foreach (var (type, id, count) in entry.WinRewardType.Zip(entry.WinRewardID, entry.WinRewardNum).Where(static reward => reward.First > 0))
            {
                if (rewards.Find(reward => reward.RewardType == type && reward.RewardID == id) is { } known)
                    known.RewardCount += count;
                else
                    rewards.Add(new SingleReward(type, id, count));
            }
        }
        return rewards;
    }

    public void SetSpRewardStatus(ServerBitArray data) => _spRewardStatus = data;

    public void SetRewardStatus(ServerBitArray data) => _rewardStatus = data;

    public void SetCompletedStatus(ServerBitArray data) => _completedStatus = data;

    public void SetJoinChallengeInfo(uint type, int win, int lose) => (dwJoinChallengeGroup, nWinsNum, nLoseNum) = (type, win, lose);

    /// <summary>Takes over what the server says of an event; one that the tables don't know is dropped.</summary>
    public void AddItem(SingleChallenge info)
    {
        if (_challengeList.GetValueOrDefault(info.nGroup) is not [var root, ..])
            return;
        (root.bStatus, root.nBuyCount) = (info.bStatus, info.nBuyCount);
        (root.StartTime, root.EndTime) = (info.StartTime, info.EndTime);
        (root.PriceType, root.PriceID, root.Price) = (info.PriceType, info.PriceID, info.Price);
    }
}
