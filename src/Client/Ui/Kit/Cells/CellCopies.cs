using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Rows of cells that a screen makes of one.</summary>
public static class CellCopies
{
    /// <summary>The cell itself for its own place, and a copy of it for every further one.</summary>
    public static T[] Spread<T>(T template, IReadOnlyList<SceneObject> places) where T : Component
    {
        var cells = new T[places.Count];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = i == 0 ? template : CopyTo(template, places[i]);
        return cells;
    }

    /// <summary>A copy of the cell in every place.</summary>
    public static T[] CopyToAll<T>(T template, IReadOnlyList<SceneObject> places) where T : Component =>
        [.. places.Select(place => CopyTo(template, place))];

    private static T CopyTo<T>(T template, SceneObject place) where T : Component
    {
        var copy = template.Object.Copy(place);
        copy.LocalPosition = Vector3.Zero;
        copy.SetLayerBelow(place.Layer);
        copy.Active = true;
        return copy.Get<T>()!;
    }
}
