namespace Runemarch.Client.Battle.Flow;

/// <summary>The phases of a battle. Every team's half of a turn goes from <see cref="Start"/> to <see cref="End"/>.</summary>
public enum PhaseState
{
    Gameover = 0,
    GameResult = 1,
    SetHero = 2,
    SetCamera = 3,
    Start = 4,
    Reset = 5,
    Minion = 6,
    TowerBefore = 7,
    HeroBeforeSync = 8,
    HeroBeforeTurn = 9,
    HeroReborn = 10,
    Hero = 11,
    HeroAfterTurn = 12,
    HeroAfterSync = 13,
    TowerAfter = 14,
    BeforeEnd = 15,
    End = 16,
}
