namespace Runemarch.Client.Net;

/// <summary>Hears what happens to the match session, so that the lobby's screens can follow. The lobby installs its own in
/// <see cref="ManagerMatch.Pages"/>.</summary>
public interface IMatchPages
{
    /// <summary>The room has gone from one state to the next.</summary>
    void OnMapState(int before, int now);

    /// <summary>Others have come or gone, or chosen another hero.</summary>
    void OnMembers();

    /// <summary>The player has joined the room of this session.</summary>
    void OnJoined();

    /// <summary>The search for players begins. After this time the computer steps in.</summary>
    void OnSearch(int milliseconds);

    /// <summary>The player is sent home from wherever in the lobby.</summary>
    void OnSentHome();
}
