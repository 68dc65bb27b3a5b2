namespace Runemarch.Client.Battle.Board;

/// <summary>The kinds of units. A unit has one; what a skill aims at is a set of them.</summary>
public static class TARGET_TYPE
{
    public const int ERROR = 0;

    /// <summary>An empty place.</summary>
    public const int SPACE = 1;
    public const int HERO = 2;
    public const int MINION = 4;
    public const int TOWER = 8;

    /// <summary>Scenery.</summary>
    public const int SPA = 16;
    public const int SKULL = 32;
    public const int DEADBODY = 64;
    public const int TRAP = 128;
}
