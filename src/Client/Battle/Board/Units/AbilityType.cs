namespace Runemarch.Client.Battle.Board;

/// <summary>What a buff can add to a unit: v is an amount, p a percentage.</summary>
public enum AbilityType
{
    vMaxHp = 0,
    pMaxHp = 1,
    vAttackDamage = 2,
    pAttackDamage = 3,
    vAttackResistance = 4,
    pAttackResistance = 5,
    vAttackPenetration = 6,
    pAttackPenetration = 7,
    vMagicDamage = 8,
    pMagicDamage = 9,
    vMagicResistance = 10,
    pMagicResistance = 11,
    vMagicPenetration = 12,
    pMagicPenetration = 13,
    vMoveSpeed = 14,
    vAttackReflect = 15,
    vLifeSteal = 16,
    vLifeRecover = 17,

    /// <summary>Reaches the unit through what is left of the buff's shield.</summary>
    vShield = 18,
    vTrueDamage = 19,
    vAttackDistance = 20,
    vAttackTimes = 21,
    vMoveTimes = 22,
    vMaxMana = 23,
    vPCriticalStrike = 24,
    pCriticalDamage = 25,
    vJumpDollor = 26,
}
