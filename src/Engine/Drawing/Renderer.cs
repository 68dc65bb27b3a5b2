namespace Runemarch.Engine.Drawing;

/// <summary>A component that shows something. While enabled it is asked once for every camera that draws its layer.</summary>
public abstract class Renderer : Component
{
    /// <summary>False hides it; whatever else the component does goes on.</summary>
    public bool IsShown = true;

    /// <summary>Its place among the renderers of the host; -1 while it isn't enabled.</summary>
    internal int DrawingSlot = -1;

    /// <summary>The box around what it shows, in the world.</summary>
    public virtual Box Bounds => new(Object.Position, Object.Position);

    /// <summary>Adds what this camera shall show. Geometry is kept from frame to frame and rebuilt only after a change.</summary>
    protected internal abstract void Draw(DrawList list, Camera camera);
}
