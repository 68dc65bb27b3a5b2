namespace Runemarch.Client.Net;

/// <summary>The ways between lobby, battle and login. The start-up room knows them.</summary>
public interface IGameFlow
{
    /// <summary>Leaves the start-up chain: nobody was signed in yet.</summary>
    void SwitchInit() => SwitchLogin(null);

    void SwitchLogin(object? reason);

    void SwitchLobby();

    void SwitchBattle();

    void ReBattle();

    void SwitchReplay();

    /// <summary>Builds the battle from the match session and goes there.</summary>
    void EnterBattle();
}
