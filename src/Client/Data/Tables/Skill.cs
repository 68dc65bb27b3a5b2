/*
 * Holds the skill rows and completes them once they are loaded. OnInit goes through the rows in
 * table order, fills the empty fields of a row from the one its refID names, then lets
 * AffectTarget fall back to Target. The copying works by reflection over the public fields, so a
 * field added to the row class takes part without further code. GetNextStepSkill then reads the
 * completed rows to follow a skill cast in steps.
 */
using System.Reflection;

namespace Runemarch.Client.Data;

/// <summary>A skill: where it can be aimed, whom it hits, and what the hit does.</summary>
public class SkillGameData : DesignDataItem
{
    /// <summary>
    /// These bits are tested against Type through IsSkillType; a normal attack that also displaces
    /// has 4096 + 1024 = 5120.
    /// </summary>
    public const int FLAG_CHAIN = 16;
    public const int FLAG_HIT_ONE_TIME = 32;
    public const int FLAG_TRANS = 512;
    public const int FLAG_DISPLACE = 1024;
    public const int FLAG_MULTISTEPS = 2048;
    public const int FLAG_NORMALATTACK = 4096;
    public const int FLAG_NOLENGTHLIMIT = 8192;
    public const int FLAG_CANPASSENEMY = 16384;
    public const int FLAG_MULTISTEPS_NEW = 32768;
    public const int FLAG_AFTERMOVE = 65536;
    public const int FLAG_NEED_MOVE = 131072;
    public const int FLAG_TARGET_CAN_MOVE = 262144;
    public const int FLAG_IGNORE_NEUTRAL = 524288;

    /// <summary>Row whose values fill the empty fields of this one.</summary>
    [DesignReference(typeof(SkillDataPacket))] public int refID;

    [DesignIcon(IconDefineGameData.ICON_DEF_SKILL)] public int Icon;
    public int SkillEffect;
    [DesignText(IsRequired = true)] public string Name = "";
    [DesignText] public string Description = "";
    [DesignText] public string TypeDescription = "";
    [DesignIcon(IconDefineGameData.ICON_DEF_SKILL_RANGE)] public int DescriptionIcon;
    [DesignText] public string Tip = "";
    public int LockColor, DamageColor;

    public float HitTime;
    public float DistanceDelay;
    public int SkillLogic;
    public int DamageLogic;
    public int SkillParam1, SkillParam2, SkillParam3;
    public int Action;
    public int NeedMp;
    public int Type;
    /// <summary>1: only in the own team's sub-turn, 2: only in the others'.</summary>
    public int Release;

    public int UseRange, Distance, MiniDistance;
    public int Team, Target;

    /// <summary>Skill whose range, targets and numbers this one uses.</summary>
    [DesignReference(typeof(SkillDataPacket))] public int RefFireRange;
    public int FireRange, DamageDistance, DamageMiniDistance;
    /// <summary>
    /// An AffectTarget of 0 in the data means the same as Target; OnInit replaces it.
    /// </summary>
    public int AffectTeam, AffectTarget;
    public int MaxAffectNum;
    public int AffectCondition, AffectArg1, AffectArg2;

    public int ColdDown;

    public int RealHurt, PRealHurt;
    public int VMaxHp, PMaxHp, VHp, PHp;
    public int VAttackDamage, PAttackDamage;
    public int VAttackResistance, PAttackResistance, VAttackPenetration, PAttackPenetration;
    public int VMagicDamage, PMagicDamage;
    public int VMagicResistance, PMagicResistance, VMagicPenetration, PMagicPenetration;
    public int Speed;
    public int AttackReflect;
    public int LifeSteal, LifeRecover, PCriticalStrike;
    public int VShield, PShield;
    public int Dollor;
    public int AttackTimes;
    public int Mp;
    public int MaxDamage;

    [DesignReference(typeof(SkillDataPacket))] public int[] ShiftSkill = [];
    public int MaxUse;
    [DesignReference(typeof(BuffDataPacket))] public int[] Buff = [];
    [DesignReference(typeof(SkillDataPacket))] public int[] ChangeSkill = [];
    public int Diamond;

    /// <summary>
    /// True when at least one of the given bits is set, so a mask of several flags asks for any of
    /// them, not for all.
    /// </summary>
    public bool IsSkillType(int skillType) => (Type & skillType) != 0;
}

/// <summary>Skill rows may lean on an earlier row and name only what differs.</summary>
public sealed class SkillDataPacket : DesignDataTable<SkillDataPacket, SkillGameData>
{
    /// <summary>
    /// Looked up once for the whole type. The id is left out so that a row keeps its identity, and
    /// refID because it is the link itself; constants are static and so aren't among instance
    /// fields.
    /// </summary>
    private static readonly FieldInfo[] inheritedFields =
        [.. typeof(SkillGameData).GetFields(BindingFlags.Public | BindingFlags.Instance)
            .Where(field => field.Name is not (nameof(SkillGameData.id) or nameof(SkillGameData.refID)))];

    public override void OnInit()
    {
        base.OnInit();
        // Table order matters for chains. If row 30 leans on 20 and 20 on 10, row 20 must come
        // before 30, so that it already has the values of 10 when 30 copies from it.
        foreach (var row in DataList)
        {
            // A refID that matches no row is passed over, and the row keeps its own values.
            if (row.refID != 0 && GetData(row.refID) is { } reference)
                FillEmptyFields(row, reference);
            // Comes after the fill, so an AffectTarget taken from the reference goes before the
            // row's own Target.
            if (row.AffectTarget == 0)
                row.AffectTarget = row.Target;
        }
    }

    /// <summary>The next step of a skill that is cast in steps, or null when it has none.</summary>
    public SkillGameData? GetNextStepSkill(int skillID) =>
        GetData(skillID) is { ShiftSkill: [var next, ..] } row && row.IsSkillType(SkillGameData.FLAG_MULTISTEPS_NEW)
            ? GetData(next)
            : null;

    /// <summary>
    /// Changes the row in place and only reads the reference. With a Distance of 3 and a NeedMp of
    /// 0 against 5 and 2 in the reference, the row ends with 3 and 2. A list is taken over as the
    /// same array, so both rows then share its elements.
    /// </summary>
    private static void FillEmptyFields(SkillGameData row, SkillGameData reference)
    {
        foreach (var field in inheritedFields)
        {
            if (IsEmpty(field.GetValue(row)))
                field.SetValue(row, field.GetValue(reference));
        }
    }

    /// <summary>
    /// Zero counts as not written, so a row with a reference can't set a field back to 0 when the
    /// reference has a value there. A list of zeros is not empty, only one without elements is.
    /// Types without an arm here count as empty and get overwritten, so a field of a new type needs
    /// its own arm.
    /// </summary>
    private static bool IsEmpty(object? value) => value switch
    {
        int number => number == 0,
        float number => number == 0f,
        string text => text.Length == 0,
        int[] list => list.Length == 0,
        _ => true,
    };
}
