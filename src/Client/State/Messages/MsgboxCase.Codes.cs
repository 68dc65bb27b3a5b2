namespace Runemarch.Client.State;

/// <summary>The result codes of the server.</summary>
public sealed partial class MsgboxCase
{
    public const int ACK_TYPE_FAIL = 1;
    public const int ACK_TYPE_DATA_ERROR = 2;
    public const int ACK_TYPE_NO_MONEY = 3;
    public const int ACK_TYPE_COST_FAIL = 4;
    public const int ACK_TYPE_REWARD_FAIL = 5;
    public const int ACK_TYPE_INPUT_ERROR = 6;
    public const int ACK_TYPE_TIME_ERROR = 7;
    public const int ACK_TYPE_IS_BATTLE = 10;
    public const int ACK_TYPE_FIGHT_TYPE_ERROR = 11;
    public const int ACK_TYPE_FR_NOT_EXIST = 12;
    public const int ACK_TYPE_PLAYER_LEAVE = 13;
    public const int ACK_TYPE_MAP_NOT_EXIST = 14;
    public const int ACK_TYPE_MATCH_DISABLE = 15;
    public const int ACK_TYPE_MATCH_INVAILD = 16;
    public const int ACK_TYPE_ILLEGAL_CHAR = 20;
    public const int ACK_TYPE_HAS_NAME = 21;
    public const int ACK_TYPE_FRIEND_ADD_SELF = 25;
    public const int ACK_TYPE_FRIEND_NO_PLAYER = 26;
    public const int ACK_TYPE_FRIEND_FULL = 27;
    public const int ACK_TYPE_FRIEND_FULL_SELF = 28;
    public const int ACK_TYPE_FRIEND_ERR_FRIEND = 29;
    public const int ACK_TYPE_HERO_UNPURCHASED = 32;
    public const int ACK_TYPE_FULL_OUT = 33;
    public const int ACK_TYPE_DOUBLE_BUY = 34;
    public const int ACK_TYPE_NO_GOLD = 35;
    public const int ACK_TYPE_GOLD_FULL = 36;
    public const int ACK_TYPE_STAGE_FULL = 37;
    public const int ACK_TYPE_PVP_MONEY_FULL = 38;
    public const int ACK_TYPE_PVP_ENERGY_FULL = 39;
    public const int ACK_TYPE_NO_ENERGY = 42;
    public const int ACK_TYPE_LOTTERY_LIMIT = 43;
    public const int ACK_TYPE_WEAPON_ILLEGAL = 51;
    public const int ACK_TYPE_RUNE_ILLEGAL = 52;
    public const int ACK_TYPE_SKILL_ILLEGAL = 53;
    public const int ACK_TYPE_GUILD_REDIS_ERROR = 60;
    public const int ACK_TYPE_GUILD_CROSS_NULL = 61;
    public const int ACK_TYPE_GUILD_NOT_EXIST = 62;
    public const int ACK_TYPE_GUILD_MEMBER_FULL = 63;
    public const int ACK_TYPE_GUILD_JOIN_ERROR = 64;
    public const int ACK_TYPE_GUILD_LOADING = 65;
    public const int ACK_TYPE_GUILD_EXIST_NAME = 66;
    public const int ACK_TYPE_GUILD_COOLDOWN = 67;
    public const int ACK_TYPE_GUILD_CHIEF_LEAVE = 68;
    public const int ACK_TYPE_GUILD_CHAT_ERROR = 69;
    public const int ACK_TYPE_GUILD_PERM_ERROR = 70;
    public const int ACK_TYPE_QUEST_DELETE_FULL = 79;
    public const int ACK_TYPE_CHALLENGE_CLOSE = 90;
    public const int ACK_TYPE_CHALLENGE_JOIN_INVAILD = 91;
    public const int ACK_TYPE_CHALLENGE_FINISHED = 92;
    public const int ACK_TYPE_CHALLENGE_SPREWARD_INVAILD = 93;
    public const int ACK_TYPE_CHALLENGE_SPREWARD_MULTI_RECEIVE = 94;
    public const int ACK_TYPE_CHALLENGE_NOT_FINISHED = 95;
    public const int ACK_TYPE_CHEST_FULL = 100;
}
