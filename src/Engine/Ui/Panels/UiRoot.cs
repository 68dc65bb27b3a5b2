using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>The top of an interface: one unit below it is 1/1280 of the window's height.</summary>
public sealed class UiRoot : Component
{
    public int ActiveHeight => (int)ScreenSpace.ActiveHeight;

    public int DesignHeight => (int)ScreenSpace.ActiveHeight;

    public int DesignWidth => (int)ScreenSpace.DesignWidth;

    /// <summary>Interface units a pixel.</summary>
    public float PixelAdjustment => Object.Host!.Screen.PixelAdjustment;

    protected internal override void OnCreated() => Object.LocalScale = new Vector3(1 / ScreenSpace.UnitsPerWorld);
}
