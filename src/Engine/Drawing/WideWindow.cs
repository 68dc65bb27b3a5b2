namespace Runemarch.Engine.Drawing;

/// <summary>Shows the objects below it only while the picture is wide enough to see them beside what lies over its middle.</summary>
public sealed class WideWindow : Component
{
    /// <summary>In interface units.</summary>
    public float Above = 770;

    private ScreenSpace Screen => Object.Host!.Screen;

    protected internal override void OnEnabled()
    {
        Screen.Changed += Follow;
        Follow();
    }

    protected internal override void OnDisabled() => Screen.Changed -= Follow;

    private void Follow()
    {
        var isWide = Screen.Width * Screen.PixelAdjustment > Above;
        foreach (var thing in Object.Children)
            thing.Active = isWide;
    }
}
