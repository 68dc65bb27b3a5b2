using Runemarch.Client;

namespace Runemarch.Server.People;

/// <summary>The players, connected or not: found by account, id, name or rank. Those whom nobody needs leave the memory.</summary>
public sealed partial class PeopleBook
{
    /// <summary>0 is the computer, 1 the tutorial.</summary>
    private const uint FirstId = 1000;

    /// <summary>So many stay at hand although nobody holds them: rankings, friends, players who come back at once.</summary>
    private const int MostAtHand = 1024;

    private readonly Realm _realm;
    private readonly PlayerTable _table;
    private readonly Dictionary<uint, WeakReference<Player>> _known = [];
    private readonly Player?[] _atHand = new Player?[MostAtHand];
    private int _nextAtHand;
    private uint _lastId;

    public PeopleBook(Realm realm)
    {
        _realm = realm;
        _table = new PlayerTable(realm.Ledger);
        realm.Events.Left += KeepAtHand;
    }

    /// <summary>The game's own characters, the strongest first.</summary>
    public IReadOnlyList<Player> MadeUp { get; private set; } = [];

    public int InMemory => _known.Values.Count(static known => known.TryGetTarget(out _));

    public Player? Find(uint id)
    {
        if (_known.TryGetValue(id, out var known) && known.TryGetTarget(out var player))
            return player;
        return _table.AccountOf(id) is { } account ? Remember(id, account) : null;
    }

    /// <summary>Null when the player isn't connected. It never reads the data file, so clients may try any number of ids.</summary>
    public Player? FindOnline(uint id) => _known.TryGetValue(id, out var known) && known.TryGetTarget(out var player) && player.IsOnline ? player : null;

    public Player? FindKnown(string account) => _table.IdOfAccount(account) is { } id and < MadeUpPeople.FirstId ? Find(id) : null;

    public Player FindOrMake(string account)
    {
        if (FindKnown(account) is { } known)
            return known;
        var player = Add(++_lastId, account, FirstSteps.MakeState(_realm.Rules, _realm.Agenda.Seconds));
        _realm.Events.RaiseCreated(player);
        _realm.Options.PrepareNewcomer?.Invoke(_realm, player);
        return player;
    }

    /// <summary>The oldest accounts; nobody who is made up.</summary>
    public List<Player> First(int most) => _table.FirstIdsBelow(MadeUpPeople.FirstId, most).ConvertAll(id => Find(id)!);

    /// <summary>Whatever the case of the letters.</summary>
    public Player? FindByName(string name)
    {
        _realm.Ledger.WriteOpenPages();
        return _table.IdOfName(name) is { } id ? Find(id) : null;
    }

    /// <summary>By <see cref="Player.AccountNumber"/>.</summary>
    public Player? FindByNumber(long number) =>
        FindKnown($"{number}") ?? (number - Player.OwnNumbers is >= FirstId and < MadeUpPeople.FirstId and var id ? Find((uint)id) : null);

    /// <summary>The highest score first; of equals the older account.</summary>
    public List<Player> Best(Board board, int most, int skipped = 0)
    {
        _realm.Ledger.WriteOpenPages();
        return _table.Best(board, most, skipped).ConvertAll(id => Find(id)!);
    }

    /// <summary>From 0. A player who isn't on the board stands behind its last one.</summary>
    public int PlaceOf(Player player, Board board)
    {
        _realm.Ledger.WriteOpenPages();
        return _table.CountBefore(board, player.Glance.LadderOf(board).Standing ?? 0, player.Id);
    }

    /// <summary>Puts a <see cref="Matches.PastPlaces"/> on the shelf for everybody who stands on a board.</summary>
    public void NotePlaces(string shelf)
    {
        _realm.Ledger.WriteOpenPages();
        _table.NotePlaces(shelf);
    }

    /// <summary>
    /// The code opens the player's door until another one is issued, or the server has been updated: a game that still runs has the old rules
    /// then. Only its hash is kept.
    /// </summary>
    public void IssueCode(Player player, string code) => _table.SaveCode(player.Id, code + Product.VersionOfBattles);

    public bool HasCode(Player player, string code) => _table.HasCode(player.Id, code + Product.VersionOfBattles);

    /// <summary>Once, at the start.</summary>
    internal void Prepare()
    {
        if (_realm.Ledger.Store.HasOldPlayers)
            CarryOver();
        _lastId = Math.Max(_table.HighestIdBelow(MadeUpPeople.FirstId), FirstId - 1);
        MadeUp = [.. MadeUpPeople.Ids.Select(id => Find(id) ?? Add(id, $"\n{id}", MadeUpPeople.MakeState(id, _realm.Rules, _realm.Agenda.Seconds)))];
    }

    private Player Add(uint id, string account, PlayerState state)
    {
        _table.Add(id, account);
        var player = Remember(id, account);
        _realm.Ledger.OnUndo(() => _known.Remove(id));
        player.Begin(state);
        return player;
    }

    private Player Remember(uint id, string account)
    {
        var player = new Player(_table, id, account) { IsGameMaster = _realm.Options.IsEverybodyGameMaster || _realm.Options.GameMasters.Contains(account) };
        _known[id] = new WeakReference<Player>(player);
        KeepAtHand(player);
        return player;
    }

    private void KeepAtHand(Player player)
    {
        _atHand[_nextAtHand] = player;
        _nextAtHand = (_nextAtHand + 1) % MostAtHand;
        if (_nextAtHand != 0)
            return;
        foreach (var (id, known) in _known)
        {
            if (!known.TryGetTarget(out _))
                _known.Remove(id);
        }
    }
}
