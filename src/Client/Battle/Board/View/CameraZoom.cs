using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Battle.Board;

/// <summary>Punches the picture of the battle towards a point for a moment, to give it weight.</summary>
public sealed class CameraZoom : Component
{
    private const string SHADER = "Hidden/CameraZoom";
    private const float FARTHEST = 0.2f;
    private const float FOLLOW = 30;

    private static readonly WorldValue<CameraZoom?> cz = new();

    /// <summary>Finds the place of a zoom on the screen.</summary>
    public Camera? battleCamera;

    /// <summary>0 leaves the picture as it is.</summary>
    [NotSaved] public float zoomFactor;

    /// <summary>Where the zoom is centred, from the middle of the screen.</summary>
    [NotSaved] public float offsetX, offsetY;

    // The centre in use follows the one that was asked for.
    private Vector2 m_offset;
    private Material? m;
    private Tween? zoom;

    public static void Play(float sec, Curve curve, SceneObject? trans) => cz.Value.OrNull()?.PlayInternal(sec, curve, trans);

    public void PlayInternal(float sec, Curve curve, SceneObject? trans)
    {
        zoom?.Complete();
        var centre = Vector2.Zero;
        if (trans.IsAlive() && battleCamera.IsAlive())
        {
            var seen = battleCamera.WorldToViewport(trans.Position);
            centre = Vector2.Clamp(new Vector2(seen.X - 0.5f, seen.Y - 0.5f), new Vector2(-FARTHEST), new Vector2(FARTHEST));
        }
        (offsetX, offsetY) = (centre.X, centre.Y);
        if (zoomFactor == 0)
            m_offset = centre;
        zoomFactor = 0;
        // On no target: a shake of the camera stops what moves it, and must not leave a zoom half-way.
        zoom = Host.Current.Tweens.Value(null, Getter, Setter, 1, sec).SetEase(curve);
    }

    public float Getter() => zoomFactor;

    public void Setter(float val) => zoomFactor = val;

    public void OnPerformanceChange(bool highPerformanceModeOn) => Enabled = !highPerformanceModeOn;

    protected override void OnCreated()
    {
        cz.Value = this;
        Enabled = !ClientPrefs.HighPerformanceMode;
        ClientPrefs.onPerformanceChange += OnPerformanceChange;
    }

    protected override void OnFrame()
    {
        if (zoomFactor != 0)
            m_offset = Vector2.Lerp(m_offset, new Vector2(offsetX, offsetY), Math.Min(1, (float)Time.Delta * FOLLOW));
    }

    /// <summary>After the tweens of the frame, just before its picture.</summary>
    protected override void OnLayout()
    {
        if (Get<Camera>() is not { } camera)
            return;
        if (zoomFactor == 0)
        {
            if (m is not null)
                camera.Effects.Remove(m);
            return;
        }
        m ??= new Material(SHADER);
        m.SetFloat("zoomFactor", zoomFactor);
        m.SetFloat("offsetX", m_offset.X);
        m.SetFloat("offsetY", m_offset.Y);
        if (!camera.Effects.Contains(m))
            camera.Effects.Add(m);
    }

    protected override void OnDisabled()
    {
        if (m is null)
            return;
        Get<Camera>()?.Effects.Remove(m);
        m.Destroy();
        m = null;
    }

    protected override void OnDestroyed()
    {
        ClientPrefs.onPerformanceChange -= OnPerformanceChange;
        if (cz.Value == this)
            cz.Value = null;
    }
}

/// <summary>On an effect: the picture is punched towards it when it is switched on.</summary>
public sealed class CameraZoomSetter : Component
{
    public float sec = 0.1f;

    /// <summary>Strength over the zoom's length.</summary>
    public Curve curve = Curve.Flat((0, 0), (0.5f, 1), (1, 0));

    protected override void OnEnabled() => StartRoutine(PlayAtEndOfFrame());

    private IEnumerator PlayAtEndOfFrame()
    {
        yield return WaitEndOfFrame.Instance;
        if (IsActiveAndEnabled)
            CameraZoom.Play(sec, curve, Object);
    }
}
