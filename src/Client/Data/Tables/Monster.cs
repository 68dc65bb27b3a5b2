/*
 * Defines the design row of a board unit and the table that holds these rows. A row has few facts
 * of its own beyond its numbers: looks, sounds, effects, skills, buffs and weapons are ids into
 * other tables, and the attribute on each such field names the table or the kind of icon.
 * Yes-or-no traits are packed as bits into one integer.
 */
namespace Runemarch.Client.Data;

/// <summary>A unit of the board, heroes included.</summary>
public class MonsterGameData : DesignDataItem
{
    /// <summary>
    /// Each FLAG_ value is a single bit of the flag field, so a new one must be an unused power of
    /// two; 3, for instance, would overlap FLAG_NO_COLLIDER.
    /// </summary>
    public const int FLAG_NO_COLLIDER = 2;
    public const int FLAG_INVISIBLE = 4;
    public const int FLAG_CANT_BE_SKILLED = 8;
    public const int FLAG_TEAM_COLOR = 16;
    public const int FLAG_ELITE = 32;
    public const int FLAG_BOSS = 64;
    public const int FLAG_HIDE_INFO = 128;
    public const int FLAG_HIDE_HP = 256;
    public const int FLAG_CANT_BE_ATTACKED = 512;
    public const int FLAG_CAN_PASS = 1024;
    public const int FLAG_CANT_PASS = 2048;
    public const int FLAG_SUMMONED = 4096;
    public const int FLAG_CANT_BE_MOVED = 8192;
    public const int FLAG_FADE_OUT = 16384;
    public const int FLAG_NO_TEAM = 32768;
    public const int FLAG_IMMUNE_NO_ATTACK = 65536;
    public const int FLAG_KILLED_NO_COUNT = 131072;
    public const int FLAG_MOVE_LOOK_WEIGHT = 262144;

    [DesignText(IsRequired = true)] public string name = "";
    [DesignText] public string tooltip = "";
    public int logicid;

    /// <summary>
    /// An icon is found by kind and number together. The attribute gives the kind, here 12, and the
    /// field gives the number, so number 3 goes with the key 12 | (3 &lt;&lt; 8) = 780 in
    /// IconDefineDataPacket.
    /// </summary>
    [DesignIcon(IconDefineGameData.ICON_DEF_HERO_SKIN)] public int headIcon;
    [DesignReference(typeof(ModelDataPacket))] public int modelid2d;
    [DesignReference(typeof(ModelDataPacket))] public int modelid3d;
    [DesignIcon(IconDefineGameData.ICON_DEF_BIG_HERO_FRAME)] public int borderid2d;
    [DesignReference(typeof(ModelDataPacket))] public int borderid;

    public int chartype;
    public int volume;
    public int weight;
    /// <summary>Unit that is left where this one dies.</summary>
    [DesignReference(typeof(MonsterDataPacket))] public int deadbody;

    /// <summary>Audio rows: walk, hurt, die, then four voices.</summary>
    [DesignDataMapping(arraySize: 7), DesignReference(typeof(AudioDataPacket))] public int[] charsound = new int[7];
    [DesignReference(typeof(EffectDataPacket))] public int diesprite;
    [DesignReference(typeof(EffectDataPacket))] public int intofx;

    [DesignReference(typeof(SkillDataPacket))] public int AttackSkill;
    [DesignDataMapping(arraySize: 3), DesignReference(typeof(SkillDataPacket))] public int[] PSkill = new int[3];
    [DesignDataMapping(arraySize: 9), DesignReference(typeof(SkillDataPacket))] public int[] Skill = new int[9];
    [DesignDataMapping(arraySize: 2), DesignReference(typeof(SkillDataPacket))] public int[] SSkill = new int[2];

    /// <summary>
    /// Sum of FLAG_ bits, to be tested with &amp; and not with ==. An elite boss has 32 + 64 = 96,
    /// and 96 &amp; FLAG_BOSS is 64, so the boss bit is set.
    /// </summary>
    public int flag;

    public int Hp;
    public int RealHurt;
    public int VAttackDamage, VAttackResistance, VAttackPenetration;
    public int VMagicDamage, VMagicResistance, VMagicPenetration;
    public int LifeRecover, LifeSteal, AttackReflect;
    public int Speed;
    public int SightRange;
    public int income;

    /// <summary>
    /// Has no fixed size and starts empty, unlike the skill arrays above, so a reader must go by
    /// its Length.
    /// </summary>
    [DesignReference(typeof(BuffDataPacket))] public int[] residentBuff = [];

    public int aimode;
    [DesignDataMapping(arraySize: 5)] public int[] SimAI = new int[5];
    /// <summary>
    /// Has as many places as SimAI. They start as empty strings because a plain new string[5] would
    /// hold nulls; a change of arraySize needs the same change in the initial value.
    /// </summary>
    [DesignText, DesignDataMapping(arraySize: 5)] public string[] SimAI_Title = ["", "", "", "", ""];

    /// <summary>Paid when neither a hero nor a hero's creature kills this unit; otherwise <see cref="killminionmoney"/> is.</summary>
    public int deathmoney;
    public int killminionmoney;
    public int killminionhprecover;

    /// <summary>Weapons that fill the first slots of the hero's battle store.</summary>
    [DesignReference(typeof(WeaponDataPacket))] public int[] default_equip = [];
}

public sealed class MonsterDataPacket : DesignDataTable<MonsterDataPacket, MonsterGameData>;
