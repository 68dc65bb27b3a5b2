namespace Runemarch.Engine;

/// <summary>A place that draggable items are taken from and dropped on.</summary>
public sealed class UIDragDropContainer : Component
{
    private static readonly WorldValue<UIDragDropContainer?> calling = new();

    /// <summary>Where a dropped item hangs from then on; the container itself unless set.</summary>
    public SceneObject? reparentTarget;

    /// <summary>A drag starts from here; the argument is the dragged object.</summary>
    public UIEventListener.VoidDelegate? onDragged;

    /// <summary>Something was released here.</summary>
    public UIEventListener.VoidDelegate? onDropped;

    /// <summary>The screen's own value: a slot's number, say.</summary>
    [NotSaved] public object? parameter;

    /// <summary>The container whose hook is running; none at all other times.</summary>
    public static UIDragDropContainer? current
    {
        get => calling.Value;
        set => calling.Value = value;
    }

    public static UIDragDropContainer Get(SceneObject go) => go.GetOrAdd<UIDragDropContainer>();

    public static UIDragDropContainer Get(Component comp) => Get(comp.Object);

    protected internal override void OnStart() => reparentTarget ??= Object;
}
