using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

/// <summary>What decided a battle, told of the side that lost it.</summary>
public enum EndReason
{
    /// <summary>Nobody lost: the last turn is over, and the towers are even.</summary>
    Draw = 0,

    /// <summary>Nobody of that side is left on the field.</summary>
    GaveUp = 1,
    LastTowerFell = 2,

    /// <summary>The last tower went in the place of a fallen hero.</summary>
    HeroCostLastTower = 3,
    HeroFellTwice = 4,

    /// <summary>There was no tower left to save a hero.</summary>
    HeroFellWithoutTowers = 5,
    LeaderFell = 6,

    /// <summary>Behind the last regular turn the next tower decides.</summary>
    NextTowerFell = 7,

    /// <summary>The stage forgives no lost tower.</summary>
    TowerFell = 8,
    FewerTowers = 9,
    WeakerTowers = 10,

    /// <summary>The others had no towers to lose, only turns to stand.</summary>
    CouldNotTake = 11,

    /// <summary>The others' tower stood to the last turn.</summary>
    OutOfTime = 12,
}

/// <summary>How a battle ended.</summary>
/// <param name="Loser">The team that lost; 0 after a draw.</param>
/// <param name="Turn">The team turn in which it was decided.</param>
/// <param name="Fallen">The unit whose fall decided it.</param>
public sealed record BattleEnd(EndReason Reason, int Loser, int Turn, CharObject? Fallen);
