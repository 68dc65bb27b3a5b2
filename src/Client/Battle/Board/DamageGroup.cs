using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

public enum DamageType
{
    Physical = 0,
    Magic = 1,

    /// <summary>Resisted by nothing.</summary>
    Real = 2,
    Max = 3,
}

/// <summary>The kind of a hit.</summary>
public enum AttackType
{
    /// <summary>The basic attack.</summary>
    Attack = 0,

    /// <summary>An extra hit that comes with a basic attack.</summary>
    AttackExt = 1,
    Skill = 2,
}

/// <summary>An amount of one damage type.</summary>
public readonly record struct DamageInfo(int attVal, DamageType type)
{
    public static DamageInfo operator +(DamageInfo info, int value) => info with { attVal = unchecked(info.attVal + value) };

    public static DamageInfo operator +(int value, DamageInfo info) => info + value;
}

/// <summary>A hit before it lands: its amounts, and what of the attacker gets past the target's resistance.</summary>
public sealed class DamageGroup
{
    /// <summary>At most one entry a type.</summary>
    public readonly List<DamageInfo> dGroup = new((int)DamageType.Max);

    /// <summary>The skill row that the hit comes from; 0 for none.</summary>
    public int skillID;

    /// <summary>The most that the whole hit can do; 0 for no limit.</summary>
    public int damageLimit;

    /// <summary>Comes on top, and nothing resists it.</summary>
    public int trueDamage;

    public int physicPen;
    public float physicPenPer;
    public int magicPen;
    public float magicPenPer;
    public AttackType attackType = AttackType.Skill;

    /// <summary>The target strikes back with this hit.</summary>
    public bool isCounterAttack;

    public DamageGroup(CharObject c)
    {
        physicPen = c.physicalPenetration;
        physicPenPer = c.physicalPenetrationPercent;
        magicPen = c.magicPenetration;
        magicPenPer = c.magicPenetrationPercent;
    }

    /// <summary>The hit of a skill. Percentages are taken of the attacker or of the given unit, as the row says.</summary>
    public static DamageGroup CreateSkillDamageGroup(SkillGameData useSkillData, CharObject attacker, CharObject? accrodingTarget)
    {
        var basis = GetBasis(useSkillData, attacker, accrodingTarget);
        var damage = new DamageGroup(attacker)
        {
            skillID = useSkillData.id,
            damageLimit = useSkillData.MaxDamage,
            trueDamage = useSkillData.RealHurt,
        };
        if (useSkillData.PRealHurt != 0)
            damage.trueDamage = unchecked(damage.trueDamage + GetPercentValue(basis.trueDamage, useSkillData.PRealHurt));
        damage.AddFlat(useSkillData.VAttackDamage, DamageType.Physical);
        damage.AddShare(basis.physicalDamage, useSkillData.PAttackDamage, DamageType.Physical);
        damage.AddFlat(useSkillData.VMagicDamage, DamageType.Magic);
        damage.AddShare(basis.magicDamage, useSkillData.PMagicDamage, DamageType.Magic);
        damage.AddShare(basis.hpBase, useSkillData.PHp, DamageType.Real);
        damage.AddShare(basis.maxHp, useSkillData.PMaxHp, DamageType.Real);
        damage.AddShare(basis.shield, useSkillData.PShield, DamageType.Real);
        damage.AddShare(basis.physicalResist, useSkillData.PAttackResistance, DamageType.Real);
        damage.AddShare(basis.magicResist, useSkillData.PMagicResistance, DamageType.Real);
        return damage;
    }

    /// <summary>Percent of a value, to the nearest whole number; below zero an exact result also moves down by one.</summary>
    public static int GetPercentValue(int value, int percent)
    {
        var share = (float)unchecked(value * percent) * 0.01f;
        return (int)MathF.Floor(share >= 0 ? share + 0.5f : share - 0.5f);
    }

    /// <summary>A value divided and rounded down.</summary>
    public static int GetDivideValue(int value, int devideVaule) => (int)MathF.Floor((float)value / devideVaule);

    public void AddInfo(int val, DamageType type)
    {
        for (var i = 0; i < dGroup.Count; i++)
        {
            if (dGroup[i].type != type)
                continue;
            dGroup[i] += val;
            return;
        }
        dGroup.Add(new DamageInfo(val, type));
    }

    /// <summary>The whole hit before any resistance.</summary>
    public int GetBaseTotalDamage()
    {
        var total = trueDamage;
        foreach (var part in dGroup)
            total = unchecked(total + part.attVal);
        return Limit(total);
    }

    public int GetTotalTypeDamage(DamageType type)
    {
        var total = 0;
        foreach (var part in dGroup)
        {
            if (part.type == type)
                total = unchecked(total + part.attVal);
        }
        return Limit(total);
    }

    private static CharObject GetBasis(SkillGameData row, CharObject attacker, CharObject? given)
    {
        if (row.DamageLogic is 1 or 2 && row.SkillParam1 != 1)
            return attacker;
        return given ?? attacker;
    }

    private int Limit(int total) => Math.Max(0, damageLimit != 0 && damageLimit < total ? damageLimit : total);

    private void AddFlat(int value, DamageType type)
    {
        if (value != 0)
            AddInfo(value, type);
    }

    private void AddShare(int value, int percent, DamageType type)
    {
        if (percent != 0)
            AddInfo(GetPercentValue(value, percent), type);
    }
}
