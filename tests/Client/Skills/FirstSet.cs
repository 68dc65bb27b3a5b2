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

    private readonly Host host = new();
    private readonly World.Scope scope;

    public FirstSet(int seed = 1, int stage = 3)
    {
        scope = host.Enter();
        host.Assets.Open(ContentFolder.Find());
        GameData.Instance.LoadDesignDataFromBundle("en");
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

    public CharObject Foe(string cell) => Place(Pikeling, cell, 2);

    /// <summary>Casts one of the unit's skills as a command does; a step names its cells.</summary>
    public void Cast(CharObject caster, int skill, params string[] steps)
    {
        SceneBattle.Instance.ReceiveSkillResponse(caster.objID, skill, [.. steps.Select(static step => step.Split(' ').Select(Cells.Parse).ToArray())]);
        Run();
    }

    /// <summary>Lets battle frames pass until nothing is queued any more.</summary>
    public int Run(int most = 1000)
    {
        var frames = 0;
        for (; !Board.processor.isIdle && frames < most; frames++) Step();
        return frames;
    }

    public void Step()
    {
        host.Clock.Advance(BattleTime.deltaTime);
        Board.Update();
        if (BattleTime.Update()) Board.processor.Update();
    }

    public void Dispose()
    {
        scope.Dispose();
        host.Dispose();
    }
}
