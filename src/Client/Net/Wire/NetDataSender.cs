using Runemarch.Client.Data;

namespace Runemarch.Client.Net;

/// <summary>Sends what the player's records send by themselves.</summary>
internal sealed class NetDataSender : IDataSender
{
    public void SendSimpleCommand2(int type, int value1, int value2) =>
        NetSenderGlobal.Instance.SendSimpleCommand2((uint)type, value1, value2);

    public void SendSyncValue(int index, ReadOnlySpan<byte> value)
    {
        var message = new FlashBaseRequest(Protocol.CMD_SYNC_DATA);
        message.WriteUInt16(0);
        message.WriteUInt16(1);
        message.WriteInt32(index);
        message.WriteUInt16(value.Length);
        message.Write(value.ToArray());
        NetManager.Instance.Send(message);
    }
}
