using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

/// <summary>A row of the guild's chat: a line, a replay, a notice or a call to battle. The player's own stand at the right.</summary>
public sealed class GuildChatHandler : Component, IVariableHeightItem
{
    private const int LineHeight = 140;
    private const int NoticeHeight = 100;
    private const int Gap = 20;
    private const float HeadAside = 100;
    private const float CardAside = 260;
    private const float ReplayAbove = 60;
    private const float InviteAbove = 45;

    public HeroHandler iconHandler = null!;
    public ChatHandler charHandler = null!;
    public ReplayExpandableHandler replayHandler = null!;
    public InviteHandler inviteHandler = null!;
    public SceneObject RPos = null!;
    public SceneObject LPos = null!;

    /// <summary>Over the line of another member.</summary>
    public Label lbSpeaker = null!;

    /// <summary>The name under the face of a member who shows a replay; the face's own label would be too small.</summary>
    public Label lbSharer = null!;

    public bool IsActive => Object.Active;

    public Widget Widget => Get<Widget>()!;

    public float Height => Widget.Height * Object.LocalScale.Y;

    public float Pivot => Widget.PivotOffset.Y;

    public bool IsDirty { get; private set; } = true;

    public void SetChatInfo(SingleChat dia, SinglePlayerBase player)
    {
        ShowBubble(dia, player, LineHeight);
        charHandler.playerIcon.HideName();
        (lbSpeaker.Object.Active, lbSpeaker.Text) = (dia.type == SingleChat.ChatType.Other, player.szName);
    }

    public void SetNotifyInfo(SingleChat dia, SinglePlayerBase notify, string pram1)
    {
        var (other, grade) = (GuildNotifyType)notify.Rank_Rank switch
        {
            GuildNotifyType.GUILD_NOTIFY_TYPE_GRADE_UP or GuildNotifyType.GUILD_NOTIFY_TYPE_GRADE_DOWN => (pram1, ManagerGuild.GetGradeName((GUILD_GRADE)notify.nHeroID)),
            GuildNotifyType.GUILD_NOTIFY_TYPE_KICK or GuildNotifyType.GUILD_NOTIFY_TYPE_AGREE_JOIN => (pram1, ""),
            _ => ("", ""),
        };
        dia.content = GameData.GetUIString(PanelUiDefine.GUILD_NOTIFY, notify.Rank_Rank, notify.szName, other, grade);
        ShowBubble(dia, null, NoticeHeight);
    }

    public void SetReplayInfo(SingleReplay Data, SinglePlayerBase player)
    {
        ShowCard(replayHandler, player, ReplayAbove);
        (lbSharer.Object.Active, lbSharer.Text) = (true, player.szName);
        lbSharer.Object.LocalPosition = lbSharer.Object.LocalPosition with { X = iconHandler.Object.LocalPosition.X };
        replayHandler.SetInfo(0, Data);
        replayHandler.SetType(ReplayExpandableHandler.ReplayType.GuildShare);
        Widget.Height = (int)replayHandler.Height;
    }

    public void SetInvite(SingleChat dia, SinglePlayerBase player, uint chatID)
    {
        ShowCard(inviteHandler, player, InviteAbove);
        inviteHandler.SetInfo(dia, player, chatID);
        Widget.Height = (int)inviteHandler.Height + Gap;
    }

    public SingleGuildInvite? GetInvite() => inviteHandler.GetInvite();

    public void OnLateUpdate() => IsDirty = false;

    public void SetActive(bool active) => Object.Active = active;

    private void ShowOnly(Component part)
    {
        foreach (var one in (ReadOnlySpan<Component>)[charHandler, replayHandler, inviteHandler])
            one.Object.Active = one == part;
        iconHandler.Object.Active = part != charHandler;
        lbSpeaker.Object.Active = lbSharer.Object.Active = false;
    }

    /// <summary>A text of many lines makes its row higher.</summary>
    private void ShowBubble(SingleChat dia, SinglePlayerBase? player, int leastHeight)
    {
        ShowOnly(charHandler);
        charHandler.SetInfo(dia, player, showicon: player is not null);
        Widget.Height = Math.Max(leastHeight, (int)charHandler.Height);
    }

    private void ShowCard(Component card, SinglePlayerBase player, float above)
    {
        ShowOnly(card);
        iconHandler.SetSkin(player.nHeroID);
        iconHandler.HideName();
        iconHandler.SetRank(player.Rank_Grade);
        iconHandler.SetWebSkin("");
        var (side, outward) = player.dwPlayerID == PlayerGlobal.Instance.playerID ? (RPos.LocalPosition, 1) : (LPos.LocalPosition, -1);
        iconHandler.Object.LocalPosition = side + new Vector3(outward * HeadAside, 0, 0);
        card.Object.LocalPosition = side + new Vector3(-outward * CardAside, above, 0);
    }
}
