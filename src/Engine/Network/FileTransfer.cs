using System.Net.Http.Headers;

namespace Runemarch.Engine;

/// <summary>Takes a file as it arrives, between frames. A receiver that refuses gets no more of it.</summary>
public interface IFileReceiver
{
    /// <param name="length">What the server announces; -1 when it doesn't say.</param>
    bool ReceiveContentLength(long length);

    bool ReceiveData(ReadOnlySpan<byte> data);
}

/// <summary>Gets a file over HTTP and hands it to its receiver block by block.</summary>
public sealed class FileTransfer : IOperation
{
    private const int BlockSize = 1 << 18;

    /// <summary>A server that says nothing for so long is gone.</summary>
    private static readonly TimeSpan longestSilence = TimeSpan.FromSeconds(30);

    private static readonly HttpClient client = new(new SocketsHttpHandler { UseCookies = false, ConnectTimeout = longestSilence })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private readonly Host host = Host.Current;
    private readonly CancellationTokenSource ending = new();
    private readonly IFileReceiver receiver;
    private readonly TimeSpan patience;
    private readonly Task work;

    /// <param name="fresh">Asks all caches on the way for the server's own copy.</param>
    /// <param name="patience">How long the server may say nothing; else 30 seconds.</param>
    public FileTransfer(string address, IFileReceiver receiver, bool fresh = false, TimeSpan? patience = null)
    {
        this.receiver = receiver;
        this.patience = patience ?? longestSilence;
        host.Quitting += Abort;
        work = Task.Run(() => Run(address, fresh));
    }

    public bool IsDone => work.IsCompleted;

    /// <summary>The server's answer; 0 before there is one.</summary>
    public int Status { get; private set; }

    /// <summary>What went wrong on the way; empty when nothing did.</summary>
    public string Error { get; private set; } = "";

    /// <summary>Everything arrived and was taken.</summary>
    public bool HasSucceeded => IsDone && Error.Length == 0 && Status is >= 200 and < 300;

    /// <summary>The receiver hears nothing from now on.</summary>
    public void Abort() => ending.Cancel();

    private async Task Run(string address, bool fresh)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, address);
            if (fresh)
                request.Headers.Pragma.Add(new NameValueHeaderValue("no-cache"));
            using var answer = await UnlessSilent(silence => client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence)).ConfigureAwait(false);
            Status = (int)answer.StatusCode;
            if (!answer.IsSuccessStatusCode)
                return;
            var length = answer.Content.Headers.ContentLength ?? -1;
            if (!await Ask(() => receiver.ReceiveContentLength(length)).ConfigureAwait(false))
                throw new IOException("refused");
            using var stream = await answer.Content.ReadAsStreamAsync(ending.Token).ConfigureAwait(false);
            var block = new byte[BlockSize];
            while (await UnlessSilent(silence => stream.ReadAsync(block, silence).AsTask()).ConfigureAwait(false) is > 0 and var count)
            {
                if (!await Ask(() => receiver.ReceiveData(block.AsSpan(0, count))).ConfigureAwait(false))
                    throw new IOException("refused");
            }
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException or OperationCanceledException or InvalidOperationException or UriFormatException)
        {
            Error = exception.Message;
        }
        host.Post(() => host.Quitting -= Abort);
    }

    private async Task<T> UnlessSilent<T>(Func<CancellationToken, Task<T>> hear)
    {
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(ending.Token);
        silence.CancelAfter(patience);
        return await hear(silence.Token).ConfigureAwait(false);
    }

    /// <summary>Receivers belong to the game: they are asked on its thread, and the file waits meanwhile.</summary>
    private Task<bool> Ask(Func<bool> question)
    {
        var answer = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        host.Post(() =>
        {
            if (ending.IsCancellationRequested)
                answer.TrySetCanceled();
            else
                answer.TrySetResult(question());
        });
        return answer.Task.WaitAsync(ending.Token);
    }
}
