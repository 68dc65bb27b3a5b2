namespace Runemarch.Client.Battle.Skills;

/// <summary>Range codes that name cells in another way than by a shape.</summary>
internal static class RangeCode
{
    public const int Self = -3;
    public const int Tag = -4;
    public const int Shift = -6;
    public const int Trigger = -7;
    public const int TargetOfSlot = -12;
    public const int CasterOfSlot = -13;

    /// <summary>The skill is used on the spot: the player has no cell to choose.</summary>
    public static bool IsOwnCell(int code) => code is 0 or -10 or -11 or Self or Shift or Trigger;
}
