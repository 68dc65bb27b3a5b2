using System.Numerics;
using Runemarch.Client.State;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Bars that lie at the upper and lower end of the picture.</summary>
public static class ScreenEnds
{
    /// <summary>On a long screen bars lie a little inside, where no rounded corner cuts them.</summary>
    public static float Inset => VynGlobal.isLongScreenRatio ? 100 : 0;

    public static void Place(SceneObject top, SceneObject bottom)
    {
        const float half = ScreenSpace.ActiveHeight / 2;
        var (high, low) = Inset > 0 ? (half - Inset, Inset - half) : (half + 2, -half - 4);
        top.LocalPosition = new Vector3(0, high, 0);
        bottom.LocalPosition = new Vector3(0, low, 0);
    }
}
