using System.Collections;
using System.Globalization;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Login;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

// Who the player is: picture, name, level, account.
public sealed partial class PanelConfig
{
    private const string vaildAccountInitial = "abcdefghijklmnopqrstuvwxyz";
    private const string vaildAccountChars = "abcdefghijklmnopqrstuvwxyz1234567890_";
    private const int ShortestAccount = 6;
    private const int LongestMotto = 60;
    private const char Mask = '●';

    public HeroHandler heroIcon = null!;
    public Label lbHeroIconHint = null!;
    public Label lbPlayerName = null!;
    public SceneObject btnChangeName = null!;
    public Label _expLbLevel = null!;
    public Label _expLbExpPercent = null!;
    public Label _expLbExpDetail = null!;
    public Sprite _expSpExpProgress = null!;
    public Label lbAccount = null!;
    public Label lbPassword = null!;
    public SceneObject btnPassword = null!;
    public Label lbZelkAccount = null!;
    public SceneObject gpBind = null!;
    public SceneObject btnLogout = null!;

    /// <summary>A motto. Nothing keeps it, so the template hides its field.</summary>
    public TextInput inputMyWord = null!;
    public SceneObject inputMyWordBlankTip = null!;

    private bool isPasswordShown;
    private string inputMyWordTemp = "";

    private static bool CanBind => SceneGlobal.LoginType is eLoginType.GUEST_LOGIN or eLoginType.PXN_LOGIN;

    private static (string Account, string Password) Login => SceneGlobal.LoginType switch
    {
        eLoginType.GUEST_LOGIN => (ClientPrefs.LoginGuestAcc, ClientPrefs.LoginGuessPwd),
        eLoginType.PXN_LOGIN => (ClientPrefs.LoginPXNAcc, ClientPrefs.LoginPXNPwd),
        eLoginType.INPUT_LOGIN => ($"{ClientPrefs.PlayerPXN}({ClientPrefs.LoginAccount})", ""),
        _ => (ClientPrefs.PlayerPXN, ""),
    };

    public static bool checkBindAccount(string bindAccount) => bindAccount.Length >= ShortestAccount
        && vaildAccountInitial.Contains(char.ToLowerInvariant(bindAccount[0]))
        && bindAccount.All(static letter => vaildAccountChars.Contains(char.ToLowerInvariant(letter)));

    /// <summary>Ties a guest to an account of a name of their choice. The result comes to the sub-scene.</summary>
    public IEnumerator coBindToken(int bindType)
    {
        if (!CanBind)
        {
            SceneGlobal.ShowSystemMsg(GetUIString(42));
            yield break;
        }
        var token = Me.GetBindTokenRequest();
        while (!token.IsDone)
            yield return null;
        if (token.Error is { } error)
            SceneGlobal.ShowSystemMsg(error.Message);
        else if (bindType == PYXPlugin.TOKEN_TYPE_INPUT)
            yield return coBindToName(token.BindToken);
    }

    private void InitAccount()
    {
        UIEvent(heroIcon).onClick = _ => LobbyWays.Open("head_icon");
        UIEvent(lbPlayerName).runClick = UIEvent(btnChangeName).runClick = OnChangeName;
        UIEvent(btnPassword).onClick = _ => ShowPassword(!isPasswordShown);
        UIEvent(gpBind).runClick = _ => coBindToken(PYXPlugin.TOKEN_TYPE_INPUT);
        UIEvent(btnLogout).runClick = _ => coLeave(static () => GameGlobal.Instance.SwitchLogin(new LoginReason(LoginReasonType.None)));
        (inputMyWord.characterLimit, inputMyWord.onChange) = (LongestMotto, onCBUIMsgInput);
    }

    /// <summary>An empty or forbidden motto gives way to the last good one.</summary>
    private void onCBUIMsgInput()
    {
        if (inputMyWord.Text.Length > 0 && !GameData.CheckStrFilter(inputMyWord.Text))
            inputMyWordTemp = inputMyWord.Text;
        else if (inputMyWord.Text != inputMyWordTemp)
            inputMyWord.Text = inputMyWordTemp;
        inputMyWordBlankTip.Active = inputMyWord.Text.Length == 0;
    }

    private void ShowAccount()
    {
        lbHeroIconHint.Text = GetUIString(35);
        heroIcon.SetSkin(_myShowSkin);
        lbPlayerName.Text = Me.Name;
        _expLbLevel.Text = GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, 21, $"{Me.level}");
        _expLbExpPercent.Text = GetUIString(70);
        _expLbExpDetail.Text = GameData.GetCommonString(46, $"{Me.exp - Me.expBottom}", $"{Me.expTop - Me.expBottom}");
        _expSpExpProgress.fillAmount = Me.GetExpPercent();
        lbAccount.Text = Login.Account;
        ShowPassword(false);
        lbZelkAccount.Text = SceneGlobal.LoginType == eLoginType.PYX_LOGIN ? ZelkFunction.GetPlayerId() : "";
        lbZelkAccount.Object.Active = lbZelkAccount.Text.Length > 0 && lbZelkAccount.Text != lbAccount.Text;
        gpBind.Active = CanBind;
    }

    private void ShowPassword(bool inClear)
    {
        var password = Login.Password;
        isPasswordShown = inClear;
        lbPassword.Object.Active = password.Length > 0;
        lbPassword.Text = inClear ? password : new string(Mask, password.Length);
    }

    private IEnumerator OnChangeName(SceneObject button)
    {
        var price = GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_RENAME_GOLD, Me.RenameCount);
        var dialog = new RenamePram { title = GameData.GetUIString(PanelUiDefine.PANEL_FRAME, 9, $"{price}"), name = Me.Name };
        yield return SceneController.Instance.CurScene!.ShowPanel("Panel_Rename", dialog);
        yield return dialog;
        if (dialog.ack != MsgboxAck.Yes)
            yield break;
        MarkUIDirty();
        PanelManager.Instance.MarkPanelDirty("Panel_friend");
    }

    private IEnumerator coBindToName(ulong token)
    {
        var box = SceneGlobal.RequestMsgbox_InputPage(GetUIString(43), GetUIString(44));
        yield return box;
        if (box.ack != MsgboxAck.Yes || box.arg.Length == 0)
            yield break;
        if (checkBindAccount(box.arg))
            PYXPlugin.Instance.BindGameIDToCustomAccount(Me.playerID, box.arg, ClientPrefs.LoginllAccount.ToString(CultureInfo.InvariantCulture), token);
        else
            SceneGlobal.ShowSystemMsg(GetUIString(45));
    }
}
