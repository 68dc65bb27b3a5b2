namespace Runemarch.Client.Battle.Board;

/// <summary>The panels that show the numbers of a battle. They redraw themselves once a frame at most.</summary>
public static class BattlePanels
{
    public static void MarkDirty()
    {
    }

    public static void MarkStoreDirty()
    {
    }
}
