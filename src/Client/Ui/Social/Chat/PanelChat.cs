using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>The conversation with one friend, and the notice that another has written. With neither it goes away.</summary>
public sealed class PanelChat : PanelBase
{
    public const string PanelName = "Panel_chat";

    private const float NoticeSeconds = 4;
    private const int DefaultInputHeight = -590;
    private const int MostBytes = 128;
    private const int OfflineText = 1;
    private const int ForbiddenText = 2;

    public SceneObject window = null!;
    public Sprite spHead = null!;
    public Label lbName = null!;
    public QQVip gpQQVip = null!;
    public TextInput _lbInputContent = null!;
    public SceneObject _inputRoot = null!;
    public SceneObject btnBack = null!;
    public SceneObject btnSend = null!;
    public SceneObject btnProfile = null!;
    public SceneObject emptyTip = null!;
    public ScrollView scrollView = null!;
    public DragScrollView dragArea = null!;
    public ChatHandler _chatInstance = null!;
    public ChatNotiHandler _chatNoti = null!;
    public PYXUIPlaysound seMessage = null!;

    private readonly ChatHandler?[] _objs = new ChatHandler?[GameDef.CHAT_LOG_LIMITS];
    private SinglePlayer? _curChatTager;

    /// <summary>No line is put off twice.</summary>
    private SingleChat? _putOff;
    private Vector4 fullWindow;

    public void OpenTargetChat(SinglePlayer data)
    {
        // A new line of the open conversation leaves the keys to whatever has them.
        var isNew = !window.Active || _curChatTager != data;
        _curChatTager = data;
        window.Active = true;
        if (isNew)
            _lbInputContent.IsFocused = true;
        MarkUIDirty();
    }

    /// <summary>What the back button does. False when no conversation is open.</summary>
    public bool CloseChat()
    {
        if (!Object.ActiveInHierarchy || !window.Active)
            return false;
        OnGoBack();
        return true;
    }

    public void AddNewComment(SinglePlayer p, SingleChat dia)
    {
        const float fadeTime = 1;
        var (tweens, notice, text) = (Object.Host!.Tweens, _chatNoti.Object, _chatNoti.lbContent);
        notice.Active = true;
        _chatNoti.SetInfo(dia, p);
        InterfaceSound.Play(seMessage.audioClip);
        tweens.Stop(_chatNoti);
        notice.LocalScale = Vector3.Zero;
        text.Alpha = 1;
        notice.ScaleTo(1, 1).SetEase(Ease.OutElastic).SetId(_chatNoti);
        tweens.Value(text, () => text.Alpha, alpha => text.Alpha = alpha, 0, fadeTime, TweenKind.Alpha).SetDelay(NoticeSeconds - fadeTime).SetId(_chatNoti).OnComplete(() =>
        {
            if (!window.Active)
                PutOffIfCovered(p, dia);
            notice.Active = false;
            CheckClosePanel();
        });
    }

    /// <summary>Behind a window nobody has seen it: it comes once more when the lobby is quiet.</summary>
    private void PutOffIfCovered(SinglePlayer friend, SingleChat line)
    {
        if (line == _putOff || Object.Host!.Input.Reaches(_chatNoti.background))
            return;
        _putOff = line;
        ManagerFriend.Instance.PutOff(friend.dwPlayerID, line);
    }

    /// <summary>The line appears when the server's copy of it comes.</summary>
    public void SubmitText()
    {
        var text = _lbInputContent.Text;
        if (text.Length == 0 || _curChatTager is not { } friend)
            return;
        _lbInputContent.Text = "";
        if (GameData.CheckStrFilter(text))
            Warn(friend, ForbiddenText);
        else if (ManagerFriend.Instance.GetMyFriendData(friend.dwPlayerID) is not { isOnline: true })
            Warn(friend, OfflineText, text);
        else
            Send(friend, text);
    }

    public override void onPanelRecvKeyCode(Key key)
    {
        if (key is Key.Return or Key.KeypadEnter && _lbInputContent.IsFocused)
            SubmitText();
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_CHAT);
        _lbInputContent.byteLimit = MostBytes;
        _lbInputContent.onSubmit = SubmitText;
        UIEvent(btnSend).onClick = _ =>
        {
            SubmitText();
            _lbInputContent.IsFocused = true;
        };
        UIEvent(btnBack).onClick = _ => OnGoBack();
        UIEvent(btnProfile).runClick = OnFriendInfo;
        dragArea.scrollView = scrollView;
        fullWindow = scrollView.Panel.ClipRegion;
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (value is not ShowChatParam shown)
            return;
        if (shown.newDia is { } line && (!window.Active || shown.p.dwPlayerID != _curChatTager?.dwPlayerID))
            AddNewComment(shown.p, line);
        else
            OpenTargetChat(shown.p);
    }

    protected override void OnPanelEnable()
    {
        scrollView.ResetPosition();
        CoroutineWorker.AddParalleledTask(ChatInputBar.coWatchKeyboard(_inputRoot, DefaultInputHeight, MakeRoom));
    }

    // Hiding the panel closes the conversation, so that the next notice doesn't bring it back.
    protected override void OnPanelDisable()
    {
        CoroutineWorker.Clear();
        window.Active = false;
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        if (!window.Active)
            return;
        if (_curChatTager is not { } friend)
        {
            OnGoBack();
            return;
        }
        SetRewardIcon(spHead, GameDef.REWARD_TYPE_SKIN, friend.nHeroID);
        lbName.Text = friend.szName;
        gpQQVip.SetInfo(friend.isYearQQVip, friend.isSuperQQVip, friend.nQQVipLevel);
        ShowLines(friend, ManagerFriend.Instance.GetChatList(friend.dwPlayerID));
    }

    private static void Send(SinglePlayer friend, string text)
    {
        var message = NetSenderGlobal.Instance.MakeChatCrossPass(Protocol.PASS_TYPE_FRIEND_CHAT, friend.dwPlayerID);
        message.writeStringSerial(text);
        NetSenderGlobal.Instance.Send(message);
    }

    private void Warn(SinglePlayer friend, int text, string unsent = "")
    {
        ManagerFriend.Instance.AddChat(friend.dwPlayerID, new SingleChat { type = SingleChat.ChatType.SystemWarning, dTime = Time.LocalNow, content = GetUIString(text, unsent) });
        MarkUIDirty();
    }

    private void ShowLines(SinglePlayer friend, List<SingleChat> lines)
    {
        for (var i = 0; i < lines.Count; i++)
        {
            var bubble = _objs[i] ??= NewBubble(i);
            bubble.Object.Active = true;
            bubble.SetInfo(lines[i], friend, showicon: false);
            if (i > 0)
                bubble.SetPos(_objs[i - 1]!.PrePosWidget);
        }
        foreach (var unused in _objs.AsSpan(lines.Count))
            unused?.Object.Active = false;
        emptyTip.Active = lines.Count == 0;
        scrollView.UpdateScrollbars();
        // A short conversation hangs from the top.
        scrollView.SetDragAmount(0, scrollView.ShouldMove ? 1 : 0, updateScrollbars: false);
    }

    private ChatHandler NewBubble(int number)
    {
        var copy = _chatInstance.Object.Copy(_chatInstance.Object.Parent);
        copy.Name = $"chat{number:D2}";
        return copy.Get<ChatHandler>()!;
    }

    /// <summary>The lines end where the bar begins.</summary>
    private void MakeRoom(int lift)
    {
        scrollView.Panel.ClipRegion = fullWindow + new Vector4(0, lift / 2f, 0, -lift);
        MarkUIDirty();
    }

    private void OnGoBack()
    {
        window.Active = false;
        CheckClosePanel();
    }

    private void CheckClosePanel()
    {
        if (!window.Active && !_chatNoti.Object.Active)
            HideUI();
    }

    private IEnumerator OnFriendInfo(SceneObject button)
    {
        // After a cut link the list of friends has new records, and the answer fills the one there.
        var friend = ManagerFriend.Instance.GetMyFriendData(_curChatTager!.dwPlayerID) ?? _curChatTager;
        var fetching = Profiles.coFetch(friend, ManagerRank.PlayerInfoType.Friend);
        yield return fetching;
        if (!PyxCoroutine.GetResult<bool>(fetching))
            yield break;
        Profiles.Open(friend);
        OnGoBack();
    }
}
