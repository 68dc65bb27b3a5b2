/*
 * Sends the kind and then the item id, both as 32-bit integers; the reader depends on that order,
 * so the two writes must not be swapped.
 */
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

/// <summary>Tells friends of a rare find.</summary>
public static class PlayerNotice
{
    public const int NOTICE_TYPE_HERO_UNIQUE_WEAPON = 1;
    public const int NOTICE_TYPE_UNIQUE_WEAPON = 2;
    public const int NOTICE_TYPE_UNIQUE_RUNE = 3;

    public static void Send(int type, int id)
    {
        var message = new FlashBaseRequest(Protocol.CMD_PLAYER_NOTICE);
        message.WriteInt32(type);
        message.WriteInt32(id);
        NetManager.Instance.Send(message);
    }
}
