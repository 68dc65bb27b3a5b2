/*
 * Polls the keyboard once a frame and hands the key that went down to the current scene.
 * coPollKeys takes one key from GetClickKeyCode and passes it on only if ScenesHearKeys allows it;
 * a key that comes at another time is dropped, not kept.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

public sealed partial class SceneGlobal
{
    /// <summary>
    /// The order is the rank: Array.Find stops at the first match, so Escape beats F1. The ranges
    /// need A to Z and F1 to F12 to be consecutive in Key.
    /// </summary>
    private static readonly Key[] polledKeys =
    [
        Key.Escape, Key.Space, Key.Tab, Key.Return, Key.KeypadEnter,
        .. Enumerable.Range((int)Key.A, 26).Select(static key => (Key)key),
        .. Enumerable.Range((int)Key.F1, 12).Select(static key => (Key)key),
    ];

    private static readonly string[] deafening = ["Panel_Msgbox", "Panel_loading_block", "Panel_loading"];

    /// <summary>The key that went down in this frame, the more important one of several.</summary>
    public Key GetClickKeyCode()
    {
        var input = Object.Host!.Input;
        // With no key down, Find gives the default of Key, which coPollKeys relies on being
        // Key.None.
        return input.IsWriting ? Key.None : Array.Find(polledKeys, input.WentDown);
    }

    private static bool ScenesHearKeys()
    {
        var panels = PanelManager.Instance;
        // A tutorial panel that doesn't exist counts as no tutorial, since null doesn't match the
        // pattern.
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
