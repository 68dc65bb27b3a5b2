using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Flow;

/// <summary>A screen tutorial in the middle of a battle. No phase goes on before it has ended.</summary>
public sealed class TutorialAction(int tut_id) : QQObjectAction
{
    private const string TutorialPanel = "Panel_tutorial";

    private readonly int _tutorialID = tut_id;

    public override IEnumerator Action()
    {
        if (!BoardScene.IsShown || PanelManager.Instance.GetPanel<ITutorialPlayer>(TutorialPanel) is not { } player)
            yield break;
        PanelManager.Instance.SetPanelActive(TutorialPanel, true);
        yield return player.coPlayTutorial(_tutorialID);
    }
}
