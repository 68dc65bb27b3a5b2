using Runemarch.Client.Net;
using Runemarch.Server.Matches;
using Runemarch.Server.Stages;
using Runemarch.Server.Storage;

namespace Runemarch.Server.People;

/// <summary>A player who is known here, connected or not. There is one such object a player, for as long as anybody holds it.</summary>
public sealed partial class Player : Page
{
    /// <summary>Account numbers of this server's own making lie below those that a sign-in gives out.</summary>
    internal const long OwnNumbers = 9_000_000_000;

    private readonly PlayerTable _table;
    private PlayerState? _state;
    private byte[] _stored = [];
    private PlayerTable.Listing _listed;

    internal Player(PlayerTable table, uint id, string account) => (_table, Id, Account) = (table, id, account);

    public uint Id { get; }

    /// <summary>The text with which the player signs in.</summary>
    public string Account { get; }

    /// <summary>Whatever a step changes here is stored with it, or undone. Ask for it anew in every step.</summary>
    public PlayerState State
    {
        get
        {
            _table.Ledger.Open(this);
            return Glance;
        }
    }

    /// <summary>The state for reading only, which costs less: for lists of many players.</summary>
    public PlayerState Glance => _state ?? Load();

    public string Name => Glance.Name;

    public bool HasName => Name.Length > 0;

    /// <summary>One of the game's own characters: always about, never connected, and no answer ever comes from it.</summary>
    public bool IsMadeUp => Id >= MadeUpPeople.FirstId;

    /// <summary>May send text commands; the server was started so.</summary>
    public bool IsGameMaster { get; internal init; }

    public Session? Session { get; set; }

    public bool IsOnline => Session is { IsClosed: false };

    /// <summary>What the client last told: 0 lobby, 1 match, 2 other battle, 3 replay.</summary>
    public int Activity { get; set; }

    /// <summary>The connection over which the last battle against the computer began. Another one of the same sign-in means a cut link.</summary>
    public Session? BattleSession { get; set; }

    /// <summary>What the client was told last about a battle against the computer. It asks again when the link was cut under the answer.</summary>
    public StageAnswer? StageAnswer { get; set; }

    /// <summary>The room, the search or the match that the player is in.</summary>
    public Room? Room { get; set; }

    public Battle? Battle { get; set; }

    /// <summary>Somebody else's match that the player looks at.</summary>
    public Battle? Watched { get; set; }

    /// <summary>The account as a number: clients keep what they store by it.</summary>
    public string AccountNumber =>
        Account.Length <= 18 && long.TryParse(Account, System.Globalization.NumberStyles.None, null, out _) ? Account : $"{OwnNumbers + Id}";

    /// <summary>Reaches a player who has entered; any other hears how things stand at the next login.</summary>
    public void Send(FlashBaseRequest message) => Send(message.GetBuffer(out var length).AsSpan(0, length));

    public void Send(ReadOnlySpan<byte> message)
    {
        if (Session is { IsInside: true } session)
            session.Send(message);
    }

    /// <summary>For a player whose row is new and empty.</summary>
    internal void Begin(PlayerState state)
    {
        _state = state;
        _table.Ledger.Open(this);
    }

    internal override bool Write()
    {
        if (_state is null || StoredForm.IfChanged(_state, _stored) is not { } changed)
            return false;
        var listing = PlayerTable.Listing.Of(_state);
        _table.Save(Id, changed, listing == _listed ? null : listing);
        (_stored, _listed) = (changed, listing);
        return true;
    }

    internal override void Revert(bool wasWritten)
    {
        if (wasWritten || (_state is not null && StoredForm.IfChanged(_state, _stored) is not null))
            _state = null;
    }

    private PlayerState Load()
    {
        _stored = _table.Load(Id);
        _state = StoredForm.Read<PlayerState>(_stored);
        _listed = PlayerTable.Listing.Of(_state);
        return _state;
    }
}
