using System.Text;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Social;
using Runemarch.Server.Storage;
using static Runemarch.Client.State.GuildChatType;
using static Runemarch.Client.State.MsgboxCase;

namespace Runemarch.Server.Guilds;

/// <summary>What is said in a guild: lines, notices, replays, and calls to hunt a legend together.</summary>
public sealed class HallDesk
{
    /// <summary>Clients keep what they have heard until they are told to drop it.</summary>
    public const int MostLines = 60;

    /// <summary>Many go at once: each that goes takes one from the clients' count of unread lines.</summary>
    private const int LinesKept = 40;

    /// <summary>Seconds that a made-up member leaves others to follow a call, when some are there and when none is.</summary>
    private const double ModestWait = 30, ShortWait = 3;

    // Why a call can't be followed
    private const int BadCall = 1, CallGone = 2, NoEnergy = 4;

    /// <summary>The line in the lobby of every mate who is free.</summary>
    private const int CallNote = 24;

    private readonly Realm _realm;
    private readonly Shelf<GuildLine> _lines;

    public HallDesk(Realm realm)
    {
        _realm = realm;
        _lines = new Shelf<GuildLine>(realm.Ledger, "guild line");
        realm.Commands.OnAsk(Protocol.CMD_GUILD_CHAT, Say);
        realm.Commands.OnAsk(Protocol.CMD_GUILD_LEGEND, Call);
        realm.Commands.OnAsk(Protocol.CMD_GUILD_BATTLE_REPLY, Follow);
    }

    private GuildDesk Guilds => _realm.Desk<GuildDesk>();

    /// <summary>Checks nothing but the length.</summary>
    public void Say(Player speaker, string text) => Post(speaker, GUILDCHAT_TYPE_TEXT, Fit(text, GUILDCHAT_TYPE_TEXT));

    public void Share(Player speaker, byte[] header)
    {
        Refusal.If(header.Length > SingleGuildChat.SizeOf(GUILDCHAT_TYPE_REPLAY), ACK_TYPE_GUILD_CHAT_ERROR);
        Post(speaker, GUILDCHAT_TYPE_REPLAY, header);
    }

    public void Notify(Guild guild, GuildNotifyType kind, Player by, Player? about = null, GUILD_GRADE grade = default) => Post(guild, new GuildLine
    {
        Type = GUILDCHAT_TYPE_NOTIFY,
        Speaker = by.Id,
        Name = by.Name,
        Rank = (int)kind,
        Skin = (int)grade,
        Body = Fit(Shorten(about?.Name ?? ""), GUILDCHAT_TYPE_NOTIFY),
    });

    /// <summary>All that was said, as nothing new. Calls whose rooms have ended with an earlier server go first.</summary>
    public void TellChat(Player to, Guild guild)
    {
        if (to.Session is not { IsInside: true })
            return;
        var all = _lines.OfOwner(guild.Id);
        all.ForEach(line => line.Time = _realm.Agenda.Past(line.Time));
        var lines = all.ToLookup(line => line.Type == GUILDCHAT_TYPE_INVITE && _realm.People.Find(line.Speaker)!.Room?.Call != line.Id);
        Erase(guild, [.. lines[true]]);
        to.Send(GuildPushes.Chat(SingleGuildChat.Changed, [.. lines[false]]));
    }

    /// <summary>For a room that is taken or closed.</summary>
    public void EraseCall(uint lineId)
    {
        if (_lines.Find(lineId) is { } line)
            Erase(Guilds.Find(line.Guild)!, [line]);
    }

    public void EndCallOf(Player member)
    {
        if (member.Room is { Call: not 0 } room)
            _realm.Matches.CloseRoom(room);
    }

    public void Forget(Guild guild) => _lines.OfOwner(guild.Id).ForEach(_lines.Remove);

    /// <summary>Leaves room for the zero that ends it.</summary>
    private static byte[] Fit(string text, GuildChatType type) => Encoding.UTF8.GetBytes(WireText.Fit(text, SingleGuildChat.SizeOf(type) - 1));

    /// <summary>A name that is too long for a notice shows that it was cut.</summary>
    private static string Shorten(string name)
    {
        const string more = "…";
        var room = SingleGuildChat.SizeOf(GUILDCHAT_TYPE_NOTIFY) - 1;
        return WireText.Fit(name, room) == name ? name : WireText.Fit(name, room - Encoding.UTF8.GetByteCount(more)) + more;
    }

    private Guild RequireGuild(Player player) => Guilds.GuildOf(player) ?? throw new Refusal(ACK_TYPE_GUILD_NOT_EXIST);

    private void Say(Session from, FlashAsyncResponse body, Question question)
    {
        var text = Typed.Clean(body.ReadString(), ManagerGuild.MostChatBytes);
        Refusal.Unless(text.Length > 0 && from.MayDo("chat") && _realm.Rules.IsAllowed(text), ACK_TYPE_GUILD_CHAT_ERROR);
        Say(from.Player!, text);
        question.Reply(Ack.Done);
    }

    /// <summary>The entry is written here, not taken from the caller: it can't name another stage than the room's.</summary>
    private void Call(Session from, FlashAsyncResponse body, Question question)
    {
        var (host, fightType, stage) = (from.Player!, (int)body.ReadUInt8(), body.ReadInt32());
        var mates = RequireGuild(host).Members().ConvertAll(member => _realm.People.Find(member.Player)!);
        _realm.Matches.RequireMayCall(host, fightType, stage);
        if (mates.Select(mate => MatchDesk.FindCrossed(host, mate, fightType)).FirstOrDefault(room => room?.Stage == stage) is { } open)
        {
            _realm.Matches.Meet(open, host, question);
            return;
        }
        question.Reply(Question.Answer(Ack.Done).I32(stage));
        var line = Post(host, GUILDCHAT_TYPE_INVITE, Fit(ManagerGuild.PackInvite(fightType, stage), GUILDCHAT_TYPE_INVITE));
        mates.FindAll(mate => mate != host && mate is { IsOnline: true, Room: null, Battle: null }).ForEach(static mate => mate.Send(PlayerPushes.Notice(CallNote)));
        var helpers = mates.FindAll(static mate => mate.IsMadeUp);
        _realm.Matches.OpenForGuild(
            host, stage, line.Id, helpers.Count == 0 ? null : helpers[_realm.Chance.Next(helpers.Count)], mates.Exists(mate => mate != host && mate.IsOnline) ? ModestWait : ShortWait);
    }

    private void Follow(Session from, FlashAsyncResponse body, Question question)
    {
        var (guest, fightType, stage, lineId, hostId) = (from.Player!, body.ReadUInt8(), body.ReadInt32(), body.ReadUInt32(), body.ReadUInt32());
        Refusal.If(fightType != ManagerMatch.FIGHT_FRIEND_WEAPON || guest.Room is not null || guest.Battle is not null, BadCall);
        if (_realm.People.Find(hostId) is not { Room: { Call: not 0 } room } host || room.Call != lineId || !GuildDesk.AreMates(guest, host))
            throw new Refusal(CallGone);
        Refusal.If(room.Stage != stage, BadCall);
        Refusal.Unless(_realm.Stages.HasEnergyFor(guest, _realm.Rules.GetStage(stage)!), NoEnergy);
        question.Reply(Ack.Done);
        _realm.Matches.LetIn(room, guest);
    }

    private GuildLine Post(Player speaker, GuildChatType type, byte[] body) => Post(RequireGuild(speaker), new GuildLine
    {
        Type = type,
        Speaker = speaker.Id,
        Name = speaker.Name,
        Rank = Standings.RankOf(speaker),
        Skin = Standings.SkinOf(speaker),
        Body = body,
    });

    private GuildLine Post(Guild guild, GuildLine line)
    {
        if (_lines.CountOfOwner(guild.Id) >= MostLines)
            Erase(guild, [.. _lines.OfOwner(guild.Id).SkipLast(LinesKept)]);
        (line.Guild, line.Time) = (guild.Id, _realm.Agenda.Seconds);
        Guilds.Tell(guild, GuildPushes.Chat(SingleGuildChat.Added, _lines.Add(line)));
        return line;
    }

    private void Erase(Guild guild, List<GuildLine> lines)
    {
        if (lines.Count == 0)
            return;
        lines.ForEach(_lines.Remove);
        Guilds.Tell(guild, GuildPushes.Chat(SingleGuildChat.Removed, lines));
    }
}
