/*
 * Decides what one player sends during a match, from the messages it is given. The caller passes
 * each arriving message to Hear, which updates the players' progress, and then calls Go, which
 * sends the next step through the given delegate or does nothing while it has to wait. Numbered
 * commands go out one at a time: Pass raises the serial, and Go holds back until HearPass has seen
 * that number return. Repeat sends the pending command again.
 */
using Runemarch.Client.Net;
using Runemarch.Server.Messages;

namespace Runemarch.Tests.Players;

/// <summary>
/// Plays a match as a client does, without its rules: loads, sets its hero up, moves in its own half-turns, and waits at
/// every sync point until all players have reached it. Every command's number is checked on arrival.
/// </summary>
public sealed class MatchScript(uint me, Action<FlashBaseRequest> send)
{
    /// <summary>
    /// Stands for the turn after the last half-turn.
    /// </summary>
    private const int End = 0xFFFF;

    /// <summary>
    /// The furthest sync point known for each player who is still waited for.
    /// </summary>
    private readonly Dictionary<uint, int> _syncTurns = [];
    private readonly Dictionary<uint, int> _teams = [];
    /// <summary>
    /// The number expected next from each player.
    /// </summary>
    private readonly Dictionary<uint, int> _serials = [];
    private readonly List<byte[]> _order = [];
    private FlashBaseRequest? _last;
    private int _serial;
    private int _answered;
    private int _moves;
    private int _team;

    public int HalfTurns { get; init; } = 4;

    public int MovesInTurn { get; init; } = 2;

    /// <summary>Names the winner; a client with another rule would name another.</summary>
    public int Winner { get; init; } = 1;

    public int NextSerial => _serial + 1;

    /// <summary>
    /// The half-turn times 8 plus a step from 1 to 3. After 0 it runs 9, 10, 11, 17, 18, 19, 25 and
    /// so on.
    /// </summary>
    public int SyncTurn { get; private set; }

    public int Think { get; private set; }

    public bool IsEntered { get; private set; }

    public bool IsFinished { get; private set; }

    /// <summary>Stands still: the player has gone to make tea.</summary>
    public bool IsIdle { get; set; }

    /// <summary>Commands accepted so far, as the client reports them when it comes back.</summary>
    public uint Total => (uint)_order.Count;

    /// <summary>All commands in their order; the same for every client.</summary>
    public string Order => string.Join("|", _order.Select(Convert.ToHexString));

    public void Hear(byte[] message)
    {
        var body = new FlashAsyncResponse(message);
        if (body.responseId == Protocol.PRT_MATCH_ACTIVITY)
            HearRoom(body);
        else if (body.responseId == Protocol.PRT_FIGHT_PASS)
            HearPass(message, body);
    }

    /// <summary>Does what the script has to do next.</summary>
    public void Go()
    {
        // While the player's last command is unanswered, nothing new is sent, so calling Go too
        // often does no harm.
        if (!IsEntered || IsFinished || IsIdle || _answered < _serial)
            return;
        if (_serial == 0)
        {
            // Loading takes no serial number, so only the hero's setup after it is waited for.
            Loading(100);
            Pass(ProtocolFight.FIGHT_PASS_HERO_SET, 0, HeroSet);
            return;
        }
        if (SyncTurn == End)
        {
            Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, End, message => message.U8(Winner).U8(_team));
            // Keeps the result from being sent twice; IsFinished follows when the command comes
            // back.
            IsIdle = true;
            return;
        }
        // Reports this sync point once. _syncTurns[me] rises only when the report returns from the
        // server. At the partners' step the opponents skip it.
        if (_syncTurns[me] < SyncTurn && (!IsPartnersStep || _team == ActingTeam))
        {
            Report();
            return;
        }
        if (!IsSynced)
            return;
        // Moves belong to step 1 of the acting team. Each Go sends one, and when MovesInTurn are
        // done the turn goes on.
        if (SyncTurn % 8 == 1 && _team == ActingTeam && _moves < MovesInTurn)
        {
            _moves++;
            Pass(ProtocolFight.FIGHT_PASS_MOVE, SyncTurn + 1, message => message.U16((int)me).U8(1).U8(_moves).U8(SyncTurn / 8));
            return;
        }
        // From 0 it enters half-turn 1 at 9, and from step 3 it skips to step 1 of the next: 11 +
        // 6 = 17. With 4 half-turns, 35 leads to 41, and 41 / 8 = 5 is past the last, so the match
        // ends.
        SyncTurn = SyncTurn == 0 ? 9 : SyncTurn % 8 == 3 ? SyncTurn + 6 : SyncTurn + 1;
        if (SyncTurn / 8 > HalfTurns)
            SyncTurn = End;
        Go();
    }

    /// <summary>A command that hasn't come back goes out again, as clients do every few seconds.</summary>
    public void Repeat()
    {
        // An unanswered serial means that Pass has run, so _last is set. The command keeps its
        // number.
        if (_answered < _serial)
            send(_last!);
    }

    /// <summary>
    /// The count matters because All is true for an empty list, before the players are known. At
    /// the partners' step only the acting team has to arrive.
    /// </summary>
    private bool IsSynced => _syncTurns.Count > 0 && _syncTurns.All(other => other.Value >= SyncTurn || (IsPartnersStep && _teams[other.Key] != ActingTeam));

    /// <summary>
    /// Odd half-turns belong to team 1, even ones to team 2.
    /// </summary>
    private int ActingTeam => 2 - SyncTurn / 8 % 2;

    /// <summary>Partners end their half-turn together, and their opponents report nothing there.</summary>
    private bool IsPartnersStep => SyncTurn % 8 == 2 && _teams.Values.Count(team => team == ActingTeam) > 1;

    private void Report()
    {
        if (SyncTurn % 8 == 1)
        {
            // Step 1 opens a half-turn, so the moves are counted afresh.
            _moves = 0;
            Pass(ProtocolFight.FIGHT_PASS_SWITCH, SyncTurn, message => message.U16(SyncTurn).U16(7).I32(SyncTurn).U16(0));
        }
        else
        {
            Pass(ProtocolFight.FIGHT_PASS_SWITCH, SyncTurn, message => message.U16(SyncTurn).U16(0));
        }
    }

    /// <summary>
    /// Goes through the parts of the room's message in order. Each must be read in full, or the
    /// next would start at the wrong byte; after the ready state the rest isn't needed.
    /// </summary>
    private void HearRoom(FlashAsyncResponse body)
    {
        body.ReadInt32();
        for (var parts = body.ReadInt32(); parts > 0; parts--)
        {
            var kind = body.ReadInt32();
            body.ReadUInt8();
            if (kind == 1)
            {
                ReadPlayers(body);
            }
            else if (body.ReadUInt8() == ManagerMatch.MAP_STATE_READY)
            {
                IsEntered = true;
                return;
            }
        }
    }

    private void ReadPlayers(FlashAsyncResponse body)
    {
        body.ReadUInt8();
        for (int players = body.ReadUInt8(); players > 0; players--)
        {
            var id = body.ReadUInt32();
            body.ReadString();
            body.ReadString();
            body.ReadBytes(7);
            int team = body.ReadUInt8();
            body.ReadBytes(19);
            // The room may be told again, so progress and serials that are already known are kept.
            _syncTurns.TryAdd(id, 0);
            _teams[id] = team;
            _serials.TryAdd(id, 1);
            if (id == me)
                _team = team;
        }
    }

    private void HearPass(byte[] message, FlashAsyncResponse body)
    {
        var sender = body.ReadUInt32();
        int serial = body.ReadUInt16();
        body.ReadUInt16();
        uint type = body.ReadUInt16();
        // After command 3 only 4 is accepted; another 3 or a 5 throws.
        if (serial != _serials.GetValueOrDefault(sender, 1))
            throw new InvalidDataException($"command {serial} of player {sender} is lost or doubled");
        _serials[sender] = serial + 1;
        _order.Add(message);
        // This lets Go send the next command.
        if (sender == me)
            _answered = serial;
        switch (type)
        {
            case ProtocolFight.FIGHT_PASS_SWITCH:
                // A late report can't take a player back: one already put at 12 stays there when
                // 10 arrives.
                _syncTurns[sender] = Math.Max(_syncTurns[sender], body.ReadUInt16());
                break;
            case ProtocolFight.FIGHT_PASS_AI_THINK:
                Think++;
                break;
            case ProtocolFight.FIGHT_PASS_SURRENDER:
                // Nobody waits any longer for a player who has surrendered.
                _syncTurns.Remove(sender);
                break;
            case ProtocolFight.FIGHT_PASS_PLAYER_STATE:
                // The server has ended this player's half-turn: nobody waits for it.
                _syncTurns[body.ReadUInt32()] = SyncTurn / 8 * 8 + 4;
                break;
            case ProtocolFight.FIGHT_PASS_BATTLE_END when sender == me:
                IsFinished = true;
                break;
        }
    }

    private void Loading(int percent)
    {
        var message = new FlashRequestWithStr(Protocol.CMD_SIMP_CMD1);
        message.writeDword(Protocol.CSIMP_CMD_BATTLE_LOADING);
        message.writeInt(percent);
        var bytes = message.getSendBytesArray(out var length);
        var copy = new FlashBaseRequest(Protocol.CMD_SIMP_CMD1);
        // Leaves out the first two bytes, since the copy is made with its own command number.
        copy.Write(bytes[2..length]);
        send(copy);
    }

    private void Pass(uint type, int turn, Action<FlashBaseRequest> write)
    {
        // From here until the command returns, _answered is behind _serial and Go waits.
        var message = new FlashBaseRequest(Protocol.CMD_FIGHT_PASS).U16(++_serial).U16(turn).U16((int)type);
        write(message);
        _last = message;
        send(message);
    }

    private void HeroSet(FlashBaseRequest message) => message.U16((int)me).U8(0).U8(0).I32(0).I32(0).U8(0);
}
