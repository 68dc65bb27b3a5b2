namespace Runemarch.Client.Battle.Board;

/// <summary>The ways in which a unit changes its cell.</summary>
public enum MoveType
{
    Normal = 0,
    Jump = 1,
    Dash = 2,
    Teleport = 3,
    /// <summary>Two units swap places.</summary>
    Change = 4,
    /// <summary>Casts a skill after every step.</summary>
    CastSkill = 5,
    /// <summary>Pushed off a cell that another unit has taken.</summary>
    Bounce = 6,
    Throw = 7,
}
