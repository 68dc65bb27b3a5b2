using System.Buffers.Binary;
using Runemarch.Client.Net;
using Runemarch.Server.Matches;

namespace Runemarch.Tests.Play;

/// <summary>
/// The server's part in a match, without a server: it puts the commands of all players into one order and sends them to
/// everybody, late, and sometimes not before the player has come back from a lost connection.
/// </summary>
public sealed class StandInRelay(int seed)
{
    private const int Steps = 8;
    private const int FullSync = 1;
    private const int HeroStep = 2;
    private const int LastStep = 4;
    private const int EndedByServer = 256;

    private readonly Random _chance = new(seed);
    private readonly List<byte[]> _order = [];
    private readonly Dictionary<uint, End> _ends = [];
    private uint _serverSerial = 1;
    private double _nextThought = double.PositiveInfinity;
    private (uint Player, int Turn, double Since) _awaited;

    /// <summary>Of a message on its way, in seconds.</summary>
    public double LongestDelay { get; init; } = 0.3;

    /// <summary>How often a message meets a broken connection.</summary>
    public double BreakRate { get; init; }

    /// <summary>Seconds that the others wait for a player before the half-turn goes on without this one.</summary>
    public double Patience { get; init; } = double.PositiveInfinity;

    /// <summary>The computer's players wait for thoughts from here.</summary>
    public bool HasComputers { get; init; }

    public int Breaks { get; private set; }

    /// <summary>Half-turns that ended without a player.</summary>
    public int Closings { get; private set; }

    /// <summary>Players who gave up from behind: their own clients end where they stand, the others' go on alike.</summary>
    public HashSet<uint> LeftFromBehind { get; } = [];

    public void Join(uint player, int team) => _ends.Add(player, new End { Team = team });

    public bool IsConnected(uint player, double now) => _ends[player].BackAt <= now;

    public void Take(uint sender, byte[] pass, double now)
    {
        var end = _ends[sender];
        if (_chance.NextDouble() < BreakRate)
        {
            // What is on its way in either direction is lost with the connection.
            Breaks++;
            end.Sent.Clear();
            end.Coming.Clear();
            end.BackAt = now + _chance.NextDouble() * 8;
            end.IsCut = true;
            return;
        }
        end.LastSent = Math.Max(end.LastSent, now + _chance.NextDouble() * LongestDelay);
        end.Sent.Enqueue((end.LastSent, pass));
    }

    /// <summary>What has arrived at a player by now.</summary>
    /// <param name="known">Passes that the player has, for the case that it comes back from a lost connection.</param>
    public List<byte[]> Deliver(uint player, uint known, double now)
    {
        foreach (var (id, other) in _ends)
        {
            while (other.Sent.TryPeek(out var sent) && sent.At <= now)
                Order(id, other.Sent.Dequeue().Pass, now);
        }
        if (now >= _nextThought)
            Think(now);
        LookForAbsent(now);
        var end = _ends[player];
        if (end.BackAt > now)
            return [];
        if (end.IsCut)
        {
            end.IsCut = false;
            end.Coming.Clear();
            foreach (var pass in _order.Skip((int)known))
                Send(end, pass, now);
        }
        var arrived = new List<byte[]>();
        while (end.Coming.TryPeek(out var next) && next.At <= now)
            arrived.Add(end.Coming.Dequeue().Pass);
        return arrived;
    }

    private void Order(uint sender, byte[] pass, double now)
    {
        // A repeated command has its place already.
        var serial = BinaryPrimitives.ReadUInt16LittleEndian(pass.AsSpan(2));
        if (serial != _ends[sender].Serial + 1 || _ends[sender].HasEnded)
            return;
        _ends[sender].Serial = serial;
        _ends[sender].HasEnded = BinaryPrimitives.ReadUInt16LittleEndian(pass.AsSpan(6)) == ProtocolFight.FIGHT_PASS_BATTLE_END;
        if (BinaryPrimitives.ReadUInt16LittleEndian(pass.AsSpan(6)) == ProtocolFight.FIGHT_PASS_SURRENDER)
            MoveToOthers(sender, pass);
        Announce(sender, pass, now);
        switch (BinaryPrimitives.ReadUInt16LittleEndian(pass.AsSpan(6)))
        {
            case (ushort)ProtocolFight.FIGHT_PASS_SWITCH:
                NoteSync(sender, BinaryPrimitives.ReadUInt16LittleEndian(pass.AsSpan(8)), now);
                break;
            case (ushort)ProtocolFight.FIGHT_PASS_SURRENDER or (ushort)ProtocolFight.FIGHT_PASS_BATTLE_END:
                _ends[sender].IsAwaited = false;
                break;
        }
    }

    /// <summary>Who gives up from behind leaves where the others stand.</summary>
    private void MoveToOthers(uint sender, byte[] pass)
    {
        var turn = BinaryPrimitives.ReadUInt16LittleEndian(pass.AsSpan(4));
        var stand = PassRules.StandAfter(Math.Min(Slowest, _ends[sender].SyncTurn), team => _ends.Values.Count(end => end.Team == team) > 1);
        if (turn >= stand)
            return;
        LeftFromBehind.Add(sender);
        BinaryPrimitives.WriteUInt16LittleEndian(pass.AsSpan(4), (ushort)stand);
    }

    private void Announce(uint sender, byte[] pass, double now)
    {
        var message = new byte[pass.Length + 4];
        BinaryPrimitives.WriteUInt16LittleEndian(message, (ushort)Protocol.PRT_FIGHT_PASS);
        BinaryPrimitives.WriteUInt32LittleEndian(message.AsSpan(2), sender);
        pass.AsSpan(2).CopyTo(message.AsSpan(6));
        _order.Add(message);
        foreach (var end in _ends.Values)
        {
            if (!end.IsCut)
                Send(end, message, now);
        }
    }

    private void Send(End end, byte[] message, double now)
    {
        end.LastComing = Math.Max(end.LastComing, now + _chance.NextDouble() * LongestDelay);
        end.Coming.Enqueue((end.LastComing, message));
    }

    // Computers think between the full sync of everybody and the end of everybody's turn.
    private void NoteSync(uint sender, int turn, double now)
    {
        _ends[sender].SyncTurn = Math.Max(_ends[sender].SyncTurn, turn);
        FollowThoughts(now);
    }

    private void FollowThoughts(double now)
    {
        if (!HasComputers)
            return;
        var slowest = Slowest;
        if (slowest % 8 == FullSync && double.IsPositiveInfinity(_nextThought))
            _nextThought = now + 1.5 + _chance.NextDouble() * 2;
        else if (slowest % 8 != FullSync)
            _nextThought = double.PositiveInfinity;
    }

    private void Think(double now)
    {
        _nextThought = now + 1 + _chance.NextDouble() * 1.5;
        AnnounceOwn(Slowest / Steps * Steps + HeroStep, ProtocolFight.FIGHT_PASS_AI_THINK, [], now);
    }

    private int Slowest => _ends.Values.Where(static end => end.IsAwaited).Select(static end => end.SyncTurn).DefaultIfEmpty().Min();

    /// <summary>Ends the half-turn of a player for whom the others have waited too long.</summary>
    private void LookForAbsent(double now)
    {
        if (double.IsPositiveInfinity(Patience))
            return;
        var (late, turn) = FindLate();
        if (late != _awaited.Player || turn != _awaited.Turn)
            _awaited = (late, turn, now);
        if (late == 0 || now < _awaited.Since + Patience)
            return;
        Closings++;
        _ends[late].SyncTurn = turn / Steps * Steps + LastStep;
        var body = new byte[9];
        BinaryPrimitives.WriteUInt32LittleEndian(body, late);
        body[4] = 1;
        BinaryPrimitives.WriteUInt32LittleEndian(body.AsSpan(5), EndedByServer);
        AnnounceOwn(turn, ProtocolFight.FIGHT_PASS_PLAYER_STATE, body, now);
        FollowThoughts(now);
    }

    /// <summary>The first who is missing where somebody else stands already. Only partners wait for each other at the end of their heroes' phase.</summary>
    private (uint Late, int Turn) FindLate()
    {
        var awaited = _ends.Where(static end => end.Value.IsAwaited).ToList();
        var turn = awaited.Select(static end => end.Value.SyncTurn).Where(static turn => turn % Steps != LastStep).DefaultIfEmpty().Max();
        var acting = turn / Steps % 2 == 1 ? 1 : 2;
        var isForPartners = turn % Steps == HeroStep && _ends.Values.Count(end => end.Team == acting) > 1;
        return (awaited.Find(end => end.Value.SyncTurn < (isForPartners && end.Value.Team != acting ? turn - 1 : turn)).Key, turn);
    }

    private void AnnounceOwn(int turn, uint type, byte[] body, double now)
    {
        var pass = new byte[8 + body.Length];
        BinaryPrimitives.WriteUInt16LittleEndian(pass.AsSpan(2), (ushort)_serverSerial++);
        BinaryPrimitives.WriteUInt16LittleEndian(pass.AsSpan(4), (ushort)turn);
        BinaryPrimitives.WriteUInt16LittleEndian(pass.AsSpan(6), (ushort)type);
        body.CopyTo(pass, 8);
        Announce(0, pass, now);
    }

    /// <summary>One player's connection.</summary>
    private sealed class End
    {
        public readonly Queue<(double At, byte[] Pass)> Sent = new();
        public readonly Queue<(double At, byte[] Pass)> Coming = new();
        public double LastSent;
        public double LastComing;
        public double BackAt;
        public bool IsCut;
        public int Serial;
        public int Team;

        /// <summary>The last sync point that it has reported.</summary>
        public int SyncTurn;

        /// <summary>Nothing more is taken from it.</summary>
        public bool HasEnded;

        /// <summary>It has neither given up nor come to the end.</summary>
        public bool IsAwaited = true;
    }
}
