using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

// The hall itself: the guild's banner, the ways to its legend, its war and its card table, and what its members say.
public sealed partial class PanelGuild
{
    private const int DefaultInputHeight = -440;
    private const int ForbiddenText = 2;
    private const int ReadyText = 47;
    private const int NoLegendText = 67;
    private const int NoEnergy = 4;

    /// <summary>The common texts of the refusals 1 and 2 of an answer to a call.</summary>
    private static readonly int[] callRefusalTexts = [24, 28];

    public Label lbGuildName = null!;
    public Sprite spGuildPicChat = null!;
    public Label lbGuildPowerChat = null!;
    public RankNum GuildRankChat = null!;

    /// <summary>The cup that bears the guild's place.</summary>
    public SceneObject btnRanking = null!;

    public SceneObject btnGuildLegend = null!;
    public SceneObject btnGuildWar = null!;
    public SceneObject btnEnergy = null!;
    public Label lbTime = null!;
    public UIVariableHeightItemList vhiChat = null!;
    public GuildChatHandler chatTemplate = null!;
    public ScrollView chatView = null!;
    public DragScrollView dragArea = null!;
    public SceneObject noChatTip = null!;
    public SceneObject _inputRoot = null!;
    public TextInput InputChat = null!;
    public SceneObject btnSend = null!;

    /// <summary>What the rows were filled from. A count alone would miss a new line that came as an old one went.</summary>
    private (int Count, uint Newest) _pastChatList;

    /// <summary>So many more redraws go to the chat's end: rows have their height only after the first.</summary>
    private int _SetDragAmountTimes = 1;

    private int _shownRewardTime = -1;

    public override void onPanelRecvKeyCode(Key key)
    {
        if (key is Key.Return or Key.KeypadEnter && InputChat.IsFocused)
            SendChat();
    }

    private static void OnReplyInvite(SingleGuildInvite? invite)
    {
        // On the scene: the room takes this panel away before the answer is read.
        if (invite is not null && invite.PlayerID != OwnID)
            SceneController.Instance.CurScene!.CoroutineWorker.AddParalleledTask(coReplyBattleInvite(invite));
    }

    private static IEnumerator coReplyBattleInvite(SingleGuildInvite invite)
    {
        if (invite.FightType == ManagerMatch.FIGHT_FRIEND_WEAPON)
        {
            var cost = StageManager.Instance.CheckStageCost(invite.StageID);
            yield return cost;
            // A second answer would be refused, and take the fight type from the first.
            if (!PyxCoroutine.GetResult<bool>(cost) || !LobbyWays.IsFree() || !ManagerGuild.MayAsk())
                yield break;
            // Asked in vain the call would be gone, though its caller still waits.
            if (StageManager.Instance.GetItem(invite.StageID) is { } stage && PlayerGlobal.Instance.Energy < stage.CostAP)
            {
                yield return MsgboxCase.Instance.coEnergyNotEnough();
                yield break;
            }
            yield return coFollowCall(invite);
        }
        invite.isFocus = false;
        foreach (var panel in (string[])[PanelLobby.PanelName, "Panel_lobby_Legend", PanelName])
            PanelManager.Instance.MarkPanelDirty(panel);
    }

    private static IEnumerator coFollowCall(SingleGuildInvite invite)
    {
        Match.FightType = ManagerMatch.FIGHT_FRIEND_WEAPON;
        var request = new FlashAsyncRequest(Protocol.CMD_GUILD_BATTLE_REPLY);
        request.WriteUInt8(invite.FightType);
        request.WriteInt32(invite.StageID);
        request.WriteUInt32(invite.ChatID);
        request.WriteUInt32(invite.PlayerID);
        yield return request;
        int? ack = request.response?.ReadUInt8();
        if (ack == 0)
        {
            GameGlobal.Instance.StageID = invite.StageID;
            yield break;
        }
        Match.FightType = 0;
        if (ack is not { } refusal)
            yield break;
        Guilds.RemoveGuildChat(invite.ChatID);
        if (refusal == NoEnergy)
            Log.Error("energy not enough");
        else if (refusal <= callRefusalTexts.Length)
            SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(callRefusalTexts[refusal - 1]), -1);
    }

    private void BindChat()
    {
        (InputChat.byteLimit, InputChat.onSubmit) = (ManagerGuild.MostChatBytes, SendChat);
        UIEvent(btnSend).onClick = _ =>
        {
            SendChat();
            InputChat.IsFocused = true;
        };
        UIEvent(btnRanking).onClick = _ => ChangePage(eGuildMode.GuildList, true);
        UIEvent(btnGuildLegend).onClick = _ => OnGuildLegend();
        UIEvent(btnGuildWar).runClick = _ => coOpenWar();
        UIEvent(btnEnergy).onClick = static _ => LobbyWays.Open("login_bonus");
        dragArea.scrollView = chatView;
    }

    private void UpdateChat()
    {
        (Guilds.ChatCount, Guilds.SpChatCount, Guilds.GuildRewardTip) = (0, 0, false);
        var guild = Guilds.SelfGuild!;
        lbGuildName.Text = guild.GuildName;
        lbGuildPowerChat.Text = ((int)guild.GuildPower).ToText();
        GuildRankChat.SetInfo(guild.GuildRank + 1);
        GuildHandler.ShowPicture(spGuildPicChat, (int)guild.GuildPicture);

        var chats = Guilds.GetChatList();
        noChatTip.Active = chats.Count == 0;
        if ((chats.Count, chats.LastOrDefault()?.ChatID ?? 0) is var now && now != _pastChatList)
        {
            _pastChatList = now;
            _SetDragAmountTimes++;
            vhiChat.SetContent<GuildChatHandler>(chatTemplate, chats.Count, (row, index) => FillChat(row, chats[index]));
        }
        if (_SetDragAmountTimes == 0)
            return;
        // A short chat hangs from the top.
        vhiChat.SetDragAmount(0, chatView.ShouldMove ? 1 : 0, false);
        if (--_SetDragAmountTimes > 0)
            MarkUIDirty();
    }

    private void FillChat(GuildChatHandler row, SingleGuildChat chat)
    {
        switch (chat.Type)
        {
            case GuildChatType.GUILDCHAT_TYPE_REPLAY:
                row.SetReplayInfo(chat.Replay!, chat.Speaker);
                break;
            case GuildChatType.GUILDCHAT_TYPE_NOTIFY:
                row.SetNotifyInfo(chat.Dia, chat.Speaker, chat.parm1);
                break;
            case GuildChatType.GUILDCHAT_TYPE_INVITE:
                row.SetInvite(chat.Dia, chat.Speaker, chat.ChatID);
                UIEvent(row.inviteHandler.btnInvite).onClick = _ => OnReplyInvite(row.GetInvite());
                break;
            default:
                row.SetChatInfo(chat.Dia, chat.Speaker);
                break;
        }
    }

    /// <summary>The line appears when the server's copy of it comes. One that can't go out now stays in the field.</summary>
    private void SendChat()
    {
        var text = InputChat.Text;
        if (text.Length == 0)
            return;
        if (GameData.CheckStrFilter(text))
        {
            SceneGlobal.RequestMsgbox_Warning(GameData.GetUIString(PanelUiDefine.PANEL_CHAT, ForbiddenText), -1);
            return;
        }
        CoroutineWorker.AddParalleledTask(coSendChat(text));
    }

    private IEnumerator coSendChat(string text)
    {
        if (InputChat.Text != text || !ManagerGuild.MayAsk())
            yield break;
        InputChat.Text = "";
        yield return Guilds.coSendGuildChat(text);
    }

    /// <summary>The lines end where the bar begins.</summary>
    private IEnumerator coWatchKeyboard()
    {
        var before = 0;
        return ChatInputBar.coWatchKeyboard(_inputRoot, DefaultInputHeight, lift =>
        {
            chatView.Panel.ClipRegion += new Vector4(0, (lift - before) / 2f, 0, before - lift);
            (before, _SetDragAmountTimes) = (lift, Math.Max(_SetDragAmountTimes, 1));
            MarkUIDirty();
        });
    }

    private void UpdateRewardTime()
    {
        var left = (int)ManagerLoginBonusCard.Instance.GetResetTime();
        if (left != _shownRewardTime)
            lbTime.Text = left > 0 ? TimeSpan.FromSeconds(left).ToString() : GetUIString(ReadyText);
        _shownRewardTime = left;
    }

    private void OnGuildLegend()
    {
        if (StageManager.Instance.GetAllOpenLengendGroupID().Count == 0)
            SceneGlobal.RequestMsgbox_Warning(GetUIString(NoLegendText), -1);
        else if (LobbyWays.IsFree())
            LobbyWays.Go("guild_legend");
    }

    private IEnumerator coOpenWar()
    {
        yield return SceneController.Instance.CurScene!.ShowPanel(PanelGuildWar.PanelName);
        PanelManager.Instance.SetPanelActive(PanelName, false);
    }
}
