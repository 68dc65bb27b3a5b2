using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>Makes a road of a list's cells: their places lie left and right by turns, and a path winds from each to the next.</summary>
public sealed class StageTrail : Component
{
    private static readonly Color untrodden = new(1, 1, 1, 0.4f);

    /// <summary>Drawn for a place on the left.</summary>
    public SceneObject place = null!;

    /// <summary>Roads and scenery, which are mirrored for a place on the right.</summary>
    public SceneObject land = null!;
    public Sprite road = null!;
    public Sprite scenery = null!;

    /// <summary>Fills the map behind its last stage.</summary>
    public SceneObject beyond = null!;
    public string[] sceneries = [];

    /// <param name="leadsOn">Null behind the last stage; false as long as the next one is locked.</param>
    public void SetPlace(int index, bool? leadsOn)
    {
        var side = index % 2 == 0 ? 1 : -1;
        place.LocalPosition = place.LocalPosition with { X = -side * MathF.Abs(place.LocalPosition.X) };
        land.LocalScale = new Vector3(side, 1, 1);
        (road.Object.Active, beyond.Active) = (leadsOn is not null, leadsOn is null);
        road.Color = leadsOn is true ? Color.White : untrodden;
        scenery.SpriteName = sceneries[index % sceneries.Length];
    }
}
