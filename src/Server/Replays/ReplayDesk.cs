using Runemarch.Client.Net;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Storage;

namespace Runemarch.Server.Replays;

/// <summary>Bytes that belong to a battle: all that happened in it, or the header by which a player's list shows it.</summary>
public class Recording : Thing
{
    /// <summary>The battle's name, as the server gave it.</summary>
    public string Name { get; set; } = "";

    /// <summary>0 for a match, which belongs to all its players.</summary>
    public uint Owner { get; set; }

    /// <summary>Seconds since 1970.</summary>
    public long Time { get; set; }

    public byte[] Bytes { get; set; } = [];

    protected internal override long ShelfOwner => Owner;

    protected internal override long ShelfScore => Time;
}

public sealed class Replay : Recording
{
    /// <summary>Of a match: the players and lists that still lead to it. It goes with the last.</summary>
    public int Holders { get; set; }

    protected internal override string ShelfKey => Name;
}

/// <summary>Keeps each player's last battles for a week. A client sends what it played alone; of a match the server has its own record.</summary>
public sealed class ReplayDesk
{
    public const long KeptSeconds = 7 * Agenda.SecondsOfDay;

    private const int MostOfOne = 10;
    private const int LongestHeader = 1024;

    /// <summary>It travels in one message.</summary>
    private const int LongestReplay = 65530;

    private readonly Realm _realm;
    private readonly Shelf<Replay> _replays;
    private readonly Shelf<Recording> _headers;

    public ReplayDesk(Realm realm)
    {
        _realm = realm;
        _replays = new Shelf<Replay>(realm.Ledger, "replay");
        _headers = new Shelf<Recording>(realm.Ledger, "replay header");
        realm.Commands.OnTell(Protocol.CMD_BATTLE_UPLOAD_LOG, TakeReplay);
        realm.Commands.OnTell(Protocol.CMD_REPLAY_DATA, TakeHeader);
        // Nothing is dated anew at the start, when the clock may be far ahead or behind.
        realm.Events.Midnight += SetTimesRight;
        realm.Events.Cleaning += ClearOut;
        realm.Events.Entered.Tell += player => Tell(player, HeadersOf(player).FindAll(header => header.Time >= Oldest), []);
    }

    /// <summary>A match on whose result the sides agree has been stored.</summary>
    public event Action<Battle, Replay>? MatchKept;

    private long Oldest => _realm.Agenda.Seconds - KeptSeconds;

    public Replay? Find(string battleName) => _replays.FindByKey(battleName);

    /// <summary>The oldest first. A header's id is its index in the player's list.</summary>
    public List<Recording> HeadersOf(Player player) => _headers.OfOwner(player.Id);

    public void KeepMatch(Battle battle)
    {
        if (Keep(battle.SetUp.Name, 0, battle.Record().Pack()) is not { } replay)
            return;
        foreach (var kept in battle.Fighters.Select(static fighter => fighter.Player.State.KeptMatches))
        {
            replay.Holders++;
            kept.Add(replay.Name);
            for (; kept.Count > MostOfOne; kept.RemoveAt(0))
                LetGo(kept[0]);
        }
        MatchKept?.Invoke(battle, replay);
    }

    /// <summary>One of a match's holders needs it no more.</summary>
    public void LetGo(string battleName)
    {
        if (Find(battleName) is { } replay && --replay.Holders <= 0)
            _replays.Remove(replay);
    }

    private void TakeReplay(Session from, FlashAsyncResponse body)
    {
        var player = from.Player!;
        if (player.Glance.Battle is not { } battle)
            return;
        var bytes = body.ReadBytes(body.Left)!;
        // It comes before the result, which doesn't tell a battle that was lost from one that was given up.
        if (!battle.IsLeft && HasFarewell(bytes))
            player.State.Battle!.IsLeft = true;
        // These never get a header, so no list could lead to them.
        if (battle.FightType is ManagerMatch.FIGHT_DAILY or ManagerMatch.FIGHT_HERO_CHALLENGE)
            return;
        if (Keep(battle.Name, player.Id, bytes) is not null)
            _replays.OfOwner(player.Id).SkipLast(MostOfOne).ToList().ForEach(_replays.Remove);
    }

    private static bool HasFarewell(byte[] replay)
    {
        // Behind the message's id and the sender.
        const int passAt = 4;
        return replay.Length <= LongestReplay && ReplayBlob.Unpack(replay) is { } blob
            && blob.Log.Exists(static message => new Pass(message.AsSpan(Math.Min(passAt, message.Length))) is { HasHead: true, Type: ProtocolFight.FIGHT_PASS_SURRENDER });
    }

    private void TakeHeader(Session from, FlashAsyncResponse body)
    {
        var player = from.Player!;
        var known = HeadersOf(player);
        if ((player.Battle?.SetUp.Name ?? player.Glance.Battle?.Name) is not { } name || known.Exists(header => header.Name == name))
            return;
        if (body.ReadBytes(body.ReadUInt16()) is not { Length: > 0 and <= LongestHeader } bytes)
            return;
        var dropped = known.SkipLast(MostOfOne - 1).ToList();
        dropped.ForEach(_headers.Remove);
        Tell(player, [_headers.Add(new Recording { Name = name, Owner = player.Id, Time = _realm.Agenda.Seconds, Bytes = bytes })], dropped);
    }

    /// <summary>Once for a battle.</summary>
    private Replay? Keep(string name, uint owner, byte[] bytes) => bytes.Length is > 0 and <= LongestReplay && Find(name) is null
        ? _replays.Add(new Replay { Name = name, Owner = owner, Time = _realm.Agenda.Seconds, Bytes = bytes })
        : null;

    private void ClearOut()
    {
        foreach (var player in _realm.Online)
            Tell(player, [], HeadersOf(player).FindAll(header => header.Time < Oldest));
        _replays.RemoveBelow(Oldest);
        _headers.RemoveBelow(Oldest);
    }

    /// <summary>What was kept while the clock was ahead would lie here until that day.</summary>
    private void SetTimesRight()
    {
        SetRight(_replays);
        SetRight(_headers);

        void SetRight<T>(Shelf<T> shelf) where T : Recording
        {
            while (shelf.Best(1) is [var latest] && latest.Time > _realm.Agenda.Seconds)
                latest.Time = _realm.Agenda.Seconds;
        }
    }

    private static void Tell(Player player, List<Recording> added, List<Recording> dropped)
    {
        if (added.Count + dropped.Count == 0)
            return;
        var message = new Parts(Protocol.PRT_REPLAY);
        dropped.ForEach(header => message.Add((int)header.Id, isRemoved: true));
        added.ForEach(header => message.Add((int)header.Id).U16(header.Bytes.Length).Write(header.Bytes));
        player.Send(message);
    }
}
