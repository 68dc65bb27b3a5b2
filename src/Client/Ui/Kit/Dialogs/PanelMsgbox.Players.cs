/*
 * Fills and runs the message box's pages for an invitation to a fight, a friend request and the
 * player's own experience. The two questions follow one path: the labels are filled, a collector
 * listens to the buttons, coAsk runs the page, and the button found in the collector becomes a
 * MsgboxAck through Answer. The experience page informs without a question, so it yields no answer
 * of its own.
 */
using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>What concerns players: invitations, friends, one's own experience.</summary>
public sealed partial class PanelMsgbox
{
    private const int InvitationText = 11;
    /// <summary>
    /// Levels above this one, so from 7 on, get other wording on the experience page.
    /// </summary>
    private const int HighLevel = 6;
    private const int AskFriendText = 202;

    public SceneObject _InvitePage = null!;
    public SceneObject[] _InvitePageIcon = [];
    public SceneObject[] tf1v1Rank = [];
    public Label _InvitePageMsg = null!;
    public Label _Invite1v1Score = null!;
    public Sprite _InviteHero2DIcon = null!;
    public SceneObject _InvitePageBtnYes = null!;
    public SceneObject _InvitePageBtnNo = null!;

    public SceneObject _friendPage = null!;
    public SceneObject _friendPageBtnYes = null!;
    public SceneObject _friendPageBtnNo = null!;
    public FriendHandler _friendPageHandler = null!;
    public Label _friendPageTitle = null!;

    public SceneObject _expLbPage = null!;
    public Label _expLbTitle = null!;
    public Label _expLbContent = null!;
    public Label _expLbLevel = null!;
    public Label _expLbExpPercent = null!;
    public Label _expLbExpDetail = null!;
    public Sprite _expSpExpProgress = null!;
    public SceneObject _expClose = null!;

    /// <summary>
    /// Reads general fields of the request: itemValue_1 is the fight mode, for both its name and
    /// its icon, itemValue_2 the value the grade comes from, itemValue_3 the score, and Icon_1 the
    /// hero.
    /// </summary>
    public IEnumerator ShowInvitePage(MsgboxPram info)
    {
        var buttons = new UIEventCollector(_InvitePageBtnYes, _InvitePageBtnNo);
        var grade = PlayerRank.GetGrade(info.itemValue_2);
        // One badge per grade, in order. A grade outside the array leaves them all off.
        for (var i = 0; i < tf1v1Rank.Length; i++)
            tf1v1Rank[i].Active = i == grade;
        _Invite1v1Score.Text = info.itemValue_3.ToString();
        SetRewardIcon(_InviteHero2DIcon, GameDef.REWARD_TYPE_HERO, info.Icon_1);
        _InvitePageMsg.Text = GameData.GetCommonString(InvitationText, info.title) + GameData.GetUIString(PanelUiDefine.FIGHT_MODE, info.itemValue_1)
            + (info.content.Length > 0 ? "\n" + info.content : "");
        // The first icon alone is used here; the others are switched off because they may be on
        // from before.
        for (var i = 0; i < _InvitePageIcon.Length; i++)
            _InvitePageIcon[i].Active = i == 0;
        if (_InvitePageIcon.Length > 0)
            SetUIIcon(_InvitePageIcon[0].Get<Sprite>(), IconDefineGameData.ICON_DEF_INVITE, info.itemValue_1);
        yield return coAsk(_InvitePage, buttons);
        // The collector keeps the clicked button after coAsk has ended. Whatever isn't the yes
        // button counts as a no.
        yield return Answer(buttons.triggeredObject == _InvitePageBtnYes ? MsgboxAck.Yes : MsgboxAck.No);
    }

    /// <summary>Without a player who asks there is nothing to accept.</summary>
    public IEnumerator ShowFriendPage(string question = "")
    {
        if (ManagerFriend.Instance.InvitePlayer is not { } player)
        {
            // The caller still waits for an answer, so the page is closed and a no is given
            // instead of just ending.
            yield return coClose(_friendPage);
            yield return Answer(MsgboxAck.No);
            yield break;
        }
        _friendPageHandler.SetInfo(player);
        // An empty question takes the usual one from the tables.
        _friendPageTitle.Text = question.Length > 0 ? question : GameData.GetUIString(PanelUiDefine.PANEL_FRIEND, AskFriendText);
        var buttons = new UIEventCollector(_friendPageBtnYes, _friendPageBtnNo);
        yield return coAsk(_friendPage, buttons);
        yield return Answer(buttons.triggeredObject == _friendPageBtnYes ? MsgboxAck.Yes : MsgboxAck.No);
    }

    /// <summary>
    /// Not an iterator itself: the labels are filled when it is called, before the returned
    /// coroutine takes its first step.
    /// </summary>
    public IEnumerator ShowExpPage()
    {
        var player = PlayerGlobal.Instance;
        // Experience is a running total, while the page shows the part within the level. With 1300
        // points in a level from 1000 to 1500 it shows 300 of 500, and left is 200.
        var (gained, needed) = (player.exp - player.expBottom, player.expTop - player.expBottom);
        var left = (needed - gained).ToString();
        _expLbTitle.Text = GetUIString(20);
        _expLbContent.Text = GetUIString(player.level > HighLevel ? 27 : 23, left);
        // Above HighLevel a further text is appended to the level.
        _expLbLevel.Text = GetUIString(21, player.level.ToString()) + (player.level > HighLevel ? GetUIString(47) : "");
        _expLbExpPercent.Text = GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, 70);
        _expLbExpDetail.Text = GameData.GetCommonString(46, gained.ToString(), needed.ToString());
        _expSpExpProgress.fillAmount = player.GetExpPercent();
        return coAsk(_expLbPage, new UIEventCollector(_expClose));
    }
}
