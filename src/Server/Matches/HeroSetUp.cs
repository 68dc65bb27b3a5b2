using System.Buffers.Binary;
using Runemarch.Client.Data;
using Runemarch.Server.Goods;
using Runemarch.Server.People;

namespace Runemarch.Server.Matches;

/// <summary>What a hero takes into a match: three lists, each empty or full, and a borrowed weapon.</summary>
public readonly ref struct HeroSetUp
{
    public const int LoanLength = 8;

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
        if (body.Length < unitLength)
            return;
        var left = body[unitLength..];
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

    /// <summary>The player owns all of it, and a loadout of that hero can hold it.</summary>
    public bool IsOwned(PlayerState state, int hero) =>
        Copies(_skills).All(skill => skill.Value == 1 && state.SummonSkills.Contains(skill.Key))
        && Copies(_weapons).All(weapon => weapon.Value <= MostOf(state, hero, weapon.Key))
        && Copies(_runes).All(rune => rune.Value <= state.Runes.GetValueOrDefault(rune.Key))
        && FitPage(Ids(_runes), state.RuneSlots, hero);

    private static int MostOf(PlayerState state, int hero, int weapon) =>
        ItemRules.WeaponOf(weapon) is { } row && (row.Hero == 0 || row.Hero == hero)
            ? Math.Min(state.Weapons.GetValueOrDefault(weapon), ItemRules.IsUnique(row) ? 1 : GameDef.WEAPON_COMMON_MAX_NUM)
            : 0;

    private static bool FitPage(int[] runes, int openSlots, int hero)
    {
        var points = 0;
        for (var slot = 0; slot < runes.Length; slot++)
        {
            if (runes[slot] == 0)
                continue;
            if ((openSlots >> slot & 1) == 0 || GameData.Instance.GetRunesData(runes[slot]) is not { } row)
                return false;
            if (row.Rarity == GameDef.RUNE_RARITY_UNIQUE && row.HeroID != 0 && row.HeroID != hero)
                return false;
            points += row.Cost;
        }
        return points <= GameDef.MAX_HERO_RUNE_POINT;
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

    private static IEnumerable<KeyValuePair<int, int>> Copies(ReadOnlySpan<byte> list) => Ids(list).Where(static id => id != 0).CountBy(static id => id);

    private static int[] Ids(ReadOnlySpan<byte> list)
    {
        var ids = new int[list.Length / 2];
        for (var i = 0; i < ids.Length; i++)
            ids[i] = BinaryPrimitives.ReadUInt16LittleEndian(list[(2 * i)..]);
        return ids;
    }
}
