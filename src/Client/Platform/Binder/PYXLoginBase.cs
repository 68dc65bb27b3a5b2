using System.Globalization;
using System.Text.Json.Nodes;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>What can be asked of the binder. Its reply carries the next number.</summary>
public enum ePYXLoginProtocol
{
    SERVICE_LOGIN_USE_TOKEN = 8,
    SERVICE_ASKING_APK_VERSION = 10,
    SERVICE_ASKING_PUSH_NOTIFICATION = 12,
    SERVICE_IN_APP_BILLING = 14,
    SERVICE_BIND_ACCOUNT_BY_TOKEN = 210,
    SERVICE_STEAM_API = 300,
    SERVICE_LINE_API = 302,
}

/// <summary>A client of the binder. Whatever comes of a question is raised as an event of the plug-in.</summary>
public abstract class PYXLoginBase(PYXPlugin plugin)
{
    protected const string WrongReply = "replyID error";

    protected PYXPlugin Plugin { get; } = plugin;

    public static bool IsReplyTo(ePYXLoginProtocol command, JsonObject data) => data.Number("replyID") == (int)command + 1;

    public void RequestHttpUrlAPI(string url, WebForm? form, RequestHttpUrlApiEvent onSuccess, RequestHttpUrlApiEvent? onError = null) =>
        new HttpUrlAPI(url, form, onSuccess, onError ?? OnError_API_ALL).Run(Plugin);

    public void RequestHttpUrlAPI(string url, RequestHttpUrlApiEvent onSuccess, RequestHttpUrlApiEvent? onError = null) =>
        RequestHttpUrlAPI(url, null, onSuccess, onError);

    public void OnError_API_ALL(string msg, JsonObject? data) => Plugin.RaiseError(msg, data);

    protected void Get(ePYXLoginProtocol command, JsonObject parameters, RequestHttpUrlApiEvent onSuccess, RequestHttpUrlApiEvent? onError = null)
    {
        URLBuilder.Init(PYXPluginDefine.Define(PYXPluginDefine.BinderAddress));
        URLBuilder.AddParam("k", (int)command);
        // An address keeps these two as they are, and there they would end the parameter or turn into a space.
        URLBuilder.AddParam("p", parameters.ToJsonString().Replace("&", @"\u0026").Replace("+", @"\u002B"));
        RequestHttpUrlAPI(URLBuilder.escapeURL, onSuccess, onError);
    }

    protected void Post(ePYXLoginProtocol command, JsonObject parameters, RequestHttpUrlApiEvent onSuccess)
    {
        URLBuilder.Init(PYXPluginDefine.Define(PYXPluginDefine.BinderAddress));
        URLBuilder.AddPostParam("k", ((int)command).ToString(CultureInfo.InvariantCulture));
        URLBuilder.AddPostParam("p", parameters.ToJsonString());
        RequestHttpUrlAPI(URLBuilder.escapeURL, URLBuilder.postParam, onSuccess);
    }

    /// <summary>Raises the event that a reply's word stands for.</summary>
    protected void Route(ePYXLoginProtocol command, JsonObject data, bool knowsMaintenance = true)
    {
        var ack = data.Text("ack");
        if (!IsReplyTo(command, data))
            Plugin.RaiseError(WrongReply, null);
        else if (ack == "ok")
            Plugin.RaiseSuccess(ack, data);
        else if (ack == "update")
            Plugin.RaiseNeedUpdate(ack, data);
        else if (ack == "maintenance" && knowsMaintenance)
            Plugin.RaiseMaintenance(ack, data);
        else
            Plugin.RaiseError(ack, data);
    }

    public static class SimpleMd5
    {
        public static string Convert(string text) => Framework.SimpleMd5.Convert(text);
    }
}
