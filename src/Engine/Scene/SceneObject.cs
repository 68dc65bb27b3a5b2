namespace Runemarch.Engine;

/// <summary>A named place in a tree with components on it. Its pose, its activity and its life are its parent's too.</summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];
    private SceneObject? parent;
    private bool active = true;

    /// <summary>A new object in the running scene, or under a parent.</summary>
    public SceneObject(string name, SceneObject? parent = null)
    {
        Name = name;
        if (parent is not null)
            Attach(parent);
        else
            Host = World.CurrentOrNull as Host;
        Host?.Adopt(this);
        ActiveInHierarchy = Host is not null && (parent is null || parent.ActiveInHierarchy);
    }

    private SceneObject(string name, bool active, int layer)
    {
        Name = name;
        this.active = active;
        Layer = layer;
    }

    /// <summary>A tree outside every scene: nothing in it runs until a copy of it is placed.</summary>
    public static SceneObject NewTemplate(string name, SceneObject? parent = null)
    {
        var template = new SceneObject(name, true, 0);
        if (parent is not null)
            template.Attach(parent);
        return template;
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    public Host? Host { get; private set; }

    /// <summary>Survives scene loads (as does all below it).</summary>
    public bool Survives { get; set; }

    public SceneObject? Parent => parent;

    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's own flag.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || IsDestroyed)
                return;
            active = value;
            ApplyActivity();
        }
    }

    /// <summary>Its own flag and all its ancestors'.</summary>
    public bool ActiveInHierarchy { get; private set; }

    /// <summary>0..31; decides which cameras draw it.</summary>
    public int Layer { get; set; }

    public int SiblingIndex
    {
        get => parent?.children.IndexOf(this) ?? Host?.Roots.IndexOf(this) ?? 0;
        set
        {
            var siblings = parent?.children ?? Host?.Roots;
            if (siblings is null || !siblings.Remove(this))
                return;
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Host?.HierarchyChanged();
        }
    }

    public void SetLayerBelow(int value)
    {
        Layer = value;
        foreach (var child in children)
            child.SetLayerBelow(value);
    }

    /// <summary>Puts the object under another one (or none), keeping its place in the world or its local numbers.</summary>
    public void SetParent(SceneObject? to, bool keepWorldPose = true)
    {
        if (to == parent || IsDestroyed)
            return;
        for (var above = to; above is not null; above = above.parent)
        {
            if (above == this)
                throw new InvalidOperationException($"{Name} can't stand below itself.");
        }
        var (position, rotation, scale) = (Position, Rotation, WorldScale);
        Detach();
        if (to is not null)
            Attach(to);
        else
            Host?.Adopt(this);
        MarkMoved();
        if (keepWorldPose)
        {
            Position = position;
            Rotation = rotation;
            KeepWorldScale(scale);
        }
        Host?.HierarchyChanged();
        ApplyActivity();
    }

    public T Add<T>() where T : Component, new() => (T)Add(new T());

    public Component Add(Type type) => Add((Component)Activator.CreateInstance(type)!);

    /// <summary>Adds a component; it is created and enabled at once when the object is active.</summary>
    public Component Add(Component component)
    {
        component.Object = this;
        component.Hooks = HookSets.Of(component.GetType());
        components.Add(component);
        if (ActiveInHierarchy)
            Host!.Awaken(component);
        return component;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>Takes the object and all below it away: missing from now on, its last hooks run at the end of the frame.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        Detach();
        MarkDestroyed();
        Host?.Bury(this);
    }

    /// <summary>Destroys after some scaled seconds.</summary>
    public void Destroy(double seconds) => Host?.DestroyLater(this, seconds);

    public override string ToString() => IsDestroyed ? $"{Name} (destroyed)" : Name;

    internal List<SceneObject> ChildList => children;

    internal List<Component> ComponentList => components;

    internal void Remove(Component component) => components.Remove(component);

    /// <summary>Brings the tree into a running game; hooks follow in <see cref="ApplyActivity"/>.</summary>
    internal void EnterHost(Host host)
    {
        Host = host;
        foreach (var child in children)
            child.EnterHost(host);
    }

    internal void ApplyActivity()
    {
        var now = active && Host is not null && (parent is null || parent.ActiveInHierarchy);
        if (now == ActiveInHierarchy)
            return;
        if (now)
            Host!.Activate(this);
        else
            Host!.Deactivate(this);
    }

    internal void SetActiveInHierarchy(bool value) => ActiveInHierarchy = value;

    private void Attach(SceneObject to)
    {
        parent = to;
        to.children.Add(this);
        if (to.Host is { } host && Host != host)
            EnterHost(host);
    }

    private void Detach()
    {
        if (parent is not null)
            parent.children.Remove(this);
        else
            Host?.Roots.Remove(this);
        parent = null;
    }

    private void MarkDestroyed()
    {
        IsDestroyed = true;
        foreach (var component in components)
            component.MarkDestroyed();
        foreach (var child in children)
            child.MarkDestroyed();
    }
}
