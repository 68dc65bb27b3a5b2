using Runemarch.Client.State;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

/// <summary>A call to a legend, as a poster in the chat.</summary>
public sealed class InviteHandler : Component
{
    public SceneObject btnInvite = null!;
    public Label lbTime = null!;

    /// <summary>The stage, and who calls to it.</summary>
    public Label lbName = null!;

    public Label lbNameR = null!;

    /// <summary>Only others can follow a call.</summary>
    public SceneObject joinMark = null!;

    private SingleGuildInvite? _invite;

    public float Height => Get<Widget>()!.Height * Object.LocalScale.Y;

    public Widget PrePosWidget => btnInvite.Get<Widget>()!;

    /// <summary>Goes under the poster or bubble whose <see cref="PrePosWidget"/> that is.</summary>
    public void SetPos(Widget prePos) => ChatHandler.PutUnder(Object, prePos);

    public void SetInfo(SingleChat dia, SinglePlayerBase player, uint chatID)
    {
        lbTime.Text = dia.dTime.ToString("hh:mm tt", VynGlobal.Instance.Culture);
        lbName.Text = lbNameR.Text = "";
        _invite = ManagerGuild.ExInvite(dia.content);
        joinMark.Active = _invite is not null && dia.type != SingleChat.ChatType.Mine;
        if (_invite is null)
            return;
        (_invite.PlayerID, _invite.PlayerName, _invite.ChatID) = (player.dwPlayerID, player.szName, chatID);
        (lbName.Text, lbNameR.Text) = (StageManager.Instance.GetItem(_invite.StageID)?.Name ?? "", player.szName);
    }

    /// <summary>Null when the entry couldn't be read.</summary>
    public SingleGuildInvite? GetInvite() => _invite;
}
