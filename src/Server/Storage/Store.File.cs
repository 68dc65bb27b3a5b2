using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Runemarch.Server.Storage;

// Opening the file: it is this server's alone, and nothing is written into one that isn't sound.
public sealed partial class Store
{
    private const int Layout = 3;

    private const int Busy = 5;
    private const int Corrupt = 11;
    private const int NoDatabase = 26;
    private const int NoCheckpointOnClose = 1006;
    private const int SmallestPage = 512;

    private const string CreateTables = """
        CREATE TABLE player (
            id INTEGER PRIMARY KEY,
            account TEXT NOT NULL UNIQUE,
            code_hash BLOB,
            name_key TEXT,
            duel INTEGER,
            team INTEGER,
            state BLOB NOT NULL
        );
        CREATE INDEX player_by_name ON player (name_key);
        CREATE INDEX player_by_duel ON player (duel DESC) WHERE duel IS NOT NULL;
        CREATE INDEX player_by_team ON player (team DESC) WHERE team IS NOT NULL;
        CREATE TABLE IF NOT EXISTS preference (
            player INTEGER NOT NULL,
            number INTEGER NOT NULL,
            value BLOB NOT NULL,
            PRIMARY KEY (player, number)
        ) WITHOUT ROWID;
        CREATE TABLE thing (
            shelf TEXT NOT NULL,
            id INTEGER NOT NULL,
            key TEXT,
            owner INTEGER NOT NULL,
            score INTEGER NOT NULL,
            body BLOB NOT NULL,
            PRIMARY KEY (shelf, id)
        );
        CREATE UNIQUE INDEX thing_by_key ON thing (shelf, key) WHERE key IS NOT NULL;
        CREATE INDEX thing_by_owner ON thing (shelf, owner, id);
        CREATE INDEX thing_by_score ON thing (shelf, score DESC, id);
        CREATE TABLE shelf (name TEXT PRIMARY KEY, last_id INTEGER NOT NULL) WITHOUT ROWID;
        """;

    /// <summary>How many players have each score: a place is a sum over scores, however many players there are.</summary>
    private const string CreateStandings = """
        CREATE TABLE standing (board TEXT NOT NULL, score INTEGER NOT NULL, players INTEGER NOT NULL, PRIMARY KEY (board, score)) WITHOUT ROWID;
        INSERT INTO standing SELECT 'duel', duel, count(*) FROM player WHERE duel IS NOT NULL GROUP BY duel;
        INSERT INTO standing SELECT 'team', team, count(*) FROM player WHERE team IS NOT NULL GROUP BY team;
        CREATE TRIGGER count_standings AFTER UPDATE OF duel, team ON player BEGIN
            UPDATE standing SET players = players - 1 WHERE (board = 'duel' AND score = old.duel) OR (board = 'team' AND score = old.team);
            INSERT INTO standing SELECT 'duel', new.duel, 1 WHERE new.duel IS NOT NULL ON CONFLICT DO UPDATE SET players = players + 1;
            INSERT INTO standing SELECT 'team', new.team, 1 WHERE new.team IS NOT NULL ON CONFLICT DO UPDATE SET players = players + 1;
        END;
        """;

    private readonly string _file;

    /// <param name="file">Empty keeps everything in memory.</param>
    /// <exception cref="StartException">The file is damaged, in use, or can't be written.</exception>
    public Store(string file)
    {
        _file = file.Length > 0 ? Path.GetFullPath(file) : ":memory:";
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = _file, Pooling = false, DefaultTimeout = 1 }.ToString());
        try
        {
            if (file.Length > 0)
                PrepareFolder();
            _connection.Open();
            Prepare(Inspect());
        }
        catch (Exception exception)
        {
            // Closing would move the log into the file.
            if (_connection.Handle is { } handle)
                SQLitePCL.raw.sqlite3_db_config(handle, NoCheckpointOnClose, 1, out _);
            Dispose();
            throw exception as StartException ?? Explain(exception);
        }
    }

    /// <summary>Players of the first layout wait in the table <c>old_player</c> to be carried over.</summary>
    public bool HasOldPlayers => Value("SELECT 1 FROM sqlite_schema WHERE name = 'old_player'") is not null;

    /// <summary>What went wrong with the file, and what to do about it.</summary>
    public StartException Explain(Exception fault) => fault switch
    {
        SqliteException { SqliteErrorCode: Busy } => new($"The data file {_file} is in use by another server or game: close that one, or name another file with --data.", fault),
        SqliteException { SqliteErrorCode: Corrupt or NoDatabase } or JsonException => Damaged(fault),
        _ => new($"The data file {_file} can't be written: make room on its disk and allow writing to it and its folder, or name another file with --data.", fault),
    };

    /// <summary>Writes the file anew, so that nothing of what was deleted stays in it.</summary>
    public void Compact()
    {
        Run("VACUUM");
        Run("PRAGMA wal_checkpoint(TRUNCATE)");
    }

    private void PrepareFolder()
    {
        // The game's own --data names one.
        if (Directory.Exists(_file) || Path.EndsInDirectorySeparator(_file))
            throw new StartException($"{_file} is a folder: name the file that keeps the players, {Path.Combine(_file, "players.db")}, say.");
        Directory.CreateDirectory(Path.GetDirectoryName(_file)!);
        if (new FileInfo(_file) is { Exists: true, Length: > 0 and < SmallestPage })
            throw Damaged();
    }

    private StartException Damaged(Exception? fault = null)
    {
        // What a crash has left there would be written into the backup.
        var rest = File.Exists(_file + "-wal") ? $" and take {_file}-wal away" : "";
        return new($"The data file {_file} is damaged or not one of this game: put a backup in its place{rest}, or move it away to begin anew.", fault) { IsDamage = true };
    }

    /// <summary>Only reads; the lock that it takes is held until the server ends.</summary>
    private long Inspect()
    {
        Run("PRAGMA locking_mode = EXCLUSIVE");
        var layout = Number("PRAGMA user_version");
        if (layout > Layout)
            throw new StartException($"The data file {_file} was written by a newer server: start that one, or name another file with --data.");
        var isOurs = layout > 0
            ? Value("SELECT 1 FROM sqlite_schema WHERE name = 'preference'") is not null
            : Number("SELECT count(*) FROM sqlite_schema") == 0;
        return isOurs && Value("PRAGMA quick_check(1)") is "ok" ? layout : throw Damaged();
    }

    private void Prepare(long layout)
    {
        // The log is moved into the file whenever it has a thousand pages, and cut back after a round that was larger.
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");
        Run("PRAGMA journal_size_limit = 8000000");
        var changes = layout switch
        {
            0 => CreateTables + CreateStandings,
            1 => "ALTER TABLE player RENAME TO old_player;" + CreateTables + CreateStandings,
            2 => CreateStandings,
            _ => "",
        };
        // Written at every start: a file that takes nothing shows now, not at the first purchase.
        using var command = new SqliteCommand($"BEGIN EXCLUSIVE; {changes} PRAGMA user_version = {Layout}; COMMIT;", _connection);
        command.ExecuteNonQuery();
    }
}
