/*
 * Lays out the blocks of a page as widgets, copied from templates, inside a clipped scroll view.
 * Place brings the size, Show the page and HasToolBar the bar; they end in Lay, which waits for
 * the first Place and then lets Fill destroy and rebuild the content. Clicks leave through
 * Followed and Closed, and the owner decides what they do. Positions count from the centre, with y
 * growing upwards.
 */
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Texture = Runemarch.Engine.Drawing.Texture;

namespace Runemarch.Client.Platform;

/// <summary>Draws a <see cref="WebPage"/> on a sheet that scrolls.</summary>
public sealed class PageView : Component
{
    /// <summary>Pages show the game's own pictures: "game:textures/NAME" or "game:ATLAS/SPRITE".</summary>
    private const string OwnPicture = "game:";

    private const int Margin = 34;
    private const int BarHeight = 84;
    private const int Gap = 18;
    private const int Indent = 34;
    private const int WidestText = 900;

    public Sprite sheet = null!;
    public Sprite bar = null!;
    public Label lbTitle = null!;
    public SceneObject btnClose = null!;
    public ScrollView scroll = null!;

    /// <summary>One for each kind of block, in their order.</summary>
    public Widget[] blocks = [];

    public Picture texture = null!;

    private WebPage page = new();
    /// <summary>
    /// Null until the first Place, which is how Lay knows that there is no size yet.
    /// </summary>
    private WebViewInsets? insets;
    /// <summary>
    /// The size last laid out, not the one last asked for: Place leaves it alone when the
    /// difference is small, so small steps add up until they pass the tolerance.
    /// </summary>
    private Vector2 size;
    private SceneObject? content;

    public Action<string>? Followed { get; set; }

    public Action? Closed { get; set; }

    public bool HasToolBar
    {
        get => bar.Object.Active;
        set
        {
            bar.Object.Active = value;
            // The bar takes its height from the scrolling window, so everything below it must be
            // laid out again.
            Lay();
        }
    }

    public void Appear(float seconds)
    {
        var panel = Get<UiPanel>()!;
        panel.Alpha = 0;
        Object.Host!.Tweens.Value(panel, () => panel.Alpha, alpha => panel.Alpha = alpha, 1, seconds, TweenKind.Alpha);
    }

    public void Place(WebViewInsets margins)
    {
        var screen = Object.Host!.Screen;
        var unit = screen.PixelAdjustment;
        var wanted = Vector2.Round(new Vector2(screen.Width - margins.Left - margins.Right, screen.Height - margins.Top - margins.Bottom) * unit);
        // Half the difference of opposite margins moves the centre: with 100 pixels left and 300
        // right in a window of 1000, the free part has its middle at 400, which is 100 left of the
        // window's. This is set before the size check, so a view that only moves isn't rebuilt.
        Object.LocalPosition = new Vector3(margins.Left - margins.Right, margins.Bottom - margins.Top, 0) * unit / 2;
        // A pixel more or less is only rounding: the reader keeps the place.
        if (insets is not null && Vector2.Distance(wanted, size) <= 2 * unit)
            return;
        (insets, size) = (margins, wanted);
        Lay();
    }

    public void Show(WebPage shown)
    {
        page = shown;
        Lay();
    }

    protected override void OnCreated()
    {
        // Closed is read at the click, so the owner may set it after the page was created.
        UIEventListener.Get(btnClose).onClick += _ => Closed?.Invoke();
        sheet.Get<DragScrollView>()!.scrollView = scroll;
    }

    private void Lay()
    {
        if (insets is null)
            return;
        var (width, height) = ((int)size.X, (int)size.Y);
        var top = HasToolBar ? BarHeight : 0;
        sheet.SetSize(width, height);
        bar.Width = width;
        bar.Object.LocalPosition = new Vector3(0, (height - BarHeight) / 2f, 0);
        btnClose.LocalPosition = new Vector3((width - BarHeight) / 2f - 4, 0, 0);
        lbTitle.Text = page.Title;
        lbTitle.Width = width - 2 * BarHeight - Margin;

        var window = height - top - Margin;
        // Half the bar's height down centres the window in what the bar leaves free. The reset
        // offset below brings a new layout back to its start.
        scroll.Object.LocalPosition = new Vector3(0, -top / 2f, 0);
        scroll.Panel.ClipOffset = default;
        scroll.Panel.ClipRegion = new Vector4(0, 0, width - Margin, window);
        // For a sheet 600 high with a bar, the window is 600 - 84 - 34 = 482, and the first block
        // starts at 241 - 18 = 223.
        Fill(Math.Min(width - 2 * Margin, WidestText), window / 2f - Gap);
        scroll.AreBoundsComputed = false;
    }

    private void Fill(int width, float y)
    {
        content?.Destroy();
        content = new SceneObject("content", scroll.Object) { Layer = scroll.Object.Layer };
        foreach (var block in page.Blocks)
        {
            // A block that can't be drawn takes neither height nor gap.
            if (Draw(block, width) is not { } widget)
                continue;
            y -= block.Kind == PageBlockKind.Heading ? Gap / 2 : 0;
            var isCentred = widget.Pivot == Pivot.Center;
            // At a width of 900, an item starts at 34 - 450 = -416, other widgets with a top left
            // pivot at -450, and the rest sit at 0. Since y is the upper edge of the block, a
            // centred widget goes down by half its height.
            var x = block.Kind == PageBlockKind.Item ? Indent - width / 2f : widget.Pivot == Pivot.TopLeft ? -width / 2f : 0;
            widget.Object.LocalPosition = new Vector3(x, isCentred ? y - widget.Height / 2f : y, 0);
            y -= widget.Height + Gap;
        }
    }

    private Widget? Draw(PageBlock block, int width)
    {
        if (block.Kind == PageBlockKind.Picture)
            return DrawPicture(block, width);
        // The kind's number is the index, so the templates must keep the order of PageBlockKind.
        var widget = Copy(blocks[(int)block.Kind]);
        if (block.Kind == PageBlockKind.Button)
        {
            widget.Object.GetBelow<Label>()!.Text = block.Text;
            UIEventListener.Get(widget.Object).onClick += _ => Followed?.Invoke(block.Link);
            return widget;
        }
        // Fill reads the height once this method returns, so width and text must be set by then.
        widget.Width = block.Kind == PageBlockKind.Item ? width - Indent : width;
        if (widget is Label label)
        {
            label.Text = block.Text;
            UIEventListener.Get(label.Object).onClick += _ => FollowLinkIn(label);
        }
        return widget;
    }

    private Widget? DrawPicture(PageBlock block, int width)
    {
        // Exactly one slash is accepted: "game:textures/map" gives "textures" and "map", while a
        // source with two slashes or without the prefix draws nothing.
        if (!block.Text.StartsWith(OwnPicture, StringComparison.Ordinal) || block.Text[OwnPicture.Length..].Split('/') is not [var folder, var name])
            return null;
        var assets = PyxAssetManager.Instance;
        if (folder == "textures" && assets.LoadObject<Texture>("gui/textures/" + name) is { } picture)
        {
            // As wide as the text: the middle of it, as much as the height holds.
            var strip = Copy(texture);
            // The part of the picture's height that fits. A picture of 1800 x 900 at width 900 and
            // height 240 gives 240 / 900 * 1800 / 900 = 0.53, so the strip is about 240 high and
            // skips 0.23 above and below. A flatter picture stops at 1 and is shown whole.
            var share = Math.Min(1, (float)block.Height / width * picture.Width / picture.Height);
            strip.Texture = picture;
            strip.Part = new Vector4(0, (1 - share) / 2, 1, share);
            strip.SetSize(width, (int)(share * width * picture.Height / picture.Width));
            return strip;
        }
        if (assets.LoadObject<Atlas>("atlas/" + folder) is not { } atlas || atlas.Find(name) is not { } data)
            return null;
        var sprite = (Sprite)Copy(blocks[(int)PageBlockKind.Picture]);
        (sprite.Atlas, sprite.SpriteName) = (atlas, name);
        // The smaller factor keeps the sprite within both limits, and may enlarge it: 100 x 200 at
        // height 240 and width 900 becomes 120 x 240.
        var scale = Math.Min((float)block.Height / data.PaddedHeight, (float)width / data.PaddedWidth);
        sprite.SetSize((int)(data.PaddedWidth * scale), (int)(data.PaddedHeight * scale));
        return sprite;
    }

    private T Copy<T>(T template) where T : Widget
    {
        var copy = template.Object.Copy();
        // Relies on Fill having created the content before it draws the first block.
        content!.AddChild(copy);
        copy.Active = true;
        return copy.Get<T>()!;
    }

    private void FollowLinkIn(Label label)
    {
        var host = Object.Host!;
        // The label is asked for a link at a point of the world, so the pointer's position goes
        // through the camera that draws the label's layer.
        var at = host.Drawing.CameraOf(label.Object.Layer)!.ScreenToWorld(new Vector3(host.Input.LastEventPosition, 0));
        if (page.LinkOf(label.LinkAt(at)) is { } link)
            Followed?.Invoke(link);
    }
}
