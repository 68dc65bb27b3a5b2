/*
 * Names the small numbers that tell apart the cases within one request or its answer. The classes
 * hold constants alone, and a number has meaning only inside its own class: 1 is PICK in
 * LOTTERY_ACK but UNLOCK in CHEST_ACK. The numbers travel between client and server, so changing
 * one here alone breaks the agreement. The compiler also copies a const into the code that uses
 * it, so an assembly built against an old value keeps it until it is built again.
 */
namespace Runemarch.Client.Net;

// Sub-commands and result codes of single requests, one class a request.

/// <summary>What the requirement message refers to.</summary>
public static class REQ_TYPE
{
    public const uint REQ_TYPE_NONE = 0;
    public const uint REQ_TYPE_LOGIN_ACK = 1;
    public const uint REQ_TYPE_SHOP_BUY = 2;
    /// <summary>
    /// The count of the types above, 0 to 2, and no type itself; a type added as 3 has to move this
    /// to 4.
    /// </summary>
    public const uint MAX_REQUIRE_NUM = 3;
}

/// <summary>Where a payment comes from.</summary>
public static class PAYMENT_TYPE
{
    public const uint PAYMENT_SOURCE_ON_MOBILE_DEVICE_UNKNOW = 0;
    public const uint PAYMENT_SOURCE_ON_MOBILE_DEVICE_GOOGLEPLAY = 1;
    public const uint PAYMENT_SOURCE_ON_MOBILE_DEVICE_APPLESTORE = 2;
    public const uint PAYMENT_SOURCE_ON_MOBILE_DEVICE_LINE = 3;
    public const uint PAYMENT_SOURCE_ON_MOBILE_DEVICE_QQGAME = 4;
    public const uint PAYMENT_SOURCE_ON_MOBILE_DEVICE_MORVANE = 5;
    public const uint PAYMENT_SOURCE_ON_MOBILE_DEVICE_PYX_ZELK_TP = 6;
    public const uint PAYMENT_SOURCE_ON_MOBILE_DEVICE_STEAM = 7;
}

public static class PAYMENT_ACK
{
    public const int PAYMENT_ACK_OK = 0;
    /// <summary>
    /// Nothing from 1 to 299 has a name here, so a test for success has to compare with
    /// PAYMENT_ACK_OK, not merely rule out 300.
    /// </summary>
    public const int PAYMENT_ACK_ZELK_ERROR_START = 300;
}

public static class Refine_ACK
{
    public const int UpgradeStone = 1;
    public const int Diamond = 2;
}

public static class WEAPON_ACK
{
    public const int WEAPON_CMD_ADD = 1;
    public const int WEAPON_CMD_DESTORY = 2;
    public const int WEAPON_CMD_CHANGETYPE = 3;
    public const int WEAPON_CMD_LOCK = 4;
}

public static class RUNE_ACK
{
    public const int RUNE_CMD_ADD = 1;
    public const int RUNE_CMD_DESTORY = 2;
    /// <summary>
    /// Locking is 3 here but 4 in WEAPON_ACK, where 3 is CHANGETYPE, so the two sets cannot share a
    /// switch.
    /// </summary>
    public const int RUNE_CMD_LOCK = 3;
}

public static class HERO_ACK
{
    public const int BUY_HERO = 1;
    public const int BUY_HERO_3D = 2;
    public const int BUY_WEAPON_PGAE = 3;
    public const int BUY_RUNE_PAGE = 4;
    public const int BUY_WEAPON_SLOT_USE_MONEY = 5;
    public const int BUY_WEAPON_SLOT_USE_GOLD = 6;
    public const int SET_HERO_WINS = 7;
    /// <summary>
    /// The slot purchases are not one run: 7 is SET_HERO_WINS, so a range test from 5 to 8 would
    /// take that in too.
    /// </summary>
    public const int BUY_RUNE_SLOT_USE_MONEY = 8;
}

public static class SHOP_ACK
{
    public const int ACK_OK = 0;
    public const int ACK_Failed = 1;
}

public static class LOGINBONUS_ACK
{
    public const int PICK = 1;
    public const int RESET = 2;
    public const int RETRY = 3;
    public const int AUTO_PICK = 4;
}

public static class LOTTERY_ACK
{
    public const int PICK = 1;
    public const int RESET = 2;
}

public static class FRIEND_ACK
{
    public const int INVITE_ID = 1;
    public const int REMOVE = 2;
    public const int INVITE_NAME = 3;
    public const int ADD_MAX_FRIEND_NUM = 4;
}

public static class PLAYER_INFO_ACK
{
    public const int HERO = 1;
    public const int WORD = 2;
    public const int WEAPON = 3;
    public const int CONFIG = 4;
}

public static class CHEST_ACK
{
    public const int UNLOCK = 1;
    public const int OPEN = 2;
    public const int COST = 3;
    public const int ADD_UNLOCK_SIZE = 4;
}

public static class GUILD_ACK
{
    public const int GUILD_CMD_CREATE = 1;
    public const int GUILD_CMD_CONFIG = 2;
    public const int GUILD_CMD_RANK = 3;
    public const int GUILD_CMD_JOIN = 4;
    public const int GUILD_CMD_LEAVE = 5;
    public const int GUILD_CMD_GRADE = 6;
    public const int GUILD_CMD_REWARD = 7;
    public const int GUILD_CMD_SEARCH = 8;
    public const int GUILD_CMD_MEMBER = 9;
}

public static class LINE_ACK
{
    public const int INVITE = 1;
    public const int GROWTHYINFO = 2;
}
