using System.Collections;

namespace Runemarch.Client.Framework;

/// <summary>The panel that leads a player through a screen.</summary>
public interface ITutorialPlayer
{
    IEnumerator coPlayTutorial(int TutID);
}
