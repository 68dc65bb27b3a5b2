using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.State;

// What the player asks of the server about guilds. The lists change when the server says so, not here.
public sealed partial class ManagerGuild
{
    private const int SentText = 1, AdmittedText = 14;

    public IEnumerator coGuildList(int rank) => coAsk(About(GUILD_ACK.GUILD_CMD_RANK, (uint)rank));

    public IEnumerator coJoinGuild(uint GuildID) => coAsk(
        About(GUILD_ACK.GUILD_CMD_JOIN, GuildID),
        granted: () =>
        {
            if (!HasGuild())
                AskedGuilds.Add(GuildID);
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.GUILD_ERROR, HasGuild() ? AdmittedText : SentText));
        },
        refused: MsgboxCase.Instance.coShowMsgBoxAck);

    /// <summary>Removes a member, or refuses an applicant.</summary>
    public IEnumerator coLeaveGuild(uint PlayerID) => coAsk(About(GUILD_ACK.GUILD_CMD_LEAVE, PlayerID));

    public IEnumerator coLeaveGuild() => coLeaveGuild(PlayerGlobal.Instance.playerID);

    public IEnumerator coGuildGrade(uint PlayerID, GUILD_GRADE oldGrade, GUILD_GRADE grade)
    {
        var request = About(GUILD_ACK.GUILD_CMD_GRADE, PlayerID);
        request.WriteUInt8((int)oldGrade);
        request.WriteUInt8((int)grade);
        return coAsk(request);
    }

    public IEnumerator coGuildMemberList(uint GuildID) =>
        coAsk(About(GUILD_ACK.GUILD_CMD_MEMBER, GuildID), refused: MsgboxCase.Instance.coShowMsgBoxAck);

    public IEnumerator coSendGuildChat(string msg)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_GUILD_CHAT);
        request.WriteString(msg);
        return coAsk(request);
    }

    public static FlashAsyncRequest Request(int operation)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_GUILD);
        request.WriteUInt8(operation);
        return request;
    }

    /// <summary>False, with a word in the log, while another request waits for its reply.</summary>
    public static bool MayAsk()
    {
        if (NetManager.Instance.IsBlocking)
            WarnUnfinished();
        return !NetManager.Instance.IsBlocking;
    }

    /// <summary>Sends the request unless another is on its way.</summary>
    /// <param name="refused">The task for the code of a refusal.</param>
    public static IEnumerator coAsk(FlashAsyncRequest request, Action? granted = null, Func<int, IEnumerator>? refused = null)
    {
        if (!MayAsk())
            yield break;
        yield return request;
        int? ack = request.response?.ReadUInt8();
        if (ack is null)
            WarnUnfinished();
        else if (ack == 0)
            granted?.Invoke();
        else if (refused is not null)
            yield return refused(ack.Value);
    }

    private static FlashAsyncRequest About(int operation, uint id)
    {
        var request = Request(operation);
        request.WriteUInt32(id);
        return request;
    }

    private static void WarnUnfinished() => Log.Warn("尚未完成");
}
