namespace Runemarch.Client.Data;

/// <summary>A table whose rows belong together in groups and are found by group, not by id.</summary>
public abstract class GroupTable<TTable, TRow> : DesignDataTable<TTable, TRow>
    where TTable : GroupTable<TTable, TRow>, new()
    where TRow : DesignDataItem, new()
{
    private readonly Dictionary<int, List<TRow>> groups = [];

    protected abstract int GroupOf(TRow row);

    public override void OnInit()
    {
        MaxDataId = -1;
        groups.Clear();
        foreach (var row in DataList)
            AddToGroup(row);
    }

    protected virtual void AddToGroup(TRow row)
    {
        if (!groups.TryGetValue(GroupOf(row), out var rows))
            groups[GroupOf(row)] = rows = [];
        rows.Add(row);
    }

    /// <summary>The group's own list, which callers leave as it is; null when no row belongs to the group.</summary>
    protected List<TRow>? FindGroup(int group) => groups.GetValueOrDefault(group);

    /// <summary>
    /// The group's rows with every include replaced by the group that it names. A group that is already being
    /// expanded is skipped, so includes in a circle end.
    /// </summary>
    protected List<TRow> Expand(int group, Func<TRow, int?> includedGroup, Func<TRow, bool>? applies = null)
    {
        var result = new List<TRow>();
        AddGroup(group, []);
        return result;

        void AddGroup(int current, List<int> open)
        {
            if (open.Contains(current) || FindGroup(current) is not { } rows)
                return;
            open.Add(current);
            foreach (var row in rows)
            {
                if (applies?.Invoke(row) == false)
                    continue;
                if (includedGroup(row) is { } included)
                    AddGroup(included, open);
                else
                    result.Add(row);
            }
            open.RemoveAt(open.Count - 1);
        }
    }
}
