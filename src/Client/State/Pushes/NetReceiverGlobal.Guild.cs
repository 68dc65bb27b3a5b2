using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

// Guilds: the player's own with its members and chat, the ranking, and what was looked up.
public sealed partial class NetReceiverGlobal
{
    public const int DIRTY_GUILD_UPDATE = 1, DIRTY_GUILD_REWARD = 2, DIRTY_GUILD_COOLDOWN = 3;

    private const string GuildPanel = "Panel_guild";

    private static ManagerGuild Guilds => ManagerGuild.Instance;

    private void initGuild()
    {
        SetNetCallbackFunc(Protocol.PRT_GUILD, OnGuild);
        SetNetCallbackFunc(Protocol.PRT_GUILD_DATA, OnGuildData);
        SetNetCallbackFunc(Protocol.PRT_GUILD_CHAT, OnGuildChat);
        SetNetCallbackFunc(Protocol.PRT_GUILD_LIST, OnGuildList);
        SetNetCallbackFunc(Protocol.PRT_GUILD_SEARCH, OnGuildSearch);
        SetNetCallbackFunc(Protocol.PRT_GUILD_INVITE, OnGuildInvite);
        SetNetCallbackFunc(Protocol.PRT_GUILD_MEMBER_LIST, OnGuildMemberList);
    }

    private static void OnGuild(FlashResponseBase prt) => ReadParts(prt, (kind, _) =>
    {
        switch (kind)
        {
            case DIRTY_GUILD_UPDATE:
                SetOwnGuild(prt.ReadC_DWORD());
                Guilds.LegendsTime.Start(prt.ReadC_DWORDLONG());
                Mark(GuildPanel);
                break;
            case DIRTY_GUILD_REWARD:
                Guilds.SetResetTime(prt.ReadC_DWORDLONG());
                break;
            case DIRTY_GUILD_COOLDOWN:
                Guilds.SetCooldownTime(prt.ReadC_DWORDLONG());
                break;
        }
    });

    private static void SetOwnGuild(uint id)
    {
        Guilds.SelfGuildID = id;
        if (id != 0)
        {
            Guilds.AskedGuilds.Clear();
            return;
        }
        // After a cut link this comes to one who never had a guild, too, and may be filling in the form for one.
        if (Guilds.HasGuild())
            Guilds.Pages.Set(eGuildMode.GuildList, eGuilListMode.Rank);
        (Guilds.SelfGuild, Guilds.Self) = (null, null);
        Guilds.MemberList.Clear();
        Guilds.ClearGuildChat();
        Mark("Panel_login_bonus", "Panel_guild_Legend");
    }

    private static void OnGuildData(FlashResponseBase prt)
    {
        var parts = prt.ReadC_DWORD();
        if ((parts & ManagerGuild.GUILD_DIRTY_DATA) != 0)
            ReadOwnGuild(prt);
        if ((parts & ManagerGuild.GUILD_DIRTY_MEMBER) != 0)
        {
            ReadMembers(prt, Guilds.MemberList, withWhereabouts: true);
            Guilds.Self = Guilds.MemberList.Find(static member => member.dwPlayerID == PlayerGlobal.Instance.playerID) ?? Guilds.Self;
        }
        Mark(GuildPanel);
    }

    private static void ReadOwnGuild(FlashResponseBase prt)
    {
        if (!Guilds.HasGuild() && PanelManager.Instance.PanelIsActive(GuildPanel))
            Guilds.Pages.Set(eGuildMode.Chat, eGuilListMode.Rank);
        var guild = Guilds.SelfGuild ??= new SingleGuildBase();
        guild.GuildName = ReadName(prt);
        guild.GuildMsg = ReadText(prt);
        guild.GuildConfig = prt.ReadC_DWORD();
        guild.GuildRank = prt.ReadC_Int();
        guild.GuildChiefID = prt.ReadC_DWORD();
        guild.GuildPower = prt.ReadC_DWORD();
        guild.GuildPicture = prt.ReadC_DWORD();
    }

    private static void OnGuildMemberList(FlashResponseBase prt)
    {
        ReadMembers(prt, Guilds.SearchMemberList, withWhereabouts: false);
        Mark(GuildPanel);
    }

    private static void ReadMembers(FlashResponseBase prt, List<SingleGuildMember> list, bool withWhereabouts)
    {
        list.Clear();
        for (var left = prt.ReadC_Int(); left > 0 && prt.Left >= sizeof(int); left--)
        {
            var member = new SingleGuildMember
            {
                dwPlayerID = prt.ReadC_DWORD(),
                szName = ReadName(prt),
                GuildPower = prt.ReadC_DWORD(),
                nHeroID = prt.ReadC_Int(),
                MasterCount = prt.ReadC_Int(),
                GuildGrade = (GUILD_GRADE)prt.ReadC_BYTE(),
                GuildDevote = prt.ReadC_DWORD(),
            };
            if (withWhereabouts)
                (member.nMapSvrID, member.dwPlayerState, member.dwPlayerConfig, member.nQQVip) = (prt.ReadC_BYTE(), prt.ReadC_DWORD(), prt.ReadC_DWORD(), prt.ReadC_Int());
            list.Add(member);
        }
    }

    private static void OnGuildList(FlashResponseBase prt)
    {
        Guilds.GuildList.Clear();
        for (int left = prt.ReadC_BYTE(); left > 0 && prt.Left > 0; left--)
            Guilds.GuildList.Add(ReadGuild(prt, rank: prt.ReadC_Int()));
        Mark(GuildPanel);
    }

    /// <summary>The search has emptied the list before.</summary>
    private static void OnGuildSearch(FlashResponseBase prt)
    {
        for (int left = prt.ReadC_BYTE(); left > 0 && prt.Left > 0; left--)
            Guilds.GuildList.Add(ReadGuild(prt));
        Mark(GuildPanel);
    }

    private static void OnGuildInvite(FlashResponseBase prt) => Guilds.InviteGuild = ReadGuild(prt);

    private static SingleGuildBase ReadGuild(FlashResponseBase prt, int rank = 0) => new()
    {
        GuildRank = rank,
        GuildID = prt.ReadC_DWORD(),
        GuildName = ReadName(prt),
        GuildMsg = ReadText(prt),
        GuildLastRank = prt.ReadC_Int(),
        GuildPower = prt.ReadC_DWORD(),
        GuildConfig = prt.ReadC_DWORD(),
        GuildMemberCount = prt.ReadC_DWORD(),
        GuildPicture = prt.ReadC_DWORD(),
    };

    private static void OnGuildChat(FlashResponseBase prt)
    {
        var isReading = PanelManager.Instance.PanelIsActive(GuildPanel) && Guilds.Pages.Mode == eGuildMode.Chat;
        for (int left = prt.ReadC_BYTE(); left > 0 && prt.Left > 0; left--)
        {
            var chat = Guilds.GetGuildChat(prt.ReadC_DWORD());
            int operation = prt.ReadC_BYTE();
            if (operation == SingleGuildChat.Removed)
            {
                CountUnread(chat, -1);
                Guilds.RemoveGuildChat(chat.ChatID);
            }
            else if (!ReadGuildChat(prt, chat))
            {
                Guilds.RemoveGuildChat(chat.ChatID);
            }
            else if (operation == SingleGuildChat.Added && !isReading)
            {
                CountUnread(chat, 1);
            }
        }
        Mark(GuildPanel);
    }

    private static void CountUnread(SingleGuildChat chat, int more)
    {
        if (chat.Type == GuildChatType.GUILDCHAT_TYPE_INVITE)
            Guilds.SpChatCount += more;
        else
            Guilds.ChatCount += more;
    }

    /// <summary>False for a replay that can't be read.</summary>
    private static bool ReadGuildChat(FlashResponseBase prt, SingleGuildChat chat)
    {
        var speaker = chat.Speaker;
        speaker.dwPlayerID = prt.ReadC_DWORD();
        speaker.szName = ReadName(prt);
        speaker.MyRank.Rank = prt.ReadC_Int();
        speaker.nHeroID = prt.ReadC_Int();
        chat.Time = prt.ReadC_DWORD();
        chat.Type = (GuildChatType)prt.ReadC_BYTE();
        chat.Dia.dTime = VynGlobal.ServerTimeToLocalTime(chat.Time);
        chat.Dia.type = speaker.dwPlayerID == PlayerGlobal.Instance.playerID ? SingleChat.ChatType.Mine : SingleChat.ChatType.Other;

        var size = SingleGuildChat.SizeOf(chat.Type);
        switch (chat.Type)
        {
            case GuildChatType.GUILDCHAT_TYPE_REPLAY:
                chat.Replay = ManagerReplay.Instance.ParseReplayData(prt.ReadUnsignedByteArray(size));
                return chat.Replay is not null;
            case GuildChatType.GUILDCHAT_TYPE_NOTIFY:
                (chat.Dia.type, chat.parm1) = (SingleChat.ChatType.SystemWarning, MadeUpNames.Read(prt.ReadC_String(size) ?? ""));
                return true;
            default:
                chat.Dia.content = prt.ReadC_String(size) ?? "";
                return true;
        }
    }
}
