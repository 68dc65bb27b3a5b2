/*
 * Shows a short text near the finger or at a fixed point and fades it in and out. The static Show
 * and Hide look up a tooltip by its number in lists kept per world and pass the call on. SetText
 * fills the label, fits the background and lets Place choose the position; it just sets the target
 * of the fade, and OnFrame moves the visible state towards it. OnFrame also makes the tooltip
 * vanish once the input explains another object than the one it was shown for.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A small panel with a text beside the finger. A screen may have several, told apart by <see cref="identify"/>; the first one is the default.</summary>
public class PYXTooltip : Component
{
    private const float Hidden = 0.004f;

    private static readonly WorldValue<List<PYXTooltip>> mInstances = new(static () => []);
    private static readonly WorldValue<PYXTooltip?> mInstance = new();

    /// <summary>The one that draws the tooltip's layer unless set.</summary>
    public Camera? uiCamera;

    public Label? text;

    /// <summary>Takes the text's size and its own borders.</summary>
    public Sprite? background;

    public float appearSpeed = 10;

    /// <summary>It slides into place and shrinks to its size while it appears.</summary>
    public bool scalingTransitions = true;

    public int identify = -1;

    /// <summary>
    /// The object being explained, as the input named it in the first frame after SetText; null
    /// once the tooltip vanishes.
    /// </summary>
    private SceneObject? mTooltip;
    private bool isNew;
    /// <summary>
    /// Either 0 or 1: where the fade is heading. mCurrent follows it from frame to frame.
    /// </summary>
    private float mTarget;
    private float mCurrent;
    /// <summary>
    /// The local place where the tooltip comes to rest; the slide in OnFrame is reckoned from it.
    /// </summary>
    private Vector3 mPos;
    private Vector2 mSize;
    private List<Widget> mWidgets = [];

    public static bool isVisible => IsVisible(-1);

    /// <summary>
    /// Asks for the target and not for the alpha: true from the moment of showing, and false as
    /// soon as the tooltip starts to vanish, though it may still be fading.
    /// </summary>
    public static bool IsVisible(int identify) => GetInstance(identify) is { mTarget: 1 };

    /// <summary>
    /// Negative numbers mean the default tooltip. Others are searched in order of creation, so the
    /// first match wins; without a match the result is null and Show and Hide do nothing.
    /// </summary>
    public static PYXTooltip? GetInstance(int identify) =>
        identify < 0 ? mInstance.Value.OrNull() : mInstances.Value.Find(tooltip => tooltip.identify == identify);

    public static void Show(string text) => Show(-1, text);

    public static void Show(int identify, string text) => GetInstance(identify)?.SetText(text, false, Vector3.Zero);

    /// <summary>At a point of the world instead of the finger.</summary>
    public static void Show(int identify, string text, Vector3 fixedPosition) => GetInstance(identify)?.SetText(text, true, fixedPosition);

    public static void Hide() => Hide(-1);

    public static void Hide(int identify) => GetInstance(identify)?.Vanish();

    protected override void OnCreated()
    {
        mInstance.Value = mInstance.Value.OrNull() ?? this;
        mInstances.Value.Add(this);
    }

    protected override void OnDestroyed()
    {
        // The default isn't handed on to another living tooltip; the next one created takes its
        // place.
        if (mInstance.Value == this)
            mInstance.Value = null;
        mInstances.Value.Remove(this);
    }

    protected override void OnStart()
    {
        mWidgets = Object.GetAllBelow<Widget>(true);
        // If a text was shown before the start, Place has already set mPos, and that must not be
        // overwritten.
        if (mTarget == 0)
            mPos = Object.LocalPosition;
        SetAlpha(mCurrent * mCurrent);
    }

    protected override void OnFrame()
    {
        // The input names the object only after it has told it of the long press.
        var explained = Object.Host!.Input.TooltipObject;
        if (isNew)
            (isNew, mTooltip) = (false, explained);
        else if (mTooltip != explained)
            Vanish();
        if (mCurrent == mTarget)
            return;
        // Covers a share of the remaining way: with a speed of 10 and a frame of 0.02 seconds it
        // is 0.2, so 0 goes to 0.2 and then to 0.36. Such steps don't arrive by themselves, hence
        // the snap below 0.001.
        mCurrent = float.Lerp(mCurrent, mTarget, Math.Clamp((float)Time.RealDelta * appearSpeed, 0, 1));
        if (MathF.Abs(mCurrent - mTarget) < 0.001f)
            mCurrent = mTarget;
        SetAlpha(mCurrent * mCurrent);
        if (!scalingTransitions)
            return;
        // At mCurrent 0 the tooltip stands a quarter of its size to the upper left at scale 1.5;
        // at 1 it rests on mPos at scale 1.
        var upperLeft = new Vector3(-mSize.X, mSize.Y, 0) * 0.25f;
        Object.LocalPosition = Vector3.Lerp(mPos + upperLeft, mPos, mCurrent);
        Object.LocalScale = new Vector3(1.5f - 0.5f * mCurrent);
    }

    protected virtual void SetAlpha(float val)
    {
        foreach (var widget in mWidgets)
            widget.Alpha = Math.Max(Hidden, val);
    }

    protected virtual void SetText(string tooltipText, bool useFixedPosition, Vector3 fixedPostiton)
    {
        // An empty text is a request to vanish, also for a tooltip that is showing another text.
        if (text is null || tooltipText.Length == 0)
        {
            Vanish();
            return;
        }
        var input = Object.Host!.Input;
        (mTarget, isNew) = (1, true);
        // Texts may hold a backslash followed by n, as two characters, for a line break.
        text.Text = tooltipText.Replace("\\n", "\n", StringComparison.Ordinal);
        // Has to come before Place, which needs mSize to keep the tooltip on the screen.
        FitBackground(text);
        uiCamera = uiCamera.OrNull() ?? Object.Host.Drawing.CameraOf(Object.Layer);
        if (uiCamera is null)
            return;
        var point = useFixedPosition ? uiCamera.WorldToScreen(fixedPostiton) : new Vector3(input.LastEventPosition, 0);
        Place(uiCamera, uiCamera.ScreenToViewport(point));
    }

    private void Vanish()
    {
        mTooltip = null;
        mTarget = 0;
    }

    private void FitBackground(Label label)
    {
        var scale = label.Object.LocalScale;
        mSize = label.PrintedSize * new Vector2(scale.X, scale.Y);
        if (background is null)
            return;
        var border = background.Data?.Border ?? default;
        mSize += new Vector2(border.Left + border.Right, border.Top + border.Bottom);
        background.SetSize((int)MathF.Round(mSize.X), (int)MathF.Round(mSize.Y));
    }

    /// <summary>Beside the finger, towards the middle of the screen and never over its edge.</summary>
    private void Place(Camera camera, Vector3 finger)
    {
        var unit = Object.Parent?.WorldScale.Y ?? 1;
        // Half the size as a share of the view, whose height is twice HalfHeight; hence the 4. A
        // size of 144 by 72 at scale 0.01 in a view with HalfHeight 1.8 and aspect 2 gives 0.1 by
        // 0.1.
        var half = mSize * unit / (camera.HalfHeight * 4) / new Vector2(camera.Aspect, 1);
        var x = Inside(finger.X, half.X);
        var y = Math.Clamp(finger.Y, 0, 1);
        // With a half height of 0.1, a finger at 0.8 puts the centre at 0.7 and one at 0.3 puts it
        // at 0.4.
        y = Inside(y > 0.5f ? y - half.Y : y + half.Y, half.Y);
        var depth = camera.WorldToViewport(Object.Position).Z;
        Object.Position = camera.ViewportToWorld(new Vector3(x, y, depth));
        var place = Object.LocalPosition;
        // Rounds to whole local units and keeps the result as the resting place.
        Object.LocalPosition = mPos = new Vector3(MathF.Round(place.X), MathF.Round(place.Y), place.Z);
    }

    /// <summary>
    /// Something as large as the view is centred. This also keeps the lower bound from passing the
    /// upper one, on which Math.Clamp would throw.
    /// </summary>
    private static float Inside(float at, float half) => half >= 0.5f ? 0.5f : Math.Clamp(at, half, 1 - half);
}
