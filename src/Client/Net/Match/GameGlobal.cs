using Runemarch.Client.Data;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Net;

/// <summary>The battle that is set up or played, the display options of battles, and the ways between the scenes.</summary>
public sealed class GameGlobal : SingletonBase<GameGlobal>
{
    // Read once, so that a battle doesn't ask the preferences in every frame.
    private bool _showBattleGrid = ClientPrefs.BattleGrid;
    private bool _useFastSkill = ClientPrefs.FastSkill;
    private bool _useFastMove = ClientPrefs.FastMove;
    private bool _alwaysShowAttack = ClientPrefs.AlwaysShowAttack;
    private bool _recommendWeapon = ClientPrefs.RecommendWeapon;
    private int _testHeroID = ClientPrefs.TestHeroID;

    /// <summary>Stage of the present or the next battle; 0 in the lobby.</summary>
    public int StageID { get; set; }

    /// <summary>Seed of the battle's generator, as the server gave it.</summary>
    public int RandSeed { get; set; }

    public string BattleName { get; set; } = "";

    /// <summary>A developer's test battle is running.</summary>
    public bool TestMode { get; set; }

    public int[] TestSummonSkill { get; set; } = [16, 9];

    /// <summary>The lobby is being entered from the login.</summary>
    public bool isSwitchFromLogin { get; set; }

    /// <summary>Set by the start-up room. Without it every way leads nowhere.</summary>
    public IGameFlow? Flow { get; set; }

    public bool ShowBattleGrid
    {
        get => _showBattleGrid;
        set
        {
            if (_showBattleGrid != value)
                ClientPrefs.BattleGrid = _showBattleGrid = value;
        }
    }

    public bool UseFastSkill
    {
        get => _useFastSkill;
        set
        {
            if (_useFastSkill != value)
                ClientPrefs.FastSkill = _useFastSkill = value;
        }
    }

    /// <summary>Always on in the tutorial, whatever the player chose.</summary>
    public bool UseFastMove
    {
        get => _useFastMove || ManagerMatch.Instance.isTutorial;
        set
        {
            if (_useFastMove != value)
                ClientPrefs.FastMove = _useFastMove = value;
        }
    }

    public bool AlwaysShowAttack
    {
        get => _alwaysShowAttack;
        set
        {
            if (_alwaysShowAttack != value)
                ClientPrefs.AlwaysShowAttack = _alwaysShowAttack = value;
        }
    }

    public bool RecommendWeapon
    {
        get => _recommendWeapon;
        set
        {
            if (_recommendWeapon != value)
                ClientPrefs.RecommendWeapon = _recommendWeapon = value;
        }
    }

    public int TestHeroID
    {
        get => _testHeroID;
        set
        {
            if (_testHeroID != value)
                ClientPrefs.TestHeroID = _testHeroID = value;
        }
    }

    /// <summary>Why the server refuses a login.</summary>
    public static string GetLoginErrorMsg(ACK_TYPE ack)
    {
        const int firstText = 10;
        return ack is > ACK_TYPE.ACK_OK and <= ACK_TYPE.ACCLOGIN_ACK_DUL_LOGIN_TRY_AGAIN
            ? GameData.GetUIString(PanelUiDefine.LOGIN_ERROR, (int)ack + firstText)
            : $"error code [{(int)ack}]";
    }

    public void SwitchInit() => Flow?.SwitchInit();

    public void SwitchLogin(object? reason = null) => Flow?.SwitchLogin(reason);

    public void SwitchLobby() => Flow?.SwitchLobby();

    public void SwitchBattle() => Flow?.SwitchBattle();

    public void ReBattle() => Flow?.ReBattle();

    public void SwitchReplay() => Flow?.SwitchReplay();
}
