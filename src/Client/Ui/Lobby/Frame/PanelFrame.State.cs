using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

// What every screen of the lobby sets or asks when it is shown. It holds also while there is no frame.
public sealed partial class PanelFrame
{
    public const string PanelName = "Panel_frame";

    private static readonly WorldValue<Kept> kept = new(static () => new Kept());

    public static eFrameMode panelFrameMode
    {
        get => kept.Value.Mode;
        set
        {
            kept.Value.Mode = value;
            MarkDirty();
        }
    }

    public static bool bannerTopActive
    {
        get => kept.Value.ShowsTop;
        set
        {
            if (value == bannerTopActive)
                return;
            kept.Value.ShowsTop = value;
            if (value)
                Loaded?.BannerTop.Active = true;
            MarkDirty();
        }
    }

    public static eFrameBottom bannerBottomMode
    {
        get => kept.Value.Bottom;
        set
        {
            if (value == bannerBottomMode)
                return;
            kept.Value.Bottom = value;
            if (value != eFrameBottom.Hide)
                Loaded?.BannerBottom.Active = true;
            MarkDirty();
        }
    }

    public static int displaybackGround
    {
        get => Backgrounds.Displayed;
        set => Backgrounds.Displayed = value;
    }

    /// <summary>The line of notices may run.</summary>
    public static bool isRunHorseLight
    {
        get => kept.Value.RunsNotices;
        set => kept.Value.RunsNotices = value;
    }

    /// <summary>The next redraw puts the tip away at once.</summary>
    public static bool isHideRope
    {
        get => kept.Value.HidesRope;
        set => kept.Value.HidesRope = value;
    }

    /// <summary>The frame, shown or not; null outside the lobby.</summary>
    public static PanelFrame? Loaded => PanelManager.Instance.GetPanel<PanelFrame>(PanelName);

    public static void MarkDirty() => PanelManager.Instance.MarkPanelDirty(PanelName);

    /// <summary>For a screen that takes the whole column.</summary>
    public static void HideBanners() => (bannerTopActive, bannerBottomMode) = (false, eFrameBottom.Hide);

    /// <summary>Opens a sub-scene and marks its button.</summary>
    public static void Enter(eFrameMode mode, string subScene)
    {
        panelFrameMode = mode;
        LobbyWays.Open(subScene);
    }

    public static void BackHomeMode() => panelFrameMode = eFrameMode.Home;

    /// <summary>The frame finds out by itself which screen has come back.</summary>
    public static void BackPreviousMode()
    {
        kept.Value.Mode = eFrameMode.None;
        Loaded?.CoroutineWorker.AddParalleledTask(CheckCurrentMode());
    }

    public static string GetBackGroundName(int id) => Backgrounds.GetName(id);

    public static string GetBackGroundName() => GetBackGroundName(displaybackGround);

    public static Vector3 GetTopAnchor() => kept.Value.Top;

    public static Vector3 GetBottomAnchor() => kept.Value.Low;

    public static Vector3 GetWorldTopAnchor() => kept.Value.WorldTop;

    public static Vector3 GetWorldBottomAnchor() => kept.Value.WorldLow;

    /// <summary>A point of the frame by its share of the screen, from the upper left.</summary>
    public static Vector3 GetViewportPoint(Vector3 relativePos) => new(
        float.Lerp(-kept.Value.HalfWidth, kept.Value.HalfWidth, relativePos.X),
        float.Lerp(kept.Value.Top.Y, kept.Value.Low.Y, relativePos.Y),
        relativePos.Z);

    public static float GetScaleAndFitFactor() => kept.Value.ScaleAndFit;

    private sealed class Kept
    {
        public eFrameMode Mode = eFrameMode.Home;
        public eFrameBottom Bottom;
        public bool ShowsTop = true;
        public bool RunsNotices;
        public bool HidesRope;
        public bool HasShownTipFx;
        public Vector3 Top = new(0, 640, 0);
        public Vector3 Low = new(0, -640, 0);
        public Vector3 WorldTop;
        public Vector3 WorldLow;
        public float HalfWidth = 385;
        public float ScaleAndFit = 1;
    }
}
