using System.Numerics;

namespace Runemarch.Engine;

/// <summary>A box that takes the pointer. Without one, or with it switched off, its object hears nothing.</summary>
public sealed class Collider : Component
{
    /// <summary>Takes the place and size of the widget on the same object.</summary>
    public bool FollowsWidget = true;

    public Vector3 Center;

    /// <summary>Used when it follows no widget.</summary>
    public Vector3 Size = new(100, 100, 0);

    internal int Slot = -1;

    private Matrix4x4 toLocal;
    private bool isSolid;
    private int poseSeen = -1;

    /// <summary>Left, bottom, right, top in the object's space.</summary>
    public Vector4 LocalBox
    {
        get
        {
            if (FollowsWidget && Object.Get<Widget>() is { } widget)
                return widget.LocalBox;
            return new Vector4(Center.X - Size.X / 2, Center.Y - Size.Y / 2, Center.X + Size.X / 2, Center.Y + Size.Y / 2);
        }
    }

    /// <summary>From the world to the object's space; false for one that is flat as a line.</summary>
    internal bool TryGetToLocal(out Matrix4x4 space)
    {
        if (poseSeen != Object.PoseVersion)
        {
            poseSeen = Object.PoseVersion;
            isSolid = Matrix4x4.Invert(Object.ToWorld, out toLocal);
        }
        space = toLocal;
        return isSolid;
    }

    /// <summary>Takes the box of another widget: a text's, say.</summary>
    public void Fit(Widget widget)
    {
        FollowsWidget = false;
        var corners = widget.WorldCorners;
        var low = Object.ToLocalPoint(corners[0]);
        var high = Object.ToLocalPoint(corners[2]);
        Center = (low + high) / 2;
        Size = Vector3.Abs(high - low);
    }

    protected internal override void OnEnabled() => Object.Host!.Input.Add(this);

    protected internal override void OnDisabled() => Object.Host!.Input.Remove(this);
}
