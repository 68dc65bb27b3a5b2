namespace Runemarch.Client.Net;

/// <summary>What becomes of a pass that has arrived.</summary>
public enum PassFate
{
    /// <summary>It has come back, and that is all.</summary>
    Refuse,

    /// <summary>It takes effect before everything that still waits.</summary>
    Now,

    /// <summary>It waits for its place in the battle, behind what came before.</summary>
    InTurn,

    /// <summary>Its place is over: it waits for what came before, but for no turn.</summary>
    Late,
}

/// <summary>What is known of an arriving pass besides its type.</summary>
[Flags]
public enum PassCase
{
    None = 0,

    /// <summary>This client's player has sent it, and plays.</summary>
    Own = 1,

    /// <summary>The battle has been further on: its half-turn went on without the sender.</summary>
    Late = 2,

    /// <summary>A match whose rules have found no result yet.</summary>
    Undecided = 4,
}

/// <summary>The one answer to whether an arriving pass counts, and when.</summary>
public static class ArrivalRules
{
    private const uint Any = ProtocolFight.FIGHT_PASS_NONE;

    /// <summary>The first row that fits decides.</summary>
    private static readonly (uint Type, PassCase When, PassFate Fate)[] rows =
    [
        // The player has given up. The others go on without this client, so their passes must not hold it here.
        (ProtocolFight.FIGHT_PASS_BATTLE_END, PassCase.Own | PassCase.Undecided, PassFate.Now),
        // The partner gave up too, and that has decided the battle meanwhile. The server takes no second end, so this one leads out.
        (ProtocolFight.FIGHT_PASS_BATTLE_END, PassCase.Own, PassFate.InTurn),
        // What the others did later waits until this client has gone on, so its own report and farewell can't wait for that.
        (ProtocolFight.FIGHT_PASS_SURRENDER, PassCase.Own | PassCase.Late, PassFate.Late),
        (ProtocolFight.FIGHT_PASS_SURRENDER, PassCase.Late, PassFate.InTurn),
        // Waiting clients and watchers need the report. One that catches up would else take the sender for further than it has seen.
        (ProtocolFight.FIGHT_PASS_SWITCH, PassCase.Late, PassFate.Late),
        (Any, PassCase.Late, PassFate.Refuse),
        (Any, PassCase.None, PassFate.InTurn),
    ];

    public static PassFate FateOf(uint type, PassCase known) =>
        Array.Find(rows, row => (row.Type == Any || row.Type == type) && (known & row.When) == row.When).Fate;

    /// <summary>Whether a recording needs it. Late reports only let a waiting client go on.</summary>
    public static bool IsRecorded(uint type, PassFate fate) =>
        fate == PassFate.InTurn || (fate == PassFate.Late && type == ProtocolFight.FIGHT_PASS_SURRENDER);

    /// <summary>Whether it moves units, so that it counts in the heroes' phase alone.</summary>
    public static bool MovesUnits(uint type) => type is ProtocolFight.FIGHT_PASS_MOVE or ProtocolFight.FIGHT_PASS_SKILL_POS or ProtocolFight.FIGHT_PASS_SKILL_NEW
        or ProtocolFight.FIGHT_PASS_BUY_WEAPON or ProtocolFight.FIGHT_PASS_ATTACK_NEW or ProtocolFight.FIGHT_PASS_THROW_WEAPON;
}
