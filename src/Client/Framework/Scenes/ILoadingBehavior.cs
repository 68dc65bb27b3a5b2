namespace Runemarch.Client.Framework;

/// <summary>A panel that stands before the game while a scene is loaded.</summary>
public interface ILoadingBehavior
{
    /// <summary>Tells the panel for which scene it stands there.</summary>
    void LoadScene(string SwitchSceneName);

    /// <param name="progress">0 to 1.</param>
    void UpdateProgressBar(float progress);

    void DoFlyIn();

    void DoFlyOut();

    /// <summary>The panel is still flying in.</summary>
    bool WaitFlyedIn();

    /// <summary>The panel is still flying out.</summary>
    bool WaitFlyedOut();

    /// <summary>The panel's own run is over.</summary>
    bool RunDone();
}
