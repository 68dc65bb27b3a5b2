using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Tests.Client.Board;

/// <summary>A battle, usually without a scene: two teams, a human in team 1, and whatever rows a test gives.</summary>
internal sealed class TestBattle : IDisposable
{
    private readonly Host world;
    private readonly World.Scope scope;
    private readonly List<MonsterGameData> monsters = [];
    private readonly List<BuffGameData> buffs = [];
    private readonly List<SkillGameData> skills = [];

    /// <param name="host">Where the rest of the client lives, when a test has one.</param>
    public TestBattle(int seed = 1, bool isShown = false, Host? host = null)
    {
        world = host ?? new Host();
        scope = world.Enter();
        BoardScene.IsShown = isShown;
        Stage = new StageGameData { id = 1, mana = 3, inc_mana = 1, max_mana = 8, money = 50, money_f = 40 };
        SceneBattle.Instance = new SceneBattle(seed) { curState = PhaseState.Hero };
        Battle.BeginBattle(Stage);
        Player = new BattlePlayer(7, 0, "P", 0);
        Battle.AddPlayer(Player, 1, true);
        Battle.OnEventNextTurn();
        Battle.OnEventNextTurn();
        BattleTime.Reset();
    }

    public StageGameData Stage { get; }

    public BattlePlayer Player { get; }

    public BattleGlobal Battle => BattleGlobal.Instance;

    public SceneBattle Scene => SceneBattle.Instance;

    public ChessFactory Board => Scene.chessFactory;

    /// <summary>Adds a monster row with the next free id.</summary>
    public MonsterGameData Monster(int kind = TARGET_TYPE.MINION, int hp = 100, int volume = 1, int flag = 0)
    {
        var row = new MonsterGameData { id = 101 + monsters.Count, chartype = kind, Hp = hp, volume = volume, flag = flag, Speed = 3 };
        monsters.Add(row);
        MonsterDataPacket.Fill(monsters);
        return row;
    }

    public BuffGameData Buff(BuffGameData row)
    {
        row.id = row.id == 0 ? 501 + buffs.Count : row.id;
        buffs.Add(row);
        BuffDataPacket.Fill(buffs);
        return row;
    }

    public SkillGameData Skill(SkillGameData row)
    {
        row.id = row.id == 0 ? 301 + skills.Count : row.id;
        skills.Add(row);
        SkillDataPacket.Fill(skills);
        return row;
    }

    /// <summary>Puts a unit of a row on the board, ready to fight.</summary>
    public CharObject Place(MonsterGameData row, int x, int y, int team = 1, CharObject? creater = null)
    {
        var unit = Board.CreateComObject(row.id, new MapVector(x, y), team, creater)!;
        unit.ForceUpdateCharAbility();
        unit.DoResetCharTurnAbility(false);
        unit.DoFullHP();
        return unit;
    }

    /// <summary>The player's hero, steered by hand.</summary>
    public CharObject PlaceHero(int x, int y, MonsterGameData? row = null)
    {
        var hero = Place(row ?? Monster(TARGET_TYPE.HERO), x, y);
        hero.SetBattlePlayer(Player);
        hero.isAIControl = false;
        return hero;
    }

    /// <summary>Lets battle frames pass, as the scene does it: upkeep, clock, actions.</summary>
    public void Run(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            world.Clock.Advance(BattleTime.deltaTime);
            Board.Update();
            if (BattleTime.Update())
                Board.processor.Update();
        }
    }

    /// <summary>Lets frames pass until nothing is queued any more.</summary>
    public int RunToEnd(int most = 1000)
    {
        var frames = 0;
        for (; !Board.processor.isIdle && frames < most; frames++)
            Run();
        return frames;
    }

    /// <summary>How often something draws from the battle's generator.</summary>
    public int CountDraws(Action action)
    {
        const int seed = 12345;
        Scene.RandNum = new PyxRandom(seed);
        action();
        var after = (Scene.RandNum.Next(), Scene.RandNum.Next(), Scene.RandNum.Next());
        for (var draws = 0; draws < 1000; draws++)
        {
            var twin = new PyxRandom(seed);
            for (var i = 0; i < draws; i++)
                twin.Next();
            if ((twin.Next(), twin.Next(), twin.Next()) == after)
                return draws;
        }
        throw new InvalidOperationException("More draws than anybody can count.");
    }

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
    }
}
