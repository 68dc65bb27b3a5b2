using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>What the loader needs of a table whose type it doesn't know.</summary>
public interface IDesignDataSingleton
{
    void Touch();
    void Init();
    void Read(ReadOnlyMemory<byte> bytes);
}

/// <summary>
/// A table of design rows, found by id. Each client has its own current table of a type; before one is loaded it
/// reads as empty.
/// </summary>
public abstract class DesignDataTable<TTable, TRow> : IDesignDataSingleton
    where TTable : DesignDataTable<TTable, TRow>, new()
    where TRow : DesignDataItem, new()
{
    private static readonly WorldValue<TTable> instance = new(static () => new TTable());

    public static TTable Instance => instance.Value;

    public List<TRow> DataList = [];
    public Dictionary<int, TRow> DataMap { get; } = [];

    /// <summary>0 until the table is indexed, -1 when its rows aren't found by id.</summary>
    public int MaxDataId { get; protected set; }

    /// <summary>Makes a table of these rows the current one.</summary>
    public static TTable Fill(params IEnumerable<TRow> rows)
    {
        var table = new TTable { DataList = [.. rows] };
        table.Touch();
        table.Init();
        return table;
    }

    public virtual void Touch() => instance.Value = (TTable)this;

    public virtual void Init()
    {
        if (MaxDataId == 0)
            OnInit();
    }

    public virtual void OnInit()
    {
        MaxDataId = 0;
        DataMap.Clear();
        DataMap.EnsureCapacity(DataList.Count);
        foreach (var row in DataList)
        {
            DataMap[row.id] = row;
            MaxDataId = Math.Max(MaxDataId, row.id);
        }
    }

    public TRow? GetData(int id) => DataMap.GetValueOrDefault(id);

    public int GetMaxID() => MaxDataId;

    public void Read(ReadOnlyMemory<byte> bytes) => DataList = DesignRows.Read<TRow>(bytes);
}
