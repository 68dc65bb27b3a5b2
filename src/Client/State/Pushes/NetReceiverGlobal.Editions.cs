using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Console = Runemarch.Client.Framework.VardoConsole.Console;

namespace Runemarch.Client.State;

// What only some players hear: those of other editions, and game masters.
public sealed partial class NetReceiverGlobal
{
    private void initEditions()
    {
        SetNetCallbackFunc(Protocol.PRT_LINE, OnLineGameModule);
        SetNetCallbackFunc(Protocol.PRT_LINE_GROWTHY, OnLineGrowthy);
        SetNetCallbackFunc(Protocol.PRT_QQGAME_MODULE, OnQQGameModule);
        SetNetCallbackFunc(Protocol.PRT_GM_CMD_LIST, OnGMCmdList);
    }

    private static void OnLineGameModule(FlashResponseBase prt) => ReadParts(prt, (kind, _) =>
    {
        const int inviteCount = 1;
        if (kind == inviteCount)
            ManagerLineGame.Instance.nLineInviteCount = prt.ReadC_Int();
    });

    /// <summary>It carries nothing that the client uses.</summary>
    private static void OnLineGrowthy(FlashResponseBase prt)
    {
    }

    private static void OnQQGameModule(FlashResponseBase prt)
    {
        var hall = ManagerQQGame.Instance;
        ReadParts(prt, (kind, _) =>
        {
            switch ((ManagerQQGame.eSubUpdateType)kind)
            {
                case ManagerQQGame.eSubUpdateType.SUB_TYPE_BLUE_VIP:
                    (hall.BlueVipLevel, hall.IsYearVip, hall.IsSuperVip) = (prt.ReadC_Int(), prt.ReadC_BYTE() > 0, prt.ReadC_BYTE() > 0);
                    hall.UpdateBGEnabledArray();
                    break;
                case ManagerQQGame.eSubUpdateType.SUB_TYPE_BLUE_VIP_GIFT:
                    for (var slot = 0; slot < ManagerQQGame.ALL_BLUE_GIFT_NUM; slot++)
                        hall.BGReceivedArray[slot] = prt.ReadC_BYTE() > 0;
                    break;
            }
        });
        hall.UpdateBGCollected();
        Mark("PANEL_QQvip", "Panel_frame", "Panel_lobby");
    }

    private static void OnGMCmdList(FlashResponseBase prt)
    {
        for (int left = prt.ReadC_BYTE(); left > 0 && prt.Left > 0; left--)
        {
            prt.ReadC_BYTE();
            Console.AddCommand(ReadText(prt), ReadText(prt), SendToServer, "GMCmd");
        }

        static string SendToServer(string line)
        {
            NetSenderGlobal.Instance.SendStrCommand(line);
            return line;
        }
    }
}
