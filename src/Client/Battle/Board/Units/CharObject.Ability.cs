using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

// How a unit's abilities are put together: its own row, runes, weapons, skills, form, buffs, percentages, conversions.
public partial class CharObject
{
    private const int MaxManaOfTurn = 10;

    /// <summary>The abilities are put together anew at the next update.</summary>
    public void MarkUpdateCharAbility() => _NeedUpdateAbilityDirty = true;

    public void ForceUpdateCharAbility()
    {
        _NeedUpdateAbilityDirty = false;
        DoUpdateCharAbility();
    }

    public void ForceUpdateIfNeedCharAbility()
    {
        if (_NeedUpdateAbilityDirty)
            ForceUpdateCharAbility();
    }

    public void MarkNeedFullHP() => _NeedFullHPDirty = true;

    public void DoFullHP() => hpBase = _maxHp;

    public void MarkResetCharAbility() => _NeedResetAbilityDirty = true;

    /// <summary>What the unit may do this turn. Unused mana is lost.</summary>
    public void DoResetCharTurnAbility(bool turnStart)
    {
        if (turnStart)
            AddMoney(_jumpDollar, true);
        SetMana(_maxMana);
        _remainAttackTime = _attackTime;
        _remainMoveSpeed = _moveSpeed;
        _remainPShield = _passiveShield;
    }

    public void SetMana(int mana)
    {
        _mana = Math.Max(0, mana);
        MarkUpdateCharAbility();
        BattlePanels.MarkDirty();
    }

    /// <summary>Gives mana or takes it; the stage's script hears of it first.</summary>
    public void AddMana(int mana)
    {
        if (mana == 0)
            return;
        if (mana < 0)
            AddRecordData(RecordType.TotalUseMana, -mana);
        BattleGlobal.Instance.OnEventManaChanged(this, mana);
        SetMana(unchecked(_mana + mana));
    }

    /// <summary>What the marks ask for, in this order. Runs before the actions of a frame.</summary>
    private void DoMarkedUpdates()
    {
        ForceUpdateIfNeedCharAbility();
        if (_NeedFullHPDirty)
        {
            _NeedFullHPDirty = false;
            DoFullHP();
        }
        if (_NeedResetAbilityDirty)
        {
            _NeedResetAbilityDirty = false;
            DoResetCharTurnAbility(false);
        }
    }

    private void DoUpdateCharAbility()
    {
        var (oldMaxHp, oldMoveSpeed, oldPassiveShield) = ((int)_maxHp, (int)_moveSpeed, (int)_passiveShield);
        var ability = ClearCharAbility();
        FindTransformID();
        ResetDataAbility(ref ability);
        SetRunesAbility(ref ability);
        SetWeaponAbility(ref ability);
        V_ReloadSkill();
        SetTransformState();
        SetBuffAbility(ref ability);
        V_SetFinalAbility(ref ability);
        SetConverAbility(ref ability);
        TakeAbility(ref ability);

        // Also to who has fallen: it may rise in this very turn.
        GrantSteps(oldMoveSpeed);
        if (!isDead)
            GrantRise(oldMaxHp, oldPassiveShield);
        if (_hp > _maxHp)
            _hp = _maxHp;
        ShowNewAbility();
        RecordHighest();
        // A unit that will rise again keeps the map from its fall: this runs some frames later, and not equally many on every client.
        if (!_isMarkReborn)
            CacuAttackTable();
        BattlePanels.MarkDirty();
    }

    private AbilityTable ClearCharAbility()
    {
        _shield = 0;
        _passiveShield = 0;
        _sightRange = 0;
        return new AbilityTable
        {
            [AbilityType.vAttackTimes] = 1,
            [AbilityType.vMaxMana] = _turnMana,
            [AbilityType.vJumpDollor] = _turnDollar,
        };
    }

    // The newest living buff of this kind decides the form.
    private void FindTransformID()
    {
        var form = 0;
        foreach (var buff in _buffs)
        {
            buff.UpdateAbility();
            if (!buff.isBuffDie && buff.buffData is { TriggerTime: BUFF_TRIGGER.TRANSFORM, TriggerArg: > 0, IsConverPropertyBuff: false } row)
                form = row.TriggerArg;
        }
        if (form == transID)
            return;
        transID = form;
        isHeroTransform = true;
    }

    private void ResetDataAbility(ref AbilityTable ability)
    {
        if (GameData.Instance.GetMonsterData(_dataID) is not { } row)
            return;
        ability[AbilityType.vMaxHp] += row.Hp;
        ability[AbilityType.vTrueDamage] += row.RealHurt;
        ability[AbilityType.vMoveSpeed] += row.Speed;
        ability[AbilityType.vAttackDamage] += row.VAttackDamage;
        ability[AbilityType.vAttackResistance] += row.VAttackResistance;
        ability[AbilityType.vAttackPenetration] += row.VAttackPenetration;
        ability[AbilityType.vMagicDamage] += row.VMagicDamage;
        ability[AbilityType.vMagicResistance] += row.VMagicResistance;
        ability[AbilityType.vMagicPenetration] += row.VMagicPenetration;
        ability[AbilityType.vLifeRecover] += row.LifeRecover;
        ability[AbilityType.vLifeSteal] += row.LifeSteal;
        ability[AbilityType.vAttackReflect] += row.AttackReflect;
        _sightRange = row.SightRange;
    }

    private void SetRunesAbility(ref AbilityTable ability)
    {
        foreach (var runeID in equipRune)
        {
            if (runeID == 0 || GameData.Instance.GetRunesData(runeID) is not { } rune)
                continue;
            ability[AbilityType.vTrueDamage] += rune.vRealHurt;
            ability[AbilityType.vMaxHp] += rune.vHp;
            ability[AbilityType.pMaxHp] += rune.pHp;
            ability[AbilityType.vAttackDamage] += rune.vAttackDamage;
            ability[AbilityType.pAttackDamage] += rune.pAttackDamage;
            ability[AbilityType.vAttackResistance] += rune.vAttackResistance;
            ability[AbilityType.pAttackResistance] += rune.pAttackResistance;
            ability[AbilityType.vAttackPenetration] += rune.vAttackPenetration;
            ability[AbilityType.pAttackPenetration] += rune.pAttackPenetration;
            ability[AbilityType.vMagicDamage] += rune.vMagicDamage;
            ability[AbilityType.pMagicDamage] += rune.pMagicDamage;
            ability[AbilityType.vMagicResistance] += rune.vMagicResistance;
            ability[AbilityType.pMagicResistance] += rune.pMagicResistance;
            ability[AbilityType.vMagicPenetration] += rune.vMagicPenetration;
            ability[AbilityType.pMagicPenetration] += rune.pMagicPenetration;
            ability[AbilityType.vLifeSteal] += rune.vLifeSteal;
            ability[AbilityType.vLifeRecover] += rune.vLifeRecover;
            ability[AbilityType.vAttackReflect] += rune.vAttackReflect;
            ability[AbilityType.vJumpDollor] += rune.vJumpDollor;
            ability[AbilityType.vPCriticalStrike] += rune.pCriticalStrike;
            _passiveShield += rune.vShield;
        }
    }

    private void SetWeaponAbility(ref AbilityTable ability)
    {
        foreach (var weaponID in equipWeapon)
        {
            if (weaponID == 0 || Records.Current.GetWeapon(weaponID) is not { } weapon)
                continue;
            ability[AbilityType.vTrueDamage] += weapon.vTrueDamage + weapon.fTrueDamage;
            ability[AbilityType.vMaxHp] += weapon.vHp + weapon.fHp;
            ability[AbilityType.vAttackDamage] += weapon.vAttackDamage + weapon.fAttackDamage;
            ability[AbilityType.vAttackResistance] += weapon.vAttackResistance + weapon.fAttackResistance;
            ability[AbilityType.vAttackPenetration] += weapon.vAttackPenetration + weapon.fAttackPenetration;
            ability[AbilityType.vMagicDamage] += weapon.vMagicDamage + weapon.fMagicDamage;
            ability[AbilityType.vMagicResistance] += weapon.vMagicResistance + weapon.fMagicResistance;
            ability[AbilityType.vMagicPenetration] += weapon.vMagicPenetration + weapon.fMagicPenetration;
            ability[AbilityType.vLifeRecover] += weapon.vLifeRecover + weapon.fLifeRecover;
            ability[AbilityType.vLifeSteal] += weapon.vLifeSteal + weapon.fLifeSteal;
            ability[AbilityType.vAttackReflect] += weapon.vAttackReflect + weapon.fAttackReflect;
            ability[AbilityType.vMoveSpeed] += weapon.vMoveSpeed + weapon.fMoveSpeed;
            ability[AbilityType.vMaxMana] += weapon.vMp + weapon.fMp;
            _passiveShield += weapon.vShield + weapon.fShield;
        }
    }

    private void SetTransformState()
    {
        if (!isHeroTransform)
            return;
        SetAllModel();
        if (GameData.Instance.GetMonsterData(dataID) is { } row)
            TakeForm(row);
        isHeroTransform = false;
    }

    // The only place where ended buffs leave the list.
    private void SetBuffAbility(ref AbilityTable ability)
    {
        _buffs.RemoveAll(static buff => buff.isBuffDie);
        Span<float> additions = stackalloc float[AbilityTable.Count];
        additions.Clear();
        var states = 0;
        foreach (var buff in _buffs)
        {
            states |= buff.buffFlag;
            if (buff.buffData!.IsConverPropertyBuff)
                continue;
            _shield += buff.GetShield();
            var modifier = buff.GetModifier();
            for (var i = 0; i < additions.Length; i++)
                additions[i] += modifier[i];
        }
        if (IsStatusImmuneNoAttack())
            states &= ~BuffGameData.FLAG_NO_ATTACK;
        _magicStates = states;
        ability.Add(additions);
    }

    private protected virtual void V_SetFinalAbility(ref AbilityTable ability)
    {
        ability.Raise(AbilityType.vMaxHp, AbilityType.pMaxHp);
        ability.Raise(AbilityType.vAttackDamage, AbilityType.pAttackDamage);
        if (ability[AbilityType.vAttackResistance] > 0)
            ability.Raise(AbilityType.vAttackResistance, AbilityType.pAttackResistance);
        ability.Raise(AbilityType.vMagicDamage, AbilityType.pMagicDamage);
        if (ability[AbilityType.vMagicResistance] > 0)
            ability.Raise(AbilityType.vMagicResistance, AbilityType.pMagicResistance);
    }

    // Conversions all read the same abilities, whatever the others give.
    private void SetConverAbility(ref AbilityTable ability)
    {
        Span<float> additions = stackalloc float[AbilityTable.Count];
        additions.Clear();
        foreach (var buff in _buffs)
        {
            if (buff.buffData is { IsConverPropertyBuff: true, TriggerTime: BUFF_TRIGGER.CONVER_PROPERTY } row && (uint)row.TriggerArg < AbilityTable.Count)
                additions[row.TriggerArg] += CalcConverAbilityCount(row, ability);
        }
        ability.Add(additions);
    }

    private int CalcConverAbilityCount(BuffGameData row, in AbilityTable ability)
    {
        var sum = 0;
        AddIfPositive(ability[AbilityType.vMaxHp], row.VMaxHp, row.PMaxHp);
        AddIfPositive(ability[AbilityType.vAttackDamage], row.VAttackDamage, row.PAttackDamage);
        if (ability[AbilityType.vAttackResistance] > 0)
            AddIfPositive(ability[AbilityType.vAttackResistance], row.VAttackResistance, row.PAttackResistance);
        AddIfPositive(ability[AbilityType.vAttackPenetration], row.VAttackPenetration, row.PAttackPenetration);
        AddIfSet(ability[AbilityType.vMagicDamage], row.VMagicDamage, row.PMagicDamage);
        if (ability[AbilityType.vMagicResistance] > 0)
            AddIfSet(ability[AbilityType.vMagicResistance], row.VMagicResistance, row.PMagicResistance);
        AddIfSet(ability[AbilityType.vMagicPenetration], row.VMagicPenetration, row.PMagicPenetration);
        AddIfSet(shield, row.VShield, 0);
        AddIfSet(ability[AbilityType.vMaxMana], row.MaxMp, 0);
        return sum;

        void AddIfPositive(int value, int divisor, int percent) => AddIfSet(value, Math.Max(0, divisor), Math.Max(0, percent));

        void AddIfSet(int value, int divisor, int percent)
        {
            if (divisor != 0)
                sum += DamageGroup.GetDivideValue(value, divisor);
            if (percent != 0)
                sum += DamageGroup.GetPercentValue(value, percent);
        }
    }

    private void TakeAbility(ref AbilityTable ability)
    {
        _maxHp = Math.Max(0, ability[AbilityType.vMaxHp]);
        _maxHpPercent = ability[AbilityType.pMaxHp];
        _trueDamage = Math.Max(0, ability[AbilityType.vTrueDamage]);
        _physicalDamage = Math.Max(0, ability[AbilityType.vAttackDamage]);
        _physicalDamagePercent = ability[AbilityType.pAttackDamage];
        _physicalResist = ability[AbilityType.vAttackResistance];
        _physicalResistPercent = ability[AbilityType.pAttackResistance];
        _physicalPenetration = Math.Max(0, ability[AbilityType.vAttackPenetration]);
        _physicalPenetrationPercent = ability[AbilityType.pAttackPenetration];
        _magicDamage = Math.Max(0, ability[AbilityType.vMagicDamage]);
        _magicDamagePercent = ability[AbilityType.pMagicDamage];
        _magicResist = ability[AbilityType.vMagicResistance];
        _magicResisPercentt = ability[AbilityType.pMagicResistance];
        _magicPenetration = Math.Max(0, ability[AbilityType.vMagicPenetration]);
        _magicPenetrationPercent = ability[AbilityType.pMagicPenetration];
        _lifeRecover = Math.Max(0, ability[AbilityType.vLifeRecover]);
        _lifeSteal = Math.Max(0, ability[AbilityType.vLifeSteal]);
        _attackReflect = Math.Max(0, ability[AbilityType.vAttackReflect]);
        _criticalStrike = Math.Max(0, ability[AbilityType.vPCriticalStrike]);
        _moveSpeed = Math.Max(0, ability[AbilityType.vMoveSpeed]);
        _jumpDollar = Math.Max(0, ability[AbilityType.vJumpDollor]);
        _attackTime = Math.Max(0, ability[AbilityType.vAttackTimes]);
        _moveTime = 1;
        _maxMana = Math.Clamp(ability[AbilityType.vMaxMana], 0, MaxManaOfTurn);
        _money = Math.Max(0, _money);
        _shield = Math.Max(0, _shield);
    }

    // A higher maximum also gives what it rose by; a lower one takes nothing.
    private void GrantRise(int oldMaxHp, int oldPassiveShield)
    {
        if (_maxHp > oldMaxHp)
            _hp = unchecked(_hp + (_maxHp - oldMaxHp));
        if (_passiveShield > oldPassiveShield)
            _remainPShield += _passiveShield - oldPassiveShield;
    }

    private void GrantSteps(int oldMoveSpeed)
    {
        if (_moveSpeed > oldMoveSpeed && !isTurnOver && IsInTeam(BattleGlobal.Instance.CurTeamID))
            _remainMoveSpeed += _moveSpeed - oldMoveSpeed;
    }

    private void ShowNewAbility()
    {
        hand.MarkAll();
        MarkHpDirty();
        CheckInvisibleHide();
    }

    private void RecordHighest()
    {
        GreaterRecordData(RecordType.PhysicalDamage, _physicalDamage);
        GreaterRecordData(RecordType.PhysicalResist, _physicalResist);
        GreaterRecordData(RecordType.PhysicalPenetration, _physicalPenetration);
        GreaterRecordData(RecordType.MagicDamage, _magicDamage);
        GreaterRecordData(RecordType.MagicResist, _magicResist);
        GreaterRecordData(RecordType.MagicPenetration, _magicPenetration);
        GreaterRecordData(RecordType.Mana, _mana);
        GreaterRecordData(RecordType.MoveSpeed, _remainMoveSpeed);
        GreaterRecordData(RecordType.HP, _maxHp);
        GreaterRecordData(RecordType.LifeRecover, _lifeRecover);
        GreaterRecordData(RecordType.LifeSteal, _lifeSteal);
        GreaterRecordData(RecordType.AttackRefiect, _attackReflect);
        GreaterRecordData(RecordType.TrueDamage, _trueDamage);
    }
}
