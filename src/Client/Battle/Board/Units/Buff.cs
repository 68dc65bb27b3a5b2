using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// A lasting effect on a unit: abilities, states, a shield, and perhaps a skill that it casts at certain moments.
/// An ended buff does nothing more and leaves the unit's list at the next rebuild.
/// </summary>
public sealed partial class Buff
{
    private readonly float[] _abilityAdd = new float[AbilityTable.Count];
    private readonly SkillSlot? _trigSkillSlot;
    private PtInt32 _count = 0;
    private PtInt32 _duration = 0;
    private PtInt32 _durability = 0;

    public Buff(int id, CharObject owner, CharObject caster)
    {
        buffID = id;
        this.owner = owner;
        this.caster = caster;
        buffData = GameData.Instance.GetBuffData(id);
        if (buffData is null)
        {
            isBuffDie = true;
            Log.Error("no buff data for {0}", id);
            return;
        }
        if (buffData.TriggerSkill > 0)
            _trigSkillSlot = owner.GetSkillState(buffData.TriggerSkill);
        Subscribe(buffData.TriggerTime, true);
        owner.onBeforeDamage += ShieldCast;
        owner.onBeforeDamage += BlockSkillDamage;
        buffFlag = buffData.Flag;
        buffGroup = buffData.Group;
        buffWeight = buffData.Level;
    }

    /// <summary>The unit that carries the buff.</summary>
    public CharObject owner { get; set; }

    /// <summary>The unit that gave it.</summary>
    public CharObject caster { get; set; }

    public int buffID { get; set; }

    public bool isBuffDie { get; set; }

    public BuffGameData? buffData { get; set; }

    /// <summary>Ends of team turns until the buff is over; below 1 it lasts.</summary>
    public int duration
    {
        get => _duration;
        set => _duration = value;
    }

    /// <summary>What the shield has taken so far.</summary>
    public int durability
    {
        get => _durability;
        set => _durability = value;
    }

    public int stack
    {
        get => _count;
        set
        {
            _count = buffData is { StackLimit: > 0 } row ? Math.Min(value, row.StackLimit) : value;
            owner.MarkUpdateCharAbility();
        }
    }

    public int buffGroup { get; set; }

    /// <summary>Rank within the group.</summary>
    public int buffWeight { get; set; }

    public int buffFlag { get; set; }

    /// <summary>What the buff adds to the unit, by <see cref="AbilityType"/>.</summary>
    public float[] GetModifier() => _abilityAdd;

    /// <summary>What is left of the shield. Below 0 after a used shield has lost a stack.</summary>
    public int GetShield()
    {
        var whole = _abilityAdd[(int)AbilityType.vShield];
        return whole == 0 ? 0 : (int)whole - durability;
    }

    /// <summary>Every value of the row counts once a stack. A conversion's values are its rates: it gives nothing itself.</summary>
    public void UpdateAbility()
    {
        if (buffData is not { IsConverPropertyBuff: false } row)
            return;
        var times = stack;
        Add(AbilityType.vMaxHp, row.VMaxHp);
        Add(AbilityType.pMaxHp, row.PMaxHp);
        Add(AbilityType.vAttackDamage, row.VAttackDamage);
        Add(AbilityType.pAttackDamage, row.PAttackDamage);
        Add(AbilityType.vAttackResistance, row.VAttackResistance);
        Add(AbilityType.pAttackResistance, row.PAttackResistance);
        Add(AbilityType.vAttackPenetration, row.VAttackPenetration);
        Add(AbilityType.pAttackPenetration, row.PAttackPenetration);
        Add(AbilityType.vMagicDamage, row.VMagicDamage);
        Add(AbilityType.pMagicDamage, row.PMagicDamage);
        Add(AbilityType.vMagicResistance, row.VMagicResistance);
        Add(AbilityType.pMagicResistance, row.PMagicResistance);
        Add(AbilityType.vMagicPenetration, row.VMagicPenetration);
        Add(AbilityType.pMagicPenetration, row.PMagicPenetration);
        Add(AbilityType.vTrueDamage, row.RealHurt);
        Add(AbilityType.vJumpDollor, row.Dollor);
        Add(AbilityType.vPCriticalStrike, row.PCriticalStrike);
        Add(AbilityType.pCriticalDamage, row.PCriticalDamage);
        Add(AbilityType.vMoveSpeed, row.Speed);
        Add(AbilityType.vAttackReflect, row.AttackReflect);
        Add(AbilityType.vLifeSteal, row.LifeSteal);
        Add(AbilityType.vLifeRecover, row.LifeRecover);
        Add(AbilityType.vShield, row.VShield);
        Add(AbilityType.vMaxMana, row.MaxMp);
        Add(AbilityType.vAttackTimes, row.AttackTimes);

        void Add(AbilityType type, int value) => _abilityAdd[(int)type] = unchecked(value * times);
    }

    /// <summary>Runs at every application.</summary>
    public void BuffActive()
    {
        if (isBuffDie)
            return;
        ShowEffects();
        TrigWhenBuffSet();
    }

    /// <summary>Ends the buff. A death (or a revival) spares those that outlive it.</summary>
    public void BuffDie(bool reborn)
    {
        if (isBuffDie || (reborn && buffData!.NotClearOnDead))
            return;
        isBuffDie = true;
        TrigWhenBuffDie();
        Subscribe(buffData!.TriggerTime, false);
        owner.onBeforeDamage -= ShieldCast;
        owner.onBeforeDamage -= BlockSkillDamage;
        RemoveEffects();
        owner.MarkUpdateCharAbility();
    }

    public void OnTurnStart()
    {
    }

    public void OnTurnEnd()
    {
        if (duration < 1)
            return;
        duration--;
        if (duration == 0)
            BuffDie(false);
    }

    /// <summary>Takes what the shield can off a hit.</summary>
    public void ShieldCast(Damage damage)
    {
        var whole = _abilityAdd[(int)AbilityType.vShield];
        if (whole == 0 || damage.damageVal < 1)
            return;
        var left = GetShield();
        if (left <= 0)
        {
            // It has taken more than it holds since it lost a stack: it is used up, and stops nothing.
            BuffDie(false);
            return;
        }
        durability = unchecked(durability + damage.damageVal);
        damage.damageVal = Math.Max(0, damage.damageVal - left);
        if (whole <= durability)
            BuffDie(false);
        else
            owner.MarkUpdateCharAbility();
    }

    /// <summary>Stops one skill hit a stack.</summary>
    public void BlockSkillDamage(Damage damage)
    {
        if (damage.damageVal <= 0 || damage.attackType == AttackType.Attack || !buffData!.IsBlockSkillDamage)
            return;
        damage.damageVal = 0;
        if (stack >= 2)
            stack--;
        else
            BuffDie(false);
        owner.MarkUpdateCharAbility();
    }
}
