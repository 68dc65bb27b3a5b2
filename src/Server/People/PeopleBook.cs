using Microsoft.Data.Sqlite;
using Runemarch.Engine;

namespace Runemarch.Server.People;

/// <summary>The players: found by account or id, made at their first login, stored when they have changed.</summary>
public sealed class PeopleBook(Store store, Agenda agenda)
{
    /// <summary>0 is the computer, 1 the tutorial; made-up people would follow.</summary>
    private const uint FirstId = 1000;

    private readonly Dictionary<string, Player> _byAccount = [];
    private readonly Dictionary<uint, Player> _byId = [];
    private readonly HashSet<Player> _changed = [];
    private uint _lastId = Math.Max(store.HighestId, FirstId - 1);

    public Player? FindKnown(string account)
    {
        if (_byAccount.TryGetValue(account, out var known))
            return known;
        return store.FindPlayer(account) is { } row
            ? Remember(new Player(row.Id, account, row.State) { AuthCode = row.Code })
            : null;
    }

    public Player FindOrMake(string account)
    {
        if (FindKnown(account) is { } known)
            return known;
        var player = Remember(new Player(++_lastId, account, FirstSteps.MakeState(agenda.Seconds)));
        Touch(player);
        return player;
    }

    public Player? Find(uint id)
    {
        if (_byId.TryGetValue(id, out var known))
            return known;
        return store.FindAccount(id) is { } account ? FindKnown(account) : null;
    }

    public bool IsNameFree(string name) =>
        !_byId.Values.Any(player => string.Equals(player.State.Name, name, StringComparison.OrdinalIgnoreCase)) && !store.IsNameTaken(name);

    /// <summary>The player has changed: it is stored before the answers of this round leave.</summary>
    public void Touch(Player player) => _changed.Add(player);

    public List<(int Number, byte[] Value)> GetPreferences(Player player) => store.FindPreferences(player.Id);

    public void SetPreference(Player player, int number, byte[] value) => store.SavePreference(player.Id, number, value);

    /// <summary>False when the disk refuses: then nothing that was promised in this round may leave.</summary>
    public bool TryCommit()
    {
        try
        {
            foreach (var player in _changed)
                store.SavePlayer(player);
            _changed.Clear();
            store.Commit();
            return true;
        }
        catch (SqliteException exception)
        {
            Log.Exception(exception);
            return false;
        }
    }

    /// <summary>Forgets what is held in memory, so that the next login reads what the disk has.</summary>
    public void Forget()
    {
        _changed.Clear();
        _byAccount.Clear();
        _byId.Clear();
        store.Rollback();
    }

    private Player Remember(Player player)
    {
        _byAccount.Add(player.Account, player);
        _byId.Add(player.Id, player);
        return player;
    }
}
