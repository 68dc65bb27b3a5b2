using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Board;

// What a unit brings to the board, and whom it finds there.
public partial class CharObject
{
    private const float ENTRANCE_WAIT = 1.2f;

    /// <summary>A unit that comes near finds whom a buff hides, and is found by whom it steps on.</summary>
    public void CheckSight(CharObject target)
    {
        if (target._sightRange < 0 || target.IsInTeam(this))
            return;
        var distance = GetSightDistance(target);
        if (target._sightRange >= distance && IsMagicInvisible())
            RemoveInvisibleBuff();
        if (distance == 0 && _sightRange >= 0 && target.IsMagicInvisible())
            target.RemoveInvisibleBuff();
    }

    private void Arrive(bool isWatched)
    {
        if (isHero())
            TakeStartingGoods();
        if (SceneBattle.Instance.isGamePlaying)
        {
            JoinRunningBattle(isWatched);
            return;
        }
        EnablePassiveSkill();
        _NeedUpdateAbilityDirty = true;
        _NeedFullHPDirty = true;
        _NeedResetAbilityDirty = true;
    }

    private void TakeStartingGoods()
    {
        if (BattleGlobal.Instance.CurStageData is not { } stage)
            return;
        _turnMana = stage.mana;
        AddMoney(ownTeamID == 1 ? stage.money_f : stage.money, false);
    }

    private void JoinRunningBattle(bool isWatched)
    {
        if (isWatched)
            AddExclusiveAction(new WaitAction(this, ENTRANCE_WAIT));
        EnablePassiveSkill();
        ForceUpdateCharAbility();
        DoResetCharTurnAbility(false);
        hpBase = maxHp;
        _remainMoveSpeed = 0;
        _remainAttackTime = 0;
    }
}
