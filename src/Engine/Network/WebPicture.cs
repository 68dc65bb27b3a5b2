using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>
/// Downloads a picture whose address came from somebody else: only over https, only from the open network, and only a
/// small one. Whatever goes wrong, there is no picture.
/// </summary>
public sealed class WebPicture : IOperation
{
    private const int LargestFile = 2 << 20;
    private const int LargestSide = 1024;

    private static readonly TimeSpan longestWait = TimeSpan.FromSeconds(15);

    private static readonly HttpClient client = new(new SocketsHttpHandler
    {
        ConnectCallback = PublicAddresses.Connect,
        MaxAutomaticRedirections = 3,
        UseCookies = false,
        UseProxy = false,
    })
    {
        Timeout = longestWait,
        MaxResponseContentBufferSize = LargestFile,
    };

    private readonly string address;
    private readonly Task<byte[]?> download;
    private Texture? texture;

    public WebPicture(string address)
    {
        this.address = address;
        download = Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme == Uri.UriSchemeHttps
            ? Task.Run(() => Download(uri))
            : Task.FromResult<byte[]?>(null);
    }

    public bool IsDone => download.IsCompleted;

    /// <summary>The picture once it is done, or null.</summary>
    public Texture? Texture => texture ??= IsDone && download.Result is { } file ? Read(file) : null;

    private static async Task<byte[]?> Download(Uri uri)
    {
        try
        {
            return await client.GetByteArrayAsync(uri).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is HttpRequestException or OperationCanceledException or IOException)
        {
            return null;
        }
    }

    private Texture? Read(byte[] file) =>
        Pictures.Read(address, file) is { Width: <= LargestSide, Height: <= LargestSide } picture ? picture : null;
}
