namespace Runemarch.Client.Battle.Board;

/// <summary>The kinds of animation that a unit can play.</summary>
public static class ANIM_DEF
{
    public const int ERROR = 0;
    public const int IDLE = 1;
    public const int ATK = 2;
    public const int HIT = 3;
    public const int KNOCKBACK = 4;
    public const int INTO = 5;
    public const int SKILL1 = 6;
    public const int SKILL2 = 7;
    public const int SKILL3 = 8;
    public const int SKILL4 = 9;
    /// <summary>A flourish at idle moments.</summary>
    public const int SHOW = 10;
    public const int WALK = 11;
    public const int DEAD = 12;
}
