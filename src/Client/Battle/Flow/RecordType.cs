namespace Runemarch.Client.Battle.Flow;

/// <summary>What a battle counts for every unit, player and team. From <see cref="PhysicalDamage"/> to
/// <see cref="TrueDamage"/> the highest value counts, elsewhere the sum.</summary>
public enum RecordType
{
    KillHero = 0,
    KillMinion = 1,
    KillTower = 2,
    KillDragon = 3,
    HurtPoint = 4,
    AttackPoint = 5,
    AttackPointHero = 6,
    AttackPointMinion = 7,
    AttackPointTower = 8,
    AttackPointDragon = 9,
    HealPoint = 10,
    TotalMoney = 11,
    TotalUseMana = 12,
    TotalMove = 13,
    LoseTower = 14,
    PayReborn = 15,
    SSkill1 = 16,
    SSkill2 = 17,
    Skill1 = 18,
    Skill2 = 19,
    Skill3 = 20,
    BasicAttack = 21,
    PhysicalDamage = 22,
    PhysicalResist = 23,
    PhysicalPenetration = 24,
    MagicDamage = 25,
    MagicResist = 26,
    MagicPenetration = 27,
    Mana = 28,
    MoveSpeed = 29,
    HP = 30,
    LifeRecover = 31,
    LifeSteal = 32,
    AttackRefiect = 33,
    TrueDamage = 34,
    KillCount = 35,
    HealPotion = 36,

    /// <summary>The number of counters; stands for none.</summary>
    Max = 37,
}
