using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Stacks its active children from the top down, each as high as its widget is, and follows them when they grow.</summary>
public sealed class Table : Component
{
    public float spacing;

    public Action? onReposition;

    private float heightSeen = float.NaN;

    /// <summary>Height of all children with the room between them.</summary>
    public float Height { get; private set; }

    public void Reposition()
    {
        heightSeen = Sum();
        var y = 0f;
        foreach (var child in Object.Children)
        {
            if (!child.Active || child.Get<Widget>() is not { } widget)
                continue;
            var box = widget.LocalBox;
            var scale = child.LocalScale.Y;
            child.LocalPosition = new Vector3(child.LocalPosition.X, y - box.W * scale, child.LocalPosition.Z);
            y -= (box.W - box.Y) * scale + spacing;
        }
        Height = Math.Max(0, -y - spacing);
        onReposition?.Invoke();
    }

    protected internal override void OnEnabled() => heightSeen = float.NaN;

    protected internal override void OnLayout()
    {
        if (Sum() != heightSeen)
            Reposition();
    }

    /// <summary>Changes when a child comes, goes or grows.</summary>
    private float Sum()
    {
        var sum = spacing;
        var at = 1;
        foreach (var child in Object.Children)
        {
            if (child.Active && child.Get<Widget>() is { } widget)
                sum += widget.Height * child.LocalScale.Y * at++;
        }
        return sum;
    }
}
