/*
 * Describes one ability line of a rune as a stat bit, a value and its texts. SetAbility picks the
 * stat and stores the value but leaves both texts alone; UpdateAbilityValue changes the value and
 * rebuilds FormatText. TextOf turns the stat's bit position into a text id, so the order of the
 * enum's stat bits is tied to the order of the UI texts.
 */
using System.Globalization;
using System.Numerics;

namespace Runemarch.Client.Data;

/// <summary>What a rune is and does, as filters ask for it.</summary>
[Flags]
public enum EnumSearchRuneFlags
{
    zCommon = 1,
    zRare = 2,
    zEpic = 4,
    zUnique = 8,
    zAll = 15,

    vHp = 16,
    pHp = 32,
    vAttackDamage = 64,
    pAttackDamage = 128,
    vAttackResistance = 256,
    pAttackResistance = 512,
    vAttackPenetration = 1024,
    pAttackPenetration = 2048,
    vMagicDamage = 4096,
    pMagicDamage = 8192,
    vMagicResistance = 16384,
    pMagicResistance = 32768,
    vMagicPenetration = 65536,
    pMagicPenetration = 131072,
    vLifeRecover = 262144,
    vLifeSteal = 524288,
    vAttackReflect = 1048576,
    vJumpDollor = 2097152,
    vTrueDamage = 4194304,
    vShield = 8388608,
    vPCriticalStrike = 16777216,

    // Each stands for a stat, whether flat or in percent.
    uHp = 33554432,
    eHp = uHp,
    uAttackDamage = 67108864,
    uAttackResistance = 134217728,
    uAttackPenetration = 268435456,
    uMagicDamage = 536870912,
    uMagicResistance = 1073741824,
    uMagicPenetration = -2147483648,
    /// <summary>
    /// The bits 25 to 31, which are all the u flags together.
    /// </summary>
    uAll = -33554432,

    eAttack = 4032,
    eMagic = 258048,
    eOther = 33292288,
    /// <summary>
    /// Covers eHp, eAttack, eMagic and eOther, but not the bits of vHp and pHp.
    /// </summary>
    eAll = 67108800,
}

/// <summary>A line of a rune's or a rune page's abilities.</summary>
public sealed class cRuneAbility
{
    /// <summary>
    /// The bits 4 to 24, from vHp to vPCriticalStrike; rarity and u flags are masked out.
    /// </summary>
    private const EnumSearchRuneFlags SingleStats = (EnumSearchRuneFlags)33554416;
    private const int FirstText = 5;

    public cRuneAbility()
    {
    }

    public cRuneAbility(cRuneAbility info)
    {
        AttrFlag = info.AttrFlag;
        AttrValue = info.AttrValue;
        AbilityText = info.AbilityText;
        FormatText = info.FormatText;
    }

    public EnumSearchRuneFlags AttrFlag { get; set; }
    public int AttrValue { get; set; }
    public string AbilityText { get; set; } = "";
    public string FormatText { get; set; } = "";

    /// <summary>Takes the first single stat of the flags; without one the line keeps its stat.</summary>
    public void SetAbility(EnumSearchRuneFlags newflag, int value)
    {
        var stats = (int)(newflag & SingleStats);
        // Keeps the lowest set bit: 192 holds vAttackDamage and pAttackDamage, and 192 & -192 = 64
        // leaves vAttackDamage.
        if (stats != 0)
            AttrFlag = (EnumSearchRuneFlags)(stats & -stats);
        AttrValue = value;
    }

    public void UpdateAbilityValue(int newValue)
    {
        AttrValue = newValue;
        FormatText = TextOf(AttrFlag, newValue);
    }

    internal static string TextOf(EnumSearchRuneFlags stat, int value)
    {
        // vHp is bit 4 and gets text 5, vAttackDamage is bit 6 and gets text 7. Flags without a
        // single stat fall back to text 5.
        var text = (stat & SingleStats) == 0 ? FirstText : BitOperations.TrailingZeroCount((uint)stat) + 1;
        return GameData.GetUIString(PanelUiDefine.RUNE_ABILLITY, text, value.ToString(CultureInfo.InvariantCulture));
    }
}
