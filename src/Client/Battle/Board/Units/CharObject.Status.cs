using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Board;

// What a unit is, what its monster row lets it do, and what its buffs do to it.
public partial class CharObject
{
    public bool isSpace() => isCharType(TARGET_TYPE.SPACE);

    public bool isHero() => isCharType(TARGET_TYPE.HERO);

    public bool isTower() => isCharType(TARGET_TYPE.TOWER);

    /// <summary>Scenery.</summary>
    public bool isScape() => isCharType(TARGET_TYPE.SPA);

    public bool isTrap() => isCharType(TARGET_TYPE.TRAP);

    public bool isNomalUnit() => isCharType(TARGET_TYPE.MINION | TARGET_TYPE.SKULL);

    /// <summary>One of these kinds.</summary>
    public bool isCharType(int mask) => (charType & mask) != 0;

    /// <summary>Its monster row has one of these flags.</summary>
    public bool isFlag(int mask) => (_charFlag & mask) != 0;

    public bool IsStatusNoCollision() => isFlag(MonsterGameData.FLAG_NO_COLLIDER);

    public bool IsStatusInvisible() => isFlag(MonsterGameData.FLAG_INVISIBLE);

    public bool IsStatusCantBeSkilled() => isFlag(MonsterGameData.FLAG_CANT_BE_SKILLED);

    public bool IsStatusElite() => isFlag(MonsterGameData.FLAG_ELITE);

    public bool IsStatusBoss() => isFlag(MonsterGameData.FLAG_BOSS);

    public bool IsStatusHideInfo() => isFlag(MonsterGameData.FLAG_HIDE_INFO);

    public bool IsStatusHideHp() => isFlag(MonsterGameData.FLAG_HIDE_HP);

    public bool IsStatusCantBeAttacked() => isFlag(MonsterGameData.FLAG_CANT_BE_ATTACKED);

    public bool IsStatusCanBePassed() => isFlag(MonsterGameData.FLAG_CAN_PASS);

    public bool IsStatusCantBePassed() => isFlag(MonsterGameData.FLAG_CANT_PASS);

    public bool IsStatusCantBeMoved() => isFlag(MonsterGameData.FLAG_CANT_BE_MOVED);

    public bool IsStatusFadeOut() => isFlag(MonsterGameData.FLAG_FADE_OUT);

    public bool IsStatusNoTeam() => isFlag(MonsterGameData.FLAG_NO_TEAM);

    public bool IsStatusImmuneNoAttack() => isFlag(MonsterGameData.FLAG_IMMUNE_NO_ATTACK);

    public bool IsStatusKillNoCount() => isFlag(MonsterGameData.FLAG_KILLED_NO_COUNT);

    public bool IsStatusWeightMove() => isFlag(MonsterGameData.FLAG_MOVE_LOOK_WEIGHT);

    public bool IsMagicNoAttack() => HasState(BuffGameData.FLAG_NO_ATTACK);

    public bool IsMagicNoSkill() => HasState(BuffGameData.FLAG_NO_SKILL);

    public bool IsMagicNoMove() => HasState(BuffGameData.FLAG_NO_MOVE);

    /// <summary>The name of what keeps the unit in its place, or from something else, as its card shows it.</summary>
    public string GetHoldName(int flag = BuffGameData.FLAG_NO_MOVE) =>
        GetAllBuff().Find(buff => !buff.isBuffDie && (buff.buffFlag & flag) != 0)?.buffData?.Name ?? "";

    public bool IsMagicInvisible() => HasState(BuffGameData.FLAG_INVISIBLE);

    public bool IsMagicCantPassFriendly() => HasState(BuffGameData.FLAG_CANT_PASS_FRIEND);

    public bool IsMagicCantBeMoved() => HasState(BuffGameData.FLAG_CANT_BE_MOVED);

    public bool IsMagicNoMoveLimit() => HasState(BuffGameData.FLAG_NO_MOVE_LENGTH);

    public bool IsMagicCanPassEnemy() => HasState(BuffGameData.FLAG_CAN_PASS_ENEMY);

    public bool IsMagicResistAttackDamage() => HasState(BuffGameData.FLAG_RESIST_ATTACK_DAMAGE);

    public bool IsMagicResistSkillDamage() => HasState(BuffGameData.FLAG_RESIST_SKILL_DAMAGE);

    public bool IsMagicReborn() => HasState(BuffGameData.FLAG_REBORN);

    /// <summary>Hidden from a side. With <paramref name="isViewOnly"/>, for drawing but not for rules, a replay shows everything.</summary>
    public bool IsInvisible(bool sameTeam, bool isViewOnly) =>
        !sameTeam && (IsStatusInvisible() || IsMagicInvisible()) && !(isViewOnly && ManagerReplay.Instance.ReplayMode);

    public bool IsInvisible(int teamID, bool isViewOnly) => IsInvisible(IsInTeam(teamID), isViewOnly);

    public bool IsInvisible(CharObject obj, bool isViewOnly) => IsInvisible(IsInTeam(obj), isViewOnly);

    /// <summary>The player of this client doesn't see the unit. For what is shown, never for a rule.</summary>
    public bool IsHiddenFromPlayer => IsInvisible(BattleGlobal.Instance.MyPlayerTeamID, true);

    private bool HasState(int mask) => (_magicStates & mask) != 0;
}
