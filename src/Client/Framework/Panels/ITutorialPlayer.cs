using System.Collections;

namespace Runemarch.Client.Framework;

/// <summary>The panel that leads a player through a screen.</summary>
public interface ITutorialPlayer
{
    /// <summary>A tutorial runs now.</summary>
    bool isTutorial { get; }

    IEnumerator coPlayTutorial(int TutID);

    /// <summary>What the open step waits for has happened.</summary>
    void OnSetComplete();

    /// <summary>Ends what is playing, as its own way out does.</summary>
    void Skip();
}
