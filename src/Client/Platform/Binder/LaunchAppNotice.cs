using System.Text.Json.Nodes;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>What the binder tells a game that has just started.</summary>
public sealed class LaunchAppNotice
{
    /// <summary>It was read from a reply, and isn't the empty one that stands for an error.</summary>
    public bool IsImported { get; private set; }

    public int ErrorCode { get; set; }

    public bool ForceUpdate { get; set; }

    public bool IsMaintenance { get; set; }

    public string patchURL { get; set; } = "";

    /// <summary>The game's name at the binder, from now on.</summary>
    public string module { get; set; } = "";

    /// <summary>The binder's address, from now on.</summary>
    public string baseURL { get; set; } = "";

    /// <summary>Addresses of news, with spaces between them.</summary>
    public string banner { get; set; } = "";

    public string extra_str { get; set; } = "";

    public string iOSReviewVer { get; set; } = "";

    public bool Show_MobileVerifty { get; set; }

    public bool Show_CustomerService { get; set; }

    public bool Show_FBShare { get; set; }

    public void Import(JsonObject reply)
    {
        IsImported = true;
        ForceUpdate = reply.Flag("update");
        IsMaintenance = reply.Flag("maintenance");
        patchURL = reply.Text("patch");
        module = reply.Text("module_name").Trim();
        baseURL = reply.Text("base_url").Trim();
        banner = reply.Text("banner_url").Trim();
        if (JsonMembers.Parse(reply.Text("extras").Trim()) is not { } extras)
            return;
        Show_MobileVerifty = extras.Flag("mobile");
        Show_CustomerService = extras.Flag("customer");
        if (extras.ContainsKey("fb_share"))
            Show_FBShare = extras.Flag("fb_share");
    }

    public void SetError(string ack, JsonObject? reply)
    {
        if (reply is not null && reply.ContainsKey("code"))
            ErrorCode = (int)reply.Number("code");
        Log.Warn("LAN Error: {0} [{1}]", ack, ErrorCode);
    }
}
