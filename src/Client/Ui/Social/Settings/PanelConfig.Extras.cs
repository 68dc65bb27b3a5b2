using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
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
    public Label lbPhoneNote = null!;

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
        CoroutineWorker.AddParalleledTask(coWatchPhone());
    }

    private static TelephoneVerifyPlatform Phone => TelephoneVerifyPlatform.Instance;

    private void ShowPhone()
    {
        var secondsLeft = Phone.GetVerifyCodeExpiryTime();
        btnGetBindNum.Enabled = !Phone.IsWaitToVerify();
        lbPhoneNote.Text =
            Phone.IsBind() ? SdkText.NumberBound.Read()
            : Phone.GetBindFailTime() > 0 ? SdkText.TooManyAttempts.Read()
            : secondsLeft > 0 ? SdkText.CodeGoodFor.Read(secondsLeft.ToText())
            : SdkText.NumberForm.Read();
    }

    /// <summary>Nothing marks the panel when the SDK answers, or when a code runs out.</summary>
    private IEnumerator coWatchPhone()
    {
        const float pause = 0.25f;
        while (true)
        {
            if (_ConfigMode == eConfigMode.Bind)
                ShowPhone();
            yield return new PyxWaitForSeconds(pause);
        }
    }

    private void OnClickRequestVerifyCode(SceneObject button)
    {
        if (!Phone.IsBind() && Phone.GetVerifyCodeExpiryTime() < 1 && inputCellPhoneNum.Text.Length > 0)
            Phone.StartTelephoneBind(inputCellPhoneNum.Text);
        MarkUIDirty();
    }

    private void OnClickInputVerifyCode(SceneObject button)
    {
        if (inputBindNum.Text.Length > 0)
            Phone.DoTelephoneBind(inputBindNum.Text);
        MarkUIDirty();
    }
}
