using System.Buffers.Binary;
using Runemarch.Client.Net;

namespace Runemarch.Server.Matches;

/// <summary>One command of a battle as a client sends it: number, place in the battle, kind, and a body that only clients read.</summary>
public readonly ref struct Pass(ReadOnlySpan<byte> message)
{
    private const int HeadLength = 8;

    public bool HasHead { get; } = message.Length >= HeadLength;

    /// <summary>All that is passed on.</summary>
    public ReadOnlySpan<byte> Content { get; } = message.Length >= HeadLength ? message[2..] : default;

    public int Serial => BinaryPrimitives.ReadUInt16LittleEndian(Content);

    public int SyncTurn => BinaryPrimitives.ReadUInt16LittleEndian(Content[2..]);

    public uint Type => BinaryPrimitives.ReadUInt16LittleEndian(Content[4..]);

    public ReadOnlySpan<byte> Body => Content[(HeadLength - 2)..];
}

/// <summary>What a client may send into a battle.</summary>
public static class PassRules
{
    /// <summary>Half-turn times eight, plus the step within it.</summary>
    public const int Steps = 8;

    public const int FullSync = 1;
    public const int HeroStep = 2;
    public const int LastSync = 3;
    public const int LastStep = 4;

    /// <summary>Where everybody stands once the result is decided.</summary>
    public const int AfterEnd = 0xFFFF;

    /// <summary>The body has the length that its own counts tell.</summary>
    public static bool IsWellFormed(uint type, ReadOnlySpan<byte> body) => type switch
    {
        ProtocolFight.FIGHT_PASS_HERO_SET => new HeroSetUp(body).IsWhole,
        ProtocolFight.FIGHT_PASS_SWITCH => IsSync(body),
        ProtocolFight.FIGHT_PASS_MOVE => body.Length >= 3 && body.Length == 3 + 2 * body[2],
        ProtocolFight.FIGHT_PASS_SURRENDER => body.Length == 5,
        ProtocolFight.FIGHT_PASS_SKILL_POS => IsSkill(body),
        ProtocolFight.FIGHT_PASS_BUY_WEAPON => body.Length == 6,
        ProtocolFight.FIGHT_PASS_ATTACK_NEW => body.Length == 4,
        ProtocolFight.FIGHT_PASS_BATTLE_END => body.Length == 2,
        ProtocolFight.FIGHT_PASS_THROW_WEAPON => body.Length == 3,
        _ => false,
    };

    /// <summary>Tells a unit what to do, in its own half-turn.</summary>
    public static bool IsOrder(uint type) => type is
        ProtocolFight.FIGHT_PASS_MOVE or ProtocolFight.FIGHT_PASS_SKILL_POS or ProtocolFight.FIGHT_PASS_BUY_WEAPON or
        ProtocolFight.FIGHT_PASS_ATTACK_NEW or ProtocolFight.FIGHT_PASS_THROW_WEAPON;

    /// <summary>The unit that the command is for; -1 when it is for none.</summary>
    public static int UnitOf(uint type, ReadOnlySpan<byte> body) =>
        type == ProtocolFight.FIGHT_PASS_HERO_SET || IsOrder(type) ? BinaryPrimitives.ReadUInt16LittleEndian(body) : -1;

    /// <summary>
    /// The furthest that a client can be when this is the last sync point that all have reached. Only teammates wait for
    /// each other once more before the half-turn's last step.
    /// </summary>
    public static int FurthestAfter(int reached, Func<int, bool> hasPartners)
    {
        if (reached < Steps + FullSync)
            return Steps + FullSync;
        var halfTurn = reached / Steps;
        var step = reached % Steps;
        var isOver = step >= LastSync || (step == HeroStep && !hasPartners(TeamOf(halfTurn)));
        return isOver ? (halfTurn + 1) * Steps + FullSync : halfTurn * Steps + LastSync;
    }

    /// <summary>Where every client stands, or comes to stand next, when this is the last sync point that all have reached.</summary>
    public static int StandAfter(int reached, Func<int, bool> hasPartners) =>
        reached >= Steps && reached % Steps == FullSync ? reached + HeroStep - FullSync : FurthestAfter(reached, hasPartners);

    /// <summary>Half-turns count from 1, and team 1 begins.</summary>
    public static int TeamOf(int halfTurn) => halfTurn % 2 == 1 ? 1 : 2;

    /// <summary>Short: where the player stands. Full: also the random draw and a picture of all units.</summary>
    private static bool IsSync(ReadOnlySpan<byte> body)
    {
        const int shortLength = 4;
        const int fullHead = 10;
        const int unitLength = 10;
        if (body.Length < shortLength)
            return false;
        if (BinaryPrimitives.ReadUInt16LittleEndian(body[2..]) == 0)
            return body.Length == shortLength;
        return body.Length >= fullHead && body.Length == fullHead + unitLength * BinaryPrimitives.ReadUInt16LittleEndian(body[8..]);
    }

    private static bool IsSkill(ReadOnlySpan<byte> body)
    {
        if (body.Length < 7)
            return false;
        var at = 7;
        for (int lists = body[6]; lists > 0; lists--)
        {
            if (at >= body.Length)
                return false;
            at += 1 + 2 * body[at];
        }
        return at == body.Length;
    }
}
