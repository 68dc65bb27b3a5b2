using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

// The three levels and their stages, and what the page remembers while a battle is fought.
public sealed partial class PanelLobby_Adventure
{
    public enum eAdventureMode
    {
        Practice = 0,
        Normal = 1,
        Challenge = 2,
        None = 3,
    }

    private sealed class Memory
    {
        public eAdventureMode mode = eAdventureMode.None;

        /// <summary>How things stood when the last battle began. The hero is -1 and the stage 0 for none.</summary>
        public int recentBattleHeroID;
        public int recentBattleStage;
        public int recentBattleStageStar;
        public int recentUnlockStageIndex;
        public eAdventureMode recentMode;
        public eAdventureMode recentMaxMode;
    }

    private static readonly eAdventureMode[] levels = [eAdventureMode.Practice, eAdventureMode.Normal, eAdventureMode.Challenge];

    private static readonly WorldValue<Memory> memory = new(static () => new Memory());

    public static eAdventureMode _mode
    {
        get => Recent.mode;
        private set => Recent.mode = value;
    }

    private static Memory Recent => memory.Value;

    private static (int FightType, int DescriptionText, int FirstHelpText) Rules => _mode switch
    {
        eAdventureMode.Practice => (ManagerMatch.FIGHT_PRACTICE, 99, 107),
        eAdventureMode.Challenge => (ManagerMatch.FIGHT_HERO_CHALLENGE, 101, 111),
        _ => (ManagerMatch.FIGHT_HERO_ADVENTURE, 100, 54),
    };

    private static int _fightType => Rules.FightType;

    public static void ResetRecentStageValue() =>
        memory.Value = new Memory { mode = _mode, recentBattleHeroID = -1, recentMode = eAdventureMode.None, recentMaxMode = eAdventureMode.None };

    /// <summary>How many special rewards wait to be taken.</summary>
    public static int CheckLevelRewardCollect(eAdventureMode mode, int heroID) =>
        GetSortedStageList(mode, heroID).Count(static id => CanCollect(id) && Stages.GetItem(id) is { SpecialRewardType: > 0 });

    private static int FeatureOf(eAdventureMode level) => FunctionStateManager.FUNCTION_TYPE_ADV_1 + (int)level;

    private static List<int> GetSortedStageList(eAdventureMode mode, int heroID)
    {
        var stages = mode switch
        {
            eAdventureMode.Practice => Stages.GetPracticeStage(heroID),
            eAdventureMode.Normal => Stages.GetOpenAdventureStage(heroID, -1),
            eAdventureMode.Challenge => Stages.GetChallengeStage(heroID),
            _ => [],
        };
        return [.. stages.OrderBy(static id => Stages.GetItem(id) is { } stage ? Math.Max(0, stage.SortID) : int.MaxValue).ThenBy(static id => id)];
    }

    /// <summary>The stage to play next; -1 for none.</summary>
    private static int GetLastUnlockStageIndex(List<int> stages) => stages.FindIndex(static id => Stages.IsStageOpen(id) && !Stages.IsStageFinish(id));

    /// <summary>What is remembered may be closed to this player: the adventure takes its place.</summary>
    private static eAdventureMode OpenedLevel(eAdventureMode level) =>
        level is >= eAdventureMode.Practice and <= eAdventureMode.Challenge && FunctionStateManager.Instance.CheckFunctionState(FeatureOf(level)) ? level
        : level == eAdventureMode.None ? level : eAdventureMode.Normal;

    private static bool CheckLevelOpen(eAdventureMode mode, int heroID) => GetSortedStageList(mode, heroID).Exists(Stages.IsStageOpen);

    private static bool CheckLevelComplete(eAdventureMode mode, int heroID) => GetSortedStageList(mode, heroID).TrueForAll(IsWon);

    /// <summary>How many of the level's stages the hero has won.</summary>
    private static string ProgressOf(eAdventureMode mode, int heroID)
    {
        var stages = GetSortedStageList(mode, heroID);
        return FormattableString.Invariant($"{stages.Count(IsWon)}/{stages.Count}");
    }

    private static bool IsWon(int stageID) => Stages.IsStageOpen(stageID) && Stages.IsStageFinish(stageID);

    private static bool CanCollect(int stageID) => IsWon(stageID) && !Stages.IsSpecialCollect(stageID);

    private static bool IsForSale(int stageID) => Stages.GetItem(stageID) is { IfOpen: StageGameData.STAGE_ACTIVE_STAGE_BUY } && !Stages.IsStageOpen(stageID);

    private static void RememberBattle(int heroID, int stageID) => memory.Value = new Memory
    {
        mode = _mode,
        recentBattleHeroID = heroID,
        recentBattleStage = stageID,
        recentBattleStageStar = Stages.GetStarNum(stageID),
        recentUnlockStageIndex = GetLastUnlockStageIndex(GetSortedStageList(_mode, heroID)),
        recentMode = _mode,
        recentMaxMode = levels.TakeWhile(level => CheckLevelOpen(level, heroID)).LastOrDefault(eAdventureMode.Challenge),
    };
}
