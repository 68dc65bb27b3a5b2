using Runemarch.Client.Battle.Board;

namespace Runemarch.Tests.Client.Board;

/// <summary>Cells as short texts, "column row" each: tables of tests stay readable.</summary>
internal static class Cells
{
    public static string Text(IEnumerable<MapVector> cells) => string.Join(" ", cells.Select(static cell => $"{cell.x},{cell.y}"));

    public static string Text(IEnumerable<MapNode> nodes) => Text(nodes.Select(static node => node.position));

    public static MapVector Parse(string cell)
    {
        var parts = cell.Split(',');
        return new MapVector(int.Parse(parts[0]), int.Parse(parts[1]));
    }

    /// <summary>"0,0=0 0,1=1": a search result, cell and distance.</summary>
    public static List<MapNode> Nodes(string text) =>
        [.. text.Split(' ').Select(static node => new MapNode(Parse(node.Split('=')[0]), int.Parse(node.Split('=')[1])))];
}
