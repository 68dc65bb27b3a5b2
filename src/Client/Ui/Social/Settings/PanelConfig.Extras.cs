using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

// What few players see: the page for a telephone number, and the game masters' menu.
public sealed partial class PanelConfig
{
    private const string BlockPanel = "Panel_loading_block";

    private static readonly string[] riches = ["addmoney 1000", "addgold 1000", "addcrafting 1000", "addupgradestone 1000"];

    public TextInput inputCellPhoneNum = null!;
    public Button btnGetBindNum = null!;
    public TextInput inputBindNum = null!;
    public SceneObject btnBind = null!;

    public SceneObject GMBtn = null!;
    public SceneObject MenuGM = null!;

    /// <summary>Riches, power, a blink of the waiting screen, a question for a replay's name.</summary>
    public SceneObject[] btnCmd = [];

    /// <summary>The answer to a game master's question for one of the battles that come with the game.</summary>
    public static void onSetClientReplayID(MsgboxAck ack, string arg)
    {
        if (ack == MsgboxAck.Yes)
            NetBattleQueue.Instance.LoadBattleLog(arg, 1);
    }

    private static IEnumerator OnGMCmd(int command)
    {
        switch (command)
        {
            case 0:
                Array.ForEach(riches, NetSenderGlobal.Instance.SendStrCommand);
                break;
            case 1:
                NetSenderGlobal.Instance.SendStrCommand("powerkvq");
                break;
            case 2:
                yield return SceneController.Instance.CurScene!.ShowPanel(BlockPanel);
                PanelManager.Instance.SetPanelActive(BlockPanel, false);
                break;
            default:
                yield return SceneGlobal.ShowSystemMsg("設定Server戰報Name");
                break;
        }
    }

    private void InitDeveloperMenu()
    {
        MenuGM.Active = false;
        GMBtn.Active = Me.isGM();
        UIEvent(GMBtn).onClick = _ => MenuGM.Active = !MenuGM.Active;
        foreach (var (command, button) in btnCmd.Index())
            UIEvent(button).runClick = _ => OnGMCmd(command);
    }

    private void InitPhone()
    {
        UIEvent(btnGetBindNum).onClick = OnClickRequestVerifyCode;
        UIEvent(btnBind).onClick = OnClickInputVerifyCode;
    }

    // PENDING(editions): btnGetBindNum.Enabled = !TelephoneVerifyPlatform.Instance.IsWaitToVerify
    private void ShowPhone() => btnGetBindNum.Enabled = true;

    private void OnClickRequestVerifyCode(SceneObject button)
    {
        // PENDING(editions): var phone = TelephoneVerifyPlatform.Instance; if (!phone.IsBind() && phone.GetVerifyCodeExpiryTime() < 1 && inputCellPhoneNum.Text.Length > 0) phone.StartTelephoneBind(inputCellPhoneNum.Text);
        MarkUIDirty();
    }

    private void OnClickInputVerifyCode(SceneObject button)
    {
        // PENDING(editions): if (inputBindNum.Text.Length > 0) TelephoneVerifyPlatform.Instance.DoTelephoneBind(inputBindNum.Text);
        MarkUIDirty();
    }
}
