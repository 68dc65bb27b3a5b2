/*
 * Maps a rune ability to the index of the number that it raises and to whether it counts in
 * percent, by a fixed table without any state.
 */
using Runemarch.Client.Data;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>Beside which of a hero's twelve numbers an ability of the runes stands.</summary>
public static class RuneBonus
{
    /// <summary>
    /// A plain and a percent ability can share a label: vAttackDamage gives (0, false) and
    /// pAttackDamage (0, true). No ability leads to label 9, and one that isn't listed gives null,
    /// so callers must be ready for an ability without a place.
    /// </summary>
    public static (int Label, bool IsPercent)? LabelOf(EnumSearchRuneFlags ability) => ability switch
    {
        EnumSearchRuneFlags.vAttackDamage => (0, false),
        EnumSearchRuneFlags.pAttackDamage => (0, true),
        EnumSearchRuneFlags.vAttackResistance => (1, false),
        EnumSearchRuneFlags.pAttackResistance => (1, true),
        EnumSearchRuneFlags.vAttackPenetration => (2, false),
        EnumSearchRuneFlags.pAttackPenetration => (2, true),
        EnumSearchRuneFlags.vLifeSteal => (3, false),
        EnumSearchRuneFlags.vMagicDamage => (4, false),
        EnumSearchRuneFlags.pMagicDamage => (4, true),
        EnumSearchRuneFlags.vMagicResistance => (5, false),
        EnumSearchRuneFlags.pMagicResistance => (5, true),
        EnumSearchRuneFlags.vMagicPenetration => (6, false),
        EnumSearchRuneFlags.pMagicPenetration => (6, true),
        EnumSearchRuneFlags.vLifeRecover => (7, false),
        EnumSearchRuneFlags.vTrueDamage => (8, false),
        EnumSearchRuneFlags.vJumpDollor => (10, false),
        EnumSearchRuneFlags.vAttackReflect => (11, false),
        _ => null,
    };
}
