using System.Buffers.Binary;

namespace Runemarch.Server.Matches;

/// <summary>What a hero takes into a match: three lists, each empty or full, and a borrowed weapon.</summary>
public readonly ref struct HeroSetUp
{
    private const int Skills = 2;
    private const int Weapons = 12;
    private const int Runes = 13;

    private readonly ReadOnlySpan<byte> _skills;
    private readonly ReadOnlySpan<byte> _weapons;
    private readonly ReadOnlySpan<byte> _runes;

    /// <param name="body">Of the command, from the number of the unit on.</param>
    public HeroSetUp(ReadOnlySpan<byte> body)
    {
        const int unitLength = 2;
        const int loanLength = 8;
        if (body.Length < unitLength)
            return;
        var left = body[unitLength..];
        if (!TakeList(ref left, Skills, out _skills) || !TakeList(ref left, Weapons, out _weapons) || left.Length < loanLength)
            return;
        BorrowedWeapon = BinaryPrimitives.ReadInt32LittleEndian(left);
        Lender = BinaryPrimitives.ReadUInt32LittleEndian(left[4..]);
        left = left[loanLength..];
        IsWhole = TakeList(ref left, Runes, out _runes) && left.IsEmpty;
    }

    public bool IsWhole { get; }

    public int BorrowedWeapon { get; }

    public uint Lender { get; }

    /// <summary>Only things that players have here.</summary>
    public bool Holds(RuleBook rules) =>
        All(_skills, rules.IsSummonSkill) && All(_weapons, rules.IsCommonWeapon) && All(_runes, rules.HasRune);

    private static bool TakeList(scoped ref ReadOnlySpan<byte> left, int length, out ReadOnlySpan<byte> list)
    {
        list = default;
        if (left.IsEmpty || (left[0] != 0 && left[0] != length) || left.Length < 1 + left[0] * 2)
            return false;
        list = left.Slice(1, left[0] * 2);
        left = left[(1 + list.Length)..];
        return true;
    }

    private static bool All(ReadOnlySpan<byte> list, Func<int, bool> isGood)
    {
        for (; !list.IsEmpty; list = list[2..])
        {
            var id = BinaryPrimitives.ReadUInt16LittleEndian(list);
            if (id != 0 && !isGood(id))
                return false;
        }
        return true;
    }
}
