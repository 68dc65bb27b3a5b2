using Runemarch.Client.Data;

namespace Runemarch.Client.Net;

/// <summary>
/// A simple command that awaits its reply. While any request is pending it is refused with a box; a lost reply shows
/// one too.
/// </summary>
public abstract class CallBackSimpleCommand : FlashAsyncRequest
{
    private const int NoReplyText = 2;
    private const int BusyText = 7;

    protected CallBackSimpleCommand(uint command, uint type, params ReadOnlySpan<int> values) : base(command)
    {
        WriteUInt32(type);
        foreach (var value in values)
            WriteInt32(value);
    }

    public override bool Send()
    {
        var isSent = base.Send();
        if (!isSent)
            ShowBox(BusyText);
        return isSent;
    }

    public override void SetResponse(FlashAsyncResponse? reply)
    {
        base.SetResponse(reply);
        if (reply is null)
            ShowBox(NoReplyText);
    }

    private static void ShowBox(int text) =>
        NetManager.Instance.NetHost?.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.LOGIN_ERROR, text), "");
}

public sealed class CallBackSimpleCommand1(uint type, int param)
    : CallBackSimpleCommand(Protocol.CMD_RCB_SIMP_CMD1, type, param);

public sealed class CallBackSimpleCommand2(uint type, int param1, int param2)
    : CallBackSimpleCommand(Protocol.CMD_RCB_SIMP_CMD2, type, param1, param2);

public sealed class CallBackSimpleCommand3(uint type, int param1, int param2, int param3)
    : CallBackSimpleCommand(Protocol.CMD_RCB_SIMP_CMD3, type, param1, param2, param3);

public sealed class CallBackSimpleStrCommand1 : CallBackSimpleCommand
{
    public CallBackSimpleStrCommand1(uint type, int param, string paramStr)
        : base(Protocol.CMD_RCB_SIMP_STR_CMD1, type, param) => WriteString(paramStr);
}
