namespace Runemarch.Client.Battle.Board;

/// <summary>The moment at which a buff casts its skill.</summary>
public static class BUFF_TRIGGER
{
    /// <summary>Whenever it is applied.</summary>
    public const int INSTANT = 1;
    public const int EVERYMOVE = 2;
    public const int MY_TURN_START = 3;
    public const int ENEMY_TURN_START = 4;
    public const int ANY_TURN_START = 5;
    public const int MY_TURN_END = 6;
    public const int ENEMY_TURN_END = 7;
    public const int ANY_TURN_END = 8;
    public const int NORMAL_ATTACK = 9;
    public const int ON_ATTACKED = 10;
    public const int SELF_DIE = 11;
    public const int TARGET_DIE = 12;
    public const int USE_SKILL = 14;
    public const int AFTER_DAMAGE = 15;
    public const int COLLIDE_SKILL = 16;
    public const int KILL_BY_ATTACK = 21;
    public const int KILL_BY_SKILL = 22;
    public const int WHEN_BUFF_DIE = 27;

    /// <summary>No skill: the buff turns abilities into others.</summary>
    public const int CONVER_PROPERTY = 29;
    public const int MY_REBORN_TURN = 30;
    public const int SELF_DIE_BEFORE = 31;
    public const int ON_ALLY_KILL = 32;
    public const int ON_ENEMY_KILL = 33;

    /// <summary>No skill: the unit takes another form.</summary>
    public const int TRANSFORM = 34;
    public const int MOVEEND = 35;
}
