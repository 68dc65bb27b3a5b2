using System.Collections;

namespace Runemarch.Client.Framework;

/// <summary>The panel that leads a player through a screen.</summary>
public interface ITutorialPlayer
{
    /// <summary>A tutorial runs now.</summary>
    bool isTutorial { get; }

    IEnumerator coPlayTutorial(int TutID);
}
