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

    /// <summary>Degrees that it leans up or down the board, and how far it lunges by then.</summary>
    private const float LEAN = 32;
    private const float LUNGE = 0.25f;

    private static readonly int walk = ModelObject.GetAnimHash(ANIM_DEF.WALK);

    private SceneObject upright = null!;
    private float angle;
    private Animator? animator;
    private Vector3 place;
    private int side = 1;

    /// <param name="way">To the right and up, as the board is seen.</param>
    public void Face(Vector2 way)
    {
        angle = MathF.Atan2(way.Y, way.X) * Angles.ToDegrees;
        Object.LocalEuler = new Vector3(0, 0, angle);
        Look(way.X);
    }

    protected override void OnCreated()
    {
        upright = Object.Find("upright")!;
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
        var lean = LEAN * side * MathF.Sin(angle * Angles.ToRadians) * Math.Clamp(upright.Parent!.LocalPosition.X / LUNGE, 0, 1);
        upright.LocalEuler = new Vector3(0, 0, lean - angle);
        var scale = upright.LocalScale;
        if (scale.X != side)
            upright.LocalScale = scale with { X = Math.Clamp(scale.X + side * TURNS_A_SECOND * (float)Time.Delta, -1, 1) };
    }

    /// <summary>Up and down the board it keeps its side.</summary>
    private void Look(float right)
    {
        if (MathF.Abs(right) > STANDS_STILL)
            side = MathF.Sign(right);
    }
}
