using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public static class SceneObjectExtension
{
    public static T GetAddComponent<T>(this SceneObject thing) where T : Component, new() => thing.GetOrAdd<T>();

    public static T GetAddComponent<T>(this Component component) where T : Component, new() => component.Object.GetOrAdd<T>();

    /// <summary>The first one on a direct child, the last child first.</summary>
    public static T? GetChildComponent<T>(this SceneObject thing) where T : class => thing.GetOnChildren<T>();

    public static T? GetChildComponent<T>(this Component component) where T : class => component.Object.GetOnChildren<T>();

    /// <summary>On the object itself or the nearest one above it.</summary>
    public static T? GetParentComponent<T>(this SceneObject thing) where T : class => thing.GetAbove<T>();
}
