/*
 * Numbers the kinds of battle message as uint, which suits the type argument of MakeMapPass and
 * MakeCrossPass; both write it as 16 bits. The numbers 7, 9, 10 and 15 have no name here, so
 * counting upwards does not walk the list.
 */
namespace Runemarch.Client.Net;

/// <summary>Types of the battle commands that run through the relay.</summary>
public static class ProtocolFight
{
    public const uint FIGHT_PASS_NONE = 0;
    public const uint FIGHT_PASS_HERO_SET = 1;
    public const uint FIGHT_PASS_SWITCH = 2;
    public const uint FIGHT_PASS_AI_THINK = 3;
    public const uint FIGHT_PASS_MOVE = 4;
    public const uint FIGHT_PASS_SURRENDER = 5;
    public const uint FIGHT_PASS_VOID = 6;
    public const uint FIGHT_PASS_SKILL_POS = 8;
    public const uint FIGHT_PASS_BUY_WEAPON = 11;
    public const uint FIGHT_PASS_ATTACK_NEW = 12;
    public const uint FIGHT_PASS_BATTLE_END = 13;
    public const uint FIGHT_PASS_THROW_WEAPON = 14;
    public const uint FIGHT_PASS_SKILL_NEW = 16;
    public const uint FIGHT_PASS_PLAYER_STATE = 17;
}
