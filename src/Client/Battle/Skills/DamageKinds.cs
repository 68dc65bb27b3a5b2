using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Damage.</summary>
public sealed class DamageLogic0001(CharObject caster) : DamageLogicBase(caster)
{
    public override PyxCoroutine? ProcessLogicTarget(CharObject hurtTarget)
    {
        var packet = DamageGroup.CreateSkillDamageGroup(_skillData, _self, hurtTarget);
        packet.attackType = _hurtType;
        var hit = new DamageAction(_self);
        hit.SetRecordID(_recordID);
        hit.SetTarget(hurtTarget);
        hit.SetDamage(packet);
        return RunAfterDistance(hurtTarget, hit);
    }
}

/// <summary>Heals.</summary>
public sealed class DamageLogic0002(CharObject caster) : DamageLogicBase(caster)
{
    public override PyxCoroutine? ProcessLogicTarget(CharObject hurtTarget)
    {
        var points = DamageGroup.CreateSkillDamageGroup(_skillData, _self, hurtTarget).GetBaseTotalDamage();
        if (points < 1)
            return null;
        var heal = new HealAction(hurtTarget);
        heal.SetHeal(points);
        heal.SetRecordID(_recordID);
        return RunAfterDistance(hurtTarget, heal);
    }
}

/// <summary>Takes a unit off the board.</summary>
public sealed class DamageLogic0003(CharObject caster) : DamageLogicBase(caster)
{
    public override PyxCoroutine? ProcessLogicTarget(CharObject hurtTarget)
    {
        if (_skillData.SkillParam1 == 0 || _skillData.SkillParam1 == hurtTarget.dataID)
            hurtTarget.SetLifeTurn(0);
        return null;
    }
}

/// <summary>Taunts: the unit strikes the caster if it can reach it.</summary>
public sealed class DamageLogic0006(CharObject caster) : DamageLogicBase(caster)
{
    public override PyxCoroutine? ProcessLogicTarget(CharObject hurtTarget)
    {
        if (hurtTarget.attackAction?.IsCastTarget(_self, false) != true)
            return null;
        var attack = hurtTarget.TauntAttack(_self);
        return attack is null ? null : RunAfterDistance(hurtTarget, attack);
    }
}

/// <summary>Summons a unit on every hit cell.</summary>
public sealed class DamageLogic0014(CharObject caster) : DamageLogicBase(caster)
{
    public override PyxCoroutine? ProcessLogicPos(MapNode hurtPos)
    {
        if (_skillData.SkillParam1 <= 0)
            return null;
        var team = _skillData.SkillParam3 == 1 ? OtherTeam(_self.ownTeamID) : _self.ownTeamID;
        var unit = _self.chessFactory.CreateComObject(_skillData.SkillParam1, hurtPos.position, team, _self);
        if (unit is null)
            return null;
        if (_skillData.SkillParam3 == 2)
            unit.chessTag = _self.chessTag;
        unit.SetLifeTurn(_skillData.SkillParam2);
        return null;
    }

    private static int OtherTeam(int team) => team switch
    {
        1 => 2,
        2 => 1,
        _ => team,
    };
}

/// <summary>A buff whose stacks are counted from a unit's stats.</summary>
public sealed class DamageLogic0018(CharObject caster) : DamageLogicBase(caster)
{
    public override PyxCoroutine? ProcessLogicTarget(CharObject hurtTarget)
    {
        var count = CountStacks(_skillData, _skillData.SkillParam1 == 1 ? hurtTarget : _self);
        if (count <= 0)
            return null;
        if (hurtTarget.AddBuff(_skillData.SkillParam2, _self) is { } buff)
            buff.stack = count + buff.stack - 1;
        return null;
    }

    internal static int CountStacks(SkillGameData row, CharObject unit) =>
        Positive(unit.maxHp, row.VMaxHp, row.PMaxHp)
        + Positive(unit.hpBase, row.VHp, row.PHp)
        + Positive(unit.physicalDamage, row.VAttackDamage, row.PAttackDamage)
        + Positive(unit.trueDamage, 0, row.PRealHurt)
        + (unit.physicalResist > 0 ? Positive(unit.physicalResist, row.VAttackResistance, row.PAttackResistance) : 0)
        + Positive(unit.physicalPenetration, row.VAttackPenetration, row.PAttackPenetration)
        + Any(unit.magicDamage, row.VMagicDamage, row.PMagicDamage)
        + (unit.magicResist > 0 ? Any(unit.magicResist, row.VMagicResistance, row.PMagicResistance) : 0)
        + Any(unit.magicPenetration, row.VMagicPenetration, row.PMagicPenetration)
        + Any(unit.shield, row.VShield, row.PShield);

    private static int Positive(int stat, int divisor, int percent) => Any(stat, Math.Max(divisor, 0), Math.Max(percent, 0));

    private static int Any(int stat, int divisor, int percent) =>
        (divisor != 0 ? DamageGroup.GetDivideValue(stat, divisor) : 0)
        + (percent != 0 ? DamageGroup.GetPercentValue(stat, percent) : 0);
}

/// <summary>Shortens the cooldown of one of the unit's own slots.</summary>
public sealed class DamageLogic0020(CharObject caster) : DamageLogicBase(caster)
{
    public override PyxCoroutine? ProcessLogicTarget(CharObject hurtTarget)
    {
        if (hurtTarget.GetOwnSkill(_skillData.SkillParam1) is not { } slot)
            return null;
        var cut = _skillData.SkillParam2;
        if (cut < 1 || slot.cooldownTurns < cut)
            slot.ClearCD();
        else
            slot.cooldownTurns -= cut;
        slot.ClearUsedTimes();
        // A skill with a second half goes back to its first one: the second would be ready anyway.
        if (slot.IsAutoTurnedBack)
            hurtTarget.ChangeOwnSkill(_skillData.SkillParam1, -1, true, false);
        return null;
    }
}

/// <summary>Swaps the first weapon that the unit carries for another, keeping its prefix where there is such a weapon.</summary>
public sealed class DamageLogic0021(CharObject caster) : DamageLogicBase(caster)
{
    public override PyxCoroutine? ProcessLogicTarget(CharObject hurtTarget)
    {
        var spot = FindFirst(hurtTarget);
        if (FindWeapon(_skillData, hurtTarget) is not { } old)
            return null;
        var id = _skillData.SkillParam2;
        if (Records.Current.GetWeapon(id) is null)
        {
            if (old.PrefixID == 0 || Records.Current.GetWeapon(id += old.PrefixID) is null)
                return null;
        }
        hurtTarget.SetEquipWeapon(id, spot);
        return null;
    }

    /// <summary>The weapon that would be swapped, when the unit carries it first.</summary>
    internal static SingleWeapon? FindWeapon(SkillGameData row, CharObject unit) =>
        FindFirst(unit) is >= 0 and var spot && Records.Current.GetWeapon(unit.equipWeapon[spot]) is { } weapon && weapon.GetOrignalID() == row.SkillParam1
            ? weapon
            : null;

    private static int FindFirst(CharObject unit) => Array.FindIndex(unit.equipWeapon, static id => id != 0);
}
