using System.Net;
using System.Reflection;
using Runemarch.Client.Platform;

namespace Runemarch.Tests.Client.Platform;

/// <summary>A service of the device that only writes down how it was called.</summary>
public class SdkSpy : DispatchProxy
{
    private List<string> calls = null!;
    private Dictionary<string, object> answers = null!;

    public static void Install<T>(List<string> calls, Dictionary<string, object>? answers = null) where T : class
    {
        var service = Create<T, SdkSpy>();
        var spy = (SdkSpy)(object)service;
        (spy.calls, spy.answers) = (calls, answers ?? []);
        Sdk<T>.Current = service;
    }

    protected override object? Invoke(MethodInfo? method, object?[]? args)
    {
        if (answers.TryGetValue(method!.Name, out var answer))
            return answer;
        calls.Add($"{method.Name}({string.Join(", ", args!)})");
        return method.ReturnType == typeof(void) ? null : method.ReturnType == typeof(string) ? "" : Activator.CreateInstance(method.ReturnType);
    }
}

/// <summary>A binder that says what it is told to.</summary>
internal sealed class ScriptedBinder : HttpMessageHandler
{
    public string Reply { get; set; } = "";

    public HttpStatusCode Status { get; set; } = HttpStatusCode.OK;

    /// <summary>The fields of the last question.</summary>
    public System.Collections.Specialized.NameValueCollection Asked { get; private set; } = [];

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        Asked = System.Web.HttpUtility.ParseQueryString(request.Content is { } form ? await form.ReadAsStringAsync(cancellationToken) : request.RequestUri!.Query);
        return new HttpResponseMessage(Status) { Content = new StringContent(Reply) };
    }
}
