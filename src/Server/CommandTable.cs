using Runemarch.Client.Net;
using Runemarch.Server.Messages;

namespace Runemarch.Server;

public delegate void TellHandler(Session from, FlashAsyncResponse body);

public delegate void AskHandler(Session from, FlashAsyncResponse body, Question question);

/// <summary>
/// Who deals with which command. A request that nobody knows, that is broken or that fails is refused at once, never left
/// open.
/// </summary>
public sealed class CommandTable(Realm realm)
{
    public const int AnyType = -1;

    private static readonly uint[] typedTells = [Protocol.CMD_SIMP_CMD1, Protocol.CMD_SIMP_CMD2, Protocol.CMD_SIMP_CMD3, Protocol.CMD_SIMP_STR_CMD1];
    private static readonly uint[] typedAsks = [Protocol.CMD_RCB_SIMP_CMD1, Protocol.CMD_RCB_SIMP_CMD2, Protocol.CMD_RCB_SIMP_CMD3, Protocol.CMD_RCB_SIMP_STR_CMD1];
    private static readonly uint[] beforeName = [Protocol.CMD_CREATE_CHAR, Protocol.CMD_PING, Protocol.CMD_SYNC_DATA, Protocol.CMD_NEW_PLAYER_TUTORIAL];

    private readonly Dictionary<(uint Command, int Type), TellHandler> _tells = [];
    private readonly Dictionary<(uint Command, int Type), AskHandler> _asks = [];

    /// <summary>All that some desk deals with.</summary>
    public IEnumerable<(uint Command, int Type, bool IsAsked)> Known =>
        _tells.Keys.Select(static key => (key.Command, key.Type, false)).Concat(_asks.Keys.Select(static key => (key.Command, key.Type, true)));

    public void OnTell(uint command, TellHandler handler) => _tells.Add((command, AnyType), handler);

    public void OnTell(uint command, uint type, TellHandler handler) => _tells.Add((command, (int)type), handler);

    public void OnAsk(uint command, AskHandler handler) => _asks.Add((command, AnyType), handler);

    public void OnAsk(uint command, uint type, AskHandler handler) => _asks.Add((command, (int)type), handler);

    internal void Execute(Session from, byte[] message)
    {
        var body = new FlashAsyncResponse(message);
        var command = body.responseId;
        if ((command & FlashAsyncRequest.ReplyBit) != 0)
            Ask(from, (uint)(command & ~FlashAsyncRequest.ReplyBit), body);
        else
            Tell(from, command, body);
    }

    private void Tell(Session from, uint command, FlashAsyncResponse body)
    {
        var type = AnyType;
        if (Array.IndexOf(typedTells, command) >= 0)
        {
            body.ReadUInt8();
            type = body.ReadInt32();
        }
        if (MaySend(from, command) && _tells.TryGetValue((command, type), out var handler))
            realm.Attempt(() => handler(from, body));
    }

    private void Ask(Session from, uint command, FlashAsyncResponse body)
    {
        var id = body.ReadUInt16();
        var type = Array.IndexOf(typedAsks, command) >= 0 ? body.ReadInt32() : AnyType;
        var question = new Question(realm, from, id, IsZeroRefusal(command, type));
        Exception? failure = null;
        if (MaySend(from, command) && !LivesInThePast(from, command) && _asks.TryGetValue((command, type), out var handler))
            failure = realm.Attempt(() => handler(from, body, question));
        if (!question.IsAnswered && !question.IsHeld)
            realm.Attempt(() => question.Refuse(failure as Refusal));
    }

    /// <summary>Nobody speaks before the login, and nobody meets others without a name.</summary>
    private static bool MaySend(Session from, uint command) =>
        from.Player is { } player ? from.IsInside || player.HasName || beforeName.Contains(command) : command == Protocol.CMD_ACCOUNT_LOGIN;

    /// <summary>A player's day begins with entering: who stays outside would keep the sales and stages of an earlier one.</summary>
    private bool LivesInThePast(Session from, uint command) =>
        from is { IsInside: false, Player: { } player } && player.Glance.Today.Day < realm.Agenda.Day && !beforeName.Contains(command);

    private static bool IsZeroRefusal(uint command, int type) =>
        command == Protocol.CMD_CHOICE || (command == Protocol.CMD_RCB_SIMP_CMD1 && type == Protocol.CSIMP_CMD_BUY_ENERGY);
}
