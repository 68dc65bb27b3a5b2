using Runemarch.Engine;
using static Runemarch.Client.Ui.Kit.UIPageView;

namespace Runemarch.Client.Ui.Kit;

/// <summary>The corner of a page, which flicks up when pages are turned and sinks back. Its flap lies now over, now under the page's content.</summary>
public sealed class PaperCornerFx : Component
{
    private const int length = 8;
    private const int backLength = 4;
    private const int topLength = 4;
    private const int hideTopIndex = 4;
    private const float falldownSpeed = 4;
    private const float speed = 15;
    private const int Over = 31;
    private const int Under = 29;

    private static readonly string[] backs = FrameNames("back", backLength);
    private static readonly string[] tops = FrameNames("top", topLength);

    /// <summary>The first beside or below the corner unless set.</summary>
    public UIPageView? pageView;

    public Sprite spriteBack = null!;
    public Sprite spriteTop = null!;
    public UiPanel? panelCornerTop;

    private float targetValue;
    private float value;
    private bool reachTop;
    private bool currentAction;
    private int depth = Over;

    public void SetValue(float v) => targetValue = v;

    /// <param name="v">How far the corner is up, 0..1.</param>
    public void SetFx(float v)
    {
        var frame = (int)(v * length);
        spriteBack.SpriteName = backs[Math.Min(frame, backLength)];
        spriteTop.SpriteName = tops[Math.Min(frame, topLength)];
        if (frame > hideTopIndex && !reachTop)
            LayFlap(currentAction ? Under : Over, true);
        spriteTop.Enabled = frame < hideTopIndex;
    }

    protected override void OnCreated() => pageView ??= (Object.Parent ?? Object).GetBelow<UIPageView>(true);

    protected override void OnFrame()
    {
        if (pageView is not null)
            Follow(pageView);
        var dt = (float)Time.Delta;
        targetValue = Math.Max(0, targetValue - dt * falldownSpeed);
        value = targetValue >= value ? Math.Min(targetValue, value + dt * speed) : Math.Max(targetValue, value - dt * speed);
        SetFx(Math.Clamp(value, 0, 1));
    }

    protected override void OnDisabled() => LayFlap(Over, false);

    private static string[] FrameNames(string layer, int last) => [.. Enumerable.Range(0, last + 1).Select(frame => $"brownpaper_ltfx_{layer}_{frame:00000}")];

    private void Follow(UIPageView pages)
    {
        var (pressed, momentum, direction) = (pages.Pressed, pages.Momentum, pages.Direction);
        if (direction == MovementDirection.RightIn && !pressed && momentum == 0 && reachTop)
            LayFlap(Over, false);
        if (direction == MovementDirection.None && momentum != 0 && !reachTop)
            LayFlap(Under, true);
        var moving = pressed || momentum != 0 || direction != MovementDirection.None;
        if (moving == currentAction)
            return;
        currentAction = moving;
        if (moving ? momentum < -1 || direction is MovementDirection.LeftOut or MovementDirection.RightIn : reachTop)
            targetValue = 1;
        reachTop = false;
    }

    /// <summary>By the difference: a screen that was lifted above others has taken the flap along.</summary>
    private void LayFlap(int to, bool hasSwitched)
    {
        panelCornerTop?.Depth += to - depth;
        (depth, reachTop) = (to, hasSwitched);
    }
}
