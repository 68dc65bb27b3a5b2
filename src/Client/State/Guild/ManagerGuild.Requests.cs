using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.State;

// What the player asks of the server about guilds. The lists change when the server says so, not here.
public sealed partial class ManagerGuild
{
    private const int SentText = 1, AdmittedText = 14;

    public IEnumerator coGuildList(int rank) => coTell(About(GUILD_ACK.GUILD_CMD_RANK, (uint)rank));

    public IEnumerator coJoinGuild(uint GuildID) => MsgboxCase.coAskServer(About(GUILD_ACK.GUILD_CMD_JOIN, GuildID), () =>
    {
        if (!HasGuild())
            AskedGuilds.Add(GuildID);
        SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.GUILD_ERROR, HasGuild() ? AdmittedText : SentText));
    });

    /// <summary>Removes a member, or refuses an applicant.</summary>
    public IEnumerator coLeaveGuild(uint PlayerID) => coTell(About(GUILD_ACK.GUILD_CMD_LEAVE, PlayerID));

    public IEnumerator coLeaveGuild() => coLeaveGuild(PlayerGlobal.Instance.playerID);

    public IEnumerator coGuildGrade(uint PlayerID, GUILD_GRADE oldGrade, GUILD_GRADE grade)
    {
        var request = About(GUILD_ACK.GUILD_CMD_GRADE, PlayerID);
        request.WriteUInt8((int)oldGrade);
        request.WriteUInt8((int)grade);
        return coTell(request);
    }

    public IEnumerator coGuildMemberList(uint GuildID) => MsgboxCase.coAskServer(About(GUILD_ACK.GUILD_CMD_MEMBER, GuildID));

    public IEnumerator coSendGuildChat(string msg)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_GUILD_CHAT);
        request.WriteString(msg);
        return coTell(request);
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
            Log.Warn("尚未完成");
        return !NetManager.Instance.IsBlocking;
    }

    /// <summary>The guild's news tell what came of it: a refusal needs no word.</summary>
    private static IEnumerator coTell(FlashAsyncRequest request) => MsgboxCase.coAskServer(request, refused: static _ => PyxCoroutine.Empty);

    private static FlashAsyncRequest About(int operation, uint id)
    {
        var request = Request(operation);
        request.WriteUInt32(id);
        return request;
    }
}
