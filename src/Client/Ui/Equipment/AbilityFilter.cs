using Runemarch.Client.Data;
using static Runemarch.Client.Data.EnumSearchRuneFlags;
using Weapon = Runemarch.Client.Data.EnumSearchWeaponFlags;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>The abilities that an item must have to be listed: all of them as plain numbers, or all of them as percentages.</summary>
public readonly record struct AbilityFilter(int Flat, int Percent = 0)
{
    /// <summary>The first switches; one of them is on at most.</summary>
    public const int Rarities = 4;

    public static readonly IReadOnlyList<AbilityFilter> OfWeapons = Array.ConvertAll(
    [
        Weapon.zCommon, Weapon.zRare, Weapon.zEpic, Weapon.zUnique,
        Weapon.vAttackDamage, Weapon.vAttackResistance, Weapon.vAttackPenetration, Weapon.vLifeSteal,
        Weapon.vMagicDamage, Weapon.vMagicResistance, Weapon.vMagicPenetration, Weapon.vLifeRecover,
        Weapon.vTrueDamage, Weapon.vHp, Weapon.vMoveSpeed, Weapon.vAttackReflect, Weapon.vMp,
    ], static flag => new AbilityFilter((int)flag));

    /// <summary>A stat without a percentage asks there for what no rune has.</summary>
    public static readonly IReadOnlyList<AbilityFilter> OfRunes =
    [
        Either(zCommon, zCommon), Either(zRare, zRare), Either(zEpic, zEpic), Either(zUnique, zUnique),
        Either(vAttackDamage, pAttackDamage), Either(vAttackResistance, pAttackResistance), Either(vAttackPenetration, pAttackPenetration),
        Either(vLifeSteal, eAll),
        Either(vMagicDamage, pMagicDamage), Either(vMagicResistance, pMagicResistance), Either(vMagicPenetration, pMagicPenetration),
        Either(vLifeRecover, eAll), Either(vTrueDamage, eAll), Either(vHp, pHp), Either(vShield, eAll), Either(vAttackReflect, eAll),
    ];

    /// <summary>What the switches that are on ask for together.</summary>
    public static AbilityFilter Of(IReadOnlyList<AbilityFilter> switches, ulong flags)
    {
        var (flat, percent) = (0, 0);
        for (var i = 0; i < switches.Count; i++)
        {
            if ((flags >> i & 1) != 0)
                (flat, percent) = (flat | switches[i].Flat, percent | switches[i].Percent);
        }
        return new AbilityFilter(flat, percent);
    }

    public bool Passes(IEquipment item) => (item.AbilityBits & Flat) == Flat || (Percent != 0 && (item.AbilityBits & Percent) == Percent);

    private static AbilityFilter Either(EnumSearchRuneFlags flat, EnumSearchRuneFlags percent) => new((int)flat, (int)percent);
}
