using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// Whether battles of this world have a scene. Without one no board object gets a root, and whatever is asked of a figure,
/// a mark or an effect ends at once: the same rules run, many thousand turns a second.
/// </summary>
public static class BoardScene
{
    private static readonly WorldValue<bool> isShown = new(() => World.Current is Host);

    public static bool IsShown
    {
        get => isShown.Value;
        set => isShown.Value = value;
    }
}
