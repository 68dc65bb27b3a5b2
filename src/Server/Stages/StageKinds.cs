using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Server.Stages;

/// <summary>A stage's id says what kind of stage it is, and so as what it may be fought: costs and daily limits hang on that.</summary>
public static class StageKinds
{
    private const int EndOfComputerStages = 19000;

    /// <summary>So many ids belong to each of the computer's levels: one for every line-up.</summary>
    public const int LineUps = 500;

    private static readonly int[] againstComputer = [ManagerMatch.FIGHT_PVP_TUTORIAL, ManagerMatch.FIGHT_1V1_AI, ManagerMatch.FIGHT_2V2_AI];

    /// <summary>The ids between two numbers, both left out.</summary>
    private static readonly (int Above, int Below, int[] FightTypes)[] kinds =
    [
        (0, GameDef.STAGE_LOBBY_MAP, againstComputer),
        (GameDef.BATTLE_PVP_TUTORIAL_STAGEID, GameDef.BATTLE_PVP_1V1_AI_STAGEID + 1, againstComputer),
        (GameDef.BATTLE_DAILY_STAGEID, GameDef.BATTLE_WEAPON_STAGEID, [ManagerMatch.FIGHT_DAILY]),
        (GameDef.BATTLE_WEAPON_STAGEID, GameDef.BATTLE_EVENT_STAGEID, [ManagerMatch.FIGHT_WEAPON_HUNT, ManagerMatch.FIGHT_FRIEND_WEAPON]),
        (GameDef.BATTLE_EVENT_STAGEID, GameDef.BATTLE_HERO_NORMAL_STAGEID, [ManagerMatch.FIGHT_EVENT_CHALLENGE]),
        (GameDef.BATTLE_HERO_NORMAL_STAGEID, GameDef.BATTLE_HERO_END, [ManagerMatch.FIGHT_HERO_ADVENTURE]),
        (GameDef.BATTLE_HERO_PRACTICE_STAGEID_START, GameDef.BATTLE_HERO_CHALLENGE_STAGEID_END, [ManagerMatch.FIGHT_PRACTICE, ManagerMatch.FIGHT_HERO_CHALLENGE]),
        (GameDef.BATTLE_HERO_CHALLENGE_STAGEID_END, EndOfComputerStages, againstComputer),
    ];

    /// <summary>A legend, alone or with a friend.</summary>
    public static bool IsHunt(int stage) => Fits(stage, ManagerMatch.FIGHT_WEAPON_HUNT);

    /// <summary>Both are matches against the computer, and as hard.</summary>
    public static bool IsSameLevel(int stage, int other) => IsComputerMatch(stage) && IsComputerMatch(other) && stage / LineUps == other / LineUps;

    public static bool Fits(int stage, int fightType) =>
        Array.Exists(kinds, kind => stage > kind.Above && stage < kind.Below && kind.FightTypes.Contains(fightType));

    private static bool IsComputerMatch(int stage) => stage is > GameDef.BATTLE_HERO_CHALLENGE_STAGEID_END and < EndOfComputerStages;
}
