using System.Buffers.Binary;
using Runemarch.Client.Net;

namespace Runemarch.Tests.Play;

/// <summary>
/// The server's part in a match, without a server: it puts the commands of all players into one order and sends them to
/// everybody, late, and sometimes not before the player has come back from a lost connection.
/// </summary>
public sealed class StandInRelay(int seed)
{
    private const int FullSync = 1;

    private readonly Random _chance = new(seed);
    private readonly List<byte[]> _order = [];
    private readonly Dictionary<uint, End> _ends = [];
    private readonly Dictionary<uint, int> _syncTurns = [];
    private uint _serverSerial = 1;
    private double _nextThought = double.PositiveInfinity;

    /// <summary>Of a message on its way, in seconds.</summary>
    public double LongestDelay { get; init; } = 0.3;

    /// <summary>How often a message meets a broken connection.</summary>
    public double BreakRate { get; init; }

    /// <summary>The computer's players wait for thoughts from here.</summary>
    public bool HasComputers { get; init; }

    public int Breaks { get; private set; }

    public void Join(uint player) => _ends.Add(player, new End());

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
        if (serial != _ends[sender].Serial + 1)
            return;
        _ends[sender].Serial = serial;
        Announce(sender, pass, now);
        if (HasComputers && BinaryPrimitives.ReadUInt16LittleEndian(pass.AsSpan(6)) == ProtocolFight.FIGHT_PASS_SWITCH)
            NoteSync(sender, BinaryPrimitives.ReadUInt16LittleEndian(pass.AsSpan(8)), now);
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
        _syncTurns[sender] = turn;
        var slowest = _ends.Keys.Min(id => _syncTurns.GetValueOrDefault(id));
        if (slowest % 8 == FullSync && double.IsPositiveInfinity(_nextThought))
            _nextThought = now + 1.5 + _chance.NextDouble() * 2;
        else if (slowest % 8 != FullSync)
            _nextThought = double.PositiveInfinity;
    }

    private void Think(double now)
    {
        _nextThought = now + 1 + _chance.NextDouble() * 1.5;
        var turn = _syncTurns.Values.Min() / 8 * 8 + 2;
        var pass = new byte[8];
        BinaryPrimitives.WriteUInt16LittleEndian(pass.AsSpan(2), (ushort)_serverSerial++);
        BinaryPrimitives.WriteUInt16LittleEndian(pass.AsSpan(4), (ushort)turn);
        BinaryPrimitives.WriteUInt16LittleEndian(pass.AsSpan(6), (ushort)ProtocolFight.FIGHT_PASS_AI_THINK);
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
    }
}
