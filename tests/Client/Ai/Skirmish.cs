/*
 * Plays a complete battle in which the units of two teams act through their own Think, and reports
 * the winner and the number of half turns. The constructor places towers and heroes; Play then
 * repeats HalfTurn, checks HasLost and hands over to the next team. HalfTurn walks through the
 * phases in a fixed order, and Act drives the units of each phase. The state of the battle is
 * shared through BattleGlobal.Instance and SceneBattle.Instance, while the lists here only
 * remember who started on which side.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Tests.Client.Board;
using Runemarch.Tests.Client.Skills;

namespace Runemarch.Tests.Client.Ai;

/// <summary>
/// A whole battle of computer players on the meadow: two heroes and two towers a side, and minions who come in waves.
/// Whoever loses both towers, or its last hero, has lost.
/// </summary>
internal sealed class Skirmish : IDisposable
{
    private const int Tower = 2101, Pikeling = 1113, Slingling = 1212;
    private const int RunsAtHeroes = 5;
    private const int LastTurn = 30;
    private const int TooManyActions = 200;

    private readonly FirstSet set;
    /// <summary>
    /// Indexed by team number, 1 or 2; the list at 0 stays empty.
    /// </summary>
    private readonly List<CharObject>[] towers = [[], [], []];
    private readonly List<CharObject>[] heroes = [[], [], []];

    /// <param name="simpleTeam">Its heroes only run at others and strike them; 0 for neither team.</param>
    public Skirmish(int seed, int[] first, int[] second, int simpleTeam = 0)
    {
        set = new FirstSet(seed);
        SetUp(1, 0, 2, first, simpleTeam == 1);
        SetUp(2, 7, 5, second, simpleTeam == 2);
    }

    public int HalfTurns { get; private set; }

    public IReadOnlyList<CharObject> Heroes(int team) => heroes[team];

    private static ChessFactory Board => FirstSet.Board;

    /// <summary>Plays to the end: the team that has won, or 0 when nobody did in time.</summary>
    public int Play()
    {
        while (BattleGlobal.Instance.CurTurnNumber <= LastTurn)
        {
            var team = BattleGlobal.Instance.CurTeamID;
            HalfTurn(team);
            HalfTurns++;
            // Team 1 is asked first, so team 2 wins if both have lost in the same half turn. The
            // deciding half turn is already counted.
            if (HasLost(1) || HasLost(2))
                return HasLost(1) ? 2 : 1;
            BattleGlobal.Instance.SwitchToNextTeam();
        }
        return 0;
    }

    public void Dispose() => set.Dispose();

    private void SetUp(int team, int row, int front, int[] heroIDs, bool isSimple)
    {
        var script = BattleGlobal.Instance.EventManager!;
        var player = new BattlePlayer(0, (uint)team, "Computer", 0);
        BattleGlobal.Instance.AddPlayer(player, team, false);
        for (var i = 0; i < 2; i++)
        {
            // The towers take columns 1 and 4 of the home row, which leaves 2 and 3 to the heroes.
            // The tag of team 2's second tower is 2002.
            var tower = Place(Tower, $"{1 + 3 * i},{row}", team);
            tower.chessTag = 1000 * team + 1 + i;
            script.AddTagPosition(tower.chessTag, tower.chessPosition, team);
            towers[team].Add(tower);
            script.AddTagPosition(10 + team, new MapVector(2 + i, row), team);
        }
        for (var i = 0; i < heroIDs.Length; i++)
        {
            var hero = Board.CreatePlayerObject(heroIDs[i], new MapVector(2 + i, row), player, null)!;
            if (isSimple)
                hero.SetAIMode(RunsAtHeroes, -1);
            hero.chessTag = 10 + team;
            heroes[team].Add(hero);
        }
        Front[team] = front;
    }

    private int[] Front { get; } = new int[3];

    private CharObject Place(int monster, string cell, int team) =>
        Board.CreateComObject(monster, Cells.Parse(cell), team, null)!;

    /// <summary>
    /// The player is read from the first hero, so each side needs at least one hero ID.
    /// </summary>
    private bool HasLost(int team) =>
        towers[team].TrueForAll(static tower => tower.isDead) || heroes[team][0].GetBattlePlayer()!.isLose();

    private void HalfTurn(int team)
    {
        // Waves come in turns 1, 4, 7 and so on, before the minion phase, so that new minions can
        // act in the same half turn.
        if (BattleGlobal.Instance.CurTurnNumber % 3 == 1)
            SendWave(team);
        SceneBattle.Instance.curState = PhaseState.Minion;
        SceneBattle.Instance.OnTeamStartTurn(team);
        Act(unit => unit.isNomalUnit() && unit.IsInTeam(team));
        SceneBattle.Instance.curState = PhaseState.TowerBefore;
        Act(static unit => unit.isTower());
        SceneBattle.Instance.curState = PhaseState.Hero;
        SceneBattle.Instance.OnRebornTurn(team);
        Act(static unit => unit.isHero());
        SceneBattle.Instance.curState = PhaseState.TowerAfter;
        // Towers act before and after the heroes. Without this reset an attack in the first phase
        // would still be marked in the second.
        foreach (var tower in towers[1].Concat(towers[2]))
            tower.isActionAttacked = false;
        Act(static unit => unit.isTower());
        SceneBattle.Instance.OnTeamEndTurn(team);
        set.Run();
    }

    private void SendWave(int team)
    {
        Place(Pikeling, $"{SceneBattle.Instance.RandNum.Next(6)},{Front[team]}", team);
        Place(Slingling, $"{SceneBattle.Instance.RandNum.Next(6)},{Front[team]}", team);
        set.Run();
    }

    /// <summary>Lets every unit of a kind act until it has enough.</summary>
    private void Act(Predicate<CharObject> who)
    {
        set.Run();
        // FindAll returns a list of its own, so units that join or leave the board meanwhile don't
        // disturb the loop.
        foreach (var unit in Board.CharList.FindAll(who))
        {
            var actions = 0;
            while (unit.Think())
            {
                // The 201st successful Think throws, so a unit that never stops fails the test and
                // doesn't hang it.
                if (++actions > TooManyActions)
                    throw new InvalidOperationException($"{unit.name} on {CastField.At(unit)} never has enough.");
                set.Run();
            }
        }
    }
}
