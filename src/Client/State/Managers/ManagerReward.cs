using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>What the server has just given, until a page has shown it.</summary>
public sealed class ManagerReward
{
    public const int TOTAL_REWARD_MAIL = 1;
    public const int TOTAL_REWARD_STAGE = 3;
    public const int TOTAL_REWARD_RANK = 4;
    public const int TOTAL_REWARD_LOGIN_BONUS = 5;
    public const int TOTAL_REWARD_ACTIVITY = 6;
    public const int TOTAL_REWARD_LOTTERY = 7;
    public const int TOTAL_REWARD_SHOP = 8;

    private static readonly WorldValue<ManagerReward?> _instance = new();

    // In the order in which the kinds came, which is the order of the cards.
    private readonly List<(int LogType, List<SingleReward> Rewards)> _rewardList = [];
    private readonly WaitingPacks<SingleReward> _waiting = new(static card => card.RewardType);

    public static ManagerReward Instance => _instance.Value ??= new ManagerReward();

    /// <summary>Head of the last list that arrived.</summary>
    public int nLogType { get; set; }

    public int nLogInfo { get; set; }

    public int nOrgExp { get; set; }

    public int nOrgLv { get; set; }

    public int warnNote { get; set; }

    public int bOpenImm { get; set; }

    public int nLogNum { get; set; }

    public bool GashaWaitPlay => !_waiting.IsEmpty;

    public void AddReward(int log_type, SingleReward data)
    {
        if (Find(log_type) is { } rewards)
            rewards.Add(data);
        else
            _rewardList.Add((log_type, [data]));
    }

    /// <summary>Opens the pop-up with the one prize of a game of chance.</summary>
    public void ShowPrize(int log_type, SingleReward prize)
    {
        const int lotteryMode = 1;
        ClearRewardList(log_type);
        AddReward(log_type, prize);
        PanelManager.Instance.SetPanelActive("Panel_reward", true, lotteryMode);
    }

    /// <summary>A prize that nobody saw drawn waits for the home page or the next pop-up, apart from its game's list, which the next prize replaces.</summary>
    public void KeepPrize(SingleReward prize) => AddReward(0, prize);

    public List<SingleReward> GetRewardList(int log_type) => Find(log_type) ?? [];

    public List<SingleReward> GetRewardListAll() => [.. _rewardList.SelectMany(static entry => entry.Rewards)];

    public int GetRewardCount(int log_type) => Find(log_type)?.Count ?? 0;

    public void ClearRewardList(int log_type) => Find(log_type)?.Clear();

    public void ClearRewardAll()
    {
        _rewardList.Clear();
        nLogType = nLogInfo = nOrgExp = nOrgLv = warnNote = bOpenImm = nLogNum = 0;
    }

    public void AddWaitPlayGashaList(List<List<SingleReward>> myList) => _waiting.Add(myList);

    public List<List<SingleReward>> NextPlayPack() => _waiting.Take();

    private List<SingleReward>? Find(int logType) => _rewardList.Find(entry => entry.LogType == logType).Rewards;
}
