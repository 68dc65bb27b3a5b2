using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Glows and other extras that cells hang on themselves when the content has them.</summary>
internal static class Decoration
{
    private const string Folder = "gui/uifx/";

    /// <summary>
    /// The decoration of that name under an object. One that hangs there already stays; another one goes, also when the
    /// new name means nothing.
    /// </summary>
    public static SceneObject? Change(SceneObject? current, string name, SceneObject under) =>
        Change(current, name, Folder + name, under);

    public static SceneObject? Change(SceneObject? current, string name, string path, SceneObject under)
    {
        if (current.OrNull()?.Name == name)
            return current;
        current?.Destroy();
        if (name.Length == 0 || Host.Current.Assets.Load<SceneObject>(path) is not { } template)
            return null;
        var copy = template.Copy(under);
        copy.Name = name;
        copy.LocalPosition = Vector3.Zero;
        copy.LocalScale = Vector3.One;
        copy.SetLayerBelow(under.Layer);
        return copy;
    }

    /// <summary>Lays its widgets right above a depth, in their own order.</summary>
    public static void Stack(SceneObject decoration, int above)
    {
        foreach (var widget in decoration.GetAllBelow<Widget>(true))
            widget.Depth = ++above;
    }
}
