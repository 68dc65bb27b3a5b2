/*
 * Holds the tables behind several screens: when features open, loading tips, icon sprites,
 * tutorial steps and experience steps. Tips are filtered from the whole row list at each request,
 * while icons and tutorials are looked up through an index by key or by group. The icon index is
 * filled in OnInit, so GetIconDefine finds nothing before that has run. Tutorial rows pass a
 * platform filter on their way into their group.
 */
using Runemarch.Client.Framework;

namespace Runemarch.Client.Data;

/// <summary>When a feature of the game opens. The id is the feature's number.</summary>
public class FunctionGameData : DesignDataItem
{
    public const int FUNCTION_FLAG_IF_ACTIVITY = 1;
    /// <summary>The unlock level of a feature that never opens.</summary>
    public const int NEVER = 99;

    [DesignText(Values = 1)] public string comment = "";
    public int lv;
    public int tut;
    public int Flag;
}

public sealed class FunctionDataPacket : DesignDataTable<FunctionDataPacket, FunctionGameData>;

/// <summary>A tip of the loading screen.</summary>
public class LoadingtipGameData : DesignDataItem
{
    /// <summary>
    /// The LOADING_ values are single bits, so one tip can name several screens: a type of 5 is the
    /// lobby (1) and rank (4).
    /// </summary>
    public const int LOADING_LOBBY = 1;
    public const int LOADING_FRIEND = 2;
    public const int LOADING_RANK = 4;
    public const int LOADING_FREE = 8;
    public const int LOADING_TUTORIAL = 16;
    public const int LOADING_HERO_ADVENTURE = 32;
    public const int LOADING_DAILY = 64;
    public const int LOADING_LEGEND = 128;
    public const int LOADING_CHALLENGE = 256;
    public const int LOADING_EVENT = 512;

    /// <summary>
    /// Both bounds are inclusive: a tip from 5 to 10 still shows at level 10 and no longer at 11.
    /// </summary>
    public int lv_start, lv_end;
    /// <summary>The loading screens that may show it; 0 all.</summary>
    public int type;
    [DesignText(IsRequired = true)] public string text = "";
}

public sealed class LoadingtipDataPacket : DesignDataTable<LoadingtipDataPacket, LoadingtipGameData>
{
    /// <summary>
    /// Collects the tips that fit the level and share at least one bit with Type, then draws one.
    /// With Type 4, a row of type 5 fits since 5 &amp; 4 is 4, a row of type 2 doesn't, and a row
    /// of type 0 fits on any screen.
    /// </summary>
    public string GetLoadingTip(int Type, int Lv)
    {
        var tips = DataList.FindAll(row =>
            row.lv_start <= Lv && Lv <= row.lv_end && (row.type == 0 || (row.type & Type) != 0));
        // The count is checked before the draw, because an empty list has no valid index. The
        // drawn number is used directly as an index, so it has to lie between 0 and Count - 1.
        return tips.Count == 0 ? "no Loading Tip" : tips[PyxRandom.Randint(tips.Count)].text;
    }
}

/// <summary>Which sprite of which atlas shows a thing, by kind of icon and number.</summary>
public class IconDefineGameData : DesignDataItem
{
    /// <summary>
    /// The kind fills the low eight bits of the lookup key, so a new one must stay below 256 to
    /// keep keys distinct.
    /// </summary>
    public const int ICON_DEF_COMMON = 1;
    public const int ICON_DEF_HERO = 2;
    public const int ICON_DEF_SKILL = 3;
    public const int ICON_DEF_WEAPON = 4;
    public const int ICON_DEF_RUNE = 5;
    public const int ICON_DEF_BIG_HERO_FRAME = 6;
    public const int ICON_DEF_SMALL_HERO_FRAME = 7;
    public const int ICON_DEF_WEAPON_FRAME = 8;
    public const int ICON_DEF_RANK = 9;
    public const int ICON_DEF_VIP_RANK = 10;
    public const int ICON_DEF_HERO_FX = 11;
    public const int ICON_DEF_HERO_SKIN = 12;
    public const int ICON_DEF_REWARD = 14;
    public const int ICON_DEF_BATTLE_BUFF = 16;
    public const int ICON_DEF_WEAPON_FX = 17;
    public const int ICON_DEF_SHOP_AND_GASHA = 18;
    public const int ICON_DEF_SKILL_RANGE = 19;
    public const int ICON_DEF_MINION_BORDER = 20;
    public const int ICON_DEF_INVITE = 21;
    public const int ICON_DEF_ACTIVITY_ICON = 22;
    public const int ICON_DEF_BATTLE_RECORD = 23;
    public const int ICON_DEF_ABILITY = 24;
    public const int ICON_DEF_QQ_VIP = 25;
    public const int ICON_DEF_CHEST = 26;
    public const int ICON_DEF_EMOTE = 27;
    public const int ICON_DEF_SHOP_FX = 28;
    public const int ICON_DEF_REWARD_ICON = 29;

    [DesignDataMapping(isRequired: true)] public int icon;
    [DesignDataMapping(isRequired: true)] public int no;
    public string sprite = "";
    public string atlas = "";
}

public sealed class IconDefineDataPacket : DesignDataTable<IconDefineDataPacket, IconDefineGameData>
{
    private readonly Dictionary<int, IconDefineGameData> _iconList = [];

    /// <summary>
    /// Does its own indexing by kind and number and doesn't call the base method. The dictionary is
    /// cleared first, so a second run leaves no entries of rows that are gone.
    /// </summary>
    public override void OnInit()
    {
        MaxDataId = -1;
        _iconList.Clear();
        // Backwards, so that of two rows with the same key the earlier one stays.
        for (var i = DataList.Count - 1; i >= 0; i--)
            _iconList[Key(DataList[i].icon, DataList[i].no)] = DataList[i];
    }

    /// <summary>
    /// Gives null when no row has this pair of kind and number, so callers must be ready for a
    /// missing icon.
    /// </summary>
    public IconDefineGameData? GetIconDefine(int type, int id) => _iconList.GetValueOrDefault(Key(type, id));

    /// <summary>
    /// Packs both numbers into one integer, the kind in the low eight bits and the number above it:
    /// kind 3 with number 5 gives 3 | 1280 = 1283. Keys are distinct as long as the kind is 0 to
    /// 255 and the number fits in the remaining 24 bits.
    /// </summary>
    private static int Key(int type, int number) => type | (number << 8);
}

/// <summary>A step of a tutorial that points at the parts of a screen.</summary>
public class TutorialGameData : DesignDataItem
{
    [DesignDataMapping(isRequired: true)] public int group;
    public int Platform;
    [DesignDataMapping(isRequired: true)] public int type;
    public int cmd;
    public string ui = "";
    [DesignDataMapping(arraySize: 3)] public int[] parm = new int[3];
    [DesignText] public string text = "";
    public int direction;
    public int posX, posY;
    public float scaleX, scaleY;
}

public sealed class TutorialDataPacket : GroupTable<TutorialDataPacket, TutorialGameData>
{
    protected override int GroupOf(TutorialGameData row) => row.group;

    /// <summary>
    /// Drops rows meant for other platforms before they are grouped, so GetTutorial needs no filter
    /// of its own.
    /// </summary>
    protected override void AddToGroup(TutorialGameData row)
    {
        // Compares whole values, not bits: a Platform of 9 or 12 is left out although it contains
        // the bit 8.
        if (row.Platform is 0 or 8)
            base.AddToGroup(row);
    }

    /// <summary>
    /// Passes on null for a group that isn't found, where other group tables give an empty list.
    /// </summary>
    public List<TutorialGameData>? GetTutorial(int id) => FindGroup(id);
}

/// <summary>Experience steps; the bounds that count come from the server.</summary>
public class LevelExpGameData : DesignDataItem
{
    public const int MAX_EXP_NUM = 64;

    [DesignDataMapping(arraySize: MAX_EXP_NUM)] public int[] exp = new int[MAX_EXP_NUM];
}

public sealed class LevelExpDataPacket : DesignDataTable<LevelExpDataPacket, LevelExpGameData>;
