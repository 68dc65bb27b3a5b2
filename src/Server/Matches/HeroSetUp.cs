using System.Buffers.Binary;
using Runemarch.Client.Data;
using Runemarch.Server.Goods;
using Runemarch.Server.People;

namespace Runemarch.Server.Matches;

/// <summary>What a hero takes into a match: three lists, each empty or full, and a borrowed weapon.</summary>
public readonly ref struct HeroSetUp
{
    public const int LoanLength = 8;

    private const int UnitLength = 2;
    private const int Skills = 2;
    private const int Weapons = 12;
    private const int Runes = 13;

    private readonly ReadOnlySpan<byte> _skills;
    private readonly ReadOnlySpan<byte> _weapons;
    private readonly ReadOnlySpan<byte> _runes;

    /// <param name="body">Of the command, from the number of the unit on.</param>
    public HeroSetUp(ReadOnlySpan<byte> body)
    {
        if (body.Length < UnitLength)
            return;
        var left = body[UnitLength..];
        if (!TakeList(ref left, Skills, out _skills) || !TakeList(ref left, Weapons, out _weapons) || left.Length < LoanLength)
            return;
        LoanAt = body.Length - left.Length;
        BorrowedWeapon = BinaryPrimitives.ReadInt32LittleEndian(left);
        Lender = BinaryPrimitives.ReadUInt32LittleEndian(left[4..]);
        left = left[LoanLength..];
        IsWhole = TakeList(ref left, Runes, out _runes) && left.IsEmpty;
    }

    public bool IsWhole { get; }

    public int BorrowedWeapon { get; }

    public uint Lender { get; }

    /// <summary>Where weapon and lender stand in the body.</summary>
    public int LoanAt { get; }

    /// <summary>
    /// Takes out of a whole set-up what the player doesn't have, or no loadout of that hero can hold. The match goes on without it:
    /// a thing may have gone since the page was filled.
    /// </summary>
    /// <param name="body">As for the constructor.</param>
    public static void LeaveOutWhatIsGone(Span<byte> body, PlayerState state, int hero)
    {
        var setUp = new HeroSetUp(body);
        var (skills, weapons, runes) = (Ids(setUp._skills), Ids(setUp._weapons), Ids(setUp._runes));
        Write(body, UnitLength + 1, Kept(skills, skill => state.SummonSkills.Contains(skill) ? 1 : 0));
        // A shop's offers stand side by side.
        Write(body, setUp.LoanAt - setUp._weapons.Length, [.. Kept(weapons, weapon => MostOf(state, hero, weapon)).OrderBy(static weapon => weapon == 0)]);
        Write(body, body.Length - setUp._runes.Length, Kept(FitPage(runes, state.RuneSlots, hero), state.Runes.GetValueOrDefault));
    }

    /// <summary>The same places, but no more copies of a thing than there may be.</summary>
    private static int[] Kept(int[] ids, Func<int, int> most)
    {
        var copies = new Dictionary<int, int>();
        return Array.ConvertAll(ids, id => (copies[id] = copies.GetValueOrDefault(id) + 1) <= most(id) ? id : 0);
    }

    private static int MostOf(PlayerState state, int hero, int weapon) =>
        ItemRules.WeaponOf(weapon) is { } row && (row.Hero == 0 || row.Hero == hero)
            ? Math.Min(state.Weapons.GetValueOrDefault(weapon), ItemRules.IsUnique(row) ? 1 : GameDef.WEAPON_COMMON_MAX_NUM)
            : 0;

    private static int[] FitPage(int[] runes, int openSlots, int hero)
    {
        var points = GameDef.MAX_HERO_RUNE_POINT;
        for (var slot = 0; slot < runes.Length; slot++)
        {
            if (RuneSlots.IsOpen(openSlots, slot) && GameData.Instance.GetRunesData(runes[slot]) is { } row && row.Cost <= points
                && (row.Rarity != GameDef.RUNE_RARITY_UNIQUE || row.HeroID == 0 || row.HeroID == hero))
                points -= row.Cost;
            else
                runes[slot] = 0;
        }
        return runes;
    }

    private static bool TakeList(scoped ref ReadOnlySpan<byte> left, int length, out ReadOnlySpan<byte> list)
    {
        list = default;
        if (left.IsEmpty || (left[0] != 0 && left[0] != length) || left.Length < 1 + left[0] * 2)
            return false;
        list = left.Slice(1, left[0] * 2);
        left = left[(1 + list.Length)..];
        return true;
    }

    private static int[] Ids(ReadOnlySpan<byte> list)
    {
        var ids = new int[list.Length / 2];
        for (var i = 0; i < ids.Length; i++)
            ids[i] = BinaryPrimitives.ReadUInt16LittleEndian(list[(2 * i)..]);
        return ids;
    }

    private static void Write(Span<byte> body, int at, int[] ids)
    {
        foreach (var id in ids)
        {
            BinaryPrimitives.WriteUInt16LittleEndian(body[at..], (ushort)id);
            at += sizeof(ushort);
        }
    }
}
