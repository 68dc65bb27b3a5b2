using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Runemarch.Server.People;

/// <summary>The file that remembers the players. What was committed survives a kill at any moment.</summary>
public sealed class Store : IDisposable
{
    private const int Layout = 1;

    private const string CreateTables = """
        CREATE TABLE player (
            id INTEGER PRIMARY KEY,
            account TEXT NOT NULL UNIQUE,
            name TEXT UNIQUE COLLATE NOCASE,
            code TEXT NOT NULL DEFAULT '',
            state TEXT NOT NULL
        );
        CREATE TABLE preference (
            player INTEGER NOT NULL,
            number INTEGER NOT NULL,
            value BLOB NOT NULL,
            PRIMARY KEY (player, number)
        ) WITHOUT ROWID;
        """;

    private readonly SqliteConnection _connection;
    private SqliteTransaction? _transaction;

    /// <param name="file">Empty keeps everything in memory.</param>
    public Store(string file)
    {
        if (file.Length > 0)
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder
        {
            DataSource = file.Length > 0 ? file : ":memory:",
            Pooling = false,
        }.ToString());
        _connection.Open();
        Execute("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 0;");
        Prepare();
    }

    public uint HighestId => Convert.ToUInt32(Scalar("SELECT coalesce(max(id), 0) FROM player"));

    public (uint Id, PlayerState State, string Code)? FindPlayer(string account)
    {
        using var command = Command("SELECT id, state, code FROM player WHERE account = $account", ("$account", account));
        using var reader = command.ExecuteReader();
        return reader.Read() ? ((uint)reader.GetInt64(0), Read(reader.GetString(1)), reader.GetString(2)) : null;
    }

    public string? FindAccount(uint id) => Scalar("SELECT account FROM player WHERE id = $id", ("$id", id)) as string;

    public bool IsNameTaken(string name) => Scalar("SELECT 1 FROM player WHERE name = $name", ("$name", name)) is not null;

    public List<(int Number, byte[] Value)> FindPreferences(uint player)
    {
        using var command = Command("SELECT number, value FROM preference WHERE player = $player ORDER BY number", ("$player", player));
        using var reader = command.ExecuteReader();
        var found = new List<(int, byte[])>();
        while (reader.Read())
            found.Add((reader.GetInt32(0), reader.GetFieldValue<byte[]>(1)));
        return found;
    }

    public void SavePlayer(Player player) => Write(
        """
        INSERT INTO player (id, account, name, code, state) VALUES ($id, $account, $name, $code, $state)
        ON CONFLICT (id) DO UPDATE SET name = $name, code = $code, state = $state
        """,
        ("$id", player.Id),
        ("$account", player.Account),
        ("$name", player.HasName ? player.State.Name : DBNull.Value),
        ("$code", player.AuthCode),
        ("$state", JsonSerializer.Serialize(player.State, PlayerJson.Default.PlayerState)));

    public void SavePreference(uint player, int number, byte[] value) => Write(
        "INSERT OR REPLACE INTO preference (player, number, value) VALUES ($player, $number, $value)",
        ("$player", player), ("$number", number), ("$value", value));

    /// <summary>Everything written since the last commit becomes lasting at once, or none of it.</summary>
    public void Commit()
    {
        _transaction?.Commit();
        _transaction?.Dispose();
        _transaction = null;
    }

    public void Rollback()
    {
        _transaction?.Dispose();
        _transaction = null;
    }

    /// <summary>
    /// Any thread: moves what was committed from the log into the file. It waits for the disk, so the realm doesn't do it.
    /// </summary>
    public void TidyUp()
    {
        if (_connection.DataSource == ":memory:")
            return;
        using var own = new SqliteConnection(_connection.ConnectionString);
        own.Open();
        using var command = own.CreateCommand();
        command.CommandText = "PRAGMA wal_checkpoint(PASSIVE)";
        command.ExecuteNonQuery();
    }

    public void Dispose()
    {
        _transaction?.Dispose();
        _connection.Dispose();
    }

    private static PlayerState Read(string state) => JsonSerializer.Deserialize(state, PlayerJson.Default.PlayerState) ?? new PlayerState();

    private void Prepare()
    {
        var layout = Convert.ToInt32(Scalar("PRAGMA user_version"));
        if (layout > Layout)
            throw new InvalidDataException($"The players' file was written by a newer server (layout {layout}, this one knows {Layout}). Start that one, or name another file.");
        if (layout < 1)
            Execute($"BEGIN; {CreateTables} PRAGMA user_version = {Layout}; COMMIT;");
    }

    private void Write(string sql, params ReadOnlySpan<(string, object)> values)
    {
        _transaction ??= _connection.BeginTransaction();
        using var command = Command(sql, values);
        command.ExecuteNonQuery();
    }

    private void Execute(string sql)
    {
        using var command = Command(sql);
        command.ExecuteNonQuery();
    }

    private object? Scalar(string sql, params ReadOnlySpan<(string, object)> values)
    {
        using var command = Command(sql, values);
        return command.ExecuteScalar();
    }

    private SqliteCommand Command(string sql, params ReadOnlySpan<(string Name, object Value)> values)
    {
        var command = _connection.CreateCommand();
        command.CommandText = sql;
        command.Transaction = _transaction;
        foreach (var (name, value) in values)
            command.Parameters.AddWithValue(name, value);
        return command;
    }
}
