namespace Runemarch.Client.Net;

/// <summary>The lobby pages that follow the match session. The lobby installs itself in <see cref="ManagerMatch.Pages"/>.</summary>
public interface IMatchPages
{
    /// <summary>The room with a friend becomes the search page. Any other page stays.</summary>
    void LeaveFriendPage();

    void ShowHomePage();

    /// <summary>The frame marks its home button.</summary>
    void ShowHomeFrame();

    /// <summary>The page of a room of this fight type; types without one leave the page as it is.</summary>
    void ShowRoomPage(int fightType);

    /// <summary>How long the search for players may take before the computer steps in.</summary>
    void SetSearchTime(int milliseconds);
}
