using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

/// <summary>What the name dialog shall say, and what came of it. A task that yields it goes on when the dialog is done.</summary>
public sealed class RenamePram : IEnumerator
{
    /// <summary>No when the player gave up.</summary>
    public MsgboxAck ack = MsgboxAck.Yes;

    /// <summary>The name that was sent.</summary>
    public string arg = "";

    public string title = "";

    /// <summary>The player's name so far.</summary>
    public string name = "";

    /// <summary>The text above the input.</summary>
    public string parm1 = "";

    public bool isDone;

    object? IEnumerator.Current => null;

    public static RenamePram ForNewcomer() => new()
    {
        title = GameData.GetUIString(PanelUiDefine.PANEL_PLAYER_INFO, 37),
        parm1 = GameData.GetUIString(PanelUiDefine.PANEL_PLAYER_INFO, 36),
        name = PlayerGlobal.Instance.Name,
    };

    bool IEnumerator.MoveNext() => !isDone;

    void IEnumerator.Reset()
    {
    }
}

/// <summary>Where a new player chooses a name, and an old one another.</summary>
public sealed class PanelRename : PanelBase, IRenamePanel
{
    private const int LongestName = 20;
    private const int NoType = 0;
    private const float UnderWelcome = -250;
    private const float AnswerSeconds = 10;

    // Common texts
    private const int EnterNameText = 18;
    private const int HasSpaceText = 20;
    private const int IsTakenText = 21;

    private static readonly Color missing = new(1, 0.45f, 0.35f);

    private static readonly WorldValue<RenamePram?> renameInfo = new();

    /// <summary>For each type of forbidden word, the text of the settings' group that names it.</summary>
    private static readonly Dictionary<int, int> forbiddenTexts = new() { [1] = 66, [2] = 68, [3] = 67 };

    /// <summary>For each refusal of the server its common text. Any other answer is a yes.</summary>
    private static readonly Dictionary<int, int> refusalTexts = new() { [1] = 24, [20] = HasSpaceText, [21] = IsTakenText, [35] = 2 };

    public TextInput _reNamePagelbName = null!;
    public Label _reNamePagelbTip = null!;
    public Label _reNamePageContent = null!;
    public SceneObject _reNamePageBtnCheck = null!;
    public SceneObject _reNamePageBtnAuto = null!;
    public SceneObject _reNameBtnBack = null!;

    /// <summary>Hides the lobby, which isn't ready for a new player yet.</summary>
    public SceneObject welcome = null!;
    public SceneObject sheet = null!;
    public SceneObject ribbon = null!;

    private string _reNameTemp = "";
    private bool isAnswered;

    public static RenamePram? RenameInfo => renameInfo.Value;

    public void onRenameCallback(int result)
    {
        isAnswered = true;
        if (refusalTexts.TryGetValue(result, out var text))
        {
            ShowRenameWarning(GameData.GetCommonString(text));
            return;
        }
        RenameInfo?.isDone = true;
        HideUI();
    }

    public void ShowRenameWarning(string msg)
    {
        if (RenameInfo is { } info)
            _reNamePagelbTip.Text = msg.Length == 0 ? info.title : $"{info.title}\n[a32616]{msg}";
    }

    protected override void OnPanelAwake()
    {
        _reNamePagelbName.characterLimit = LongestName;
        _reNamePagelbName.onChange = onCBUIRenameInput;
        UIEvent(_reNameBtnBack).onClick = OnBack;
        UIEvent(_reNamePageBtnAuto).onClick = onRandonName;
        UIEvent(_reNamePageBtnCheck).runClick = coCBUIRename;
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable() => CoroutineWorker.Clear();

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
            return;
        var info = renameInfo.Value = value as RenamePram ?? RenameInfo ?? new RenamePram();
        var isNew = PlayerGlobal.Instance.isNewPlayer();
        SceneGlobal.Instance.HideLoadingRabbit();
        _reNamePagelbTip.Text = info.title;
        // What a new player is called so far can't be kept, and would only be in the way of their typing.
        _reNamePagelbName.Placeholder = GameData.GetCommonString(EnterNameText);
        _reNamePagelbName.Text = isNew ? "" : info.name;
        _reNamePageContent.Text = info.parm1;
        _reNameBtnBack.Active = ribbon.Active = !isNew;
        welcome.Active = isNew;
        sheet.LocalPosition = new(0, isNew ? UnderWelcome : 0, 0);
    }

    private void onCBUIRenameInput()
    {
        var typed = _reNamePagelbName.Text;
        if (!GameData.CheckStrFilter(typed))
        {
            ShowRenameWarning("");
            _reNameTemp = typed;
        }
        else if (!WarnOfForbidden(typed))
        {
            _reNamePagelbName.Text = _reNameTemp;
        }
    }

    private void onRandonName(SceneObject button) => _reNamePagelbName.Text = GameData.GetRandomName((int)VynGlobal.Instance.languageMode);

    /// <summary>False when the text has no forbidden word of a type that is known here.</summary>
    private bool WarnOfForbidden(string text)
    {
        var type = GameData.CheckStrFilterType(text);
        if (forbiddenTexts.TryGetValue(type, out var warning))
            ShowRenameWarning(GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, warning));
        else if (type == NoType)
            Log.Error("過濾字沒type");
        return type == NoType || warning != 0;
    }

    /// <summary>The empty field says in red what it is for.</summary>
    private void AskForName()
    {
        _reNamePagelbName.placeholderColor = missing;
        _reNamePagelbName.Placeholder = GameData.GetCommonString(EnterNameText);
    }

    private bool CheckName(string name)
    {
        if (name.Length == 0)
            AskForName();
        var problem = name.Length == 0 ? ""
            : name.AsSpan().ContainsAny(' ', '\u3000') ? GameData.GetCommonString(HasSpaceText)
            : name == RenameInfo!.name ? GameData.GetCommonString(IsTakenText)
            : null;
        if (problem is not null)
            ShowRenameWarning(problem);
        return problem is null && !WarnOfForbidden(name);
    }

    private IEnumerator coCBUIRename(SceneObject button)
    {
        // What is checked is what is sent: an emoji may stand in the middle of a forbidden word.
        var name = GameData.FilterEmoji(_reNamePagelbName.Text);
        if (!CheckName(name))
            yield break;
        RenameInfo!.arg = name;
        if (PlayerGlobal.Instance.isNewPlayer())
        {
            yield return coTellFirstName(name);
            yield break;
        }
        var request = new CallBackSimpleStrCommand1(Protocol.CSIMP_SCMD_GET_EDIT_NAME, 0, name);
        if (request.Send())
            yield return request;
    }

    /// <summary>Before the lobby nobody looks for signs of life: that no answer comes is the only sign of a dead link.</summary>
    private IEnumerator coTellFirstName(string name)
    {
        for (isAnswered = false; !isAnswered;)
        {
            while (SceneGlobal.LoginState != eLoginState.Scene)
                yield return null;
            NetSenderGlobal.Instance.SendCreateChar(name);
            var patience = new PyxWaitForSeconds(AnswerSeconds);
            while (!isAnswered && patience.MoveNext())
                yield return null;
            if (!isAnswered)
                NetManager.Instance.Disconnect();
        }
    }

    private void OnBack(SceneObject button)
    {
        (RenameInfo!.ack, RenameInfo.isDone) = (MsgboxAck.No, true);
        HideUI();
    }
}
