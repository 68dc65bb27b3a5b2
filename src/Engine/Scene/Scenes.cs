namespace Runemarch.Engine;

/// <summary>The loading of one scene; polled by whoever asked for it.</summary>
public sealed class SceneLoad : IOperation
{
    internal SceneLoad(string name) => SceneName = name;

    public string SceneName { get; }

    /// <summary>False holds a loaded scene back until it is set.</summary>
    public bool AllowActivation { get; set; } = true;

    public float Progress { get; internal set; }

    public bool IsDone { get; internal set; }
}

/// <summary>Replaces one scene by another. Which scenes there are, the content says.</summary>
public sealed class Scenes
{
    private readonly Host host;
    private readonly List<SceneLoad> loads = [];

    internal Scenes(Host host) => this.host = host;

    /// <summary>Gives the template of a scene by name, or null for an unknown name.</summary>
    public Func<string, SceneObject?> Source { get; set; } = static _ => null;

    public string ActiveName { get; private set; } = "";

    /// <summary>Starts loading; the switch happens between frames. Null for an unknown scene.</summary>
    public SceneLoad? Load(string name)
    {
        if (Source(name) is null)
        {
            Log.Error("There is no scene {0}", name);
            return null;
        }
        var load = new SceneLoad(name);
        loads.Add(load);
        return load;
    }

    internal void Advance()
    {
        if (loads.Count == 0)
            return;
        var load = loads[0];
        load.Progress = 0.9f;
        if (!load.AllowActivation)
            return;
        loads.RemoveAt(0);
        Switch(load.SceneName);
        load.Progress = 1;
        load.IsDone = true;
    }

    private void Switch(string name)
    {
        // The old scene says good-bye before the new one is created: a battle may follow a battle.
        foreach (var root in host.Roots.ToArray())
        {
            if (root.Survives)
                continue;
            FreeSurvivors(root);
            root.Destroy();
        }
        host.BuryDead();
        ActiveName = name;
        var template = Source(name)!;
        var copy = template.Copy();
        copy.Name = template.Name;
    }

    /// <summary>What shall outlive the scene leaves it first, wherever it stands.</summary>
    private static void FreeSurvivors(SceneObject below)
    {
        foreach (var child in below.Children.ToArray())
        {
            if (child.Survives)
                child.SetParent(null);
            else
                FreeSurvivors(child);
        }
    }
}
