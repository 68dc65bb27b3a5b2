using Runemarch.Client.Framework;

namespace Runemarch.Client.Net;

/// <summary>The battle that is set up or played, the display options of battles, and the ways between the scenes.</summary>
public sealed class GameGlobal : SingletonBase<GameGlobal>
{
    /// <summary>Stage of the present or the next battle; 0 in the lobby.</summary>
    public int StageID { get; set; }

    /// <summary>Seed of the battle's generator, as the server gave it.</summary>
    public int RandSeed { get; set; }

    public string BattleName { get; set; } = "";

    /// <summary>A developer's test battle is running.</summary>
    public bool TestMode { get; set; }

    public int TestHeroID { get; set; } = 1;

    public int[] TestSummonSkill { get; set; } = [16, 9];

    /// <summary>The lobby is being entered from the login.</summary>
    public bool isSwitchFromLogin { get; set; }

    /// <summary>Set by the start-up room. Without it every way leads nowhere.</summary>
    public IGameFlow? Flow { get; set; }

    public void SwitchLogin(object? reason = null) => Flow?.SwitchLogin(reason);

    public void SwitchLobby() => Flow?.SwitchLobby();

    public void SwitchBattle() => Flow?.SwitchBattle();

    public void ReBattle() => Flow?.ReBattle();

    public void SwitchReplay() => Flow?.SwitchReplay();
}
