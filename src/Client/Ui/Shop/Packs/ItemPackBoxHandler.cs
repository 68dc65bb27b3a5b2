using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>The box that a pack comes in, with the effects that hang on it while it opens.</summary>
public sealed class ItemPackBoxHandler : Component
{
    /// <summary>Where the effects rest.</summary>
    public SceneObject defaultRoot = null!;

    // Seconds from the start of the opening: to the end of the effects, and to when the box is gone
    public float duration;
    public float boxHideAt;

    public AttachedBox aniBox = new();
    public Effect[] effects = [];

    public enum AttachBoxType
    {
        Weapon = 0,
        Rune = 1,
    }

    [SavedRecord]
    public sealed class AttachPoint
    {
        public string name = "";
        public SceneObject transform = null!;
    }

    [SavedRecord]
    public sealed class AttachedBox
    {
        /// <summary>Has the states "Open" and "Reset".</summary>
        public Animator animator = null!;
        public Widget[] renderers = [];
        public AttachPoint[] attachPoints = [];
    }

    [SavedRecord]
    public sealed class Effect
    {
        public SceneObject? obj;
        public string attachTo = "";
        public float delay;
    }

    public void SetActive(bool active) => Object.Active = active;

    public void EnabledRenderer(bool val)
    {
        foreach (var picture in aniBox.renderers)
            picture.Enabled = val;
    }

    public SceneObject GetBoxTransform() => aniBox.animator.Object;

    public void ResetBox()
    {
        Object.Host!.Tweens.Stop(Object);
        aniBox.animator.Play("Reset");
        (Object.LocalScale, Object.LocalPosition) = (Vector3.One, Vector3.Zero);
    }

    /// <summary>In the end it comes towards the player.</summary>
    public void OpenBox()
    {
        aniBox.animator.Play("Open");
        Object.ScaleTo(1.5f, 0.5f).SetDelay(2);
        Object.MoveLocalTo(2, -1280, 0.5f).SetDelay(2);
    }

    public void SetupAttach()
    {
        foreach (var effect in effects)
            Hang(effect.obj, effect.attachTo, aniBox.attachPoints);
    }

    public void Detach()
    {
        foreach (var effect in effects)
        {
            effect.obj?.Active = false;
            effect.obj?.SetParent(defaultRoot);
        }
    }

    /// <summary>An effect that names no point of the box stays where it is.</summary>
    internal static void Hang(SceneObject? effect, string attachTo, AttachPoint[] points)
    {
        if (effect is null || attachTo.Length == 0 || Array.Find(points, point => point.name == attachTo) is not { } point)
            return;
        effect.SetParent(point.transform);
        (effect.LocalPosition, effect.LocalRotation, effect.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
    }
}
