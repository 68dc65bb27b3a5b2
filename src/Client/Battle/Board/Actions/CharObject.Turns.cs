using Runemarch.Client.Battle.Ai;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// What a unit does when a team's sub-turn opens and closes. Slots count every team's sub-turn;
/// mana, income, move points and attacks are renewed in the unit's own.
/// </summary>
public partial class CharObject
{
    /// <summary>The unit's own turn is over. A buff that ends with it may make the unit faster, but it can't walk any more.</summary>
    private bool isTurnOver;

    public BaseAI? AI => _aiObj;

    /// <summary>Lets the computer act once for this unit; true when it did something.</summary>
    public bool Think() => isAIControl && _aiObj is not null && !isDead && !isSoul && _aiObj.Think();

    public override void OnTeamStartTurn(int teamID)
    {
        foreach (var slot in EverySlot())
            slot.OnTurnStart();
        if (IsInTeam(teamID))
            StartOwnTurn();
        else if (isTower())
            DoResetCharTurnAbility(false);
        base.OnTeamStartTurn(teamID);
        OnBuffTurnStart(teamID);
        _aiObj?.Reset();
    }

    public override void OnTeamEndTurn(int teamID)
    {
        if (IsMagicInvisible())
            LookAround();
        foreach (var slot in EverySlot())
            slot.OnTurnEnd();
        if (IsInTeam(teamID))
            EndOwnTurn();
        OnBuffTurnEnd(teamID);
        base.OnTeamEndTurn(teamID);
        // By index: a buff that ends may add others, and they count down too.
        for (var i = 0; i < _buffs.Count; i++)
            _buffs[i].OnTurnEnd();
    }

    private void StartOwnTurn()
    {
        isTurnOver = false;
        if (isHero())
            RaiseTurnIncome();
        foreach (var slot in _skillSlot)
        {
            if (slot is { changeSkill: >= 0, IsAutoTurnedBack: true })
                slot.ResetChangeSkill();
        }
        ForceUpdateCharAbility();
        DoResetCharTurnAbility(true);
    }

    private void RaiseTurnIncome()
    {
        if (BattleGlobal.Instance.CurStageData is { } stage)
            _turnMana = Math.Min(_turnMana + stage.inc_mana, stage.max_mana);
        _turnDollar = (MonsterRow?.income ?? 0) + BattleGlobal.Instance.CurTurnDollar;
    }

    private void EndOwnTurn()
    {
        isTurnOver = true;
        _remainMoveSpeed = 0;
        _remainAttackTime = 0;
        if (!isDead && !isSoul)
            Heal(_lifeRecover);
    }

    private void LookAround()
    {
        var units = chessFactory.CharList;
        for (var i = 0; i < units.Count; i++)
            CheckSight(units[i]);
    }

    // A slot of a form that the unit has come back to stands in both places, and is counted twice.
    private IEnumerable<SkillSlot> EverySlot()
    {
        foreach (var slot in _skillSlot)
        {
            if (slot is not null)
                yield return slot;
        }
        foreach (var slot in _skillState.Values)
            yield return slot;
        foreach (var form in _skillTransSlot.Values)
        {
            foreach (var slot in form)
            {
                if (slot is not null)
                    yield return slot;
            }
        }
    }
}
