using Runemarch.Client.Data;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The tutorials that these pages start by themselves.</summary>
internal static class Lessons
{
    private const string TutorialPanel = "Panel_tutorial";

    /// <summary>Plays a tutorial once in a player's life, unless another one plays now.</summary>
    public static void Offer(PanelBase page, int seenFlag, int tutorial)
    {
        var features = FunctionStateManager.Instance;
        if (PanelManager.Instance.GetPanel<ITutorialPlayer>(TutorialPanel) is { isTutorial: true } || features.CheckUITutorial(seenFlag))
            return;
        page.PlayTutorial(tutorial);
        features.SetUITutorial(seenFlag);
    }
}
