using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>The board of the running battle: where its cells lie in the world, and the marks on them.</summary>
public sealed class Map
{
    private const float BoardHeight = 1;

    private static readonly WorldValue<Map?> instance = new();

    private readonly GridPoolManager _gridManager = new();

    public static Map Instance => instance.Value ??= new Map();

    public GridPoolManager GridManager => _gridManager;

    /// <summary>Forgets the board and its marks; the next access makes a new one.</summary>
    public static void Destory()
    {
        instance.Value?._gridManager.Destroy();
        instance.Value = null;
    }

    /// <summary>The point of a footprint's cell that lies farthest along x and z, as the local player sees the board.</summary>
    public Vector3 MapToWorldPoint(MapVector pos, int volume) => BattleGlobal.Instance.IsUpsideDown
        ? new Vector3(-pos.x, BoardHeight, -pos.y)
        : new Vector3(pos.x + volume - MapVector.MAP_WIDTH, BoardHeight, pos.y + volume - MapVector.MAP_HEIGHT);

    /// <summary>The cells as a board bit set.</summary>
    public ServerBitArray MapToBitArray(IReadOnlyList<MapVector> posList)
    {
        var bits = new ServerBitArray();
        for (var i = 0; i < posList.Count; i++)
            bits.SetBit(posList[i].GetHashCode(), true);
        return bits;
    }

    /// <summary>Sorts by distance. Equal ones keep their order, or with shuffling get one that the battle's generator draws.</summary>
    public void Sort(List<MapNode> list, bool shuffle)
    {
        SortByDistance(list);
        if (!shuffle || list.Count < 2)
            return;
        var random = SceneBattle.Instance.RandNum;
        for (var i = 0; i < list.Count;)
        {
            var end = i + 1;
            while (end < list.Count && list[end].distance == list[i].distance)
                end++;
            for (; i < end - 1; i++)
            {
                var r = random.Next(end - i);
                if (r != 0)
                    (list[i], list[i + r]) = (list[i + r], list[i]);
            }
            i = end;
        }
    }

    public void SetGridAdvanced(IReadOnlyList<MapVector> posList, GridType color) => _gridManager.SetGridAdvanced(MapToBitArray(posList), color);

    public void CleanGridAdvanced(GridType color) => _gridManager.CleanGridAdvanced(color);

    public bool CheckRangeAdvanced(MapVector pos, GridType color) => false;

    public void SetEndDrag(MapVector current) => _gridManager.SetDragEndGrid(current);

    public void CleanDragGrid() => _gridManager.CleanDragGrid();

    public void HideDragGrid(MapVector cur) => _gridManager.HideDragGrid(cur);

    public void SetPathGrid(IReadOnlyList<MapVector> path) => _gridManager.SetPathGrid(path);

    /// <summary>Shows a ghost of a unit at a cell: slot 0 for a preview, 1 for the end of a path.</summary>
    public void SetTransModel(MapVector pos, CharObject obj, int index) => _gridManager.SetTransModel(pos, obj, index);

    public void CleanTransModel(int index) => _gridManager.ClearTransModel(index);

    public MapVector LineDirection(BaseObject fromObj, MapVector to) => fromObj.GetFinalDirection(to);

    public MapVector LineDirection(BaseObject from, BaseObject to) => from.GetFinalDirection(to);

    // Stable, so that the shuffle starts from the same order everywhere. The lists are short and nearly sorted.
    private static void SortByDistance(List<MapNode> list)
    {
        for (var i = 1; i < list.Count; i++)
        {
            var node = list[i];
            var at = i;
            for (; at > 0 && list[at - 1].distance > node.distance; at--)
                list[at] = list[at - 1];
            list[at] = node;
        }
    }
}
