using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Board;

// A unit comes to the board: its first coins and mana, and which hidden units see each other.
public partial class CharObject
{
    private const float ENTRANCE_WAIT = 1.2f;

    /// <summary>This unit has moved. It loses its invisibility where the target can see it, and a hidden target loses its own when this unit stands on it.</summary>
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
