using System.Globalization;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>
/// Which features are open to the player, which tutorials are done, and the VIP level. Before the server has said so,
/// every feature is closed and no tutorial is owed.
/// </summary>
public sealed class FunctionStateManager
{
    // Features: the ids of the feature table
    public const int FUNCTION_TYPE_NONE = 0;
    public const int FUNCTION_TYPE_RUNE_1 = 1;
    public const int FUNCTION_TYPE_RUNE_2 = 2;
    public const int FUNCTION_TYPE_RUNE_3 = 3;
    public const int FUNCTION_TYPE_RUNE_4 = 4;
    public const int FUNCTION_TYPE_RUNE_5 = 5;
    public const int FUNCTION_TYPE_RUNE_6 = 6;
    public const int FUNCTION_TYPE_RUNE_7 = 7;
    public const int FUNCTION_TYPE_EQUIP = 8;
    public const int FUNCTION_TYPE_SUMMER_SKILL = 9;
    public const int FUNCTION_TYPE_REPORT = 10;
    public const int FUNCTION_TYPE_MARK = 11;
    public const int FUNCTION_TYPE_RENT_WEAPON = 12;
    public const int FUNCTION_TYPE_WEAPON_REFINE = 13;
    public const int FUNCTION_TYPE_PLAYERINFO = 14;
    public const int FUNCTION_TYPE_FRIEND = 15;
    public const int FUNCTION_TYPE_BREAK = 16;
    public const int FUNCTION_TYPE_PVP = 20;
    public const int FUNCTION_TYPE_FREE_2 = 21;
    public const int FUNCTION_TYPE_LEGEND_2 = 22;
    public const int FUNCTION_TYPE_FREE_4 = 23;
    public const int FUNCTION_TYPE_LEGEND_4 = 24;
    public const int FUNCTION_TYPE_ADVENTURE = 25;
    public const int FUNCTION_TYPE_ADV_1 = 26;
    public const int FUNCTION_TYPE_ADV_2 = 27;
    public const int FUNCTION_TYPE_ADV_3 = 28;
    public const int FUNCTION_TYPE_DAILY_STAGE = 29;
    public const int FUNCTION_TYPE_LEGEND_STAGE = 30;
    public const int FUNCTION_TYPE_ACTIVITY_STAGE = 31;
    public const int FUNCTION_TYPE_DAILY_MISSION = 32;
    public const int FUNCTION_TYPE_EXPERT_MISSION = 33;
    public const int FUNCTION_TYPE_ACHIEVEMENT_MISSION = 34;
    public const int FUNCTION_TYPE_LOTTERY = 35;
    public const int FUNCTION_TYPE_LOGIN_BONUS = 36;
    public const int FUNCTION_TYPE_CHOICE = 37;
    public const int FUNCTION_TYPE_NEWS = 38;
    public const int FUNCTION_TYPE_GUILD = 39;
    public const int FUNCTION_TYPE_DAILY_DONUS = 40;
    public const int FUNCTION_TYPE_CHALLENGE = 41;

    // Guided first steps
    public const int FUNCTION_GUIDE_NEW_PLAYER = 166;
    public const int FUNCTION_GUIDE_1V1_PC = 167;
    public const int FUNCTION_GUIDE_FIRST_GASHA = 168;
    public const int FUNCTION_GUIDE_HERO_EQUIP = 169;
    public const int FUNCTION_GUIDE_1V1_FREE = 170;
    public const int FUNCTION_GUIDE_LOTTERY = 171;
    public const int FUNCTION_GUIDE_1V1_RANK = 172;

    // Kinds of screen tutorials
    public const int TUTORIAL_TYPE_MISSION = 1;
    public const int TUTORIAL_TYPE_PLAYERINFO = 2;
    public const int TUTORIAL_TYPE_LEGEND_STAGE = 3;
    public const int TUTORIAL_TYPE_LEVEL_1 = 4;
    public const int TUTORIAL_TYPE_LEVEL_2 = 5;
    public const int TUTORIAL_TYPE_LEVEL_3 = 6;
    public const int TUTORIAL_TYPE_LEVEL_4 = 7;
    public const int TUTORIAL_TYPE_LEVEL_5 = 8;
    public const int TUTORIAL_TYPE_HERO_PREPARE = 9;
    public const int TUTORIAL_TYPE_ADVENTURE_SPECIAL = 10;
    public const int TUTORIAL_TYPE_PVP_SPECIAL = 11;
    public const int TUTORIAL_TYPE_FRIEND_WEAPON = 12;
    public const int TUTORIAL_TYPE_GUILD = 13;
    public const int TUTORIAL_TYPE_PVE = 14;
    public const int TUTORIAL_TYPE_FRAME_TIP = 15;

    // Screen tutorials: groups of the tutorial table
    public const int TUTORIAL_DEFINE_1 = 1;
    public const int TUTORIAL_DEFINE_2 = 2;
    public const int TUTORIAL_DEFINE_3 = 3;
    public const int TUTORIAL_DEFINE_MISSION = 101;
    public const int TUTORIAL_DEFINE_PLAYERINFO = 102;
    public const int TUTORIAL_DEFINE_HERO_PREPARE = 103;
    public const int TUTORIAL_DEFINE_ADVENTURE_SPECIAL = 104;
    public const int TUTORIAL_DEFINE_PVP_SPECIAL = 105;
    public const int TUTORIAL_DEFINE_FRIEND_WEAPON = 106;
    public const int TUTORIAL_DEFINE_GUILD_MOBILE = 107;
    public const int TUTORIAL_DEFINE_GUILD_PC = 108;
    public const int TUTORIAL_DEFINE_PVE = 109;
    public const int TUTORIAL_DEFINE_FRAME_TIP = 110;
    public const int TUTORIAL_DEFINE_LEGEND_STAGE = 10012;

    // What the server sends
    public const int SUB_TYPE_FUNCTION_STATE = 1;
    public const int SUB_TYPE_FUNCTION_FUN = 2;
    public const int SUB_TYPE_FUNCTION_TUT = 3;
    public const int SUB_TYPE_FUNCTION_VIP = 4;

    private const int CMD_FUNCTION_STATE = 19;

    private static readonly Color closedShade = new(0.55f, 0.55f, 0.55f);

    private const int FirstVipName = 21;
    private const int HighestNamedVip = 5;
    private const int FirstVipComment = 31;

    private static readonly WorldValue<FunctionStateManager> instance = new(static () => new FunctionStateManager());

    private ServerBitArray? _FunctionState;
    private ServerBitArray? _FunctionTutorial;
    private ServerBitArray? _UITutorial;
    private ServerBitArray? _FunctionNeedTutorial;
    private bool _NeedCheckFunctionTut;

    public static FunctionStateManager Instance => instance.Value;

    public int VipLevel { get; private set; }

    /// <summary>The server has said in this login which features are open.</summary>
    public bool HasFunctionState => _FunctionState is not null;

    /// <summary>The server has said in this login which screen tutorials the player has seen.</summary>
    public bool HasUITutorials => _UITutorial is not null;

    /// <summary>Forgets the last login. The VIP level stays until the next one arrives.</summary>
    public void Clear()
    {
        _FunctionState = null;
        _FunctionTutorial = null;
        _UITutorial = null;
        _FunctionNeedTutorial = null;
        _NeedCheckFunctionTut = false;
    }

    public void SetFunctionStateData(ServerBitArray set)
    {
        var isFirst = _FunctionState is null;
        _FunctionState = set;
        _NeedCheckFunctionTut = true;
        if (isFirst)
            ReadLoadoutsAgain();
    }

    public void SetFunctionTutData(ServerBitArray set)
    {
        _FunctionTutorial = set;
        _NeedCheckFunctionTut = true;
    }

    public void SetUITutData(ServerBitArray set) => _UITutorial = set;

    public void SetVipLevel(int vip) => VipLevel = vip;

    public bool CheckFunctionState(int ID) => _FunctionState?.GetBit(ID) ?? false;

    public bool CheckFunctionTutorial(int ID) => _FunctionTutorial?.GetBit(ID) ?? true;

    public bool CheckUITutorial(int ID) => _UITutorial?.GetBit(ID) ?? false;

    public int GetFunctionLevel(int ID) => GameData.Instance.GetFunctionData(ID)?.lv ?? 0;

    public static bool isFunctionActive(int ID) =>
        GameData.Instance.GetFunctionData(ID) is { lv: not FunctionGameData.NEVER } row
        && (row.Flag & FunctionGameData.FUNCTION_FLAG_IF_ACTIVITY) == 0;

    public static string GetFunctionComment(int ID) =>
        GameData.Instance.GetFunctionData(ID) is { } row ? Log.Format(row.comment, row.lv) : "";

    /// <summary>A feature is open whose tutorial is still to be played.</summary>
    public bool CheckFunctionTutorialPlay()
    {
        if (_FunctionTutorial is null || _FunctionState is null)
            return false;
        if (_NeedCheckFunctionTut)
        {
            _NeedCheckFunctionTut = false;
            _FunctionNeedTutorial = _FunctionState.CompareTo(_FunctionTutorial);
        }
        return _FunctionNeedTutorial is { } owed && !owed.isEmpty();
    }

    public int GetFunctionTutorial() => _FunctionNeedTutorial?.GetFirstBitIndex() ?? 0;

    /// <summary>Records, here and on the server, that a feature's tutorial was played.</summary>
    public void SetFunctionTutorial(int nID)
    {
        if (_FunctionTutorial is null || _FunctionTutorial.GetBit(nID))
            return;
        _FunctionTutorial.SetBit(nID, true);
        _NeedCheckFunctionTut = true;
        DataSender.Current?.SendSimpleCommand2(CMD_FUNCTION_STATE, SUB_TYPE_FUNCTION_FUN, nID);
    }

    /// <summary>Records that a screen tutorial was seen. The server hears it every time.</summary>
    public void SetUITutorial(int nID)
    {
        if (_UITutorial is not null && !_UITutorial.GetBit(nID))
            _UITutorial.SetBit(nID, true);
        DataSender.Current?.SendSimpleCommand2(CMD_FUNCTION_STATE, SUB_TYPE_FUNCTION_TUT, nID);
    }

    /// <summary>Greys a button's caption while its feature is closed. The button still takes clicks, to say why.</summary>
    public void CheckButtonEnable(SceneObject btn, int ID)
    {
        if (btn.GetBelow<Label>(true) is { } caption)
            caption.Color = CheckFunctionState(ID) ? Color.White : closedShade;
    }

    public static string GetVipName(int level) => GameData.GetUIString(
        PanelUiDefine.PANEL_LOGIN_BONUS, FirstVipName + (level is >= 0 and <= HighestNamedVip ? level : HighestNamedVip + 1));

    /// <summary>A line of what a VIP level gives; empty where it gives nothing.</summary>
    public static string GetVipComment(int level, int comment)
    {
        if (level == 0)
            return "";
        var value = comment switch
        {
            0 => VipLevels.MoreMoney(level),
            1 => GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_VIP_EXTRA_ENERGY_NUM, level),
            2 => GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_VIP_EXTRA_FRIEND_NUM, level),
            3 => VipLevels.MoreExperience(level),
            4 => GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_VIP_EXTRA_EXPERT_MISSON_NUM, level),
            _ => 0,
        };
        return comment == 4 && (level == 1 || value == 0)
            ? ""
            : GameData.GetUIString(PanelUiDefine.PANEL_LOGIN_BONUS, comment + FirstVipComment, value.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Runes are placed by the open features, so heroes that arrived earlier had theirs refused.</summary>
    private static void ReadLoadoutsAgain()
    {
        foreach (var hero in Records.Current.Heroes)
            hero.LoadAgain();
        Records.Current.AutoEquip();
    }
}
