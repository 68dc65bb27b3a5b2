/*
 * Finds once, at the start, the point that each bind names under the parent object, then in each
 * late frame sets the part's rotation, scale and position from that point. The part is not hung
 * under its target, so SetTarget first notes the local rotation and the scale ratio that Follow
 * builds on.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Keeps parts of an effect at named points of what the effect was put under, while they stay parts of the effect.</summary>
public sealed class FxPositionConstraint : Component
{
    /// <summary>Along the axes of the target, of the part, or of the world.</summary>
    public enum OffsetMode
    {
        Relative = 0,
        Local = 1,
        World = 2,
    }

    public enum RotationMode
    {
        None = 0,
        Relative = 1,
    }

    public enum ScaleMode
    {
        None = 0,
        Relative = 1,
    }

    public Bind[] binds = [];

    protected override void OnStart()
    {
        if (Object.Parent is not { } holder)
        {
            Enabled = false;
            return;
        }
        // Takes points that are switched off too, unlike FxParent.
        foreach (var bind in binds)
            bind.SetTarget(FxParent.FindPoint(holder, bind.hardpoint, true));
    }

    protected override void OnLateFrame()
    {
        foreach (var bind in binds)
            bind.Follow();
    }

    [SavedRecord]
    public sealed class Bind
    {
        public string hardpoint = "";
        public SceneObject obj = null!;
        public Vector3 offset;
        public OffsetMode offsetMode;
        public RotationMode rotationMode;
        public ScaleMode scaleMode;
        public Vector3 additiveRotation;

        private SceneObject? target;
        private Quaternion initRot;
        private Vector3 scaleRatio;

        public void SetTarget(SceneObject? _target)
        {
            (initRot, target) = (obj.LocalRotation, _target);
            // An axis on which the target has scale 0 gets the ratio 0 instead of a division by
            // zero. Otherwise a part of scale 2 at a target of scale 4 notes 0.5, and becomes 3
            // when the target grows to 6.
            if (target is { WorldScale: var scale })
                scaleRatio = Vector3.ConditionalSelect(Vector3.IsZero(scale), Vector3.Zero, obj.LocalScale / scale);
        }

        public void Follow()
        {
            if (!target.IsAlive())
                return;
            var turn = Angles.ToRotation(additiveRotation);
            if (rotationMode == RotationMode.Relative)
                obj.Rotation = target.Rotation * turn;
            else
                obj.LocalRotation = initRot * turn;
            if (scaleMode == ScaleMode.Relative)
                obj.LocalScale = scaleRatio * target.WorldScale;
            // Comes after rotation and scale, because a Local offset is measured with the part's
            // own new axes and world scale. A World offset is neither turned nor scaled.
            var axes = offsetMode == OffsetMode.Relative ? target : obj;
            obj.Position = target.Position + (offsetMode == OffsetMode.World ? offset : axes.ToWorldDirection(offset * axes.WorldScale));
        }
    }
}
