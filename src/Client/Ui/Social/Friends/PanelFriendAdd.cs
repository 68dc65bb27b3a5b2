using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>New friends: by name, or from those whom the server suggests.</summary>
public sealed class PanelFriendAdd : PanelBase
{
    private enum eFriendAddMode
    {
        Official = 1,

        /// <summary>Friends from a messenger. Its button is hidden.</summary>
        Line,
    }

    public const string PanelName = "Panel_friend_Add";
    public const float RefreshSeconds = 30;

    private const int TitleText = 3;
    private const int SearchTitleText = 6;
    private const int RefreshText = 8;
    private const int SearchText = 29;

    private static readonly Color Red = new(1, 0, 0);

    public SceneObject btnBack = null!;
    public SceneObject btnRefresh = null!;
    public SceneObject btnLine = null!;
    public SceneObject btnOfficial = null!;
    public SceneObject pageOfficial = null!;
    public SceneObject pageLine = null!;
    public Label lbTitle = null!;
    public SceneObject emptyTip = null!;
    public PyxScrollView svPlayers = null!;
    public Label lbSearchTitle = null!;
    public Label lbSearchContent = null!;
    public TextInput inputName = null!;
    public SceneObject btnSearch = null!;

    private readonly PYXTimeCost ReCommendCD = new();
    private eFriendAddMode _AddMode = eFriendAddMode.Official;
    private SinglePlayer[] rows = [];

    public static bool IsShown => PanelManager.Instance.PanelIsActive(PanelName);

    private static ManagerFriend Friends => ManagerFriend.Instance;

    public static void Show() => SceneController.Instance.CurScene?.ShowPanel(PanelName);

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_FRIEND);
        UIEvent(btnBack).onClick = _ => HideUI();
        UIEvent(btnRefresh).runClick = OnForceRefresh;
        UIEvent(btnSearch).runClick = OnSearchFriend;
        UIEvent(btnLine).onClick = UIEvent(btnOfficial).onClick = OnModeCmd;
        inputName.onSubmit = () => Input.SendClick(btnSearch);
    }

    protected override void OnPanelStart() => svPlayers.Reposition(null);

    protected override void OnPanelEnable()
    {
        Friends.FriendListDirty = true;
        CoroutineWorker.AddParalleledTask(coCountDown());
    }

    protected override void OnPanelDisable() => CoroutineWorker.Clear();

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        pageLine.Active = btnOfficial.Active = _AddMode == eFriendAddMode.Line;
        pageOfficial.Active = !pageLine.Active;
        if (pageLine.Active)
            return;
        lbTitle.Text = GetUIString(TitleText);
        lbSearchTitle.Text = GetUIString(SearchTitleText);
        lbSearchContent.Text = GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, SearchText);
        if (Friends.FriendListDirty)
        {
            rows = [.. Friends.ReCommendList];
            svPlayers.SetContent<FriendHandler>(rows.Length, FillRow, keepPostiton: true);
            emptyTip.Active = rows.Length == 0;
        }
        Friends.FriendListDirty = false;
        if (ReCommendCD.IsTimeUp())
            SetButtonText(btnRefresh, GetUIString(RefreshText));
        else
            SetButtonText(btnRefresh, $"{(int)ReCommendCD.GetLifeSeconds()}", Red);
    }

    private void OnModeCmd(SceneObject button)
    {
        _AddMode = _AddMode == eFriendAddMode.Official ? eFriendAddMode.Line : eFriendAddMode.Official;
        Friends.FriendListDirty = true;
        MarkUIDirty();
    }

    private void FillRow(FriendHandler? row, int index)
    {
        var player = rows[index];
        row!.SetInfo(player);
        row.InitIconEvent();
        row.SetColor();
        row.SetInvite();
        UIEvent(row.btnInvite!).runClick = _ => Friends.coInvite(player.dwPlayerID);
    }

    private IEnumerator coCountDown()
    {
        while (true)
        {
            yield return new PyxWaitForSeconds(1);
            MarkUIDirty();
        }
    }

    private IEnumerator OnForceRefresh(SceneObject button)
    {
        if (!ReCommendCD.IsTimeUp())
            yield break;
        Friends.InitReCommendList();
        var request = new CallBackSimpleCommand1(Protocol.CSIMP_CMD_FRIEND_RECOMMEND, 0);
        if (request.Send())
            yield return request;
        Friends.FriendListDirty = true;
        ReCommendCD.Start(RefreshSeconds);
        MarkUIDirty();
    }

    private IEnumerator OnSearchFriend(SceneObject button)
    {
        if (inputName.Text.Length == 0)
            yield break;
        yield return Friends.coSerchFriend(inputName.Text);
        MarkUIDirty();
    }
}
