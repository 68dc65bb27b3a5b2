using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// Lays a trap that lives on after the cast: when a unit has moved and targets stand in its reach, it strikes them,
/// dies and pulls one of them onto its cell.
/// </summary>
public sealed class Skill_2211(CharObject actor) : SkillAction(actor)
{
    /// <summary>The casts whose traps still lie there: one list for the slot's prototype and every cast cloned from it.</summary>
    private readonly List<Skill_2211> magicBox = [];
    private CharObject? tempObj;
    private DamageGroup? trapDamage;
    private int _maxlife;
    private int _life;

    public override IEnumerator Action()
    {
        _maxlife = _skillData.SkillParam2;
        // The cast forgets its damage when it ends; the trap needs it for as long as it lies there.
        trapDamage = _hurtDmg;
        tempObj = Caster.chessFactory.CreateComObject(_skillData.SkillParam1, _targetPos, Caster.ownTeamID, Caster);
        if (tempObj is null)
            yield break;
        magicBox.Add(this);
        Caster.onOtherMove += CharPass;
        tempObj.onDieAfter += ObjDestory;
        tempObj.onTurnEnd += OnTurnEnd;
        yield return new WaitForBattleTime(1f);
        if (magicBox.Contains(this))
            Spring();
        yield return new WaitForBattleTime(0.01f);
    }

    /// <summary>A trap that springs moves a unit, which comes back here: traps that have sprung are out of the list by then.</summary>
    private void CharPass(CharObject obj, MapVector from)
    {
        foreach (var trap in magicBox.ToArray())
        {
            if (magicBox.Contains(trap))
                trap.Spring();
        }
    }

    /// <summary>Strikes the targets in reach, if there are any, and pulls one in that can be moved: a hero when there is one.</summary>
    private void Spring()
    {
        var trap = tempObj!;
        var units = FindAffectTarget(FindAffectPos(trap.chessPosition));
        if (units.Count == 0)
            return;
        // Before the blows: what a fallen unit leaves behind comes onto the board like a step, and would set it off again.
        magicBox.Remove(this);
        OpenLaterRecord();
        for (var i = units.Count - 1; i >= 0; i--)
            HitDirectly(units[i], trapDamage!);
        trap.Dead(null, 0);
        units.RemoveAll(static unit => unit.isDead || unit.isSoul || unit.IsStatusCantBeMoved() || unit.IsMagicCantBeMoved());
        var heroes = units.FindAll(static unit => unit.isHero());
        var pool = heroes.Count > 0 ? heroes : units;
        if (pool.Count > 0)
            Pull(pool[Random.Next(0, pool.Count)], trap.chessPosition);
    }

    private static void Pull(CharObject victim, MapVector cell)
    {
        cell = MoveActionBase.KeepOnBoard(cell, victim.volume);
        // If the victim was moving, that move ends here.
        victim.curMoveAction?.EndOnThisStep();
        SkillEffects.Current.Glide(victim, cell, 0.5f);
        victim.SetPos(cell);
    }

    private void OnTurnEnd()
    {
        _life++;
        if (_maxlife > 0 && _life >= _maxlife)
            tempObj!.Dead(null, 0);
    }

    private void ObjDestory(CharObject? killer)
    {
        magicBox.Remove(this);
        Caster.onOtherMove -= CharPass;
        tempObj!.onDieAfter -= ObjDestory;
        tempObj.onTurnEnd -= OnTurnEnd;
    }
}
