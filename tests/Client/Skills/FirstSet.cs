using System.Reflection;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Tests.Client.Board;

namespace Runemarch.Tests.Client.Skills;

/// <summary>A battle with the game's own heroes, skills and rules, and without a scene.</summary>
internal sealed class FirstSet : IDisposable
{
    private const int Pikeling = 1113;

    /// <summary>Rows never change in a battle, so all battles share them.</summary>
    private static readonly Lazy<List<IDesignDataSingleton>> tables = new(LoadTables);

    private readonly Host host = new();
    private readonly World.Scope scope;

    public FirstSet(int seed = 1, int stage = 3)
    {
        scope = host.Enter();
        foreach (var table in tables.Value)
            table.Touch();
        Records.Current = new Armoury();
        SceneBattle.Instance = new SceneBattle(seed) { curState = PhaseState.Hero };
        BattleGlobal.Instance.BeginBattle(GameData.Instance.GetStageData(stage));
        BattleGlobal.Instance.OnEventNextTurn();
        BattleGlobal.Instance.OnEventNextTurn();
        BattleTime.Reset();
    }

    public static ChessFactory Board => SceneBattle.Instance.chessFactory;

    public CharObject Place(int monster, string cell, int team)
    {
        var unit = Board.CreateComObject(monster, Cells.Parse(cell), team, null)!;
        unit.ForceUpdateCharAbility();
        unit.DoResetCharTurnAbility(false);
        unit.DoFullHP();
        unit.SetMana(10);
        return unit;
    }

    /// <summary>Gives a unit a summoner skill.</summary>
    public static void Teach(int monster, int skill) => Change(monster, row => row.SSkill = [skill, 0]);

    /// <summary>Changes a unit's row for this battle alone: the rows belong to all battles, those of other threads too.</summary>
    public static void Change(int monster, Action<MonsterGameData> change)
    {
        var clone = typeof(object).GetMethod(nameof(MemberwiseClone), BindingFlags.Instance | BindingFlags.NonPublic)!;
        var copy = (MonsterGameData)clone.Invoke(GameData.Instance.GetMonsterData(monster), null)!;
        change(copy);
        MonsterDataPacket.Fill(MonsterDataPacket.Instance.DataList.Select(row => row.id == monster ? copy : row).ToList());
    }

    public CharObject Foe(string cell) => Place(Pikeling, cell, 2);

    /// <summary>Casts one of the unit's skills as a command does; a step names its cells.</summary>
    public void Cast(CharObject caster, int skill, params string[] steps)
    {
        SceneBattle.Instance.ReceiveSkillResponse(caster.objID, skill, [.. steps.Select(static step => step.Split(' ').Select(Cells.Parse).ToArray())]);
        Run();
    }

    /// <summary>Lets battle frames pass until two in a row were quiet, as a battle does between actions.</summary>
    public void Run(int most = 1000)
    {
        for (var quiet = 0; quiet < 2 && most > 0; most--)
        {
            Step();
            quiet = Board.processor.isIdle ? quiet + 1 : 0;
        }
    }

    public void PassTurn()
    {
        var battle = BattleGlobal.Instance;
        SceneBattle.Instance.OnTeamEndTurn(battle.CurTeamID);
        battle.SwitchToNextTeam();
        SceneBattle.Instance.OnTeamStartTurn(battle.CurTeamID);
        Run();
    }

    public void Step()
    {
        host.Clock.Advance(BattleTime.deltaTime);
        Board.Update();
        if (BattleTime.Update())
            Board.processor.Update();
    }

    private static List<IDesignDataSingleton> LoadTables()
    {
        using var host = new Host();
        using var scope = host.Enter();
        host.Assets.Open(ContentFolder.Find());
        GameData.Instance.LoadDesignDataFromBundle("en");
        return GameData.Instance.DesignTables.Select(static table => table.dataType
            .GetProperty("Instance", BindingFlags.Static | BindingFlags.Public | BindingFlags.FlattenHierarchy)!.GetValue(null))
            .Cast<IDesignDataSingleton>().ToList();
    }

    public void Dispose()
    {
        scope.Dispose();
        host.Dispose();
    }
}
