using System.Collections.Concurrent;
using Runemarch.Client.Boot;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Desktop;

/// <summary>
/// The pictures of the way to the lobby, unpacked beside the game in the order in which they are shown. As long as somebody
/// holds this, no change of scene has them unpacked again.
/// </summary>
internal sealed class EarlyPictures
{
    /// <summary>More would take the processor from the game itself.</summary>
    private const int Unpackers = 3;

    private readonly List<object> owners = [];
    private readonly List<(Texture Picture, Task<byte[]> Pixels)> pictures = [];

    public EarlyPictures(Assets assets)
    {
        foreach (var (owner, picture) in GameStart.EarlyPictures(assets))
        {
            owners.Add(owner);
            if (picture.Reader is { } reader)
                pictures.Add((picture, new Task<byte[]>(() => PictureStore.Unpack(reader, picture.Width, picture.Height))));
        }
        var waiting = new ConcurrentQueue<Task>(pictures.Select(static entry => entry.Pixels));
        for (var i = 0; i < Unpackers; i++)
            Task.Factory.StartNew(() => Unpack(waiting), TaskCreationOptions.LongRunning);
    }

    public void HandTo(Window window)
    {
        foreach (var (picture, pixels) in pictures)
            window.Expect(picture, pixels);
        pictures.Clear();
    }

    private static void Unpack(ConcurrentQueue<Task> waiting)
    {
        while (waiting.TryDequeue(out var next))
            next.RunSynchronously();
    }
}
