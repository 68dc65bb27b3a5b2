/*
 * Holds board set-ups, several rows to a group, and hands out the rows of one group by its number.
 */
namespace Runemarch.Client.Data;

/// <summary>A board set-up that must hold, as up to three placements.</summary>
public class SpecialCaseGameData : DesignDataItem
{
    public const int MAX_SPC_NUM = 3;

    [DesignDataMapping(isRequired: true)] public int group;
    /// <summary>
    /// The six arrays run in parallel: posx[1], posy[1], team[1], chartype[1], flag[1] and value[1]
    /// belong to the same placement.
    /// </summary>
    [DesignDataMapping(arraySize: MAX_SPC_NUM)] public int[] posx = new int[MAX_SPC_NUM];
    [DesignDataMapping(arraySize: MAX_SPC_NUM)] public int[] posy = new int[MAX_SPC_NUM];
    [DesignDataMapping(arraySize: MAX_SPC_NUM)] public int[] team = new int[MAX_SPC_NUM];
    [DesignDataMapping(arraySize: MAX_SPC_NUM)] public int[] chartype = new int[MAX_SPC_NUM];
    [DesignDataMapping(arraySize: MAX_SPC_NUM)] public int[] flag = new int[MAX_SPC_NUM];
    [DesignDataMapping(arraySize: MAX_SPC_NUM)] public int[] value = new int[MAX_SPC_NUM];
}

public sealed class SpecialCaseDataPacket : GroupTable<SpecialCaseDataPacket, SpecialCaseGameData>
{
    protected override int GroupOf(SpecialCaseGameData row) => row.group;

    /// <summary>
    /// An unknown group gives an empty list, so callers can loop without a null check.
    /// </summary>
    public List<SpecialCaseGameData> GetSPC(int id) => FindGroup(id) ?? [];
}
