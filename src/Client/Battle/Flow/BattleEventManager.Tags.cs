using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

/// <summary>Which cells of a tag are asked for.</summary>
public enum BattleEventTagMode
{
    /// <summary>All of them.</summary>
    None = 0,

    /// <summary>Those on which a unit can stand.</summary>
    CantStop = 1,

    /// <summary>Those without a unit of the same tag.</summary>
    SameTag = 2,
}

/// <summary>One cell of a tag. A team above 0 gets the units that are placed there.</summary>
public readonly record struct TagRecord(MapVector pos, int team);

public sealed partial class BattleEventManager
{
    private readonly Dictionary<int, List<TagRecord>> _tagList = [];

    /// <summary>Adds a cell to a tag.</summary>
    public void AddTagPosition(int tag, MapVector pos, int team)
    {
        if (!_tagList.TryGetValue(tag, out var records))
            _tagList[tag] = records = [];
        records.Add(new TagRecord(pos, team));
    }

    public List<MapVector> GetAllTagPosition(int tag, BattleEventTagMode mode)
    {
        var cells = new List<MapVector>();
        if (!_tagList.TryGetValue(tag, out var records))
            return cells;
        foreach (var record in records)
        {
            if (mode == BattleEventTagMode.None || !IsTaken(record.pos, tag, mode))
                cells.Add(record.pos);
        }
        return cells;
    }

    /// <summary>One of the tag's cells, or the error cell.</summary>
    public MapVector GetTagPosition(int tag, BattleEventTagMode mode)
    {
        var cells = GetAllTagPosition(tag, mode);
        return cells.Count switch
        {
            0 => MapVector.error,
            1 => cells[0],
            _ => cells[SceneBattle.Instance.RandNum.Next(cells.Count)],
        };
    }

    private static bool IsTaken(MapVector cell, int tag, BattleEventTagMode mode)
    {
        foreach (var unit in SceneBattle.Instance.chessFactory.CharList)
        {
            if (!unit.isDead && unit.IsOnPosition(cell) && Blocks(unit, tag, mode))
                return true;
        }
        return false;
    }

    private static bool Blocks(CharObject unit, int tag, BattleEventTagMode mode) => mode switch
    {
        BattleEventTagMode.CantStop => !unit.IsStatusNoCollision(),
        BattleEventTagMode.SameTag => unit.chessTag == tag,
        _ => true,
    };
}
