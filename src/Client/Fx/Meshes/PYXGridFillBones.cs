using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Bones that bend a picture: each takes the points around its rest place along.</summary>
public sealed class PYXGridFillBones : Component, IGridBones
{
    private const float SmallestWay = 9.99999944e-11f;

    public List<Bone> bones = [];

    private List<Vector3> bonePos = [];
    private bool[] boneDisabled = [];
    private bool previousBoneChanged = true;
    private int frame;

    int IGridBones.Count => bones.Count;

    bool IGridBones.HasMoved => IsBoneChanged();

    /// <summary>Compares once a frame. The first call in a frame still answers for the frame before, later ones for this one.</summary>
    public bool IsBoneChanged()
    {
        if (Time.Frame == frame)
            return previousBoneChanged;
        frame = Time.Frame;
        if (boneDisabled.Length != bones.Count)
            boneDisabled = new bool[bones.Count];
        for (var i = 0; i < bones.Count; i++)
            boneDisabled[i] = bones[i].transform.OrNull() is not { Active: true };
        var before = previousBoneChanged;
        previousBoneChanged = NotePositions();
        return before;
    }

    public bool IsBoneIndexDisable(int i) => (uint)i < (uint)boneDisabled.Length && boneDisabled[i];

    bool IGridBones.IsDisabled(int bone) => IsBoneIndexDisable(bone);

    Vector3 IGridBones.BindPositionOf(int bone) => bones[bone].bindPos;

    Vector3 IGridBones.PositionOf(int bone, SceneObject sprite) => bones[bone].GetPos(sprite);

    float IGridBones.InfluenceOn(int bone, Vector3 point) => bones[bone].GetInfluence(point);

    protected override void OnCreated()
    {
        foreach (var bone in bones)
            bone.Init();
    }

    private bool NotePositions()
    {
        if (bonePos.Count != bones.Count)
        {
            bonePos = bones.ConvertAll(bone => bone.GetPos(Object));
            return true;
        }
        var changed = false;
        for (var i = 0; i < bones.Count; i++)
        {
            var at = bones[i].GetPos(Object);
            if (Vector3.DistanceSquared(at, bonePos[i]) < SmallestWay)
                continue;
            bonePos[i] = at;
            changed = true;
        }
        return changed;
    }

    [SavedRecord]
    public sealed class Bone
    {
        /// <summary>Its scale at the start tells how far the bone reaches (x) and how steeply that falls (y).</summary>
        public SceneObject? transform;

        /// <summary>The place at rest, in the sprite's space.</summary>
        public Vector3 bindPos;

        [NotSaved] public float influence;
        [NotSaved] public float power = 1;

        private Vector3 cachedPosition;
        private int refreshFrame = -1;

        public void Init()
        {
            var scale = transform.OrNull()?.LocalScale ?? new Vector3(0, 1, 1);
            (influence, power) = (scale.X, scale.Y);
        }

        public Vector3 GetPos(SceneObject root)
        {
            if (refreshFrame == Time.Frame)
                return cachedPosition;
            refreshFrame = Time.Frame;
            return cachedPosition = transform.OrNull() is not { } bone ? bindPos
                : bone.Parent == root ? bone.LocalPosition
                : root.ToLocalPoint(bone.Position);
        }

        /// <summary>1 at the rest place, 0 from its reach on.</summary>
        public float GetInfluence(Vector3 pos) =>
            influence <= 0 ? 0 : MathF.Pow(Math.Clamp(1 - Magnitude(bindPos - pos) / influence, 0, 1), power);

        public static float Magnitude(Vector3 way) => MathF.Sqrt(way.X * way.X + way.Y * way.Y);
    }
}
