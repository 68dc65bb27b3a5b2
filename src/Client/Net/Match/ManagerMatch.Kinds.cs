namespace Runemarch.Client.Net;

// Which kind of battle this is, and how far it has come.
public sealed partial class ManagerMatch
{
    private static readonly uint Friend = Kinds(FIGHT_FRIEND_1V1, FIGHT_FRIEND_2V2);
    private static readonly uint Ranked = Kinds(FIGHT_RANK_1V1, FIGHT_RANK_2V2);
    private static readonly uint Free = Kinds(FIGHT_FREE_1V1, FIGHT_FREE_2V2);
    private static readonly uint Event = Kinds(FIGHT_CHALLENGE_1V1, FIGHT_CHALLENGE_2V2);

    /// <summary>The computer's players go by names as people do. It stands here because fields are filled file by file.</summary>
    private static readonly uint HiddenBehindNames = Ranked | Free | Event | Kinds(FIGHT_VIEW);

    private static readonly uint Four = Kinds(FIGHT_FRIEND_2V2, FIGHT_RANK_2V2, FIGHT_FREE_2V2, FIGHT_CHALLENGE_2V2);
    private static readonly uint Pvp = Friend | Ranked | Free | Event;
    private static readonly uint Multi = Pvp | Kinds(FIGHT_FRIEND_WEAPON);
    private static readonly uint Two = Multi & ~Four;
    private static readonly uint Ai = Kinds(FIGHT_PVP_TUTORIAL, FIGHT_1V1_AI, FIGHT_2V2_AI);
    private static readonly uint Practice = Kinds(FIGHT_HERO_CHALLENGE, FIGHT_PRACTICE);

    private static readonly uint Single = Ai | Practice
        | Kinds(FIGHT_TUTORIAL, FIGHT_HERO_ADVENTURE, FIGHT_DAILY, FIGHT_WEAPON_HUNT, FIGHT_EVENT_CHALLENGE);

    private static readonly uint Pve = Single | Kinds(FIGHT_FRIEND_WEAPON);
    private static readonly uint NoReplayHeader = Kinds(FIGHT_TUTORIAL, FIGHT_DAILY, FIGHT_HERO_CHALLENGE);

    public bool isBattleMode => FightType != FIGHT_NONE;

    public bool isFriendMode => IsAny(Friend);

    public bool isRankMode => IsAny(Ranked);

    public bool isFreeMode => IsAny(Free);

    public bool isTwoPlayer => IsAny(Two);

    public bool isFourPlayer => IsAny(Four);

    public bool isTutorial => FightType == FIGHT_TUTORIAL;

    public bool isAdventureMode => FightType == FIGHT_HERO_ADVENTURE;

    public bool isDailyMode => FightType == FIGHT_DAILY;

    public bool isWeaponHuntMode => FightType == FIGHT_WEAPON_HUNT;

    public bool isFriendWeaponMode => FightType == FIGHT_FRIEND_WEAPON;

    public bool isHeroChallengeMode => IsAny(Practice);

    public bool isEventMode => FightType == FIGHT_EVENT_CHALLENGE;

    public bool isPVPTutorialMode => FightType == FIGHT_PVP_TUTORIAL;

    public bool isViewMode => FightType == FIGHT_VIEW;

    public bool is1V1AI => FightType == FIGHT_1V1_AI;

    public bool is2V2AI => FightType is FIGHT_PVP_TUTORIAL or FIGHT_2V2_AI;

    public bool isAIMode => IsAny(Ai);

    /// <summary>Played with other clients through the server.</summary>
    public bool isMultiPlayer => IsAny(Multi);

    public bool isSinglePlayer => IsAny(Single) || GameGlobal.Instance.TestMode;

    public bool isPVPMode => IsAny(Pvp);

    public bool isPVEMode => IsAny(Pve) || GameGlobal.Instance.TestMode;

    public bool isMapStateBattle => MapState != MAP_STATE_NONE;

    public bool isMapStateDone => MapState == MAP_STATE_DONE;

    public bool isMapStateChar => MapState is MAP_STATE_NONE or MAP_STATE_CHAR;

    public bool isMapStateMatch => MapState is MAP_STATE_NONE or > MAP_STATE_LOOK;

    public bool isMapStateReady => MapState is MAP_STATE_READY or MAP_STATE_DONE;

    /// <summary>A PvP event, of this type or of the present match when the type is -1.</summary>
    public bool isChallengeMode(int type = -1) => IsAny(Event, type == -1 ? FightType : type);

    /// <summary>Whether a battle of that type is kept as a replay.</summary>
    public bool CheckViewMode(int type) => !IsAny(NoReplayHeader, type);

    private bool IsAny(uint kinds) => IsAny(kinds, FightType);

    private static bool IsAny(uint kinds, int type) => type is >= 0 and < 32 && (kinds >> type & 1) != 0;

    private static uint Kinds(params ReadOnlySpan<int> types)
    {
        var kinds = 0u;
        foreach (var type in types)
            kinds |= 1u << type;
        return kinds;
    }
}
