using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;

namespace Runemarch.Tests.Client.Board;

/// <summary>
/// A whole fight between two teams of heroes, minions and towers. The seed makes up every row of the design data and every
/// order that is given, so that fights of any seed find what nobody thought of.
/// </summary>
internal sealed class RandomFight : IDisposable
{
    private static readonly int[] Classes =
    [
        0, 16, 18, 211, 221, 310, 311, 521, 611, 631, 711, 731, 732, 733, 735, 736, 911, 931, 1031, 1331, 1711, 1911, 2031, 2032, 2211, 2221, 2231,
        2411, 2412, 2603, 2604, 2631, 2831, 3511, 10001, 30001,
    ];

    private const int TriggerSkills = 341;

    private static readonly int[] DamageKinds = [0, 1, 1, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 18, 19, 20];
    // Shapes without a direction: made-up skills would only fill the log with the others' complaints.
    private static readonly int[] UndirectedShapes = [2, 3, 4, 6, 7, 8, 9];
    private static readonly int[] SkillFlags = [0, 0, 0, 0, 16, 32, 512, 1024, 16384, 65536, 131072, 262144, 524288];

    private readonly TestBattle battle;

    /// <summary>Makes up content and orders; the battle has its own generator.</summary>
    private readonly PyxRandom chance;

    public RandomFight(int seed, bool isShown = false)
    {
        battle = new TestBattle(seed, isShown);
        chance = new PyxRandom(seed * 31 + 7);
        battle.Battle.EventManager!.AddTagPosition(1, new MapVector(2, 0), 0);
        battle.Battle.EventManager.AddTagPosition(2, new MapVector(3, 7), 0);
        MakeBuffs();
        MakeSkills();
        PlaceTeams();
    }

    public TestBattle Battle => battle;

    /// <summary>Everything that all clients must agree on.</summary>
    public string State => string.Join("\n", battle.Board.CharList.Select(static unit =>
        $"{unit.objID} {unit.dataID} {unit.chessPosition} hp {unit.hpBase}/{unit.maxHp} mana {unit.Mana} money {unit.Money} dead {unit.isDead} soul {unit.isSoul} buffs {unit.GetBuffCount()}"))
        + $"\nframe {BattleTime.frameCount} ids {battle.Board.nowObjId}";

    /// <summary>One team's half of a turn.</summary>
    public void PlayHalfTurn()
    {
        var team = battle.Battle.CurTeamID;
        battle.Scene.curState = PhaseState.Reset;
        battle.Scene.OnTeamStartTurn(team);
        Settle();
        battle.Scene.curState = PhaseState.Minion;
        LetThink(TARGET_TYPE.MINION | TARGET_TYPE.SKULL, team);
        battle.Scene.curState = PhaseState.TowerBefore;
        LetThink(TARGET_TYPE.TOWER, 0);
        battle.Scene.curState = PhaseState.HeroReborn;
        battle.Scene.OnRebornTurn(team);
        Settle();
        battle.Scene.curState = PhaseState.Hero;
        foreach (var hero in battle.Board.GetObjectByTeam(team).FindAll(static unit => unit.isHero()))
            Command(hero);
        battle.Scene.curState = PhaseState.BeforeEnd;
        battle.Scene.OnTeamEndTurn(team);
        Settle();
        battle.Battle.SwitchToNextTeam();
        battle.Scene.recordManager.ArrangeRecord();
    }

    public void Dispose() => battle.Dispose();

    private int Pick(params int[] values) => values[chance.Next(values.Length)];

    // As in a real battle, the next order comes when everything has been still for two frames.
    private void Settle()
    {
        battle.Run();
        if (battle.RunToEnd() >= 1000)
            throw new InvalidOperationException("The actions never end.");
        battle.Run(2);
    }

    private void LetThink(int kinds, int team)
    {
        foreach (var unit in battle.Board.CharList.FindAll(unit => unit.isCharType(kinds) && (team == 0 || unit.IsInTeam(team))))
        {
            for (var i = 0; i < 3 && unit.Think(); i++)
                Settle();
        }
    }

    private void Command(CharObject hero)
    {
        for (var order = 0; order < 5; order++)
        {
            if (chance.Next(3) == 0)
                Walk(hero);
            else
                Cast(hero, chance.Next(4));
            Settle();
        }
    }

    private void Walk(CharObject hero)
    {
        if (!hero.CanActionMove(0))
            return;
        var cells = battle.Board.FindMovePosition(hero, hero.moveSpeed);
        var end = chance.Next(cells.Count);
        if (end > 0 && !cells[end].isPassOnly)
            battle.Scene.ReceiveMoveResponse(hero.objID, [.. hero.GetFinalPath(cells, end, false)!.Skip(1).Select(static node => node.position)]);
    }

    private void Cast(CharObject hero, int index)
    {
        if (hero.GetOwnSkill(index) is not { actionData: { } action } slot || !slot.CanUseSkill())
            return;
        var cells = action.GetCastRange(hero.chessPosition, false);
        if (cells.Count == 0)
            return;
        var cell = cells[chance.Next(cells.Count)].position;
        if (index == 0)
            battle.Scene.ReceiveAttackResponse(hero.objID, cell);
        else
            battle.Scene.ReceiveSkillResponse(hero.objID, slot.skillID, [[cell]]);
    }

    private void MakeBuffs()
    {
        var triggers = Enumerable.Range(0, 36).ToArray();
        for (var i = 0; i < 30; i++)
        {
            battle.Buff(new BuffGameData
            {
                Duration = Pick(0, 1, 2, 3, 4),
                Flag = chance.Next(3) == 0 ? 1 << chance.Next(20) : 0,
                StackLimit = Pick(0, 0, 2, 5),
                Group = Pick(0, 0, 0, 1, 2),
                Level = chance.Next(4),
                VMaxHp = Pick(0, 0, 50, -20),
                PAttackDamage = Pick(0, 0, 20, -30),
                VAttackResistance = Pick(0, 0, 10, -10),
                VShield = Pick(0, 0, 0, 40),
                Speed = Pick(0, 0, 1, -1),
                MaxMp = Pick(0, 0, 1),
                TriggerTime = chance.Next(2) == 0 ? Pick(triggers) : 0,
                TriggerSkill = TriggerSkills + chance.Next(10),
                TrigSkillCaster = chance.Next(2),
            });
        }
    }

    private void MakeSkills()
    {
        for (var i = 0; i < 40; i++)
        {
            var row = MakeSkill(301 + i, Pick(Classes), Pick(DamageKinds), Pick(SkillFlags));
            row.NeedMp = Pick(0, 1, 2);
            row.MaxUse = Pick(0, 1, 1, 2);
            if (row.SkillLogic == 2231)
                row.ChangeSkill = [301 + chance.Next(40)];
            // Only later skills, so that no chain runs in a circle.
            row.ShiftSkill = chance.Next(4) == 0 && i < 39 ? [302 + i + chance.Next(39 - i)] : [];
        }
        // Once a turn, so that buffs don't set each other off for ever.
        for (var i = 0; i < 10; i++)
        {
            var row = MakeSkill(TriggerSkills + i, 0, Pick(0, 1, 1, 2), 0);
            (row.MaxUse, row.ColdDown) = (1, 1 + chance.Next(2));
        }
        battle.Skill(new SkillGameData { id = 300, DamageLogic = 1, Type = SkillGameData.FLAG_NORMALATTACK, PAttackDamage = 100, UseRange = 8, Distance = 2, MiniDistance = 1, Team = 2, Target = 46, FireRange = 1, HitTime = 0.3f });
    }

    private SkillGameData MakeSkill(int id, int logic, int damageKind, int type) => battle.Skill(new SkillGameData
    {
        id = id,
        SkillLogic = logic,
        DamageLogic = damageKind,
        Type = type,
        SkillParam1 = chance.Next(3),
        SkillParam2 = chance.Next(3),
        SkillParam3 = chance.Next(3),
        HitTime = Pick(0, 1) * 0.3f,
        DistanceDelay = Pick(0, 1) * 0.1f,
        ColdDown = chance.Next(4),
        UseRange = Pick(UndirectedShapes),
        Distance = 1 + chance.Next(4),
        MiniDistance = chance.Next(2),
        Team = chance.Next(4),
        Target = Pick(1, 2, 6, 14, 255, 255),
        FireRange = Pick(1, 1, 2, 3, 4, 7, 8, 9),
        DamageDistance = chance.Next(3),
        DamageMiniDistance = chance.Next(2),
        AffectTeam = chance.Next(4),
        AffectTarget = Pick(0, 6, 255),
        MaxAffectNum = Pick(0, 1, 3),
        VAttackDamage = Pick(0, 10, 40),
        PAttackDamage = Pick(0, 50, 100),
        RealHurt = Pick(0, 0, 5),
        Speed = Pick(0, 0, 1),
        Mp = Pick(0, 0, 1),
        Dollor = Pick(0, 0, 5),
        Buff = chance.Next(3) == 0 ? [501 + chance.Next(30)] : [],
    });

    private void PlaceTeams()
    {
        for (var team = 1; team <= 2; team++)
        {
            var home = team == 1 ? 0 : 7;
            var forward = team == 1 ? 1 : -1;
            for (var i = 0; i < 2; i++)
            {
                var hero = battle.Place(Row(TARGET_TYPE.HERO, 400, 0), 2 + i, home, team);
                hero.chessTag = team;
                var tower = battle.Place(Row(TARGET_TYPE.TOWER, 800, i == 0 ? 2101 : 0), i * 5, home + forward, team);
                tower.chessTag = team * 1000 + 1 + i;
            }
            for (var i = 0; i < 5; i++)
                battle.Place(Row(i == 4 ? TARGET_TYPE.SKULL : TARGET_TYPE.MINION, 150, 0, i == 3 ? 2 : 1), i, home + forward * 2, team);
        }
    }

    private MonsterGameData Row(int kind, int hp, int logic, int volume = 1)
    {
        var row = battle.Monster(kind, hp, volume);
        row.logicid = logic;
        row.VAttackDamage = 20 + chance.Next(30);
        row.VAttackResistance = chance.Next(10);
        row.weight = chance.Next(3);
        row.SightRange = chance.Next(4) - 1;
        row.LifeSteal = Pick(0, 0, 5);
        row.AttackReflect = Pick(0, 0, 20);
        row.AttackSkill = 300;
        row.killminionmoney = 10;
        row.aimode = kind == TARGET_TYPE.HERO ? 0 : Pick(4, 5, 6, 7);
        if (kind == TARGET_TYPE.HERO)
            row.Skill = [301 + chance.Next(40), 301 + chance.Next(40), 301 + chance.Next(40)];
        if (chance.Next(3) == 0)
            row.residentBuff = [501 + chance.Next(30)];
        return row;
    }
}
