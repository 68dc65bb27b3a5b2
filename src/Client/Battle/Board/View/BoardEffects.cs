using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

public static class BoardEffects
{
    /// <summary>Lifts an effect over everything on the board.</summary>
    public static void ShowAbove(EffectObject? effect) => effect?.Object.SetLayerBelow(Layers.Overlay);
}
