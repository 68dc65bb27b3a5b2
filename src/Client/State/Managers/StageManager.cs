using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Every stage against the computer, with what the player has opened and won. Stages of a group share it.</summary>
public sealed partial class StageManager
{
    public const int MAX_STAR_NUM = 3;

    private static readonly WorldValue<StageManager?> _instance = new();

    private readonly List<SingleStage> _itemList = [];
    private readonly Dictionary<int, List<int>> _heroGroup = [];
    private readonly Progress _stages = new();
    private readonly Progress _groups = new();

    private StageManager()
    {
        foreach (var row in StageDataPacket.Instance.DataList.Where(static row => row.id > 0).OrderBy(static row => row.id))
            _itemList.Add(new SingleStage(row.id));
    }

    public static StageManager Instance => _instance.Value ??= new StageManager();

    /// <summary>Daily stages allowed today, and played.</summary>
    public int MaxDailyStageTime { get; set; }

    public int DailyCompleteTime { get; set; }

    /// <summary>Read and cleared by the lobby after a battle.</summary>
    public int lastCompleteStage { get; set; }

    /// <summary>The stage to play again straight from the result.</summary>
    public static int GoNextStage
    {
        get => ManagerMatch.Instance.GoNextStage;
        set => ManagerMatch.Instance.GoNextStage = value;
    }

    /// <summary>Takes what the present tables say of the stages.</summary>
    public void Reload()
    {
        _heroGroup.Clear();
        foreach (var stage in _itemList)
        {
            stage.Reload();
            if (stage.IfOpen == StageGameData.STAGE_ACTIVE_STAGE_FINISH && GetItem(stage.OpenValue) is { } before)
                before.NextOpenStage = stage.ID;
            foreach (var hero in stage.needHero)
            {
                if (hero <= 0)
                    continue;
                if (!_heroGroup.TryGetValue(hero, out var stages))
                    _heroGroup[hero] = stages = [];
                stages.Add(stage.ID);
            }
        }
    }

    public SingleStage? GetItem(int id) => RecordList.Find(_itemList, id, static stage => stage.ID);

    public void Clear() => _itemList.ForEach(static stage => stage.Clear());

    public List<SingleStage> GetItemsByGroup(int group) => _itemList.FindAll(stage => stage.Group == group);

    /// <param name="diffeculty">1 normal, 2 expert, 3 hell, -1 any.</param>
    public List<int> GetOpenAdventureStage(int needHero, int diffeculty) => OfHero(needHero, stage => stage.IsAdventureStage(diffeculty));

    public List<int> GetPracticeStage(int needHero) => OfHero(needHero, static stage => stage.IsPracticeStage);

    public List<int> GetChallengeStage(int needHero) => OfHero(needHero, static stage => stage.IsChallengeStage);

    public bool IsAllAdventureStageClear(int heroID) => GetOpenAdventureStage(heroID, -1).TrueForAll(IsClear);

    public bool IsAllPracticeStageClear(int heroID) => GetPracticeStage(heroID).TrueForAll(IsClear);

    public bool IsAllChallengeStageClear(int heroID) => GetChallengeStage(heroID).TrueForAll(IsClear);

    public List<int> GetAllOpenEventGroupID() => OpenGroups(static stage => stage.IsEventStage);

    public List<int> GetAllOpenDailyGroupID() => OpenGroups(static stage => stage.IsDailyStage);

    public List<int> GetAllOpenLengendGroupID() => OpenGroups(static stage => stage.IsWeaponHuntStage);

    public List<int> GetAllOpenDailyID() => [.. Open(static stage => stage.IsDailyStage).Select(static stage => stage.ID)];

    public List<int> GetAllPvpTutorialStage() =>
        [.. Open(static stage => stage is { IsPVPTutorialStage: true, Group: not 0 }).Select(static stage => stage.ID)];

    public bool IsStageOpen(int stageID) => Find(stageID) is var (progress, index) && progress.Open.GetBit(index);

    public int GetStarNum(int stageID) =>
        Find(stageID) is var (progress, index) ? progress.Stars.Count(star => star.GetBit(index)) : 0;

    public bool IsStageFinish(int stageID) => GetStarNum(stageID) > 0;

    public bool IsSpecialCollect(int stageID) => Find(stageID) is var (progress, index) && progress.Special.GetBit(index);

    public void InitLastBattleInfo() => lastCompleteStage = 0;

    /// <summary>The next player's lobby must not open at this one's last stage. Before the first tables there is no manager, and none must be made of nothing.</summary>
    public static void OnPlayerLogout() => _instance.Value?.InitLastBattleInfo();

    public void SetStageOpen(ServerBitArray data) => _stages.Open = data;

    public void SetGroupOpen(ServerBitArray data) => _groups.Open = data;

    public void SetSpecialCollect(ServerBitArray data) => _stages.Special = data;

    public void SetGroupSpecialCollect(ServerBitArray data) => _groups.Special = data;

    public void SetStagefinishStar(int index, ServerBitArray data) => _stages.SetStar(index, data);

    public void SetGroupfinishStar(int index, ServerBitArray data) => _groups.SetStar(index, data);

    public void SetStageOpen(int stageID, bool open)
    {
        if (Find(stageID) is var (progress, index))
            progress.Open.SetBit(index, open);
    }

    public void SetStagefinishStar(int stageID, int index, bool star)
    {
        if (Find(stageID) is var (progress, bit) && index is >= 0 and < MAX_STAR_NUM)
            progress.Stars[index].SetBit(bit, star);
    }

    public void SetSpecialCollect(int stageID, bool collect)
    {
        if (Find(stageID) is not var (progress, index))
            return;
        progress.Special.SetBit(index, collect);
        _stages.Special.SetBit(stageID, collect);
    }

    public void SetGroupfinishStar(int groupID, int index, bool star)
    {
        if (index is >= 0 and < MAX_STAR_NUM)
            _groups.Stars[index].SetBit(groupID, star);
    }

    private bool IsClear(int stageID) => IsStageOpen(stageID) && IsStageFinish(stageID);

    private List<int> OfHero(int hero, Predicate<SingleStage> isKind) =>
        _heroGroup.TryGetValue(hero, out var stages) ? stages.FindAll(id => GetItem(id) is { } stage && isKind(stage)) : [];

    private IEnumerable<SingleStage> Open(Func<SingleStage, bool> isKind) => _itemList.Where(stage => isKind(stage) && IsStageOpen(stage.ID));

    private List<int> OpenGroups(Func<SingleStage, bool> isKind) =>
        [.. Open(isKind).Where(static stage => stage.Group != 0).Select(static stage => stage.Group).Distinct()];

    /// <summary>Where a stage's progress stands: in its group's place, if it has one.</summary>
    private (Progress Progress, int Index)? Find(int stageID) => GetItem(stageID) switch
    {
        null => null,
        { Group: not 0 } stage => (_groups, stage.Group),
        _ => (_stages, stageID),
    };

    private sealed class Progress
    {
        public ServerBitArray Open = new();
        public ServerBitArray Special = new();
        public readonly ServerBitArray[] Stars = [new(), new(), new()];

        public void SetStar(int index, ServerBitArray data)
        {
            if (index is >= 0 and < MAX_STAR_NUM)
                Stars[index] = data;
        }
    }
}
