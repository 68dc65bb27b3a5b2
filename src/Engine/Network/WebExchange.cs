using System.Text;

namespace Runemarch.Engine;

/// <summary>What a POST sends: fields in their order, and headers.</summary>
public sealed class WebForm
{
    public List<KeyValuePair<string, string>> Fields { get; } = [];

    public Dictionary<string, string> Headers { get; } = [];

    public WebForm Add(string key, string value)
    {
        Fields.Add(new(key, value));
        return this;
    }
}

/// <summary>One question over HTTP, and the text that answers it. It always ends: a server has only so much time, and so many bytes.</summary>
public sealed class WebExchange : IOperation
{
    private const int LongestAnswer = 1 << 20;

    private static readonly TimeSpan usualLimit = TimeSpan.FromSeconds(15);

    // A password must not follow a redirect to wherever it leads.
    private static readonly HttpMessageHandler network = new SocketsHttpHandler { UseCookies = false, AllowAutoRedirect = false };

    private readonly Task work;

    /// <param name="form">With one the question is a POST, without a GET.</param>
    /// <param name="way">Answers instead of the network.</param>
    public WebExchange(string address, WebForm? form = null, HttpMessageHandler? way = null, TimeSpan? limit = null) =>
        work = Task.Run(() => Run(address, form, way ?? network, limit ?? usualLimit));

    public bool IsDone => work.IsCompleted;

    /// <summary>The server's answer; 0 when there was none.</summary>
    public int Status { get; private set; }

    /// <summary>What went wrong; empty when nothing did.</summary>
    public string Error { get; private set; } = "";

    public string Text { get; private set; } = "";

    private async Task Run(string address, WebForm? form, HttpMessageHandler way, TimeSpan limit)
    {
        try
        {
            using var client = new HttpClient(way, disposeHandler: false) { Timeout = limit, MaxResponseContentBufferSize = LongestAnswer };
            using var request = Compose(address, form);
            using var answer = await client.SendAsync(request).ConfigureAwait(false);
            Status = (int)answer.StatusCode;
            Text = Encoding.UTF8.GetString(await answer.Content.ReadAsByteArrayAsync().ConfigureAwait(false));
            if (!answer.IsSuccessStatusCode)
                Error = $"{Status} {answer.ReasonPhrase}";
        }
        catch (OperationCanceledException)
        {
            Error = "no answer in time";
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException or InvalidOperationException or FormatException or NotSupportedException)
        {
            Error = exception.Message;
        }
    }

    private static HttpRequestMessage Compose(string address, WebForm? form)
    {
        if (form is null)
            return new HttpRequestMessage(HttpMethod.Get, address);
        var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new FormUrlEncodedContent(form.Fields) };
        foreach (var (name, value) in form.Headers)
            request.Headers.TryAddWithoutValidation(name, value);
        return request;
    }
}
