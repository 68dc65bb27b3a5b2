/*
 * Hands the key that went down in a frame to the current scene, through a coroutine that
 * OnSceneStart begins and that loops once a frame. A key that falls while ScenesHearKeys says no
 * is dropped, not kept for later.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

public sealed partial class SceneGlobal
{
    private static readonly string[] deafening = ["Panel_Msgbox", "Panel_loading_block", "Panel_loading"];

    /// <summary>The key that went down in this frame, the more important one of several.</summary>
    public Key GetClickKeyCode() => Object.Host!.Input.FirstKey;

    private static bool ScenesHearKeys()
    {
        // A tutorial panel that does not exist counts as no tutorial.
        var panels = PanelManager.Instance;
        return !SceneController.Instance.isLoading
            && panels.GetPanel<ITutorialPlayer>("Panel_tutorial") is not { isTutorial: true }
            && !Array.Exists(deafening, panels.PanelIsActive);
    }

    private IEnumerator coPollKeys()
    {
        while (true)
        {
            if (GetClickKeyCode() is var key and not Key.None && ScenesHearKeys())
                CurScene?.RecvKeyCode(key);
            yield return null;
        }
    }
}
