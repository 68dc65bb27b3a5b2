using Microsoft.Data.Sqlite;

namespace Runemarch.Server.Storage;

/// <summary>
/// The data file. Writes gather in one transaction until <see cref="Commit"/>; those since the last <see cref="KeepStep"/> can be
/// taken back alone. What was committed survives a kill at any moment.
/// </summary>
public sealed partial class Store : IDisposable
{
    private const int BrokenRule = 19;

    private readonly SqliteConnection _connection;
    private readonly Dictionary<string, SqliteCommand> _prepared = [];
    private bool _isWriting;
    private bool _isInStep;

    /// <summary>The disk has refused something: all since the last commit is lost.</summary>
    private SqliteException? _fault;

    /// <summary>The first column of the first row; null without a row.</summary>
    public object? Value(string sql, params ReadOnlySpan<object?> values) =>
        Rows(sql, static row => row.GetValue(0), values) is [var first and not DBNull, ..] ? first : null;

    public long Number(string sql, params ReadOnlySpan<object?> values) => (long)(Value(sql, values) ?? 0L);

    /// <param name="values">In the statement they are called $1, $2 and so on.</param>
    public List<T> Rows<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        try
        {
            using var reader = Prepared(sql, values).ExecuteReader();
            var rows = new List<T>();
            while (reader.Read())
                rows.Add(read(reader));
            return rows;
        }
        catch (SqliteException exception) when (_isWriting && exception.SqliteErrorCode != BrokenRule)
        {
            _fault ??= exception;
            throw;
        }
    }

    public void Write(string sql, params ReadOnlySpan<object?> values)
    {
        if (_fault is not null)
            throw new IOException("The data file takes nothing more in this round.", _fault);
        if (!_isWriting)
        {
            _isWriting = true;
            Run("BEGIN");
        }
        if (!_isInStep)
        {
            _isInStep = true;
            Run("SAVEPOINT step");
        }
        Run(sql, values);
    }

    public void KeepStep() => EndStep("RELEASE step");

    public void UndoStep() => EndStep("ROLLBACK TO step", "RELEASE step");

    /// <summary>Everything written since the last commit becomes lasting at once, or none of it: then this tells why.</summary>
    public Exception? Commit()
    {
        if (!_isWriting)
            return null;
        Attempt("COMMIT");
        var fault = _fault;
        if (fault is not null && SQLitePCL.raw.sqlite3_get_autocommit(_connection.Handle) == 0)
            Run("ROLLBACK");
        (_isWriting, _isInStep, _fault) = (false, false, null);
        return fault;
    }

    public void Dispose()
    {
        foreach (var command in _prepared.Values)
            command.Dispose();
        _connection.Dispose();
    }

    private void EndStep(params ReadOnlySpan<string> statements)
    {
        if (!_isInStep)
            return;
        _isInStep = false;
        foreach (var statement in statements)
            Attempt(statement);
    }

    private void Attempt(string sql)
    {
        try
        {
            if (_fault is null)
                Run(sql);
        }
        catch (SqliteException exception)
        {
            _fault ??= exception;
        }
    }

    private void Run(string sql, params ReadOnlySpan<object?> values) => Rows(sql, static _ => 0, values);

    private SqliteCommand Prepared(string sql, ReadOnlySpan<object?> values)
    {
        if (!_prepared.TryGetValue(sql, out var command))
        {
            _prepared[sql] = command = new SqliteCommand(sql, _connection);
            for (var i = 1; i <= values.Length; i++)
                command.Parameters.Add(new SqliteParameter { ParameterName = $"${i}" });
        }
        for (var i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }
}
