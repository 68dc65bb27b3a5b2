using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Social;

namespace Runemarch.Server.Guilds;

/// <summary>Guilds, as the client wants to hear of them.</summary>
public static class GuildPushes
{
    /// <summary>Which guild the player has, and the times that go with it.</summary>
    public static FlashBaseRequest Membership(PlayerState state, Guild? guild, Agenda agenda) => new Parts(Protocol.PRT_GUILD)
        .Add(NetReceiverGlobal.DIRTY_GUILD_UPDATE).U32(guild?.Id ?? 0).I64(agenda.SecondsOfWeekLeft)
        .Add(NetReceiverGlobal.DIRTY_GUILD_REWARD).I64(Math.Max(0, state.CardTable.NextGame - agenda.Seconds))
        .Add(NetReceiverGlobal.DIRTY_GUILD_COOLDOWN).I64(Math.Max(0, state.MayJoinGuildAt - agenda.Seconds));

    /// <summary>In a box: the page has turned under the player's hand.</summary>
    public static FlashBaseRequest Removed()
    {
        const int removedNote = 22;
        return PlayerPushes.Notice(removedNote, isBoxed: true);
    }

    /// <summary>All that its members know of a guild.</summary>
    public static FlashBaseRequest Inside(Guild guild, int place, PeopleBook people)
    {
        var message = new FlashBaseRequest(Protocol.PRT_GUILD_DATA).U32(ManagerGuild.GUILD_DIRTY_DATA | ManagerGuild.GUILD_DIRTY_MEMBER)
            .Text(guild.Name).Text(guild.Message).U32(guild.Config).I32(place).U32(guild.ChiefId()).I32(guild.Power).I32(guild.Picture)
            .I32(guild.Places.Count);
        foreach (var member in guild.Places)
        {
            var player = people.Find(member.Player)!;
            message.Member(player, member).U8(player.IsMadeUp || player.Session is { IsInside: true, IsClosed: false } ? 1 : 0)
                .I32(player.Activity).U32(player.Glance.InviteBits).I32(player.Glance.Hall.Badge());
        }
        return message;
    }

    /// <summary>For anybody; who has applied is the guild's own business.</summary>
    public static FlashBaseRequest Members(Guild guild, PeopleBook people)
    {
        var members = guild.Members();
        var message = new FlashBaseRequest(Protocol.PRT_GUILD_MEMBER_LIST).I32(members.Count);
        members.ForEach(member => message.Member(people.Find(member.Player)!, member));
        return message;
    }

    public static FlashBaseRequest Ranking(List<Guild> best, int firstPlace)
    {
        var message = new FlashBaseRequest(Protocol.PRT_GUILD_LIST).U8(best.Count);
        foreach (var (index, guild) in best.Index())
            message.I32(firstPlace + index).Listed(guild);
        return message;
    }

    public static FlashBaseRequest Found(List<Guild> found)
    {
        var message = new FlashBaseRequest(Protocol.PRT_GUILD_SEARCH).U8(found.Count);
        found.ForEach(guild => message.Listed(guild));
        return message;
    }

    public static FlashBaseRequest Invitation(Guild guild) => new FlashBaseRequest(Protocol.PRT_GUILD_INVITE).Listed(guild);

    /// <param name="operation">One of <see cref="SingleGuildChat"/>'s, for all of them.</param>
    public static FlashBaseRequest Chat(int operation, params List<GuildLine> lines)
    {
        var message = new FlashBaseRequest(Protocol.PRT_GUILD_CHAT).U8(lines.Count);
        foreach (var line in lines)
        {
            message.U32(line.Id).U8(operation);
            if (operation == SingleGuildChat.Removed)
                continue;
            var body = new byte[SingleGuildChat.SizeOf(line.Type)];
            line.Body.CopyTo(body, 0);
            message.U32(line.Speaker).Text(line.Name).I32(line.Rank).I32(line.Skin).U32((uint)line.Time).U8((int)line.Type).Write(body);
        }
        return message;
    }

    private static FlashBaseRequest Listed(this FlashBaseRequest message, Guild guild) => message
        .U32(guild.Id).Text(guild.Name).Text(guild.Message).I32(guild.LastPlace).I32(guild.Power).U32(guild.Config).I32(guild.Members().Count).I32(guild.Picture);

    private static FlashBaseRequest Member(this FlashBaseRequest message, Player player, GuildPlace place) => message
        .U32(player.Id).Text(player.Name).I32(LadderRules.ShownOf(player.Glance).Score).I32(Standings.SkinOf(player))
        .I32(player.Glance.MasterCount).U8((int)place.Grade).I32(place.Devotion);
}
