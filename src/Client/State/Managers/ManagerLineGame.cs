using System.Collections;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>What the game keeps for players who come through LINE. Posts and invitations do nothing in this edition.</summary>
public sealed class ManagerLineGame
{
    private const int GrowthyInfo = 2;

    private static readonly WorldValue<ManagerLineGame> _instance = new(static () => new ManagerLineGame());

    public static ManagerLineGame Instance => _instance.Value;

    public int nLineInviteCount { get; set; }

    /// <summary>The binder has answered a request for the friends who can be invited.</summary>
    public bool isLineInviteListUpadte { get; set; }

    public void sendTimeline(int feedNo, string? object1, string? object2, string user)
    {
    }

    public IEnumerator coInviteLineFriend(string providerKey, string text)
    {
        yield break;
    }

    /// <summary>Twenty facts about the device, each in its place; most stay empty.</summary>
    public List<string> getLineGrowthyInfo()
    {
        var (platform, store) = OperatingSystem.IsIOS() ? ("1", "as") : OperatingSystem.IsAndroid() ? ("2", "gp") : (OperatingSystem.IsWindows() ? "3" : "", "");
        var network = ZelkTools.GetNetworkType() switch { "MOBILE" => "1", "LAN" => "2", _ => "0" };
        return ["", OwnAddress(), Product.Version, platform, "", "", "", RuntimeInformation.OSDescription, "TW", "", "", "", network, "", "", store, "", "", "", ""];
    }

    public IEnumerator coUpdateGrowthyInfo()
    {
        var request = new FlashAsyncRequest(Protocol.CMD_LINE);
        request.WriteUInt8(GrowthyInfo);
        getLineGrowthyInfo().ForEach(request.WriteString);
        yield return request;
        if (request.response is null)
            Log.Warn("尚未完成");
    }

    private static string OwnAddress() => NetworkInterface.GetAllNetworkInterfaces()
        .SelectMany(static card => card.GetIPProperties().UnicastAddresses, static (_, entry) => entry.Address)
        .FirstOrDefault(static address => address.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(address), IPAddress.Any)
        .ToString();
}
