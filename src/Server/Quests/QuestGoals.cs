using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.People;
using static Runemarch.Client.Data.ActivityGameData;

namespace Runemarch.Server.Quests;

/// <summary>How far a player is with a quest: by what they have, or by what they did while they had the quest.</summary>
public static class QuestGoals
{
    private static readonly int[] lessons =
        [FunctionStateManager.TUTORIAL_TYPE_LEVEL_1, FunctionStateManager.TUTORIAL_TYPE_LEVEL_2, FunctionStateManager.TUTORIAL_TYPE_LEVEL_3];

    /// <summary>Null for a goal that counts deeds.</summary>
    public static int? Standing(ActivityGameData quest, PlayerState state, RuleBook rules) => quest.goal switch
    {
        GOAL_LESSON => state.ScreenTutorials.Contains(quest.goal_id) ? 1 : 0,
        GOAL_LESSONS => lessons.Count(state.ScreenTutorials.Contains),
        GOAL_LEVEL => rules.GetLevel(state.Exp).Level,
        GOAL_HEROES => state.Heroes.Values.Count(static hero => hero.IsBought),
        GOAL_RUNES => state.Runes.Values.Count(static copies => copies > 0),
        _ => null,
    };

    public static bool Counts(ActivityGameData quest, Deed deed) => (quest.goal, deed.Kind) switch
    {
        (GOAL_DAYS, DeedKind.DayBegun) => true,
        (GOAL_BATTLES, DeedKind.StagePlayed or DeedKind.MatchPlayed) => true,
        (GOAL_WINS, DeedKind.StageWon or DeedKind.MatchWon) => deed.Detail != ManagerMatch.FIGHT_PRACTICE,
        (GOAL_STAGE_WINS, DeedKind.StageWon) => quest.goal_id == 0 || quest.goal_id == deed.Detail,
        (GOAL_STARS, DeedKind.StarsEarned) => true,
        (GOAL_ROAD, DeedKind.StageWon) => deed.Detail == ManagerMatch.FIGHT_HERO_ADVENTURE && EndsRoad(deed.Id),
        (GOAL_LEGEND_WINS, DeedKind.StageWon or DeedKind.MatchWon) => IsLegend(deed),
        (GOAL_MATCHES, DeedKind.MatchPlayed) or (GOAL_MATCH_WINS, DeedKind.MatchWon) => !IsLegend(deed),
        // The menu of matches leads there, too.
        (GOAL_MATCHES, DeedKind.StagePlayed) or (GOAL_MATCH_WINS, DeedKind.StageWon) => deed.Detail == ManagerMatch.FIGHT_2V2_AI,
        (GOAL_RANKED_WINS, DeedKind.MatchWon) => deed.Detail is ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_RANK_2V2,
        (GOAL_CHESTS, DeedKind.ChestOpened) => true,
        (GOAL_CRAFTED, DeedKind.Crafted) or (GOAL_BROKEN, DeedKind.Broken) or (GOAL_REFINED, DeedKind.Refined) => true,
        (GOAL_PACKS, DeedKind.PackOpened) or (GOAL_WHEEL, DeedKind.LotteryTurned) => true,
        (GOAL_SPENT, DeedKind.Spent) => deed.Id == quest.goal_id,
        (GOAL_FRIENDS, DeedKind.FriendMade) or (GOAL_BORROWED, DeedKind.WeaponBorrowed) or (GOAL_GUILD, DeedKind.GuildJoined) => true,
        _ => false,
    };

    private static bool IsLegend(Deed deed) => deed.Detail is ManagerMatch.FIGHT_WEAPON_HUNT or ManagerMatch.FIGHT_FRIEND_WEAPON;

    /// <summary>No adventure stage of its hero comes after it.</summary>
    private static bool EndsRoad(int stage) => GameData.Instance.GetStageData(stage) is { } won && !StageDataPacket.Instance.DataList.Exists(row =>
        row.id > stage && row.id < GameDef.BATTLE_HERO_END && row.needhero[0] == won.needhero[0]);
}
