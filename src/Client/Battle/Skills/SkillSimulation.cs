using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Skills;

/// <summary>What a skill would do, without casting it: for computer players, threat maps and skull marks.</summary>
public static class SkillSimulation
{
    /// <summary>The row at the end of the chain of borrowed ranges; none when a row on the way is missing.</summary>
    public static SkillGameData? FindRefSkillData(SkillGameData? sData)
    {
        var row = sData;
        while (row is not null && row.RefFireRange >= 1 && !IsCircle(sData!, row))
            row = GameData.Instance.GetSkillData(row.RefFireRange);
        return row;
    }

    /// <summary>The damage that one hit would do to the target, after its resistances.</summary>
    public static int CalcSkillTotalDamage(SkillGameData? sData, CharObject attacker, CharObject target)
    {
        var row = FindRefSkillData(sData);
        return row is null ? 0 : target.CalTotalDamage(attacker, DamageGroup.CreateSkillDamageGroup(row, attacker, target));
    }

    /// <summary>Prepares an action that is only evaluated, never started.</summary>
    public static SkillAction? FillActionData(SkillAction? action, CharObject attacker, MapVector pos, CharObject? shiftTarget, CharObject? trigTarget)
    {
        if (action is null)
            return null;
        action.SetActor(attacker);
        action.SetPos(pos);
        action.SetShiftTarget(shiftTarget);
        action.SetTriggerTarget(trigTarget);
        return action;
    }

    /// <summary>Does the row borrow from one that the walk from <paramref name="first"/> has already passed?</summary>
    internal static bool IsCircle(SkillGameData first, SkillGameData row)
    {
        for (var passed = first; passed is not null; passed = GameData.Instance.GetSkillData(passed.RefFireRange))
        {
            if (passed.id == row.RefFireRange)
                return true;
            if (passed.id == row.id)
                return false;
        }
        return false;
    }
}
