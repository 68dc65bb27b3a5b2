namespace Runemarch.Client.Data;

/// <summary>
/// A line of a stage's script: when it happens, what happens, and where. The words for the numbers stand in words.xml;
/// BattleEventManager runs them.
/// </summary>
public class MapEventGameData : DesignDataItem
{
    public const int EVENT_TYPE_INCLUDE = 99;

    [DesignDataMapping(isRequired: true)] public int group_id;
    /// <summary>0: at every difficulty.</summary>
    public int difficulty;

    /// <summary>
    /// When, with <see cref="event_arg"/>. A team of 0 means both.
    /// <list type="bullet">
    /// <item>1 turn_starts, 2 turn_ends: turn, team. Turn 0 with a team is each of its turns; 0, 0 sets the board up.
    /// Or 0, 0 and the number of a side's turn, as players read it above the board</item>
    /// <item>3 unit_dies: unit, team; for units that belong to no player. 4 player_unit_dies: 0, team. 5 tagged_dies: tag, team</item>
    /// <item>6 counter_reaches: value, counter, direction. 7, mana reaches: value, team, direction.
    /// The direction is 0 rising, 1 from either side, 2 falling</item>
    /// <item>99 include: another group, whose lines stand here</item>
    /// </list>
    /// </summary>
    [DesignDataMapping(isRequired: true)] public int event_type;
    [DesignDataMapping(arraySize: 3)] public int[] event_arg = new int[3];

    /// <summary>
    /// What, with <see cref="action_arg"/>.
    /// <list type="bullet">
    /// <item>1 spawn: unit, team, how many. 3 spawn_heroes: the unit for a team without heroes of its own, team</item>
    /// <item>4 name_cells: tag, team. Units that are placed there belong to that team, and bear the tag</item>
    /// <item>5 team_wins: 0, team; team 0 is a draw. 6 nobody_wins. 7 towers_decide: the team with more towers wins, or else the one whose towers have more life</item>
    /// <item>8: how many more coins each further turn brings. 9 add_counter, 10 set_counter: value, counter from 1 to 19</item>
    /// <item>11: the board is set up anew. 12 play_tutorial: its id</item>
    /// </list>
    /// </summary>
    public int action_type;
    [DesignDataMapping(arraySize: 3)] public int[] action_arg = new int[3];

    /// <summary>Where, with <see cref="pos_arg"/>. 1 area: column, row, last column, last row. 3 tag: its cells, a free one if there is any.</summary>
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
