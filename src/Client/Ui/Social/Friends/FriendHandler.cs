using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.State.SinglePlayerBase;

namespace Runemarch.Client.Ui.Social;

/// <summary>A player as a row of a list. What its template leaves out isn't shown.</summary>
public sealed class FriendHandler : Component
{
    /// <summary>The bit of those who take a friend's challenge.</summary>
    public static readonly int Challenge = (int)ManagerMatch.InviteBitOf(ManagerMatch.FIGHT_FRIEND_1V1);

    private const int RemoveText = 9;
    private const int RefuseText = 11;
    private const int ChallengeText = 24;
    private const int WatchText = 29;
    private const int BusyText = 210;
    private const int AskedText = 216;
    private const float NearLine = 20;
    private const float FarLine = 33;

    private static readonly Color FriendColor = new(0.07450981f, 0.5764706f, 1, 0.28235295f);
    private static readonly Color OwnColor = new(0, 1, 0, 0.19607843f);
    private static readonly Color Away = new(0.5f, 0.5f, 0.5f);

    public Label? lbName;
    public Label? lbGuildName;
    public SceneObject[] tfRank = [];
    public Label? lbMessage;
    public HeroHandler playerIcon = null!;
    public WeaponSmallHandler? weapon;
    public QQVip? gpQQVip;
    public Button? btnFunction;
    public Sprite? spFunction;
    public Label? lbFunction;
    public SceneObject? btnAgree;
    public SceneObject? btnDelete;
    public SceneObject? btnInvite;
    public Grid? gridButtons;
    public Label? lbFunctionHint;
    public Widget? background;
    public RankNum? Rank;
    public Label? lbScore;
    public Label? lbState;
    public Label? lbRankName;
    public Label? lbMasterCount;

    private SinglePlayer? _Data;

    public uint GetPlayerID() => _Data?.dwPlayerID ?? 0;

    public void SetInfo(SinglePlayer Data)
    {
        _Data = Data;
        playerIcon.SetWebSkin("");
        playerIcon.SetSkin(Data.nHeroID);
        if (lbName is null)
            playerIcon.SetName(Data.szName);
        Write(lbName, Data.szName);
        Write(lbGuildName, Data.GuildName);
        CloseRanks(Data.GuildName.Length == 0);
        Write(lbState, GetStateText(Data.dwPlayerState));
        Write(lbFunctionHint, "");
        Standing.ShowScore(lbScore, Data.MyRank);
        Standing.ShowGrade(tfRank, Data.Rank_Grade);
        Standing.ShowCount(lbMasterCount, Data.MasterCount);
        gpQQVip?.SetInfo(Data.isYearQQVip, Data.isSuperQQVip, Data.nQQVipLevel);
        ShowWeapon(Data.nWeapon);
        Tint(Color.White);
        Paint(FriendColor);
        // Only of friends is it known what they are doing, and of strangers not even the score.
        var isPresent = Data is { nRelationType: FRIEND_RELATION_TYPE_FRIEND, isOnline: true } && Data.dwPlayerID != PlayerGlobal.Instance.playerID;
        Show(lbState?.Object, isPresent);
        Write(lbRankName, isPresent ? "" : Standing.NameOf(Data.MyRank));
        Show(lbScore?.Object, Data.fullData || Data.nRelationType is FRIEND_RELATION_TYPE_FRIEND or FRIEND_RELATION_TYPE_FANS);
        Show(lbMessage?.Object, false);
        Show(btnFunction?.Object, false);
        Show(btnDelete, false);
        Show(Rank?.Object, false);
    }

    public void SetOffline() => Tint(_Data is { isOnline: true } ? Color.White : Away);

    /// <summary>The buttons by which one becomes a friend, or stops being one.</summary>
    public void SetInvite()
    {
        var relation = _Data?.nRelationType;
        weapon?.SetActive(false);
        Show(btnFunction?.Object, false);
        Show(btnDelete, relation is FRIEND_RELATION_TYPE_FANS or FRIEND_RELATION_TYPE_FRIEND);
        Show(btnAgree, relation is FRIEND_RELATION_TYPE_FANS);
        Show(btnInvite, relation is FRIEND_RELATION_TYPE_NONE);
        Write(lbFunctionHint, relation is FRIEND_RELATION_TYPE_FOCUS ? Text(AskedText) : "");
        PanelBase.SetButtonText(btnDelete, Text(relation is FRIEND_RELATION_TYPE_FANS ? RefuseText : RemoveText));
        gridButtons?.Reposition();
    }

    /// <summary>The button by which a friend is challenged or watched.</summary>
    /// <param name="type">The kind of invitation that is meant; -1 for any.</param>
    /// <param name="hint">Why the button can't be pressed now, in the place of its caption.</param>
    public void SetInviteState(int type, string hint)
    {
        weapon?.SetActive(false);
        Show(btnDelete, false);
        Show(btnAgree, false);
        Show(btnInvite, false);
        if (_Data is not { isOnline: true } || type == -1 || PlayerGlobal.GetInviteConfig(_Data.dwPlayerConfig, (uint)type))
            Write(lbFunctionHint, "");
        switch (_Data)
        {
            case { isOnline: true, dwPlayerState: GameDef.PLAYER_STATE_LOBBY } when PlayerGlobal.GetInviteConfig(_Data.dwPlayerConfig, (uint)Challenge):
                Offer(ChallengeText, "friend_pvp_0", "friend_pvp_1", hint);
                break;
            case { isOnline: true, dwPlayerState: not (GameDef.PLAYER_STATE_LOBBY or GameDef.PLAYER_STATE_BUSY), nMapID: not GameDef.STAGE_LOBBY_MAP }:
                Offer(WatchText, "friend_watch_0", "friend_watch_1", hint);
                break;
            default:
                Show(btnFunction?.Object, false);
                break;
        }
        gridButtons?.Reposition();
    }

    public void SetBusy(int mapID) => Write(lbFunctionHint, mapID == GameDef.STAGE_LOBBY_MAP ? "" : Text(BusyText));

    public void SetColor()
    {
        if (GetPlayerID() == PlayerGlobal.Instance.playerID)
            Paint(OwnColor);
        else if (_Data?.nRelationType == FRIEND_RELATION_TYPE_FRIEND)
            Paint(FriendColor);
        else if (_Data?.nRelationType == FRIEND_RELATION_TYPE_FANS)
            Paint(Color.Black);
    }

    public void SetRank(int rank)
    {
        Show(Rank?.Object, true);
        Rank?.SetInfo(rank);
    }

    public void SetFunctionButton(string spriteNormal, string spritePressed)
    {
        if (btnFunction is null || spFunction is null)
            return;
        spFunction.SpriteName = btnFunction.NormalSprite = spriteNormal;
        btnFunction.PressedSprite = spritePressed;
    }

    public void InitIconEvent() => PyxEventListener.Get(playerIcon).runClick = OnClickFriend;

    protected override void OnStart()
    {
        var row = PyxEventListener.Get(this);
        if (row.onClick is null)
            row.runClick ??= OnClickFriend;
        PyxEventListener.Get(playerIcon).runLongPress = _ => coFriendInfo();
        weapon?.InitPressEvent();
    }

    private static string Text(int id) => GameData.GetUIString(PanelUiDefine.PANEL_FRIEND, id);

    private static void Show(SceneObject? thing, bool show)
    {
        if (thing is not null)
            thing.Active = show;
    }

    private static void Write(Label? label, string text)
    {
        if (label is not null)
            label.Text = text;
    }

    private IEnumerator OnClickFriend(SceneObject row)
    {
        if (_Data is null || _Data.dwPlayerID == PlayerGlobal.Instance.playerID)
            yield break;
        if (_Data is not { nRelationType: FRIEND_RELATION_TYPE_FRIEND, isOnline: true })
            yield return coFriendInfo();
        else if (SceneController.Instance.CurScene is { SceneName: "lobby" } lobby)
            lobby.ShowPanel("Panel_chat", new ShowChatParam { p = _Data });
    }

    private IEnumerator coFriendInfo() => _Data is null || _Data.dwPlayerID == PlayerGlobal.Instance.playerID ? PyxCoroutine.Empty : Profiles.coOpen(_Data, _Data.nRelationType switch
    {
        FRIEND_RELATION_TYPE_FRIEND => ManagerRank.PlayerInfoType.Friend,
        FRIEND_RELATION_TYPE_FANS => ManagerRank.PlayerInfoType.Invite,
        // A player who has been asked to be a friend still stands among the suggested ones.
        _ => ManagerRank.PlayerInfoType.ReCommend,
    });

    /// <summary>Without a guild between them, the lines above and below it move together.</summary>
    private void CloseRanks(bool isClosed)
    {
        foreach (var line in (ReadOnlySpan<Label?>)[lbName, lbState, lbRankName, lbFunctionHint])
            line?.Object.LocalPosition = line.Object.LocalPosition with { Y = (line == lbName ? 1 : -1) * (isClosed ? NearLine : FarLine) };
    }

    private void ShowWeapon(int id)
    {
        weapon?.SetActive(id >= 1);
        if (id >= 1)
            weapon?.SetInfo(id, enable: false);
    }

    private void Offer(int text, string sprite, string pressed, string hint)
    {
        Show(btnFunction?.Object, true);
        btnFunction?.Enabled = hint.Length == 0;
        SetFunctionButton(sprite, pressed);
        Write(lbFunction, hint.Length == 0 ? Text(text) : hint);
    }

    private void Tint(Color color)
    {
        playerIcon.SetColor(color);
        if (lbGuildName is not null)
            lbGuildName.Color = color;
    }

    private void Paint(Color color)
    {
        if (background is not null)
            background.Color = color;
    }
}
