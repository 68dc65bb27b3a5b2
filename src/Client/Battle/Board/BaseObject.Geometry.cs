namespace Runemarch.Client.Battle.Board;

public partial class BaseObject
{
    private Footprint Cells => new(chessPosition, volume);

    public bool IsOnPosition(MapVector pos) => Cells.Covers(pos);

    public bool IsOnPosition(MapVector pos, int tVolume) => Cells.Overlaps(new Footprint(pos, tVolume));

    public bool IsOnPosition(BaseObject obj) => Cells.Overlaps(obj.Cells);

    /// <summary>Steps from a cell to the nearest cell that this object covers.</summary>
    public int GetFinalDistance(MapVector pos) => Cells.StepsTo(pos);

    /// <summary>The same with this object placed elsewhere.</summary>
    public int GetFinalDistance(MapVector pos, MapVector chessPos) => new Footprint(chessPos, volume).StepsTo(pos);

    public int GetFinalDistance(BaseObject obj) => Cells.StepsTo(obj.Cells);

    /// <summary>Distance when diagonal steps count as one.</summary>
    public int GetSightDistance(BaseObject obj) => Cells.SightTo(obj.Cells);

    public MapVector GetFinalDirection(MapVector pos) => Cells.DirectionTo(pos);

    public MapVector GetFinalDirection(BaseObject obj) => Cells.DirectionTo(obj.Cells);

    /// <summary>A shortest way to an entry of a move search, start included; none when the cells don't connect.</summary>
    public List<MapNode>? GetFinalPath(List<MapNode> path, int end, bool shuffle) => MapPath.Shortest(path, end, shuffle);

    /// <summary>A shortest way that prefers cells of high value.</summary>
    public List<MapVector>? GetFinalScorePath(List<MapNode> path, int end, bool shuffle) => MapPath.BestScored(path, end, shuffle);
}
