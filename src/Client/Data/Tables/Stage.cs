/*
 * Defines the row of a stage, from its map and entry cost to its rewards, and the table of these
 * rows. Heroes, skins and music are ids into other tables, and three yes-or-no settings are read
 * from the bits of one integer.
 */
namespace Runemarch.Client.Data;

/// <summary>A stage: where and against whom, what entering costs and winning gives.</summary>
public class StageGameData : DesignDataItem
{
    public const int FLAG_CAN_PAY_REBORN = 64;
    public const int FLAG_CONTROL_BLOCKABLE = 128;
    public const int FLAG_SKIP_GAMESET = 256;

    public const int STAGE_ACTIVE_DEFAULT_LOCK = 0;
    public const int STAGE_ACTIVE_DEFAULT_OPEN = 1;
    public const int STAGE_ACTIVE_STAGE_FINISH = 2;
    public const int STAGE_ACTIVE_STAGE_BUY = 4;

    [DesignText(IsRequired = true)] public string name = "";
    public int group;
    /// <summary>Numbers of the texts that describe the stage.</summary>
    public int[] comment = [];
    [DesignAsset("asset/map/")] public string map = "";
    public int event_group, event_difficulty;
    [DesignReference(typeof(AudioDataPacket))] public int music;
    public int sortid;
    /// <summary>
    /// Open in length and empty by default, while showboss below always starts with three places.
    /// </summary>
    [DesignReference(typeof(HeroDataPacket))] public int[] needhero = [];
    [DesignDataMapping(arraySize: 3), DesignReference(typeof(SkinDataPacket))] public int[] showboss = new int[3];
    public int showboss_rank;
    public int ifopen, openvalue;
    public int ap;
    public int costType, cost;

    public int turn;
    public int surrenderable_turn;
    public int time;
    public int money_f, money, inc_money;
    public int mana, inc_mana, max_mana;
    public int weapon;
    [DesignReference(typeof(SkinDataPacket))] public int[] default_hero = [];

    public int r_exp, r_lose_exp, r_money, r_lose_money;
    public int r_energy, r_lose_energy;
    /// <summary>
    /// Three arrays of equal size, where the same index gives the type, id and number of one
    /// reward.
    /// </summary>
    [DesignDataMapping(arraySize: 3)] public int[] r_type = new int[3];
    [DesignDataMapping(arraySize: 3)] public int[] r_id = new int[3];
    [DesignDataMapping(arraySize: 3)] public int[] r_num = new int[3];
    public int fr_type, fr_id, fr_num;
    public int spr_type, spr_id, spr_num;

    public int flag;

    /// <summary>
    /// The three properties read flag anew at each call. A flag of 192 is 64 + 128, so the first
    /// two are true and CanSkipGameset is false.
    /// </summary>
    public bool CanPayReBorn => (flag & FLAG_CAN_PAY_REBORN) != 0;
    public bool CanBlockControl => (flag & FLAG_CONTROL_BLOCKABLE) != 0;
    public bool CanSkipGameset => (flag & FLAG_SKIP_GAMESET) != 0;
}

public sealed class StageDataPacket : DesignDataTable<StageDataPacket, StageGameData>;
