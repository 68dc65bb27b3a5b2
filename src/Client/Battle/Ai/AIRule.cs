namespace Runemarch.Client.Battle.Ai;

/// <summary>The kinds of choice. A rule about a choice has the kind's number plus one of the lists below.</summary>
public enum AIRule
{
    Relay = -1,
    Move = 0,
    AddAI = 99,
    BuyWeapon = 100,
    AttackSkill = 200,
    UseEmote = 300,
}

/// <summary>Rules about a cell to step onto.</summary>
public enum AIMove
{
    Useing = 0,
    MinionDis = 1,
    TowerDis = 2,
    HeroDis = 3,
    Damger = 4,
    Die = 5,
    Random = 6,
    Trap = 7,
    Space = 8,
    SPA = 9,
    TowerDmg = 10,
    DamgerNoMove = 11,
    DieNoMove = 12,
    SPC = 13,
    SpaceDis = 14,
    SPADis = 15,
    Max = 16,
}

/// <summary>Rules about a slot and the cell it is aimed at, from 200 up.</summary>
public enum AIAttack
{
    Useing = 0,
    CostMana = 1,
    MinionDmg = 2,
    TowerDmg = 3,
    HeroDmg = 4,
    MinionKill = 5,
    TowerKill = 6,
    HeroKill = 7,
    MinionDis = 8,
    HeroDis = 9,
    TowerDis = 10,
    TeamMinionDmg = 11,
    TeamTowerDmg = 12,
    TeamHeroDmg = 13,
    TeamMinionKill = 14,
    TeamTowerKill = 15,
    TeamHeroKill = 16,
    Damger = 17,
    Die = 18,
    SelectNum = 19,
    HitNum = 20,
    Random = 21,
    SelfMinionDmg = 22,
    SelfTowerDmg = 23,
    SelfHeroDmg = 24,
    SelfMinionKill = 25,
    SelfTowerKill = 26,
    SelfHeroKill = 27,
    EtcMinionDmg = 28,
    EtcTowerDmg = 29,
    EtcHeroDmg = 30,
    EtcMinionKill = 31,
    EtcTowerKill = 32,
    EtcHeroKill = 33,
    AfterMove = 34,
    Trap = 35,
    BeforeMove = 36,
    AtkHurt = 37,
    TowerHurt = 38,
    AttackUsed = 39,
    SelfMana = 40,
    MyMinionDmg = 41,
    MyTowerDmg = 42,
    MyHeroDmg = 43,
    AtkHurtDoMove = 44,
    DamgerNoMove = 45,
    DisNoMove = 46,
    SelfBuff = 47,
    NeutralDmg = 48,
    NeutralKill = 49,
    SPC = 50,
    SpaceDis = 51,
    SPADis = 52,
    Max = 53,
}

/// <summary>The slots as rules name them.</summary>
public enum AIAttackParm
{
    None = 0,
    Skill_1 = 1,
    Skill_2 = 2,
    Skill_3 = 3,
    Attack = 4,
    Summon_1 = 5,
    Summon_2 = 6,
    Max = 7,
}

/// <summary>Rules about a weapon to buy, from 100 up.</summary>
public enum AIBuy
{
    Useing = 0,
    Damger = 1,
    Die = 2,
    Random = 3,
    EnemyHeroHP = 4,
    EnemyHeroAD = 5,
    EnemyHeroAR = 6,
    EnemyHeroAP = 7,
    EnemyHeroMD = 8,
    EnemyHeroMR = 9,
    EnemyHeroMP = 10,
    Max = 11,
}

/// <summary>Which of the unit's own stats is taken off an enemy hero's.</summary>
public enum AIBuyParm
{
    Self = 0,
    MyHP = 1,
    MyAD = 2,
    MyAR = 3,
    MyAP = 4,
    MyMD = 5,
    MyMR = 6,
    MyMP = 7,
    Max = 8,
}

/// <summary>Rules about something to say, from 300 up.</summary>
public enum AIEmote
{
    Useing = 0,
    KillHero = 1,
    Die = 2,
    EnemyHeroHP = 3,
    EnemyHeroAD = 4,
    EnemyHeroAR = 5,
    EnemyHeroAP = 6,
    EnemyHeroMD = 7,
    EnemyHeroMR = 8,
    EnemyHeroMP = 9,
    Random = 10,
    KillHeroNoMove = 11,
    DieByNoMove = 12,
    SelfBuff = 13,
    Max = 14,
}

/// <summary>The kinds of things that a computer's unit can do.</summary>
public enum AIAction
{
    move = 0,
    attack = 1,
    skill_1 = 2,
    skill_2 = 3,
    skill_3 = 4,
    buyWeapon = 5,
}
