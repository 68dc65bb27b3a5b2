using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>A direction on the board, clockwise.</summary>
public enum Direction
{
    Top = 0,
    TopRight = 1,
    Right = 2,
    RightBottom = 3,
    Bottom = 4,
    BottomLeft = 5,
    Left = 6,
    LeftTop = 7,
}

/// <summary>All that the effect player knows about one cast. Its start and its hit share it.</summary>
public sealed class SkillPrepareData
{
    public int ownTeamID;
    public uint ownPlayerID;
    public HardPoints caster;

    /// <summary>In the order in which effects visit them.</summary>
    public HardPoints[] targets = [];

    /// <summary>The aimed point.</summary>
    public Vector3 position;

    /// <summary>All affected cells.</summary>
    public Vector3[] positions = [];

    /// <summary>Those of them that are hit.</summary>
    public Vector3[] hurtPositions = [];

    public Direction direction;
    public Quaternion rotation = Quaternion.Identity;

    /// <summary>For tracks that leave it to the cast.</summary>
    public float globalDuration = -1;
    public float globalDelay = 0.5f;
    public float globalIncrementDelay;

    /// <summary>Plays a sound by its id, at a volume.</summary>
    public Action<string, float>? audioPlayer;

    /// <summary>Plays it when there is no other.</summary>
    public Action<string, float>? audioPlayer1;

    public void SortTargetByAngle(bool counterClockwise) => Sort(targets, target => AngleOf(target.position, counterClockwise));

    public void SortTargetByDistance() => Sort(targets, target => Vector3.DistanceSquared(position, target.position));

    public void SortTargetRandom() => Sort(targets, static _ => World.Current.Chance.Next());

    public void SortPositionByAngle(bool counterClockwise) => Sort(positions, cell => AngleOf(cell, counterClockwise));

    public void SortPositionByDistance() => Sort(positions, cell => Vector3.DistanceSquared(position, cell));

    public void SortPositionRandom() => Sort(positions, static _ => World.Current.Chance.Next());

    private static void Sort<T>(T[] items, Func<T, float> keyOf) => Array.Sort(Array.ConvertAll(items, item => keyOf(item)), items);

    /// <summary>Angle around the aimed point, counted from the direction of the cast.</summary>
    private float AngleOf(Vector3 point, bool counterClockwise)
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, (int)direction * 45 * Angles.ToRadians);
        var angle = SkillFxUtility.GetAngle(Vector3.Transform(position - point, turn)) % 360;
        return counterClockwise ? -angle : angle;
    }
}
