using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;

// What the board calls of the skills room. The room's own files take the place of this one.
namespace Runemarch.Client.Battle.Skills;

public class SkillAction(CharObject unit) : QQObjectAction(unit)
{
    public int indexInChar = -1;

    public SkillGameData SkillData { get; private set; } = new();

    public void SetSkillData(SkillGameData row) => SkillData = row;

    public void SetPos(MapVector pos)
    {
    }

    public void SetPosList(MapVector[] cells)
    {
    }

    public void SetShiftTarget(CharObject? unit)
    {
    }

    public void SetTriggerTarget(CharObject? unit)
    {
    }

    public List<MapNode> GetCastRange(MapVector cell, bool isSimulate) => [];

    public List<MapNode> GetAttackRange(MapVector cell) => [];

    public List<MapNode> GetSkillFireRange(MapVector cell, MapVector target) => [];

    public virtual List<MapNode> V_CalcSkillUseRange(MapVector cell, bool isSimulate) => [];

    public virtual List<MapNode> V_CalcSkillFireRange(MapVector cell, MapVector target) => [];

    public SkillAction FollowFireRange() => this;

    public void ShowSkillUseRange(bool changeColor)
    {
    }

    public void ShowSkillUseRange(MapVector cell, bool changeColor)
    {
    }

    public void ShowSkillFireRange(IReadOnlyList<MapVector> cells)
    {
    }

    public virtual bool IsCastTarget(CharObject obj, bool isBuffTarget) => false;

    public bool IsCastPosition(MapVector cell) => false;

    public bool IsInCastRange(MapVector cell) => false;
}

public sealed class SkillSlot(int id, CharObject owner)
{
    public int indexInChar = -1;

    public CharObject owner { get; } = owner;

    public int skillID { get; private set; }

    public SkillGameData? skillData { get; private set; }

    public SkillAction? actionData { get; private set; }

    public object? skillParam;
    public MapVector lastCasterPos;
    public MapVector lastTargetPos;

    public int changeSkill => -1;

    public bool IsAutoTurnedBack => false;

    public string GetTip() => "";

    public void SetChangeSkillInfo(int changeIndex, bool autoTurnedBack)
    {
    }

    public void ResetChangeSkill()
    {
    }

    public void ClearCD()
    {
    }

    public void OnTurnStart()
    {
    }

    public void OnTurnEnd()
    {
    }

    public string SkillName => skillData?.Name ?? "";

    public void Reload()
    {
        skillID = id;
        skillData = GameData.Instance.GetSkillData(id);
    }

    public bool CanUseSkill() => false;

    public void DeductSkillCost()
    {
    }

    public SkillAction? GetAction() => null;

    public SkillAction? GetAction(AttackType type) => null;
}

public static class SkillSimulation
{
    public static SkillGameData? FindRefSkillData(SkillGameData? sData) => sData;

    public static SkillAction? FillActionData(SkillAction? action, CharObject attacker, MapVector pos, CharObject? shiftTarget, CharObject? trigTarget) => action;
}
