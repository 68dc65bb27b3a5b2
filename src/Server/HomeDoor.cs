using System.Net;
using System.Security.Cryptography;
using Runemarch.Client.Boot;

namespace Runemarch.Server;

/// <summary>A server as a guest in the game's own process, and the door for the player of this machine.</summary>
public static class HomeDoor
{
    private const int CodeLength = 16;

    public static GameDoor DoorOf(GameServer server) => new(IPAddress.Loopback.ToString(), server.EndPoint.Port, async account =>
    {
        var code = Convert.ToHexString(RandomNumberGenerator.GetBytes(CodeLength));
        await server.IssueAuthCode(account, code).ConfigureAwait(false);
        return code;
    });
}
