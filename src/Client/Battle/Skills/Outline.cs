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
