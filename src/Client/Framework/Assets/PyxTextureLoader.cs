using Runemarch.Engine;
using Texture = Runemarch.Engine.Drawing.Texture;

namespace Runemarch.Client.Framework;

/// <summary>Shows a picture that may still have to be loaded. It is enabled as long as it waits.</summary>
public sealed class PyxTextureLoader : Component
{
    /// <summary>Found on the same object when the template names none.</summary>
    public Picture? texture;

    /// <summary>Path of the picture.</summary>
    public string textureName = "";

    /// <summary>The widget takes the picture's size.</summary>
    public bool pixelSnap;

    public void SetTexture(string textureName, bool snap)
    {
        var isShown = texture.OrNull()?.Texture is { } shown && textureName.EndsWith(shown.Name, StringComparison.Ordinal);
        if (textureName == this.textureName && (Enabled || isShown))
            return;
        (this.textureName, pixelSnap) = (textureName, snap);
        Enabled = true;
        Refresh();
    }

    protected override void OnFrame() => Refresh();

    private void Refresh()
    {
        texture = texture.OrNull() ?? Get<Picture>();
        if (texture is null)
            Log.Error("{0} has no widget to show a picture in.", Name);
        else if (textureName.Length > 0 && !TryShow(texture))
            return;
        Enabled = false;
    }

    /// <summary>False as long as the picture is being loaded.</summary>
    private bool TryShow(Picture widget)
    {
        if (PyxAssetManager.Instance.LoadObjectAsync<Texture>(textureName) is not { } request)
            return true;
        if (!request.isDone)
            return false;
        if (request.GetAsset<Texture>() is { } picture)
        {
            widget.Texture = picture;
            if (pixelSnap)
                widget.MakePixelPerfect();
        }
        return true;
    }
}
