using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Shows a sprite of an atlas that may still have to be loaded. It is enabled as long as it waits.</summary>
public sealed class PyxAtlasLoader : Component
{
    private const string GraySuffix = "_gray";

    /// <summary>Found on the same object when the template names none.</summary>
    public Sprite? sprite;

    /// <summary>Path of the atlas.</summary>
    public string atlasName = "";

    public string spriteName = "";

    /// <summary>The widget takes the picture's size and keeps its scale.</summary>
    public bool pixelSnap;

    public bool isGrayed;

    [Saved] private bool _changeSize;
    [Saved] private int _maxSize;
    [Saved] private int _setSize;

    /// <param name="changeSize">A widget that is wider and higher than <paramref name="maxSize"/> becomes <paramref name="setSize"/> wide and high.</param>
    public void SetSprite(string atlasName, string spriteName, bool snap, bool gray, bool changeSize = false, int maxSize = 0, int setSize = 0)
    {
        var isSame = atlasName == this.atlasName && spriteName == this.spriteName && gray == isGrayed;
        if (isSame && (Enabled || sprite.OrNull()?.SpriteName == spriteName))
            return;
        (this.atlasName, this.spriteName, pixelSnap, isGrayed) = (atlasName, spriteName, snap, gray);
        (_changeSize, _maxSize, _setSize) = (changeSize, maxSize, setSize);
        Enabled = true;
        Refresh();
    }

    protected override void OnFrame() => Refresh();

    private void Refresh()
    {
        sprite = sprite.OrNull() ?? Get<Sprite>();
        if (sprite is null)
            Log.Error("{0} has no sprite to show an atlas in.", Name);
        else if (atlasName.Length > 0 && spriteName.Length > 0 && !TryShow(sprite))
            return;
        Enabled = false;
    }

    /// <summary>False as long as the atlas is being loaded.</summary>
    private bool TryShow(Sprite widget)
    {
        var name = PyxAssetManager.GetAssetName(atlasName);
        var path = atlasName;
        if (isGrayed && name is not null)
            name += GraySuffix;
        else if (isGrayed)
            path += GraySuffix;

        if (PyxAssetManager.Instance.LoadObjectAsync<Atlas>(path) is not { } request)
            return true;
        if (!request.isDone)
            return false;
        if (request.GetAsset<Atlas>(name) is { } atlas)
            Show(widget, atlas);
        return true;
    }

    private void Show(Sprite widget, Atlas atlas)
    {
        widget.SpriteName = spriteName;
        widget.Atlas = atlas;
        if (pixelSnap)
        {
            var scale = widget.Object.LocalScale;
            widget.MakePixelPerfect();
            widget.Object.LocalScale = scale;
        }
        if (_changeSize && widget.Width > _maxSize && widget.Height > _maxSize)
            widget.SetSize(_setSize, _setSize);
    }
}
