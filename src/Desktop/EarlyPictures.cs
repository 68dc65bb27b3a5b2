using Runemarch.Client.Boot;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Desktop;

/// <summary>
/// The pictures of the way to the lobby, unpacked while the window opens. As long as somebody holds this, no change of
/// scene has them unpacked again.
/// </summary>
internal sealed class EarlyPictures
{
    private readonly List<object> owners = [];
    private readonly Dictionary<Texture, Task<byte[]>> pixels = [];

    public EarlyPictures(Assets assets)
    {
        foreach (var (owner, picture) in GameStart.EarlyPictures(assets))
        {
            owners.Add(owner);
            if (picture.Reader is { } reader)
                pixels[picture] = PictureStore.Unpack(reader);
        }
    }

    public void HandTo(Window window)
    {
        foreach (var (picture, unpacking) in pixels)
            window.Expect(picture, unpacking);
        pixels.Clear();
    }
}
