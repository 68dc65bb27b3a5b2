using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;

namespace Runemarch.Tests.Client.Skills;

/// <summary>A hero that casts, and whoever a test puts around it. Skills reach the whole board unless they say otherwise.</summary>
internal sealed class CastField : IDisposable
{
    public const int Disc = 9;
    public const int Single = 1;
    private const int AnyEnemy = 46;

    private readonly MonsterGameData heroRow;
    private readonly MonsterGameData minionRow;
    private readonly MonsterGameData giantRow;

    public CastField(string caster = "2,2", int volume = 1)
    {
        heroRow = Battle.Monster(TARGET_TYPE.HERO, 1000, volume);
        heroRow.VAttackDamage = 100;
        heroRow.VMagicDamage = 50;
        minionRow = Battle.Monster(TARGET_TYPE.MINION, 1000);
        giantRow = Battle.Monster(TARGET_TYPE.MINION, 1000, 2);
        Caster = Place(heroRow, caster, 1);
    }

    public TestBattle Battle { get; } = new();

    public CharObject Caster { get; }

    public CharObject Enemy(string cell) => Place(minionRow, cell, 2);

    public CharObject EnemyHero(string cell) => Place(heroRow, cell, 2);

    public CharObject Giant(string cell) => Place(giantRow, cell, 2);

    public CharObject Friend(string cell) => Place(minionRow, cell, 1);

    public CharObject Place(MonsterGameData row, string cell, int team) =>
        Battle.Place(row, Cells.Parse(cell).x, Cells.Parse(cell).y, team);

    /// <summary>A skill that hits one enemy anywhere, with what a test changes.</summary>
    public SkillGameData Skill(Action<SkillGameData>? change = null)
    {
        var row = new SkillGameData
        {
            UseRange = 6,
            Team = 2,
            Target = AnyEnemy,
            FireRange = Single,
            AffectTeam = 2,
            AffectTarget = AnyEnemy,
        };
        change?.Invoke(row);
        return Battle.Skill(row);
    }

    /// <summary>Puts a skill into one of the hero's own slots.</summary>
    public SkillSlot Learn(SkillGameData row, int slot = 1)
    {
        heroRow.Skill[slot - 1] = row.id;
        Caster.ForceUpdateCharAbility();
        return Caster.GetOwnSkill(slot)!;
    }

    /// <summary>An action that is only asked.</summary>
    public SkillAction Ask(SkillGameData row) => Caster.GetSkillState(row.id)!.GetAction()!;

    /// <summary>Casts from an own slot, as a command does, and returns the battle frames until all is quiet.</summary>
    public int Cast(SkillGameData row, params string[] steps)
    {
        if (Caster.GetOwnSkillState(row.id) is null)
            Learn(row);
        SceneBattle.Instance.ReceiveSkillResponse(Caster.objID, row.id, [.. steps.Select(static step => new[] { Cells.Parse(step) })]);
        return Battle.RunToEnd();
    }

    public static int Lost(CharObject unit) => unit.maxHp - unit.hpBase;

    public static string At(CharObject unit) => $"{unit.chessPosition.x},{unit.chessPosition.y}";

    public void Dispose() => Battle.Dispose();
}
