namespace Runemarch.Client.State;

/// <summary>What every manager of the player's things hears about the player's stay.</summary>
public interface IManagerEvent
{
    /// <summary>The design tables of the chosen language are there.</summary>
    void OnGameDataLoad();

    void OnPlayerLogin();

    /// <summary>May come before any login.</summary>
    void OnPlayerLogout();
}
