/*
 * Holds constants only, so there is no state and nothing to set up. The compiler copies a const
 * into the code that uses it, so after a change every assembly that refers to it must be built
 * again. Many values also stand in design tables or travel between client and server, so
 * renumbering one means changing those as well. Related numbers are written out separately and
 * don't follow one another.
 */
namespace Runemarch.Client.Data;

/// <summary>Numbers that the client, the server and the design tables agree on.</summary>
public static class GameDef
{
    // A kind of stage owns the ids between its number and the next one, both left out.
    public const int STAGE_TEST = 2;
    /// <summary>
    /// By the rule above, lobby maps have the ids 52 to 60, up to the tutorial's 61.
    /// </summary>
    public const int STAGE_LOBBY_MAP = 51;
    public const int STAGE_TUTORIAL_MAP = 61;
    public const int BATTLE_PVP_TUTORIAL_STAGEID = 80;
    public const int BATTLE_PVP_1V1_AI_STAGEID = 99;
    /// <summary>
    /// Daily stages are 1001 to 1999; 1000 and 2000 themselves belong to no kind.
    /// </summary>
    public const int BATTLE_DAILY_STAGEID = 1000;
    public const int BATTLE_WEAPON_STAGEID = 2000;
    public const int BATTLE_EVENT_STAGEID = 3000;
    public const int BATTLE_HERO_NORMAL_STAGEID = 4000;
    public const int BATTLE_HERO_EXPERT_STAGEID = 6000;
    public const int BATTLE_HERO_HELL_STAGEID = 8000;
    /// <summary>
    /// Closes the last hero range, so that hell stages end at 9999.
    /// </summary>
    public const int BATTLE_HERO_END = 10000;
    public const int BATTLE_HERO_PRACTICE_STAGEID_START = 15000;
    public const int BATTLE_HERO_CHALLENGE_STAGEID_START = 16000;
    /// <summary>
    /// Closes the challenge range, 16001 to 16999.
    /// </summary>
    public const int BATTLE_HERO_CHALLENGE_STAGEID_END = 17000;
    public const int BATTLE_1V1_AI_1 = 17001;
    public const int BATTLE_1V1_AI_2 = 17501;
    public const int BATTLE_1V1_AI_3 = 18001;

    // Units and loadouts
    public const int MAX_USER_CHAR_LEVEL = 7;
    public const int MAX_MANA_NUM = 10;
    public const int MAX_MANA_DEFAULT = 8;
    public const int MAX_HERO_CARRY_PSKILL = 3;
    public const int MAX_HERO_SKILL_NUM = 3;
    public const int MAX_HERO_CARRY_SKILL = 9;
    public const int WEAPON_NONE = 0;
    /// <summary>
    /// Neither this nor WEAPON_NONE is positive, so a real weapon id has to be above 0 to be told
    /// from them.
    /// </summary>
    public const int WEAPON_LOCK = -1;
    public const int WEAPON_COMMON_MAX_NUM = 2;
    public const int WEAPON_UNIQUE_MAX_NUM = 99;
    public const int MAX_HERO_WEAPON_PAGE = 5;
    public const int MIN_HERO_WEAPON_NUM = 12;
    /// <summary>
    /// Equal to the minimum, so 12 is the only size that meets both limits. Lowering this one alone
    /// would leave no size that does.
    /// </summary>
    public const int MAX_HERO_WEAPON_NUM = 12;
    public const int MAX_HERO_WEAPON_EQUIP_NUM = 6;
    public const int MAX_RUNE_ATTR_NUM = 2;
    public const int MAX_HERO_RUNE_POINT = 26;
    /// <summary>
    /// As a mask with a bit for each slot, 505 is 256 + 128 + 64 + 32 + 16 + 8 + 1: slot 0 and
    /// slots 3 to 8, seven in all. Slot 2, which is UNIQUE_RUNE_EQUIP_POS, is not among them.
    /// </summary>
    public const int MIN_HERO_RUNE_SLOT = 505;
    /// <summary>
    /// 8191 is 2 to the 13th less 1, so all 13 slots of MAX_HERO_RUNE_EQUIP_NUM are set. If that
    /// number grows, this mask needs another bit.
    /// </summary>
    public const int MAX_HERO_RUNE_SLOT = 8191;
    public const int MAX_HERO_RUNE_PAGE = 5;
    public const int MAX_HERO_RUNE_EQUIP_NUM = 13;
    public const int MAX_SAME_RUNE_EQUIP_NUM = 4;
    public const int HERO_RUNE_EQUIP_POS = 0;
    public const int UNIQUE_RUNE_EQUIP_POS = 2;
    public const int MAX_HERO_SKIN_NUM = 10;
    public const int MAX_SUMMONER_SKILL = 30;
    public const int MAX_SUMMONER_SKILL_EQUIP_NUM = 2;
    public const int WEAPON_PREFIX_NUM = 9;
    public const int MAX_ONE_RUNE_NUM = 4;
    public const int MAX_ONE_UNIQUE_RUNE_NUM = 1;

    // Rarities
    public const int WEAPON_RARITY_COMMON = 1;
    public const int WEAPON_RARITY_RARE = 2;
    public const int WEAPON_RARITY_EPIC = 3;
    public const int WEAPON_RARITY_UNIQUE = 4;
    /// <summary>
    /// The highest rarity as well as the number of them, since they count from 1. An array indexed
    /// by the rarity itself needs one place more.
    /// </summary>
    public const int MAX_WEAPON_RARITY_NUM = 4;
    public const int RUNE_RARITY_COMMON = 1;
    public const int RUNE_RARITY_RARE = 2;
    public const int RUNE_RARITY_EPIC = 3;
    public const int RUNE_RARITY_UNIQUE = 4;
    public const int MAX_RUNE_RARITY_NUM = 4;

    // Flags of a player's profile
    public const uint CHAROBJ_FLAG_TALK = 1;
    public const uint CHAROBJ_FLAG_CHARMING_IMMUNE = 2;
    /// <summary>
    /// Each flag is a single bit, so they combine with | and are tested with &amp;. This is bit 24,
    /// and each one below doubles the last, up to bit 31.
    /// </summary>
    public const uint CHAROBJ_FLAG_NEWBIE_GUIDE = 16777216;
    public const uint CHAROBJ_FLAG_NO_ACTION = 33554432;
    public const uint CHAROBJ_FLAG_REBORN = 67108864;
    public const uint CHAROBJ_FLAG_GHOST = 134217728;
    public const uint CHAROBJ_FLAG_NEWCHAR = 268435456;
    public const uint CHAROBJ_FLAG_INVIS = 536870912;
    public const uint CHAROBJ_FLAG_DELETED = 1073741824;
    /// <summary>
    /// Bit 31 doesn't fit in a positive int, which is why the flags are uint.
    /// </summary>
    public const uint CHAROBJ_FLAG_GM = 2147483648;

    // What another player is doing
    public const int PLAYER_STATE_LOBBY = 0;
    public const int PLAYER_STATE_PVP = 1;
    public const int PLAYER_STATE_PVE = 2;
    public const int PLAYER_STATE_REPLAY = 3;
    /// <summary>
    /// Stands apart from the run 0 to 3, so the states can't serve as indices of a short array.
    /// </summary>
    public const int PLAYER_STATE_BUSY = 100;

    // Kinds of notes and quest lists
    public const int SYSTEM_NOTE_TYPE_NORMAL = 0;
    public const int SYSTEM_NOTE_TYPE_WARNING = 1;
    public const int SYSTEM_NOTE_TYPE_ERROR = 2;
    public const int GAME_NOTE_TYPE_ACH = 6;
    /// <summary>
    /// The three activity notes are the number in their name plus 7: 2 gives 9, 4 gives 11, 6 gives
    /// 13.
    /// </summary>
    public const int GAME_NOTE_TYPE_ACTIVITY_2 = 9;
    public const int GAME_NOTE_TYPE_ACTIVITY_4 = 11;
    public const int GAME_NOTE_TYPE_ACTIVITY_6 = 13;
    /// <summary>
    /// Values for the post field of ActivityGameData, where 0 already means an event and so can't
    /// be a list.
    /// </summary>
    public const int ACTIVITY_POST_EXPERT = 2;
    public const int ACTIVITY_POST_DAY = 4;
    public const int ACTIVITY_POST_ACHIEVEMENT = 6;
    public const int ACTIVITY_POST_WEAPONHUNT = 7;

    // Rewards are triples of type, id and count; type 0 ends a list.
    public const int REWARD_TYPE_NONE = 0;
    /// <summary>
    /// New int arrays are filled with 0, so unused places end a list by themselves: an r_type of 7,
    /// 8, 0, 0, 0 holds money and gold.
    /// </summary>
    public const int REWARD_TYPE_ENERGY = 1;
    public const int REWARD_TYPE_HERO = 2;
    public const int REWARD_TYPE_WEAPON = 3;
    public const int REWARD_TYPE_RUNE = 4;
    public const int REWARD_TYPE_CRAFTING = 5;
    public const int REWARD_TYPE_UPGRADE_STONE = 6;
    public const int REWARD_TYPE_MONEY = 7;
    public const int REWARD_TYPE_GOLD = 8;
    public const int REWARD_TYPE_STORE_GOLD = 9;
    public const int REWARD_TYPE_DROP = 10;
    public const int REWARD_TYPE_SKIN = 11;
    public const int REWARD_TYPE_EXP = 12;
    public const int REWARD_TYPE_FRIEND_MAX = 13;
    public const int REWARD_TYPE_SKILL = 14;
    public const int REWARD_TYPE_GASHA = 15;
    /// <summary>
    /// Rune types follow the rarities as 15 + rarity, but only up to epic: 15 + 4 is 19, which is
    /// already the common weapon.
    /// </summary>
    public const int REWARD_TYPE_RUNE_COMMON = 16;
    public const int REWARD_TYPE_RUNE_RARE = 17;
    public const int REWARD_TYPE_RUNE_EPIC = 18;
    /// <summary>
    /// Weapon types are 18 + rarity for all four rarities, so unique is 22.
    /// </summary>
    public const int REWARD_TYPE_WEAPON_COMMON = 19;
    public const int REWARD_TYPE_WEAPON_RARE = 20;
    public const int REWARD_TYPE_WEAPON_EPIC = 21;
    public const int REWARD_TYPE_WEAPON_UNIQUE = 22;
    public const int REWARD_TYPE_WEAPON_UNIQUE2 = 23;
    public const int REWARD_TYPE_CHEST = 24;
    public const int REWARD_TYPE_CHEST_TIME = 25;
    public const int REWARD_TYPE_STAGE = 26;
    public const int REWARD_TYPE_DROP_CHOICE = 27;
    public const int REWARD_TYPE_VIP = 28;

    // Bigger heaps show a bigger icon.
    public const int REWARD_ICON_MONEY_1 = 101;
    public const int REWARD_ICON_MONEY_2 = 102;
    public const int REWARD_ICON_MONEY_3 = 103;
    /// <summary>
    /// There is no level for the first icon, which serves every smaller heap: 300 shows 101, 2000
    /// shows 102 and 6000 shows 103.
    /// </summary>
    public const int REWARD_LEVEL_MONEY_2 = 1000;
    public const int REWARD_LEVEL_MONEY_3 = 5000;
    public const int REWARD_ICON_CRAFT_1 = 201;
    public const int REWARD_ICON_CRAFT_2 = 202;
    public const int REWARD_ICON_CRAFT_3 = 203;
    /// <summary>
    /// Crafting material and upgrade stones change icons at far smaller heaps than money, so 200
    /// already shows the second one.
    /// </summary>
    public const int REWARD_LEVEL_CRAFT_2 = 100;
    public const int REWARD_LEVEL_CRAFT_3 = 500;
    public const int REWARD_ICON_UPSTONE_1 = 301;
    public const int REWARD_ICON_UPSTONE_2 = 302;
    public const int REWARD_ICON_UPSTONE_3 = 303;
    public const int REWARD_LEVEL_UPSTONE_2 = 100;
    public const int REWARD_LEVEL_UPSTONE_3 = 500;

    // Other limits
    public const int MAX_PVP_MONEY_PER_DAY = 900;
    public const int MAX_LINE_INVITE_NUM = 100;
    public const int CHAT_LOG_LIMITS = 30;
    public const int CHAT_MAX_LENGTH = 170;
    public const int MAX_NUM_CLIENT_BATTLE_LOG = 10;
    /// <summary>
    /// 604800 is 7 × 24 × 60 × 60, the seconds of a week.
    /// </summary>
    public const int MAX_TIME_CLIENT_BATTLE_LOG = 604800;
    public const int MAX_BATTLE_EVENT_COUNTER = 20;
    public const float MAX_LOBBY_IDLE_SECONDS = 600f;
}
