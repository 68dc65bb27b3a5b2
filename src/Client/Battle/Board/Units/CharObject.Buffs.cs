using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

public partial class CharObject
{
    /// <summary>The list itself, oldest first, with ended buffs that the next rebuild drops.</summary>
    public List<Buff> GetAllBuff() => _buffs;

    public int GetBuffCount()
    {
        var count = 0;
        foreach (var buff in _buffs)
        {
            if (!buff.isBuffDie)
                count++;
        }
        return count;
    }

    /// <summary>
    /// Gives the unit a buff: one stack more on the living one, or another instance when that has already counted down.
    /// None when it is refused.
    /// </summary>
    public Buff? AddBuff(int buffID, CharObject caster)
    {
        if (GameData.Instance.GetBuffData(buffID) is not { } row)
            return null;
        var buff = _buffs.Find(known => known.buffID == buffID && !known.isBuffDie);
        if (buff is not null && row.isUnique)
            return null;
        if (row.Group > 0 && !DisplaceGroup(buffID, row))
            return null;
        if (buff is null || row.isIndependent || (!row.IngnoreRoundStack && buff.duration != row.Duration))
        {
            buff = new Buff(buffID, this, caster);
            _buffs.Add(buff);
        }
        buff.duration = row.Duration;
        buff.stack++;
        buff.BuffActive();
        MarkUpdateCharAbility();
        return buff;
    }

    /// <summary>The unit has the buff, with at least so many stacks.</summary>
    public bool ContainBuff(int buffID, int buffStack)
    {
        foreach (var buff in _buffs)
        {
            if (buff.buffID == buffID && !buff.isBuffDie && buff.stack >= buffStack)
                return true;
        }
        return false;
    }

    /// <summary>Takes stacks from the newest instance that has enough, or all of them for a negative number. The number that went.</summary>
    public int RemoveBuff(int buffID, int buffCount)
    {
        var removed = 0;
        for (var i = _buffs.Count - 1; i >= 0 && (buffCount < 0 || removed < buffCount); i--)
        {
            var buff = _buffs[i];
            if (buff.buffID != buffID || buff.isBuffDie || buff.stack < buffCount)
                continue;
            removed += buffCount < 0 ? buff.stack : buffCount;
            if (buffCount < 0 || buff.stack == buffCount)
                buff.BuffDie(false);
            else
                buff.stack -= buffCount;
        }
        if (removed > 0)
            MarkUpdateCharAbility();
        return removed;
    }

    public void RemoveAllBuff()
    {
        for (var i = _buffs.Count - 1; i >= 0; i--)
            _buffs[i].BuffDie(false);
        _buffs.Clear();
        MarkUpdateCharAbility();
    }

    /// <summary>Ends what hides the unit. It is seen at once.</summary>
    public void RemoveInvisibleBuff()
    {
        var isFound = false;
        for (var i = _buffs.Count - 1; i >= 0; i--)
        {
            if (_buffs[i].buffData?.IsInvisible != true)
                continue;
            _buffs[i].BuffDie(false);
            isFound = true;
        }
        if (isFound)
            ForceUpdateCharAbility();
    }

    /// <summary>Ends what units outside a team have given.</summary>
    public void RemoveEnemyBuff(int teamID)
    {
        for (var i = _buffs.Count - 1; i >= 0; i--)
        {
            if (!_buffs[i].caster.IsInTeam(teamID))
                _buffs[i].BuffDie(false);
        }
        MarkUpdateCharAbility();
    }

    public void SetBuffEffectShow(bool show)
    {
        foreach (var buff in _buffs)
            buff.SetEffectShow(show);
    }

    /// <summary>Aims a skill that a buff casts with this unit.</summary>
    public SkillAction UseTrigSkill(SkillAction action, MapVector target, CharObject? trigTarget, CharObject? shiftTarget) =>
        UseShiftSkill(action, target, shiftTarget, trigTarget);

    // Buffs of a group exclude each other: a lower one is refused, another ends those that are there.
    private bool DisplaceGroup(int buffID, BuffGameData row)
    {
        for (var i = 0; i < _buffs.Count; i++)
        {
            var other = _buffs[i];
            if (other.isBuffDie || other.buffID == buffID || other.buffGroup != row.Group)
                continue;
            if (row.Level < other.buffWeight)
                return false;
            other.BuffDie(false);
        }
        return true;
    }
}
