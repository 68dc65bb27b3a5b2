namespace Runemarch.Client.Net;

/// <summary>The lobby pages that follow the match session.</summary>
public interface IMatchPages
{
    /// <summary>The room with a friend becomes the search page. Any other page stays.</summary>
    void LeaveFriendPage();

    /// <summary>The home page.</summary>
    void ShowHomePage();

    /// <summary>The frame marks its home button.</summary>
    void ShowHomeFrame();

    /// <summary>The page of a room of this fight type; types without one leave the page as it is.</summary>
    void ShowRoomPage(int fightType);

    /// <summary>The stage to start again after the result; 0 for none. Asking takes it.</summary>
    int TakeNextStage();

    /// <summary>The versus page learns how long the search may take.</summary>
    void SetSearchTime(int milliseconds);
}
