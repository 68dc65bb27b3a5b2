using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// Lets a flat figure look where it walks and strikes. Its own object points there, and the figure stands upright in it:
/// what a clip moves along x in between goes toward the target. To look the other way it turns over like a card.
/// </summary>
public sealed class FigureFacing : Component
{
    private const float TURNS_A_SECOND = 14;
    private const float STANDS_STILL = 0.001f;

    /// <summary>Degrees that it leans up or down the board.</summary>
    private const float LEAN = 12;

    /// <summary>How far it has gone toward the target when its hand points there, and what counts as much without a step.</summary>
    private const float LUNGE = 0.2f;
    private const float AIM = 0.1f;

    private static readonly int walk = ModelObject.GetAnimHash(ANIM_DEF.WALK);

    private SceneObject upright = null!;
    private SceneObject? reach;
    private SceneObject? reachToo;
    private float angle;

    /// <summary>How much of the way its hands point; less than 0 after a new target.</summary>
    private float pointed = -1;

    private Animator? animator;
    private Vector3 place;
    private int side = 1;

    /// <param name="way">To the right and up, as the board is seen.</param>
    public void Face(Vector2 way)
    {
        angle = MathF.Atan2(way.Y, way.X) * Angles.ToDegrees;
        Object.LocalEuler = new Vector3(0, 0, angle);
        pointed = -1;
        Look(way.X);
    }

    protected override void OnCreated()
    {
        upright = Object.Find("upright")!;
        reach = upright.Find("reach");
        reachToo = upright.Find("reachtoo");
        animator = Object.GetAbove<Animator>();
    }

    protected override void OnEnabled() => place = Object.Position;

    protected override void OnLateFrame()
    {
        if (Object.Position != place)
        {
            // It doesn't look where others push it.
            if (animator?.StateHash == walk)
                Look(Object.Parent!.ToLocalDirection(Object.Position - place).X);
            place = Object.Position;
        }
        Point();
        var scale = upright.LocalScale;
        if (scale.X != side)
            upright.LocalScale = scale with { X = Math.Clamp(scale.X + side * TURNS_A_SECOND * (float)Time.Delta, -1, 1) };
    }

    /// <summary>The more it lunges, the more hands and body lean toward the target.</summary>
    private void Point()
    {
        var lunge = upright.Parent!.LocalPosition;
        var part = Math.Clamp(Math.Max(lunge.X / LUNGE, lunge.Z / AIM), 0, 1);
        if (part == pointed)
            return;
        pointed = part;
        upright.LocalEuler = new Vector3(0, 0, part * LEAN * side * MathF.Sin(angle * Angles.ToRadians) - angle);
        if (reach is null)
            return;
        // Seen from the side that it looks to.
        var ahead = side > 0 ? angle : angle > 0 ? 180 - angle : -180 - angle;
        reach.LocalEuler = new Vector3(0, 0, part * ahead);
        if (reachToo is not null)
            reachToo.LocalEuler = reach.LocalEuler;
    }

    /// <summary>Up and down the board it keeps its side.</summary>
    private void Look(float right)
    {
        if (MathF.Abs(right) > STANDS_STILL)
            side = MathF.Sign(right);
    }
}
