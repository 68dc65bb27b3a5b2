namespace Runemarch.Client.Battle.Board;

/// <summary>The marks of a board cell. Each can be on or off whatever the others are.</summary>
public enum GridType
{
    /// <summary>Every mark of a cell at once.</summary>
    none = 0,
    R = 1,
    G = 2,
    B = 3,
    BFlash = 4,
    MultiStep = 5,
    MultiStepFlash = 6,
    corenr = 7,
    end = 8,
    line = 9,
    Skull = 10,
    EnemyAttack = 11,
    RFlash = 12,
    ZoomRed = 13,
    ZoomBlue = 14,
    FriendRange = 15,
}

public enum GridDirection
{
    None = 0,
    Top = 1,
    Left = 2,
    Down = 3,
    Right = 4,
}
