using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.People;
using Runemarch.Server.Storage;
using Runemarch.Server.Wires;

namespace Runemarch.Tests.Server;

/// <summary>A client that writes what it is told to, and keeps what it hears.</summary>
internal sealed class TestClient : IWire
{
    private readonly TestRealm _home;
    private readonly Session _session;
    private readonly List<byte[]> _unsent = [];
    private ushort _lastRequest = 0x8000;

    public TestClient(TestRealm home)
    {
        _home = home;
        _session = home.Realm.Open(this);
        home.Step();
    }

    /// <summary>Messages that have arrived and nobody took yet.</summary>
    public List<byte[]> Heard { get; } = [];

    /// <summary>False leaves what it hears on the wire, as far as the server can tell.</summary>
    public bool IsReading { get; set; } = true;

    public bool IsClosed { get; private set; }

    public uint Id => _session.Player!.Id;

    public Player Player => _session.Player!;

    public IEnumerable<int> HeardIds => Heard.Select(static message => message[0] | message[1] << 8);

    public void LogIn(string account, int kind = 1, string code = "TryLogin") => Tell(3, message =>
    {
        message.WriteUInt8(kind);
        message.WriteString(account);
        message.WriteString("");
        message.WriteString(code);
        message.WriteUInt16(2000);
    });

    public void EnterMap(int stage = 0, uint passes = 0) => Tell(4, message =>
    {
        message.WriteUInt16(stage);
        message.WriteUInt32(passes);
    });

    public void Tell(uint command, Action<FlashBaseRequest>? write = null)
    {
        var message = new FlashBaseRequest(command);
        write?.Invoke(message);
        Send(message);
    }

    /// <summary>Sends an awaited request and returns its answer, behind the request's id.</summary>
    public FlashAsyncResponse Ask(uint command, Action<FlashBaseRequest>? write = null) =>
        AnswerTo(Request(command, write)) ?? throw new InvalidOperationException($"Command {command} has no answer yet.");

    /// <summary>Sends an awaited request whose answer may be held, and returns its id.</summary>
    public ushort Request(uint command, Action<FlashBaseRequest>? write = null)
    {
        _lastRequest = (ushort)(_lastRequest + 1 | 0x8000);
        var request = new FlashAsyncRequest(command) { requestId = _lastRequest };
        write?.Invoke(request);
        Send(request);
        return _lastRequest;
    }

    /// <summary>Null while it hasn't come; it never comes twice.</summary>
    public FlashAsyncResponse? AnswerTo(ushort request)
    {
        if (Heard.SingleOrDefault(message => (message[0] | message[1] << 8) == request) is not { } answer)
            return null;
        Heard.Remove(answer);
        return new FlashAsyncResponse(answer);
    }

    /// <summary>All that is stored of the player, to compare before and after.</summary>
    public string Stored() => System.Text.Encoding.UTF8.GetString(StoredForm.IfChanged(Player.State, [])!);

    public void Send(FlashBaseRequest message) => Send(message.GetBuffer(out var length).AsSpan(0, length).ToArray());

    public void Send(byte[] message)
    {
        _home.Realm.Receive(_session, message);
        _home.Step();
    }

    /// <summary>The next push of that kind, read up to its fields.</summary>
    public FlashAsyncResponse Take(uint id)
    {
        var found = Heard.FindIndex(message => (message[0] | message[1] << 8) == id);
        if (found < 0)
            throw new InvalidOperationException($"no push {id} among {string.Join(", ", HeardIds)}");
        var taken = Heard[found];
        Heard.RemoveAt(found);
        return new FlashAsyncResponse(taken);
    }

    public void Clear() => Heard.Clear();

    /// <summary>The link is cut.</summary>
    public void Drop()
    {
        _home.Realm.End(_session);
        _home.Step();
    }

    int IWire.Unsent => IsReading ? 0 : Heard.Sum(static message => message.Length);

    void IWire.Send(ReadOnlySpan<byte> message) => _unsent.Add(message.ToArray());

    void IWire.Flush()
    {
        Heard.AddRange(_unsent);
        _unsent.Clear();
    }

    void IWire.Handled(int length)
    {
    }

    void IWire.Close() => IsClosed = true;

    void IWire.Abort()
    {
        IsClosed = true;
        _unsent.Clear();
    }
}
