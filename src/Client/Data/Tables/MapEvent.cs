namespace Runemarch.Client.Data;

/// <summary>A line of a stage's script: when it happens, what happens, and where.</summary>
public class MapEventGameData : DesignDataItem
{
    public const int EVENT_TYPE_INCLUDE = 99;

    [DesignDataMapping(isRequired: true)] public int group_id;
    /// <summary>0: at every difficulty.</summary>
    public int difficulty;
    [DesignDataMapping(isRequired: true)] public int event_type;
    [DesignDataMapping(arraySize: 3)] public int[] event_arg = new int[3];
    public int action_type;
    [DesignDataMapping(arraySize: 3)] public int[] action_arg = new int[3];
    public int pos_type;
    [DesignDataMapping(arraySize: 4)] public int[] pos_arg = new int[4];
}

public sealed class MapEventDataPacket : GroupTable<MapEventDataPacket, MapEventGameData>
{
    protected override int GroupOf(MapEventGameData row) => row.group_id;

    public List<MapEventGameData> GetMapEvent(int group, int difficulty) => Expand(
        group,
        row => row.event_type == MapEventGameData.EVENT_TYPE_INCLUDE ? row.event_arg[0] : null,
        row => row.difficulty == 0 || row.difficulty == difficulty);
}
