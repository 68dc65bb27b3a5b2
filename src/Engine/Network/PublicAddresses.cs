/*
 * Decides whether an IP address belongs to the open internet, and connects only to one that does.
 * Connect resolves the host name itself, picks an address with Holds and dials that same address,
 * so no second lookup can swap in another after the test.
 */
using System.Net;
using System.Net.Sockets;

namespace Runemarch.Engine;

/// <summary>Tells the open network from this machine and the networks behind it, which no address from outside may reach.</summary>
public static class PublicAddresses
{
    private static readonly IPNetwork[] closed =
    [
        .. new[]
        {
            "0.0.0.0/8", "10.0.0.0/8", "100.64.0.0/10", "127.0.0.0/8", "169.254.0.0/16", "172.16.0.0/12", "192.0.0.0/24",
            "192.168.0.0/16", "198.18.0.0/15", "224.0.0.0/3",
            "2001::/32", "2002::/16",
        }.Select(static network => IPNetwork.Parse(network)),
    ];

    private static readonly IPNetwork open = IPNetwork.Parse("2000::/3");

    public static bool Holds(IPAddress address)
    {
        // Must come first: a mapped address lies outside 2000::/3 and would be refused whatever
        // IPv4 address it carries.
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        if (address.AddressFamily == AddressFamily.InterNetworkV6 && !open.Contains(address))
            return false;
        return !Array.Exists(closed, network => network.Contains(address));
    }

    /// <summary>Connects to the first open address behind a name; throws when there is none.</summary>
    internal static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancel)
    {
        var addresses = await Dns.GetHostAddressesAsync(context.DnsEndPoint.Host, cancel).ConfigureAwait(false);
        var address = Array.Find(addresses, Holds) ?? throw new HttpRequestException("The address doesn't lead to the open network.");
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(address, context.DnsEndPoint.Port, cancel).ConfigureAwait(false);
            // The stream now owns the socket and closes it; until then the catch below has to.
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
