namespace Runemarch.Client.Battle.Board;

// Buffs, special units and skills hang on these. Handlers run in the order in which they were added, and what they queue
// runs in that order too: it decides battles.
public partial class CharObject
{
    /// <summary>A basic attack of this unit has hit: the unit that was attacked.</summary>
    public event CharDelegata? onAttack;

    public event VoidDelegate? onAttackBefore;

    /// <summary>Any hit of this unit has landed, with the damage before shields.</summary>
    public event DamageDelegate? onAttackAfter;
    public event VoidDelegate? onHpChange;

    /// <summary>A skill has been paid for and is about to run.</summary>
    public event IntDelegate? onUseSkill;

    /// <summary>A hit is landing. Handlers may lower its value.</summary>
    public event DamageDelegate? onBeforeDamage;

    /// <summary>The unit has lived through a hit: who dealt it, and what is left of it.</summary>
    public event CharDmgDelegate? onAfterDamage;

    /// <summary>A team's sub-turn has begun, or ends: the team.</summary>
    public event IntDelegate? onBuffTurnStart;
    public event IntDelegate? onBuffTurnEnd;
    public event IntDelegate? onBuffRebornTurn;

    /// <summary>The unit has made a step, or its last one: the cell that it left.</summary>
    public event PosDelegate? onSelfMove;
    public event PosDelegate? onSelfMoveEnd;

    /// <summary>Another unit has made a step.</summary>
    public event CharPosDelegate? onOtherMove;

    /// <summary>A step has brought this unit and another onto the same cells.</summary>
    public event CharDelegata? onCollideChar;

    /// <summary>The last hit point is gone.</summary>
    public event VoidDelegate? onDieBefore;

    /// <summary>The unit has died: its killer, or none.</summary>
    public event KillerDelegate? onDieAfter;

    /// <summary>The unit has killed another.</summary>
    public event CharDmgDelegate? onKillChar;
    public event VoidDelegate? onCharReborn;

    /// <summary>Somebody of the own side, or of the other one, has killed: the killer.</summary>
    public event CharDelegata? onAllyKillChar;
    public event CharDelegata? onEnemyKillChar;

    public void OnAttack(CharObject obj) => onAttack?.Invoke(obj);

    public void OnAttackBefore() => onAttackBefore?.Invoke();

    public void OnAttackAfter(Damage damage) => onAttackAfter?.Invoke(damage);

    public void OnHpChange() => onHpChange?.Invoke();

    public void OnUseSkill(int skillID) => onUseSkill?.Invoke(skillID);

    public void OnBeforeDamage(Damage damage) => onBeforeDamage?.Invoke(damage);

    public void OnAfterDamage(CharObject cObj, Damage damage) => onAfterDamage?.Invoke(cObj, damage);

    public void OnBuffTurnStart(int teamID) => onBuffTurnStart?.Invoke(teamID);

    public void OnBuffTurnEnd(int teamID) => onBuffTurnEnd?.Invoke(teamID);

    public void OnCollideChar(CharObject obj) => onCollideChar?.Invoke(obj);

    public void OnDieBefore() => onDieBefore?.Invoke();

    public void OnDieAfter(CharObject? killer) => onDieAfter?.Invoke(killer);

    public void OnCharReborn() => onCharReborn?.Invoke();

    public void OnAllyKillChar(CharObject obj) => onAllyKillChar?.Invoke(obj);

    public void OnEnemyKillChar(CharObject obj) => onEnemyKillChar?.Invoke(obj);

    /// <summary>A unit, be it this one, stands on a new cell.</summary>
    public void OnCharMove(CharObject obj, MapVector from, bool finalStep)
    {
        if (obj != this)
        {
            CheckSight(obj);
            onOtherMove?.Invoke(obj, from);
            return;
        }
        onSelfMove?.Invoke(from);
        if (finalStep)
            onSelfMoveEnd?.Invoke(from);
    }
}
