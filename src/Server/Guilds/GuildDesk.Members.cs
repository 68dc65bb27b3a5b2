using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Social;
using static Runemarch.Client.State.GuildNotifyType;
using static Runemarch.Client.State.ManagerGuild;
using static Runemarch.Client.State.MsgboxCase;

namespace Runemarch.Server.Guilds;

// Coming, rising and going. A player has one place in all guilds together, and a guild one chief.
public sealed partial class GuildDesk
{
    public const int MostApplicants = 20;

    /// <summary>Nobody hops from guild to guild.</summary>
    public const int CooldownSeconds = 3600;

    /// <summary>Makes a member of one who has no guild, whatever the guild's rules say.</summary>
    public void Admit(Guild guild, Player player, GUILD_GRADE grade = GUILD_GRADE.MEMBER)
    {
        Refusal.If(guild.Members().Count >= GUILD_MEMBER_MAX, ACK_TYPE_GUILD_MEMBER_FULL);
        Withdraw(player);
        guild.Places.Add(new GuildPlace { Player = player.Id, Grade = grade });
        var state = player.State;
        (state.GuildId, state.GuildName, state.KnowsGuilds) = (guild.Id, guild.Name, true);
        TellMembership(player, guild);
        TellMembers(guild);
        Hall.TellChat(player, guild);
        _realm.Desk<FriendDesk>().TellFriends(player);
        _realm.Deeds.Report(player, DeedKind.GuildJoined, (int)guild.Id, count: player.IsMadeUp ? 0 : 1);
    }

    /// <summary>Takes the place of an application elsewhere.</summary>
    public void Apply(Guild guild, Player player)
    {
        Withdraw(player);
        Refusal.If(guild.Places.Count - guild.Members().Count >= MostApplicants, ACK_TYPE_GUILD_MEMBER_FULL);
        guild.Places.Add(new GuildPlace { Player = player.Id, Grade = GUILD_GRADE.JOIN });
        player.State.AppliedTo = guild.Id;
        TellSoon(guild);
    }

    /// <summary>Officers act only on those below them.</summary>
    private static GuildPlace RequireBelow(Guild guild, GuildPlace officer, uint playerId)
    {
        var other = guild.PlaceOf(playerId) ?? throw new Refusal(Ack.UnknownPlayer);
        Refusal.Unless(officer.Grade < other.Grade, ACK_TYPE_GUILD_PERM_ERROR);
        return other;
    }

    private (Guild Guild, GuildPlace Place) RequireRight(Player player, uint action)
    {
        var guild = GuildOf(player) ?? throw new Refusal(ACK_TYPE_GUILD_NOT_EXIST);
        var place = guild.PlaceOf(player.Id)!;
        Refusal.Unless(Permits(place.Grade, action), ACK_TYPE_GUILD_PERM_ERROR);
        return (guild, place);
    }

    private void RequireFree(Player player)
    {
        Refusal.If(GuildOf(player) is not null, ACK_TYPE_GUILD_JOIN_ERROR);
        Refusal.If(_realm.Agenda.Seconds < player.State.MayJoinGuildAt, ACK_TYPE_GUILD_COOLDOWN);
    }

    private void Join(Player player, FlashAsyncResponse body)
    {
        var guild = Find(body.ReadUInt32()) ?? throw new Refusal(ACK_TYPE_GUILD_NOT_EXIST);
        RequireFree(player);
        Refusal.If(guild.Members().Count >= GUILD_MEMBER_MAX, ACK_TYPE_GUILD_MEMBER_FULL);
        Refusal.Unless(Admits(guild.Config, PlayerRank.GetGrade(Standings.RankOf(player))), ACK_TYPE_GUILD_JOIN_ERROR);
        if ((guild.Config & GUILD_CONFIG_JOIN) != 0)
        {
            Admit(guild, player);
            Hall.Notify(guild, GUILD_NOTIFY_TYPE_JOIN, player);
        }
        else if (_realm.People.Find(guild.ChiefId()) is { IsMadeUp: true } chief)
        {
            Accept(guild, chief, player);
        }
        else if (player.State.AppliedTo != guild.Id)
        {
            Apply(guild, player);
        }
    }

    private void Accept(Guild guild, Player officer, Player applicant)
    {
        Admit(guild, applicant);
        Hall.Notify(guild, GUILD_NOTIFY_TYPE_AGREE_JOIN, officer, applicant);
    }

    private void Withdraw(Player applicant)
    {
        if (Find(applicant.State.AppliedTo) is not { } guild)
            return;
        applicant.State.AppliedTo = 0;
        guild.Places.RemoveAll(place => place.Player == applicant.Id);
        TellSoon(guild);
    }

    /// <summary>Within a second: however much happens in it, the members get one list.</summary>
    private void TellSoon(Guild guild)
    {
        if (_listsDue.TryGetValue(guild.Id, out var due) && !due.IsCancelled)
            return;
        _listsDue[guild.Id] = _realm.Agenda.In(1, () =>
        {
            _listsDue.Remove(guild.Id);
            if (Find(guild.Id) is { } now)
                TellMembers(now);
        });
    }

    private void Part(Player player, FlashAsyncResponse body)
    {
        var id = body.ReadUInt32();
        if (id != player.Id)
            Remove(player, id);
        else if (player.State.AppliedTo != 0)
            Withdraw(player);
        else
            Leave(player);
    }

    private void Remove(Player officer, uint id)
    {
        var (guild, own) = RequireRight(officer, GUILD_PERM_KICK);
        var place = RequireBelow(guild, own, id);
        var other = PlayerAt(place);
        if (place.Grade == GUILD_GRADE.JOIN)
        {
            Withdraw(other);
            TellMembers(guild);
            return;
        }
        Dismiss(guild, other);
        other.State.WasRemoved = true;
        TellIfRemoved(other);
        TellMembers(guild);
        Hall.Notify(guild, GUILD_NOTIFY_TYPE_KICK, officer, other);
    }

    /// <summary>Once: at the next login when the player was away.</summary>
    private static void TellIfRemoved(Player player)
    {
        if (!player.State.WasRemoved || player.Session is not { IsInside: true, IsClosed: false })
            return;
        player.State.WasRemoved = false;
        player.Send(GuildPushes.Removed());
    }

    private void Leave(Player player)
    {
        var (guild, own) = RequireRight(player, 0);
        if (own.Grade == GUILD_GRADE.CHIEF)
        {
            Disband(guild, player);
            return;
        }
        Dismiss(guild, player);
        TellMembers(guild);
        Hall.Notify(guild, GUILD_NOTIFY_TYPE_LEAVE, player);
    }

    private void Disband(Guild guild, Player chief)
    {
        Refusal.If(guild.Members().Count > 1, ACK_TYPE_GUILD_CHIEF_LEAVE);
        Dismiss(guild, chief);
        guild.Places.ForEach(applicant => PlayerAt(applicant).State.AppliedTo = 0);
        Hall.Forget(guild);
        _guilds.Remove(guild);
    }

    private void Dismiss(Guild guild, Player member)
    {
        Hall.EndCallOf(member);
        guild.Places.RemoveAll(place => place.Player == member.Id);
        var state = member.State;
        (state.GuildId, state.GuildName, state.MayJoinGuildAt) = (0, "", _realm.Agenda.Seconds + CooldownSeconds);
        TellMembership(member, null);
        _realm.Desk<FriendDesk>().TellFriends(member);
    }

    /// <summary>One step at a time, from the grade that the officer saw: of two who decide at once only the first counts.</summary>
    private void Regrade(Player officer, FlashAsyncResponse body)
    {
        var (id, from, to) = (body.ReadUInt32(), (GUILD_GRADE)body.ReadUInt8(), (GUILD_GRADE)body.ReadUInt8());
        var (guild, own) = RequireRight(officer, GUILD_PERM_GRADE);
        var place = RequireBelow(guild, own, id);
        Refusal.Unless(place.Grade == from && to < GUILD_GRADE.JOIN && (to == from - 1 || to == from + 1), Ack.BadData);
        var other = PlayerAt(place);
        if (from == GUILD_GRADE.JOIN)
        {
            Accept(guild, officer, other);
            return;
        }
        place.Grade = to;
        if (to == GUILD_GRADE.CHIEF)
            own.Grade = GUILD_GRADE.VICECHIEF;
        TellMembers(guild);
        Hall.Notify(guild, to < from ? GUILD_NOTIFY_TYPE_GRADE_UP : GUILD_NOTIFY_TYPE_GRADE_DOWN, officer, other, to);
    }
}
