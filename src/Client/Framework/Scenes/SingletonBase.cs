using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>
/// A component of which there is one, for as long as the game runs: placed in a scene, or made at the first access.
/// <typeparamref name="T"/> may be any component class.
/// </summary>
public abstract class SingletonBase<T> : Component where T : Component, new()
{
    private static readonly WorldValue<T?> _instance = new();

    public static T Instance => _instance.Value.OrNull() ?? FindOrCreate();

    public static void Touch() => _ = Instance;

    /// <summary>Forgets the one object and destroys it.</summary>
    public static void Untouch()
    {
        if (_instance.Value.OrNull() is not { } instance)
            return;
        _instance.Value = null;
        instance.Object.Destroy();
    }

    public static bool IsTouched() => _instance.Value.IsAlive();

    private static T FindOrCreate()
    {
        var instance = (World.Current as Host)?.FindLoaded<T>() ?? Create();
        _instance.Value = instance;
        instance.Object.Survives = true;
        return instance;
    }

    private static T Create()
    {
        if (World.Current.IsShuttingDown)
            Log.Warn("You should not access '{0}' when game shutting down", typeof(T).Name);
        return new SceneObject(typeof(T).Name).Add<T>();
    }
}
