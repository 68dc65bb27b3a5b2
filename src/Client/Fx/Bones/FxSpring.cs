using System.Collections;
using System.Numerics;
using Runemarch.Engine;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>
/// Lets capes, hair and tails lag behind and swing out. A bone points away from its parent, as far as it is from it, at a handle that
/// comes after that tip on a spring.
/// </summary>
public sealed class FxSpring : Component
{
    public float speed = 5;

    /// <summary>From the root to the tip.</summary>
    public SceneObject[] bones = [];

    /// <summary>In the space of each bone's parent; for a flat figure the axis that it turns about.</summary>
    public Vector3 upAxis = Vector3.UnitY;

    // World units a second
    public float gravity;
    public float wind;

    /// <summary>Takes its rest from the end of its first frame.</summary>
    public bool lateStart;

    private Vector3[] handlePos = [];
    private Quaternion[] fixedRotations = [];
    private bool doneLateStart;

    /// <summary>Overshoots a little on its way.</summary>
    public static float Spring(float from, float to, float time) => from + (to - from) * Share(time);

    public static Vector3 Spring(Vector3 from, Vector3 to, float time) => from + (to - from) * Share(time);

    /// <summary>Within -1..1 on each axis.</summary>
    public static Vector3 Wind(Vector3 offset)
    {
        var (h, l, m) = (Time.Now + offset.X, Time.Now + offset.Y, Time.Now + offset.Z);
        return new Vector3((float)(Math.Sin(6 * h) + Math.Sin(m)), (float)(Math.Cos(8 * l) + Math.Sin(h)), (float)(Math.Sin(2 * m) + Math.Sin(l))) / 2;
    }

    public void Setup()
    {
        handlePos = Array.ConvertAll(bones, RestTip);
        fixedRotations = Array.ConvertAll(bones, bone => bone.LocalRotation * Quaternion.Inverse(Look(-bone.LocalPosition, upAxis)));
    }

    protected override void OnEnabled()
    {
        if (lateStart && !doneLateStart)
            StartRoutine(coLateSetup());
    }

    protected override void OnStart()
    {
        if (!lateStart)
            Setup();
    }

    protected override void OnLateFrame()
    {
        for (var k = 0; k < handlePos.Length; k++)
        {
            var bone = bones[k];
            ref var handle = ref handlePos[k];
            handle = Spring(handle, RestTip(bone), Delta * speed);
            handle.Y -= Math.Max(0, gravity) * Delta;
            if (wind > 0)
                handle += Wind(bone.Position) * wind * Delta;
            // In the parent's space, which knows that a figure is mirrored when it looks to the left.
            bone.LocalRotation = Look(bone.LocalPosition - bone.Parent!.ToLocalPoint(handle), upAxis) * fixedRotations[k];
        }
    }

    private static float Share(float time)
    {
        var c = Math.Clamp(time, 0, 1);
        return (MathF.Sin(c * MathF.PI * (0.2f + 2.5f * c * c * c)) * MathF.Pow(1 - c, 2.2f) + c) * (1 + 1.2f * (1 - c));
    }

    private static Vector3 RestTip(SceneObject bone) => 2 * bone.Position - bone.Parent!.Position;

    private IEnumerator coLateSetup()
    {
        yield return WaitEndOfFrame.Instance;
        Setup();
        doneLateStart = true;
    }
}
