using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;

namespace Runemarch.Client.Battle.Board;

// How a hit goes from one unit to another, and what it leaves behind.
public partial class CharObject
{
    /// <summary>The minion that battles count apart from the others.</summary>
    private const int DragonID = 2911;

    /// <summary>Strikes a unit. The damage after resistance and before shields; 0 when it is dead or immune.</summary>
    public int DealDamage(CharObject target, DamageGroup packet)
    {
        if (target.isDead)
            return 0;
        OnAttackBefore();
        var damage = target.Hurt(this, packet);
        if (packet.attackType == AttackType.Attack)
            OnAttack(target);
        OnAttackAfter(new Damage(packet.attackType, damage, packet.skillID));
        return damage;
    }

    /// <summary>What a hit would do to this unit before shields.</summary>
    public int CalTotalDamage(CharObject? attacker, DamageGroup packet)
    {
        var total = 0;
        foreach (var part in packet.dGroup)
        {
            var value = part.type switch
            {
                DamageType.Physical => Resist(part.attVal, _physicalResist, packet.physicPenPer, packet.physicPen),
                DamageType.Magic => Resist(part.attVal, _magicResist, packet.magicPenPer, packet.magicPen),
                DamageType.Real => part.attVal,
                _ => 0,
            };
            if (value > 0)
                total = unchecked(total + value);
        }
        total = unchecked(total + packet.trueDamage);
        return packet.damageLimit != 0 && total > packet.damageLimit ? packet.damageLimit : total;
    }

    /// <summary>What gets through to this unit's life of hits that come one after another.</summary>
    public int CalLostLife(int[] hits, AttackType type)
    {
        if (IsImmune(type))
            return 0;
        var wards = type == AttackType.Attack ? 0 : _buffs.Sum(static buff => buff is { isBuffDie: false, buffData.IsBlockSkillDamage: true } ? buff.stack : 0);
        return Math.Max(0, hits.Skip(wards).Sum() - shield);
    }

    /// <summary>Takes a hit, with all that follows from it. The damage before shields.</summary>
    public int Hurt(CharObject attacker, DamageGroup packet)
    {
        if (IsImmune(packet.attackType))
        {
            ShowImmune();
            return 0;
        }
        var val = CalTotalDamage(attacker, packet);
        if (attacker.isHero())
            SceneBattle.Instance.Shake(0.2f, MathF.Sqrt(val) / 30);

        var damage = new Damage(packet.attackType, val, packet.skillID);
        TakeByPassiveShield(damage);
        OnBeforeDamage(damage);
        if (val > 0 && damage.damageVal >= 0)
            RevealAndShow(packet, val, damage.damageVal);
        damage.damageVal = Math.Min(damage.damageVal, _hp);
        hpBase = _hp - damage.damageVal;

        if (val > 0 && packet.attackType == AttackType.Attack && !isTower())
        {
            attacker.Heal(attacker._lifeSteal);
            CounterAttack(packet, attacker);
        }
        DamageRecord(attacker, damage);

        if (_hp >= 1)
            OnAfterDamage(attacker, damage);
        else if (!isSoul)
            LoseLastHitPoint(attacker, damage);
        return val;
    }

    /// <summary>Gives hit points up to the maximum. The number given.</summary>
    public int Heal(int healPoint)
    {
        if (healPoint == 0)
            return 0;
        if ((long)_hp + healPoint > _maxHp)
            healPoint = _maxHp - _hp;
        ShowHeal(healPoint);
        hpBase = unchecked(_hp + healPoint);
        AddRecordData(RecordType.HealPoint, healPoint);
        return healPoint;
    }

    /// <summary>Strikes back with a share of a basic attack.</summary>
    public void CounterAttack(DamageGroup packet, CharObject attacker)
    {
        if (_attackReflect < 1 || isDead)
            return;
        var share = (float)unchecked(_attackReflect * packet.GetBaseTotalDamage()) * 0.01f;
        var answer = new DamageGroup(this) { isCounterAttack = true };
        answer.AddInfo((int)MathF.Floor(share + 0.5f), DamageType.Real);
        var damage = DealDamage(attacker, answer);

        if (SceneBattle.Instance.recordManager.GetNewRecord(this) is not { } record)
            return;
        record.hType = HistoryHType.Counter;
        record.param = damage;
        record.AddEvent(attacker, HistoryCType.Damage, damage);
    }

    public void DamageRecord(CharObject attacker, Damage damage)
    {
        var value = damage.damageVal;
        AddRecordData(RecordType.HurtPoint, value);
        attacker.AddRecordData(RecordType.AttackPoint, value);
        var counter = CountByKind(RecordType.AttackPointHero, RecordType.AttackPointMinion, RecordType.AttackPointTower, RecordType.AttackPointDragon);
        if (attacker.creater != attacker)
            attacker.creater.AddRecordData(counter, value);
        attacker.AddRecordData(counter, value);
    }

    /// <summary>A basic attack on the nearest cell of a unit that is in reach, paid for but not yet run.</summary>
    public SkillAction? TauntAttack(CharObject target)
    {
        if (GetAttackSkill() is not { actionData: { } prototype } slot)
            return null;
        foreach (var cell in GetCellsByDistance(target))
        {
            if (!prototype.IsInCastRange(cell.position))
                continue;
            var action = slot.GetAction(AttackType.Attack);
            action?.SetPos(cell.position);
            slot.DeductSkillCost();
            return action;
        }
        return null;
    }

    // Penetration lowers a resistance, never below 0. A negative one raises the damage as it is.
    private static int Resist(int value, int resist, float penetrationShare, int penetration)
    {
        float left = resist;
        if (resist >= 1)
        {
            left *= 1 - penetrationShare;
            left = Math.Max(0, left - penetration);
        }
        return (int)MathF.Floor(value - left + 0.5f);
    }

    private bool IsImmune(AttackType type) => type == AttackType.Attack ? IsMagicResistAttackDamage() : IsMagicResistSkillDamage();

    private void TakeByPassiveShield(Damage damage)
    {
        var val = damage.damageVal;
        if (val < _remainPShield)
        {
            _remainPShield -= val;
            damage.damageVal = 0;
            return;
        }
        damage.damageVal = val - _remainPShield;
        _remainPShield = 0;
    }

    private void RevealAndShow(DamageGroup packet, int val, int left)
    {
        var isRevealed = left > 0 && IsMagicInvisible();
        if (isRevealed)
            RemoveInvisibleBuff();
        if ((isRevealed && !IsStatusInvisible()) || !IsHiddenFromPlayer)
            ShowHit(packet.isCounterAttack, val, left);
    }

    private void LoseLastHitPoint(CharObject attacker, Damage damage)
    {
        OnDieBefore();
        if (IsMagicReborn())
        {
            isSoul = true;
        }
        else if (IsValidPayReborn())
        {
            isSoul = true;
            // As in every death its cast ends, whatever is answered. A walk ends by itself, on a cell where the unit can stay.
            if (curMoveAction is null)
                ClearAllAction();
            var offer = new PayRebornAction(this);
            offer.SetKiller(attacker);
            offer.SetDamage(damage);
            chessFactory.AddLastAction(offer);
        }
        else
        {
            attacker.OnKillChar(this, damage);
            SceneBattle.Instance.OnCharKilled(attacker, this);
            Dead(attacker, 0);
        }
    }

    // Max stands for no counter.
    private RecordType CountByKind(RecordType hero, RecordType minion, RecordType tower, RecordType dragon) => charType switch
    {
        TARGET_TYPE.HERO => hero,
        TARGET_TYPE.TOWER => tower,
        TARGET_TYPE.MINION => dataID == DragonID ? dragon : minion,
        _ => RecordType.Max,
    };
}
