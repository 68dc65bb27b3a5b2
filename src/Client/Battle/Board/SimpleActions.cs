using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Board;

/// <summary>Lets some battle time pass.</summary>
public sealed class WaitAction(CharObject? obj, float time) : QQObjectAction(obj)
{
    private readonly float _waitTime = time;

    public override IEnumerator Action() => new WaitForBattleTime(_waitTime);
}

/// <summary>Lets a unit enter the board when a battle begins. The wait changes nothing but the pace of the entrances.</summary>
public sealed class SpawnAction(CharObject target) : QQObjectAction(target)
{
    private float _animTime;

    public override void V_Start() => _animTime = _actor!.GetClipLength(ModelObject.GetAnimHash(ANIM_DEF.INTO)) * 0.5f;

    public override IEnumerator Action()
    {
        _actor!.ShowEntrance();
        yield return new PyxWaitForSeconds(_animTime);
    }
}

/// <summary>Plays a unit's death and then takes the unit off the board.</summary>
public sealed class DeadAction(CharObject obj) : QQObjectAction(obj)
{
    private const float DyingTime = 0.2f;

    /// <summary>Where it fell: a hero has left the board by the time its death is played.</summary>
    private readonly MapVector _place = obj.chessPosition;

    private CharObject? _killer;

    /// <summary>How the unit died: 0 in battle, 1 its team gave up, 2 its own player did.</summary>
    public byte KillType;

    public void SetKiller(CharObject? killer) => _killer = killer;

    public override IEnumerator Action()
    {
        // A unit that was revived in the meantime is left alone.
        if (!_actor!.isDead)
            yield break;
        _actor.SetAnim(ANIM_DEF.DEAD, true, 1, false);
        _actor.PlaySound(CharObject.CharSoundType.dieSound);
        if (GameData.Instance.GetMonsterData(_actor.dataID) is { diesprite: > 0 } row)
            EffectObject.PlayEffect(row.diesprite, Map.Instance.MapToWorldPoint(_place, _actor.volume) with { Y = 0 }, null);
        yield return new WaitForBattleTime(DyingTime);
        _actor.ProcessOnDead(_killer, KillType);
    }
}

/// <summary>Deals a prepared hit.</summary>
public sealed class DamageAction(CharObject attacker) : QQObjectAction(attacker)
{
    private DamageGroup? _damage;
    private CharObject? _target;

    public void SetTarget(CharObject target) => _target = target;

    public void SetDamage(DamageGroup damage) => _damage = damage;

    public override IEnumerator Action()
    {
        var dealt = _actor!.DealDamage(_target!, _damage!);
        SceneBattle.Instance.recordManager.GetRecord(_recordID)?.AddEvent(_target!, HistoryCType.Damage, dealt);
        yield break;
    }
}

/// <summary>Heals a unit.</summary>
public sealed class HealAction(CharObject unit) : QQObjectAction(unit)
{
    private int _healPoint;

    public void SetHeal(int points) => _healPoint = points;

    public override IEnumerator Action()
    {
        var healed = _actor!.Heal(_healPoint);
        SceneBattle.Instance.recordManager.GetRecord(_recordID)?.AddEvent(_actor, HistoryCType.Heal, healed);
        yield break;
    }
}
