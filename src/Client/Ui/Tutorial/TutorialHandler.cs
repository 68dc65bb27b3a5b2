using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Tutorial;

/// <summary>An entry of a help page: what it explains, and a button that shows it once more.</summary>
public sealed class TutorialHandler : Component
{
    private const string TutorialPanel = "Panel_tutorial";

    public int tutorialID;
    public Label lbTitle = null!;
    public Label lbComment = null!;

    /// <summary>The screen binds its click.</summary>
    public SceneObject btnReplay = null!;

    public void SetInfo(int id, string title, string comment)
    {
        if (id != 0)
            tutorialID = id;
        if (title.Length > 0)
            lbTitle.Text = title;
        if (comment.Length > 0)
            lbComment.Text = comment;
    }

    public IEnumerator coReplayTutorial()
    {
        PanelManager.Instance.SetPanelActive(TutorialPanel, true);
        if (PanelManager.Instance.GetPanel<ITutorialPlayer>(TutorialPanel) is { } player)
            yield return player.coPlayTutorial(tutorialID);
    }
}
