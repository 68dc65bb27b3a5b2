using Runemarch.Server.Messages;

namespace Runemarch.Server.Storage;

/// <summary>
/// All stored things of one kind. Change one that you got from here and it is stored with the step; keep its id, not the
/// thing, for a later step.
/// </summary>
/// <param name="name">Stands in the data file: it never changes.</param>
public sealed class Shelf<T>(Ledger ledger, string name) where T : Thing
{
    private const string Select = "SELECT id, body FROM thing WHERE shelf = $1";

    private readonly Dictionary<uint, Sheet> _open = [];

    public int Count => (int)Current.Number("SELECT count(*) FROM thing WHERE shelf = $1", name);

    private Store Store => ledger.Store;

    /// <summary>The store, with all that this step has changed so far.</summary>
    private Store Current
    {
        get
        {
            ledger.WriteOpenPages();
            return Store;
        }
    }

    public T Add(T thing)
    {
        thing.Id = (uint)Store.Number("SELECT last_id FROM shelf WHERE name = $1", name) + 1;
        Store.Write("INSERT OR REPLACE INTO shelf (name, last_id) VALUES ($1, $2)", name, thing.Id);
        Open(thing, []).Write();
        return thing;
    }

    public void Remove(T thing)
    {
        if (_open.Remove(thing.Id, out var sheet))
            sheet.IsRemoved = true;
        Store.Write("DELETE FROM thing WHERE shelf = $1 AND id = $2", name, thing.Id);
    }

    public T? Find(uint id) => _open.TryGetValue(id, out var sheet) ? sheet.Thing : Fetch(Store, $"{Select} AND id = $2", name, id).FirstOrDefault();

    public T? FindByKey(string key) => Fetch(Current, $"{Select} AND key = $2", name, Typed.KeyOf(key)).FirstOrDefault();

    /// <summary>Those whose key holds the text, the highest score first. It reads the whole shelf's keys.</summary>
    public List<T> Search(string partOfKey, int most) =>
        Fetch(Current, $"{Select} AND instr(key, $2) > 0 ORDER BY score DESC, id LIMIT $3", name, Typed.KeyOf(partOfKey), most);

    /// <summary>The oldest first.</summary>
    public List<T> OfOwner(long owner) => Fetch(Current, $"{Select} AND owner = $2 ORDER BY id", name, owner);

    public int CountOfOwner(long owner) => (int)Current.Number("SELECT count(*) FROM thing WHERE shelf = $1 AND owner = $2", name, owner);

    /// <summary>The highest score first; of equals the older.</summary>
    public List<T> Best(int most, int skipped = 0) => Fetch(Current, $"{Select} ORDER BY score DESC, id LIMIT $2 OFFSET $3", name, most, skipped);

    /// <summary>Its place among the <see cref="Best"/>, from 0.</summary>
    public int PlaceOf(T thing) => (int)Current.Number(
        "SELECT count(*) FROM thing WHERE shelf = $1 AND score >= $2 AND (score > $2 OR id < $3)", name, thing.ShelfScore, thing.Id);

    /// <summary>Clears out what has expired, on a shelf whose score is a time.</summary>
    public void RemoveBelow(long score)
    {
        foreach (var sheet in _open.Values.Where(sheet => sheet.Thing.ShelfScore < score).ToArray())
            Remove(sheet.Thing);
        Current.Write("DELETE FROM thing WHERE shelf = $1 AND score < $2", name, score);
    }

    /// <summary>For what exists once, such as the running season.</summary>
    public T Only(Func<T> make) => Find(1) ?? Add(make());

    private List<T> Fetch(Store store, string sql, params ReadOnlySpan<object?> values) => store
        .Rows(sql, static row => (Id: (uint)row.GetInt64(0), Body: row.GetFieldValue<byte[]>(1)), values)
        .ConvertAll(row => (_open.GetValueOrDefault(row.Id) ?? Open(StoredForm.Read<T>(row.Body), row.Body)).Thing);

    private Sheet Open(T thing, byte[] stored)
    {
        var sheet = _open[thing.Id] = new Sheet(this, thing, stored);
        ledger.Open(sheet);
        return sheet;
    }

    private void Save(T thing, byte[] body) => Store.Write(
        """
        INSERT INTO thing (shelf, id, key, owner, score, body) VALUES ($1, $2, $3, $4, $5, $6)
        ON CONFLICT (shelf, id) DO UPDATE SET key = $3, owner = $4, score = $5, body = $6
        """,
        name, thing.Id, thing.ShelfKey is { } key ? Typed.KeyOf(key) : null, thing.ShelfOwner, thing.ShelfScore, body);

    /// <summary>A thing is in memory for one step only, so there is nothing to revert.</summary>
    private sealed class Sheet(Shelf<T> shelf, T thing, byte[] stored) : Page
    {
        private byte[] _stored = stored;

        public T Thing { get; } = thing;

        public bool IsRemoved { get; set; }

        internal override bool Write()
        {
            if (IsRemoved || StoredForm.IfChanged(Thing, _stored) is not { } body)
                return false;
            shelf.Save(Thing, body);
            _stored = body;
            return true;
        }

        internal override void Revert(bool wasWritten)
        {
        }

        internal override void Close() => shelf._open.Remove(Thing.Id);
    }
}
