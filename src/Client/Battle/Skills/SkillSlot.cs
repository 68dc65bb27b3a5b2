using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// One skill that a unit can use: which row it is now, whether it may be used, what a use costs.
/// A slot never starts a cast: the caller clones its prototype action.
/// </summary>
public sealed class SkillSlot
{
    private const int REFORGES = 21;

    /// <summary>0 basic attack, 1 to 3 hero skills, 4 and 5 summoner skills, -1 any other slot.</summary>
    public int indexInChar = -1;
    public PtInt32 usedTimes = 0;
    /// <summary>Team turns until the slot can be used again.</summary>
    public PtInt32 cooldownTurns = 0;
    /// <summary>What a skill class keeps between its casts.</summary>
    public object? skillParam;
    public MapVector lastTargetPos;
    public MapVector lastCasterPos;
    public MapVector curTargetPos;
    public MapVector curCasterPos;

    private int wornSkill;

    public SkillSlot(int id, CharObject owner)
    {
        orgSkillID = id;
        this.owner = owner;
    }

    public CharObject owner { get; }
    public int orgSkillID { get; }
    public int skillID { get; private set; }
    public SkillGameData? skillData { get; private set; }
    public SkillAction? actionData { get; private set; }
    /// <summary>Which entry of the first row's change skills stands in for it; -1 none.</summary>
    public int changeSkill { get; private set; } = -1;
    public bool IsAutoTurnedBack { get; private set; }

    public string SkillName => skillData?.Name ?? "";

    public string GetTip() => skillData?.Tip ?? "";

    /// <summary>The row whose range and numbers describe this skill.</summary>
    public SkillGameData? RefskillData => SkillSimulation.FindRefSkillData(skillData);

    public void Reload()
    {
        var id = orgSkillID;
        if (indexInChar > 0)
            id = owner.ReplaceWeaponSkill(indexInChar, id);
        // Another weapon, another skill: what was used before rests as long as its own card said.
        if (wornSkill != id && cooldownTurns > 0)
            usedTimes = 0;
        wornSkill = id;
        var row = GameData.Instance.GetSkillData(id);
        if (row is null)
            return;
        if (changeSkill >= 0)
        {
            if (changeSkill >= row.ChangeSkill.Length)
            {
                Log.Error("skill_{0}'s change skill data is NULL!!!", id);
                return;
            }
            id = row.ChangeSkill[changeSkill];
            row = GameData.Instance.GetSkillData(id);
            if (row is null)
                return;
        }
        if (id == skillID)
            return;
        skillID = id;
        skillData = row;
        actionData = CreatePrototype(row);
    }

    public bool CanUseSkill() => FindRefusal() == SkillRefusal.None;

    /// <summary>Why the skill can't be used now. The tests stand in their fixed order; the first that decides wins.</summary>
    public SkillRefusal FindRefusal()
    {
        // First of all: who can never use it shouldn't save mana for it.
        if (indexInChar >= 0 && IsForMovableCaster(skillData) && (owner.IsStatusCantBeMoved() || owner.IsMagicCantBeMoved()))
            return SkillRefusal.Planted;
        if (cooldownTurns > 0)
            return SkillRefusal.Cooldown;
        if (skillData is null)
            return SkillRefusal.Other;
        if (owner.Mana < skillData.NeedMp)
            return IsNeeded(skillData) ? SkillRefusal.Mana : FindIdleness(skillData);
        if (indexInChar < 0)
            return SkillRefusal.None;
        if (owner.isDead || owner.isSoul)
            return SkillRefusal.Other;
        if (skillData.IsSkillType(SkillGameData.FLAG_NEED_MOVE) && owner.IsMagicNoMove())
            return SkillRefusal.NoMove;
        return indexInChar == 0 ? FindAttackRefusal(skillData) : FindOwnRefusal(skillData);
    }

    /// <summary>Pays for one use. Called once a command, not once a step of it.</summary>
    public void DeductSkillCost()
    {
        if (skillData is null)
            return;
        usedTimes++;
        if (skillData.MaxUse > 0 && usedTimes >= skillData.MaxUse)
            cooldownTurns = Math.Max(skillData.ColdDown, 1);
        if (skillData.NeedMp > 0)
            owner.AddMana(-skillData.NeedMp);
        if (skillData.IsSkillType(SkillGameData.FLAG_NORMALATTACK))
            owner.AddAttackTime(-1);
        if (MovesCaster(skillData))
            owner.isActionMoved = true;
    }

    /// <summary>A fresh cast of the current skill, or none when its class is missing.</summary>
    public SkillAction? GetAction() => actionData?.CloneForCast();

    public SkillAction? GetAction(AttackType type)
    {
        var action = GetAction();
        action?.SetHurtType(type);
        return action;
    }

    public void OnTurnStart()
    {
        if (cooldownTurns > 0)
            cooldownTurns--;
    }

    public void OnTurnEnd()
    {
        if (usedTimes <= 0)
            return;
        ClearUsedTimes();
        cooldownTurns = skillData?.ColdDown ?? 0;
    }

    public void ClearUsedTimes()
    {
        usedTimes = 0;
        BattlePanels.MarkDirty();
    }

    public void ClearCD()
    {
        cooldownTurns = 0;
        BattlePanels.MarkDirty();
    }

    /// <summary>Takes effect when the unit next rebuilds its abilities, which reloads its slots.</summary>
    public void SetChangeSkillInfo(int changeIndex, bool autoTurnedBack)
    {
        changeSkill = changeIndex;
        IsAutoTurnedBack = autoTurnedBack;
    }

    public void ResetChangeSkill() => SetChangeSkillInfo(-1, false);

    /// <summary>The skill works on its caster alone, and only if that can be moved.</summary>
    public static bool IsForMovableCaster(SkillGameData? row) => row is { FireRange: RangeCode.Self } && row.IsSkillType(SkillGameData.FLAG_TARGET_CAN_MOVE);

    private SkillRefusal FindAttackRefusal(SkillGameData row) =>
        owner.IsMagicNoAttack() || (row.IsSkillType(SkillGameData.FLAG_NORMALATTACK) && owner.isActionAttacked)
            ? SkillRefusal.Other
            : SkillRefusal.None;

    private SkillRefusal FindOwnRefusal(SkillGameData row)
    {
        if (owner.IsMagicNoSkill())
            return SkillRefusal.NoSkill;
        var isOwnTurn = owner.IsInTeam(BattleGlobal.Instance.CurTeamID);
        if (row.Release == 1 && !isOwnTurn || row.Release == 2 && isOwnTurn)
            return SkillRefusal.WrongTurn;
        return IsNeeded(row) ? SkillRefusal.None : FindIdleness(row);
    }

    /// <summary>A skill on its caster alone can be used only if it would change something.</summary>
    private bool IsNeeded(SkillGameData row) => row.FireRange != RangeCode.Self || actionData?.IsAffectTarget(owner) != false;

    private static SkillRefusal FindIdleness(SkillGameData row) => row.DamageLogic == REFORGES ? SkillRefusal.NoWeapon : SkillRefusal.NoNeed;

    private SkillAction? CreatePrototype(SkillGameData row)
    {
        var action = ChessFactory._CreateSkillObj(row.SkillLogic, owner);
        if (action is null)
            return null;
        action.indexInChar = indexInChar;
        action.SetSkillData(row);
        action.SetHurtType(indexInChar == 0 ? AttackType.Attack : AttackType.Skill);
        return action;
    }

    private static bool MovesCaster(SkillGameData row)
    {
        if (row.IsSkillType(SkillGameData.FLAG_DISPLACE))
            return true;
        if (!row.IsSkillType(SkillGameData.FLAG_MULTISTEPS_NEW))
            return false;
        foreach (var id in row.ShiftSkill)
        {
            if (GameData.Instance.GetSkillData(id)?.IsSkillType(SkillGameData.FLAG_DISPLACE) == true)
                return true;
        }
        return false;
    }
}
