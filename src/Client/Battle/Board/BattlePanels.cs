using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Board;

/// <summary>The panels that show the numbers of a battle. They redraw themselves once a frame at most, and only when there is a scene.</summary>
public static class BattlePanels
{
    public static void MarkDirty()
    {
        Mark("Panel_battle_main");
        Mark("Panel_battle_info");
    }

    public static void MarkStoreDirty() => Mark("Panel_battle_store");

    private static void Mark(string panel)
    {
        if (BoardScene.IsShown)
            PanelManager.Instance.MarkPanelDirty(panel);
    }
}
