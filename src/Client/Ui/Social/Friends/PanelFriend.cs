using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>The player's friends and those who ask to be, under the player's own standing.</summary>
public sealed partial class PanelFriend : PanelAnimate
{
    public enum eFriendMode
    {
        /// <summary>Those who are here first.</summary>
        Myfriend,

        Rank,

        /// <summary>Friends from a messenger. No button leads here.</summary>
        Line,
    }

    private const int CountText = 4;
    private const int AddText = 6;
    private const int DeleteText = 9;
    private const int CancelText = 28;
    private const int MorePlacesText = 32;
    private const int ByRankText = 38;
    private const int OnlineFirstText = 39;
    private const int USE_NUM_TYPE_FRIEND_GOLD = 23;

    private static readonly Color CancelColor = new(1, 0.2f, 0.2f);

    public SceneObject thisPanel = null!;
    public SceneObject topAnchor = null!;
    public SceneObject btnBack = null!;
    public SceneObject btnFriendTab = null!;
    public SceneObject btnGuildTab = null!;
    public SceneObject btnOfficial = null!;
    public SceneObject btnSort = null!;
    public SceneObject btnAddFriend = null!;
    public SceneObject btnDeleteMode = null!;
    public SceneObject btnCancel = null!;
    public Label lbFriendCount = null!;
    public SceneObject groupSocial = null!;
    public SceneObject pageLine = null!;

    public Label lbPlayerName = null!;
    public HeroBigHandler Hero = null!;
    public Label lbMasterCount = null!;
    public Label lbRankName = null!;
    public Label lbRanking = null!;
    public SceneObject[] tfRank = [];

    /// <summary>Wins, heroes and minions felled, the best score of the season and of all time.</summary>
    public Label[] lbNumbers = [];

    private readonly Curve curvePanelIn = Curve.Line(0, 0, 1, 1);
    private readonly PYXTimeCost ReCommendCD = new();
    private eFriendMode _FriendMode;
    private bool isOnFriendDeleteMode;

    private static ManagerFriend Friends => ManagerFriend.Instance;

    public void ChangePage(eFriendMode mode, bool UpdateList)
    {
        _FriendMode = mode;
        Friends.FriendListDirty = UpdateList;
        MarkUIDirty();
    }

    /// <summary>Asks for new suggestions, unless that was done a moment ago.</summary>
    public void RequestReCommend()
    {
        if (!ReCommendCD.IsTimeUp())
            return;
        ReCommendCD.Start(PanelFriendAdd.RefreshSeconds);
        Friends.InitReCommendList();
        MarkUIDirty();
        NetSenderGlobal.Instance.SendSimpleCommand1(Protocol.CSIMP_CMD_FRIEND_RECOMMEND, 0);
    }

    /// <summary>Back to the plain list, at its top.</summary>
    public void UpdateOther()
    {
        playerHandler.Object.Active = false;
        lbFriendCount.Object.Active = groupSocial.Active = true;
        svFriends.SetDragAmount(0, 0, updateScrollbars: false);
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_FRIEND);
        UIEvent(btnBack).onClick = OnBack;
        UIEvent(btnFriendTab).onClick = _ => ChangePage(eFriendMode.Myfriend, true);
        UIEvent(btnGuildTab).onClick = _ => LobbyWays.OpenBehindGate(FunctionStateManager.FUNCTION_TYPE_GUILD, "guild");
        UIEvent(btnOfficial).runClick = GoOfficial;
        UIEvent(btnSort).onClick = OnChangeSoft;
        UIEvent(btnAddFriend).onClick = _ => PanelFriendAdd.Show();
        UIEvent(btnDeleteMode).onClick = UIEvent(btnCancel).onClick = GoDeletefriend;
    }

    protected override void OnPanelStart()
    {
        topAnchor.LocalPosition = PanelFrame.GetTopAnchor();
        svFriends.Reposition(null);
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (value is int mode && Enum.IsDefined((eFriendMode)mode))
            ChangePage((eFriendMode)mode, true);
    }

    protected override void OnPanelEnable()
    {
        PanelIn(thisPanel, curvePanelIn, null, false);
        var stored = (eFriendMode)ClientPrefs.PanelFriendMode;
        isOnFriendDeleteMode = false;
        PanelFrame.bannerTopActive = false;
        PanelFrame.panelFrameMode = eFrameMode.Friend;
        ChangePage(stored is eFriendMode.Myfriend or eFriendMode.Rank ? stored : _FriendMode, true);
        FriendListSort();
    }

    protected override void OnPanelDisable() => CoroutineWorker.Clear();

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        ShowRows();
        ShowButtons();
        ShowOwnStanding(PlayerGlobal.Instance);
        lbFriendCount.Text = GetUIString(CountText, $"{Friends.FriendList.Count}", $"{Friends.MaxFriendNum}");
    }

    private void ShowButtons()
    {
        SetButtonText(btnSort, GetUIString(_FriendMode == eFriendMode.Rank ? ByRankText : OnlineFirstText));
        SetButtonText(btnAddFriend, GetUIString(AddText));
        SetButtonText(btnDeleteMode, GetUIString(DeleteText));
        SetButtonText(btnCancel, GetUIString(CancelText), CancelColor);
        pageLine.Active = _FriendMode == eFriendMode.Line;
        groupSocial.Active = btnAddFriend.Active = !pageLine.Active;
        btnDeleteMode.Active = !pageLine.Active && !isOnFriendDeleteMode;
        btnCancel.Active = !pageLine.Active && isOnFriendDeleteMode;
    }

    private void ShowOwnStanding(PlayerGlobal me)
    {
        lbPlayerName.Text = me.Name;
        lbRankName.Text = Standing.NameOf(me.MyRank);
        Hero.SetSkin(me.myShowSkin);
        Hero.ShowName(false);
        Standing.ShowCount(lbMasterCount, me.MasterCount);
        Standing.ShowCount(lbRanking, me.Rank_Ranking);
        Standing.ShowGrade(tfRank, me.Rank_Grade);
        Standing.ShowNumbers(lbNumbers, me.RankWin, me.RankKillHero, me.RankKillMinion, me.RankSeasonHigh.Rank_Score, me.RankLifeHigh.Rank_Score);
    }

    private void OnBack(SceneObject button)
    {
        if (_FriendMode == eFriendMode.Line)
            ChangePage(eFriendMode.Myfriend, true);
        else
            LobbyWays.BackWithBar();
    }

    private void OnChangeSoft(SceneObject button)
    {
        ChangePage(_FriendMode == eFriendMode.Myfriend ? eFriendMode.Rank : eFriendMode.Myfriend, true);
        ClientPrefs.PanelFriendMode = (int)_FriendMode;
    }

    private void GoDeletefriend(SceneObject button)
    {
        isOnFriendDeleteMode = !isOnFriendDeleteMode;
        ChangePage(_FriendMode, true);
    }

    /// <summary>Offers more places for friends.</summary>
    private IEnumerator GoOfficial(SceneObject button)
    {
        var price = GameData.GetUseNumValue(USE_NUM_TYPE_FRIEND_GOLD, 0);
        var box = SceneGlobal.RequestMsgbox_YesNo(GetUIString(MorePlacesText, GameData.Instance.GetRewardTypeName(GameDef.REWARD_TYPE_GOLD), $"{price}"), isBuy: true);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return Friends.coAddExtraMaxFriendNum();
    }
}
