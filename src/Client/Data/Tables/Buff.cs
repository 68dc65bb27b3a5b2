/*
 * Describes a buff as a design row and gives the table that finds such rows by id. Most of the row
 * is plain data; its yes-or-no traits are packed into two separate bit fields, Flag for behaviour
 * and EffectPos for where effects show. The properties unpack them at each read and store nothing.
 * Loading, indexing and lookup come from DesignDataTable.
 */
namespace Runemarch.Client.Data;

/// <summary>A lasting change on a unit.</summary>
public class BuffGameData : DesignDataItem
{
    /// <summary>
    /// Bits of Flag, which can be combined: 5 is FLAG_CONTINUE with FLAG_INDEPENDENT. Each value
    /// must stay a single bit of its own, and design rows hold the sums, so renumbering one changes
    /// what existing rows mean.
    /// </summary>
    public const int FLAG_CONTINUE = 1;
    public const int FLAG_UNIQUE = 2;
    public const int FLAG_INDEPENDENT = 4;
    public const int FLAG_NO_ATTACK = 8;
    public const int FLAG_NO_SKILL = 16;
    public const int FLAG_NO_MOVE = 32;
    public const int FLAG_BLOCK_SKILL = 64;
    public const int FLAG_INVISIBLE = 128;
    public const int FLAG_HIDDEN = 256;
    public const int FLAG_CANT_PASS_FRIEND = 512;
    public const int FLAG_CANT_BE_MOVED = 1024;
    public const int FLAG_NO_MOVE_LENGTH = 2048;
    public const int FLAG_CAN_PASS_ENEMY = 4096;
    public const int FLAG_NOT_CLEAR_ON_DEAD = 8192;
    public const int FLAG_INGNORE_STACK = 16384;
    public const int FLAG_CONVER_PROPERTY = 32768;
    public const int FLAG_RESIST_ATTACK_DAMAGE = 65536;
    public const int FLAG_RESIST_SKILL_DAMAGE = 131072;
    public const int FLAG_REBORN = 524288;

    /// <summary>
    /// Bits of EffectPos. They reuse the numbers 1 to 8 of the flags above, so testing one against
    /// Flag would compile and give a wrong answer.
    /// </summary>
    public const int FLAG_EFFECT_HEAD = 1;
    public const int FLAG_EFFECT_WEAPON_L = 2;
    public const int FLAG_EFFECT_WEAPON_R = 4;
    public const int FLAG_EFFECT_GROUND = 8;

    /// <summary>0: the buff doesn't appear in the buff bar.</summary>
    [DesignIcon(IconDefineGameData.ICON_DEF_BATTLE_BUFF)] public int Icon;
    public string BuffSound = "";
    [DesignReference(typeof(EffectDataPacket))] public int BuffEffect;
    public int EffectPos;
    [DesignText] public string Name = "";
    [DesignText] public string Description = "";

    public int Group, Level;
    public int StackLimit;
    /// <summary>In team turns; 0 lasts for ever.</summary>
    public int Duration;
    public int Flag;

    public int RealHurt;
    public int VMaxHp, PMaxHp;
    public int VAttackDamage, PAttackDamage;
    public int VAttackResistance, PAttackResistance, VAttackPenetration, PAttackPenetration;
    public int VMagicDamage, PMagicDamage;
    public int VMagicResistance, PMagicResistance, VMagicPenetration, PMagicPenetration;
    public int Speed, AttackReflect, LifeSteal, LifeRecover;
    public int VShield;
    public int Dollor;
    public int PCriticalStrike, PCriticalDamage;
    public int AttackTimes;
    public int MaxMp;

    public int TriggerTime;
    public int TriggerArg;
    /// <summary>
    /// 0 or less means that no skill is triggered.
    /// </summary>
    [DesignReference(typeof(SkillDataPacket))] public int TriggerSkill;
    /// <summary>1: the unit that carries the buff casts the triggered skill; otherwise the one that gave it.</summary>
    public int TrigSkillCaster;

    /// <summary>
    /// Not every flag has a property: FLAG_NO_ATTACK, FLAG_NO_SKILL and FLAG_NO_MOVE, among others,
    /// have to be tested on Flag itself.
    /// </summary>
    public bool isContinue => HasFlag(FLAG_CONTINUE);
    public bool isUnique => HasFlag(FLAG_UNIQUE);
    public bool isIndependent => HasFlag(FLAG_INDEPENDENT);
    public bool IsBlockSkillDamage => HasFlag(FLAG_BLOCK_SKILL);
    public bool IsInvisible => HasFlag(FLAG_INVISIBLE);
    public bool IsHidden => HasFlag(FLAG_HIDDEN);
    public bool NotClearOnDead => HasFlag(FLAG_NOT_CLEAR_ON_DEAD);
    public bool IngnoreRoundStack => HasFlag(FLAG_INGNORE_STACK);
    public bool IsConverPropertyBuff => HasFlag(FLAG_CONVER_PROPERTY);
    public bool IsReBornBuff => HasFlag(FLAG_REBORN);

    /// <summary>
    /// Several places can be set at once: 6 shows on both weapons, but neither on the head nor on
    /// the ground.
    /// </summary>
    public bool isHeadEffect => (EffectPos & FLAG_EFFECT_HEAD) != 0;
    public bool isWPLEffect => (EffectPos & FLAG_EFFECT_WEAPON_L) != 0;
    public bool isWPREffect => (EffectPos & FLAG_EFFECT_WEAPON_R) != 0;
    public bool isGroundEffect => (EffectPos & FLAG_EFFECT_GROUND) != 0;

    private bool HasFlag(int flag) => (Flag & flag) != 0;
}

/// <summary>
/// The loader finds the table's asset by this type's name, so renaming the class without the asset
/// makes loading fail.
/// </summary>
public sealed class BuffDataPacket : DesignDataTable<BuffDataPacket, BuffGameData>;
