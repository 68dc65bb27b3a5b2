using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Flow;

/// <summary>
/// The script of a stage, for one battle: it counts the turns, places units and decides the result. Every client runs the
/// same lines on the same generator, so nobody has to be told.
/// </summary>
public sealed partial class BattleEventManager
{
    public const int Counters = 20;

    private const int TurnStart = 1;
    private const int TurnEnd = 2;
    private const int FreeUnitDies = 3;
    private const int OwnedUnitDies = 4;
    private const int TaggedUnitDies = 5;
    private const int CounterCrosses = 6;
    private const int ManaCrosses = 7;

    private readonly StageGameData _stage;
    private readonly List<MapEventGameData> _eventList;
    private readonly int[] _counterList = new int[Counters];
    private int _currTurn = -1;
    private int _currSubTurn = -1;
    private int _currTurnDollar;
    private bool _isResulted;

    public BattleEventManager(StageGameData stage)
    {
        _stage = stage;
        _currTurnDollar = stage.inc_money;
        _eventList = MapEventDataPacket.Instance.GetMapEvent(stage.event_group, stage.event_difficulty);
        foreach (var row in _eventList)
            NameTurnAndTeam(row);
    }

    /// <summary>0 is the turn in which the board is set up.</summary>
    public int GetTurnNumber() => _currTurn;

    /// <summary>Grows with every team's turn.</summary>
    public int GetSubTurnNumber() => _currSubTurn;

    public int GetTurnDollar() => _currTurnDollar;

    /// <summary>The battle is decided; nothing in the script runs any more.</summary>
    public bool IsResulted() => _isResulted;

    public int[] GetAllCounterData() => _counterList;

    /// <summary>Every unit that the script may place.</summary>
    public List<int> GetAllMonsterData() => Distinct(PlaceUnits, 0);

    public List<int> GetDefaultHeroData() => Distinct(PlaceHeroes, 1);

    public void NextTurn()
    {
        _currTurn++;
        _currSubTurn++;
    }

    public void NextSubTurn() => _currSubTurn++;

    public void OnStartTurn()
    {
        if (_currSubTurn > _stage.turn && !_isResulted)
        {
            _isResulted = true;
            SceneBattle.Instance.stopBattle();
            return;
        }
        ScanTurn(TurnStart);
    }

    public void OnEndTurn() => ScanTurn(TurnEnd);

    public void OnCharDie(CharObject obj)
    {
        NoteFall(obj);
        var team = obj.ownTeamID;
        var id = obj.transID > 0 ? obj.transID : obj.dataID;
        var isOwned = obj.ownPlayerID != 0 || obj.ownNpcID != 0;
        var stopped = isOwned
            ? Scan(row => row.event_type == OwnedUnitDies && Concerns(row, team))
            : Scan(row => row.event_type == FreeUnitDies && row.event_arg[0] == id && Concerns(row, team));
        if (!stopped && obj.chessTag != 0)
            Scan(row => row.event_type == TaggedUnitDies && row.event_arg[0] == obj.chessTag && Concerns(row, team));
        _fallen = null;
    }

    /// <summary>Told before the unit's mana changes.</summary>
    public void OnManaChanged(CharObject obj, int value) =>
        Scan(row => row.event_type == ManaCrosses && Concerns(row, obj.ownTeamID) && Crosses(row, obj.Mana, obj.Mana + value));

    private bool OnCounterChanged(int index, int before, int after) =>
        Scan(row => row.event_type == CounterCrosses && row.event_arg[1] == index && Crosses(row, before, after));

    /// <summary>(0, 0) is the set-up turn, (0, team) every turn of a team, (turn, 0) both teams in a turn, (turn, team) once.</summary>
    private void ScanTurn(int type)
    {
        var team = BattleGlobal.Instance.CurTeamID;
        Scan(row => row.event_type == type && (row.event_arg[0], row.event_arg[1]) switch
        {
            (var turn, 0) => turn == _currTurn,
            (0, var of) => of == team && _currTurn != 0,
            var (turn, of) => turn == _currTurn && of == team,
        });
    }

    /// <summary>Runs every matching line in order; true when one of them ended the scan.</summary>
    private bool Scan(Predicate<MapEventGameData> matches)
    {
        for (var i = 0; i < _eventList.Count; i++)
        {
            if (matches(_eventList[i]) && DoEventAction(i))
                return true;
        }
        return false;
    }

    private static bool Concerns(MapEventGameData row, int team) => row.event_arg[1] == 0 || row.event_arg[1] == team;

    private static bool Crosses(MapEventGameData row, int before, int after)
    {
        var threshold = row.event_arg[0];
        return row.event_arg[2] switch
        {
            1 => before != threshold && after == threshold,
            2 => before > threshold && after <= threshold,
            _ => before < threshold && after >= threshold,
        };
    }

    /// <summary>The number of a team's turn names a turn and a team: odd ones are team 1's.</summary>
    private static void NameTurnAndTeam(MapEventGameData row)
    {
        var teamTurn = row.event_arg.Length > 2 ? row.event_arg[2] : 0;
        if (row.event_type is not (TurnStart or TurnEnd) || teamTurn == 0)
            return;
        row.event_arg[0] = (teamTurn + 1) / 2;
        row.event_arg[1] = 2 - teamTurn % 2;
    }

    private List<int> Distinct(int action, int smallest)
    {
        var ids = new List<int>();
        foreach (var row in _eventList)
        {
            if (row.action_type == action && row.action_arg[0] >= smallest && !ids.Contains(row.action_arg[0]))
                ids.Add(row.action_arg[0]);
        }
        return ids;
    }
}
