using System.Numerics;
using Runemarch.Client.State;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Bars that lie at the upper and lower end of the picture.</summary>
public static class ScreenEnds
{
    /// <summary>On a long screen a little inside, where no rounded corner cuts them.</summary>
    public static void Place(SceneObject top, SceneObject bottom)
    {
        const float half = ScreenSpace.ActiveHeight / 2;
        var (high, low) = VynGlobal.isLongScreenRatio ? (half - 100, 100 - half) : (half + 2, -half - 4);
        top.LocalPosition = new Vector3(0, high, 0);
        bottom.LocalPosition = new Vector3(0, low, 0);
    }
}
