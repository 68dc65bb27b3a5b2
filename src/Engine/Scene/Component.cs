using System.Collections;
using System.Numerics;

namespace Runemarch.Engine;

/// <summary>
/// Behaviour on a scene object. Hooks run in one order everywhere: created, enabled, started, every frame, late,
/// disabled, destroyed. An exception in a hook is logged and the next component still runs.
/// Public fields, and fields marked <see cref="SavedAttribute"/>, are what a template sets and a copy takes along.
/// </summary>
public abstract class Component : EngineObject
{
    internal HookState State;
    internal HookSet Hooks;
    internal List<Routine>? Routines;

    private bool enabled = true;

    public SceneObject Object { get; internal set; } = null!;

    public string Name => Object.Name;

    /// <summary>The component's own flag, apart from its object's.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            Object?.Host?.EnabledChanged(this);
        }
    }

    public bool IsActiveAndEnabled => enabled && !IsDestroyed && Object.ActiveInHierarchy;

    /// <summary>Once, inside the call that adds or copies the component, or when its object first becomes active.</summary>
    protected internal virtual void OnCreated()
    {
    }

    protected internal virtual void OnEnabled()
    {
    }

    /// <summary>Once, before the first frame or late hook.</summary>
    protected internal virtual void OnStart()
    {
    }

    protected internal virtual void OnFrame()
    {
    }

    /// <summary>After all frame hooks: animators.</summary>
    protected internal virtual void OnAnimate()
    {
    }

    /// <summary>After all animators: particle systems.</summary>
    protected internal virtual void OnParticles()
    {
    }

    protected internal virtual void OnLateFrame()
    {
    }

    /// <summary>After late hooks and tweens: anchors, grids, text layout.</summary>
    protected internal virtual void OnLayout()
    {
    }

    protected internal virtual void OnDisabled()
    {
    }

    /// <summary>At the end of the frame in which it was destroyed. A component that was never created gets none.</summary>
    protected internal virtual void OnDestroyed()
    {
    }

    public T? Get<T>() where T : class => Object.Get<T>();

    public Vector3 Position
    {
        get => Object.Position;
        set => Object.Position = value;
    }

    /// <summary>
    /// Runs a resumable routine until its first wait, then on. It may yield null (one frame), a <see cref="WaitSeconds"/>,
    /// <see cref="WaitEndOfFrame"/>, another routine or an <see cref="IOperation"/>. It ends when the object is deactivated or destroyed.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Object.Host!.Routines.Start(this, steps);

    public void StopAllRoutines() => Engine.Routines.StopAll(this);

    public override string ToString() => $"{GetType().Name} on {Object?.Name}{(IsDestroyed ? " (destroyed)" : "")}";

    /// <summary>Takes the component off its object: gone before the next line.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        if (Object.Host is { } host)
            host.Discard(this);
        else
            Object.Remove(this);
    }

    internal void MarkDestroyed() => IsDestroyed = true;
}

[Flags]
internal enum HookState : byte
{
    None = 0,
    Created = 1,
    Enabled = 2,
    Started = 4,
}

/// <summary>A private field that templates set and copies take along.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SavedAttribute : Attribute;

/// <summary>A public field that belongs to the running object alone: copies start without it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotSavedAttribute : Attribute;

/// <summary>A small record inside a component that each copy gets for itself.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SavedRecordAttribute : Attribute;
