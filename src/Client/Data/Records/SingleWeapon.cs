/*
 * Builds a weapon record from its design row and an optional prefix, and adds the player's
 * changing state to it. The base constructor does the merging once: it keeps the row's and the
 * prefix's stats apart, and gathers the ability bits and the display text from both. SingleWeapon
 * adds the count, the fusion state and the heroes that wear the weapon. Its scoring hands the
 * ability bits and the wanted stats from GameData to EquipScore, while the search compares words
 * with names and prices. Counting over prefixes and searching by hero name go through
 * Records.Current.
 */
using System.Globalization;

namespace Runemarch.Client.Data;

/// <summary>What a weapon is and does, as filters ask for it.</summary>
[Flags]
public enum EnumSearchWeaponFlags
{
    /// <summary>
    /// Rarity takes the lowest four bits, and zAll is their sum: 1 + 2 + 4 + 8 = 15.
    /// </summary>
    zCommon = 1,
    zRare = 2,
    zEpic = 4,
    zUnique = 8,
    zAll = 15,

    vHp = 16,
    vMp = 32,
    vAttackDamage = 64,
    vAttackResistance = 128,
    vAttackPenetration = 256,
    vMagicDamage = 512,
    vMagicResistance = 1024,
    vMagicPenetration = 2048,
    vMoveSpeed = 4096,
    vLifeRecover = 8192,
    vLifeSteal = 16384,
    vAttackReflect = 32768,
    vTrueDamage = 65536,
    vShield = 131072,

    /// <summary>
    /// The groups take the top four bits, above the stats, and are set together with a stat's own
    /// bit. eOther is the sign bit, so a combined value can be negative: test it with != 0, not
    /// &gt; 0.
    /// </summary>
    eAttack = 268435456,
    eMagic = 536870912,
    eLife = 1073741824,
    eOther = -2147483648,
    eAll = eAttack | eMagic | eLife | eOther,
}

/// <summary>A weapon as its design row describes it; a unique one also by one of the prefixes.</summary>
public class SingleWeaponBase
{
    /// <summary>
    /// Ids of the texts that wrap a number, one for the row's own value and one for the prefix's.
    /// </summary>
    private const int OwnValueText = 1;
    private const int PrefixValueText = 3;

    private readonly int _weaponID;
    /// <summary>
    /// 0 means no prefix; fusion and counting both branch on it.
    /// </summary>
    protected readonly int _prefixID;

    public SingleWeaponBase(WeaponGameData row, HeadWeaponGameData? prefix)
    {
        _weaponID = row.id;
        Name = row.Name;
        Shape = row.Shape;
        Price = row.Price;
        Rarity = row.Rarity;
        Hero = row.Hero;
        Type = row.Type;
        Division = row.Division;
        Fusion = row.Fusion;
        Description = row.Description;
        WeaponFlag = row.Flag;
        InsteadSkill = row.InsteadSkill;
        InsteadSpot = row.InsteadSpot;
        Buff = row.Buff;
        Units = row.Units;

        if (prefix is not null)
        {
            _prefixID = prefix.id;
            Prefix = prefix.Prefix;
        }
        // Row 1200 with prefix 3 becomes 1203. GetTotalCount rebuilds ids by the same sum, so the
        // two must change together.
        ID = _weaponID + _prefixID;

        // The list must exist before the first Add, which appends to it. The order of the calls
        // below is the order of the lines players read.
        var lines = new List<string>();
        (vHp, fHp) = Add(EnumSearchWeaponFlags.eLife | EnumSearchWeaponFlags.vHp, 5, row.vHp, prefix?.vHp);
        (vMp, fMp) = Add(EnumSearchWeaponFlags.eMagic | EnumSearchWeaponFlags.vMp, 26, row.vMp, prefix?.vMp);
        (vAttackDamage, fAttackDamage) = Add(EnumSearchWeaponFlags.eAttack | EnumSearchWeaponFlags.vAttackDamage, 7, row.vAttackDamage, prefix?.vAttackDamage);
        (vAttackResistance, fAttackResistance) = Add(EnumSearchWeaponFlags.eAttack | EnumSearchWeaponFlags.vAttackResistance, 9, row.vAttackResistance, prefix?.vAttackResistance);
        (vAttackPenetration, fAttackPenetration) = Add(EnumSearchWeaponFlags.eAttack | EnumSearchWeaponFlags.vAttackPenetration, 11, row.vAttackPenetration, prefix?.vAttackPenetration);
        (vMagicDamage, fMagicDamage) = Add(EnumSearchWeaponFlags.eMagic | EnumSearchWeaponFlags.vMagicDamage, 13, row.vMagicDamage, prefix?.vMagicDamage);
        (vMagicResistance, fMagicResistance) = Add(EnumSearchWeaponFlags.eMagic | EnumSearchWeaponFlags.vMagicResistance, 15, row.vMagicResistance, prefix?.vMagicResistance);
        (vMagicPenetration, fMagicPenetration) = Add(EnumSearchWeaponFlags.eMagic | EnumSearchWeaponFlags.vMagicPenetration, 17, row.vMagicPenetration, prefix?.vMagicPenetration);
        (vMoveSpeed, fMoveSpeed) = Add(EnumSearchWeaponFlags.eOther | EnumSearchWeaponFlags.vMoveSpeed, 27, row.vSpeed, prefix?.vSpeed);
        (vLifeRecover, fLifeRecover) = Add(EnumSearchWeaponFlags.eLife | EnumSearchWeaponFlags.vLifeRecover, 19, row.vLifeRecover, prefix?.vLifeRecover);
        (vLifeSteal, fLifeSteal) = Add(EnumSearchWeaponFlags.eLife | EnumSearchWeaponFlags.vLifeSteal, 20, row.vLifeSteal, prefix?.vLifeSteal);
        (vAttackReflect, fAttackReflect) = Add(EnumSearchWeaponFlags.eOther | EnumSearchWeaponFlags.vAttackReflect, 21, row.vAttackReflect, prefix?.vAttackReflect);
        (vTrueDamage, fTrueDamage) = Add(EnumSearchWeaponFlags.eOther | EnumSearchWeaponFlags.vTrueDamage, 23, row.vRealHurt, prefix?.vRealHurt);
        (vShield, fShield) = Add(EnumSearchWeaponFlags.eOther | EnumSearchWeaponFlags.vShield, 24, 0, prefix?.vShield);
        AbilityText = string.Join("\n", lines);

        // Joins the rarity bit to the stat bits that Add has collected; an assignment would drop
        // them. Rarities not named here count as common.
        AbilityFlag |= Rarity switch
        {
            GameDef.WEAPON_RARITY_RARE => EnumSearchWeaponFlags.zRare,
            GameDef.WEAPON_RARITY_EPIC => EnumSearchWeaponFlags.zEpic,
            GameDef.WEAPON_RARITY_UNIQUE => EnumSearchWeaponFlags.zUnique,
            _ => EnumSearchWeaponFlags.zCommon,
        };

        (int Own, int FromPrefix) Add(EnumSearchWeaponFlags flag, int nameText, int own, int? ofPrefix)
        {
            var fromPrefix = ofPrefix ?? 0;
            // A stat that neither side has gets no bit and no line. Values of 5 and -5 still get
            // both, because each side is tested and not their sum.
            if (own == 0 && fromPrefix == 0)
                return (own, fromPrefix);
            AbilityFlag |= flag;
            // A name that ends in its unit hands it to the numbers.
            var name = Text(nameText);
            // A name such as "Speed %" gives the unit "%" and is cut to "Speed"; own 12 and prefix
            // 3 are then passed on as "12%" and "3%". A side that is 0 adds nothing.
            var unit = name.EndsWith('%') ? "%" : "";
            lines.Add(name.TrimEnd('%', ' ') + ValueText(OwnValueText, own, unit) + ValueText(PrefixValueText, fromPrefix, unit));
            return (own, fromPrefix);
        }
    }

    /// <summary>The row's id, with the prefix's added: the ids after a unique weapon belong to its prefixed records.</summary>
    public int ID { get; }
    public string Name { get; }
    public string Prefix { get; } = "";
    public int PrefixID => _prefixID;
    public int Shape { get; }
    public int Price { get; }
    public int Rarity { get; }
    public int Hero { get; }
    public int Type { get; }
    public int Division { get; }
    public int Fusion { get; }
    public string Description { get; }
    public int WeaponFlag { get; }
    public int InsteadSkill { get; }
    public int InsteadSpot { get; }
    public int[] Buff { get; }
    public int[] Units { get; }

    public EnumSearchWeaponFlags AbilityFlag { get; private set; }
    public string AbilityText { get; }

    /// <summary>
    /// The v values come from the row alone; the prefix's share is in the f values and is not added
    /// in.
    /// </summary>
    public int vHp { get; }
    public int vMp { get; }
    public int vAttackDamage { get; }
    public int vAttackResistance { get; }
    public int vAttackPenetration { get; }
    public int vMagicDamage { get; }
    public int vMagicResistance { get; }
    public int vMagicPenetration { get; }
    public int vMoveSpeed { get; }
    public int vLifeRecover { get; }
    public int vLifeSteal { get; }
    public int vAttackReflect { get; }
    public int vTrueDamage { get; }
    public int vShield { get; }

    /// <summary>
    /// What the prefix gives to each stat, 0 without a prefix.
    /// </summary>
    public int fHp { get; }
    public int fMp { get; }
    public int fAttackDamage { get; }
    public int fAttackResistance { get; }
    public int fAttackPenetration { get; }
    public int fMagicDamage { get; }
    public int fMagicResistance { get; }
    public int fMagicPenetration { get; }
    public int fMoveSpeed { get; }
    public int fLifeRecover { get; }
    public int fLifeSteal { get; }
    public int fAttackReflect { get; }
    public int fTrueDamage { get; }
    public int fShield { get; }

    public bool IsShoes => (WeaponFlag & WeaponGameData.FLAG_SHOSE) != 0;
    public bool IsQuest => (WeaponFlag & WeaponGameData.FLAG_QUEST_CARD) != 0;
    public bool IsConsumable => (WeaponFlag & WeaponGameData.FLAG_CONSUMABLE) != 0;
    public bool IsUnique => Rarity == GameDef.WEAPON_RARITY_UNIQUE;
    public bool IsCrafting => Units.Length > 0;
    public string FullName => $"{Prefix} {Name}";

    /// <summary>
    /// The row's id without the prefix, the base from which the ids of all prefixed records are
    /// counted.
    /// </summary>
    public int GetOrignalID() => _weaponID;

    /// <summary>Without a value the blank before it would stand alone.</summary>
    private static string Text(int id, string value = "") => GameData.GetUIString(PanelUiDefine.RUNE_ABILLITY, id, value).TrimEnd();

    /// <summary>
    /// Brings its own leading blank, so that name and values can simply be strung together and a
    /// missing value leaves no gap.
    /// </summary>
    private static string ValueText(int id, int value, string unit) =>
        value == 0 ? "" : " " + Text(id, value.ToString(CultureInfo.InvariantCulture) + unit);
}

/// <summary>With what the player has of it.</summary>
public sealed class SingleWeapon : SingleWeaponBase, IEquipment
{
    /// <summary>
    /// The values of equipType that WantedStats knows; any other yields no wanted stats.
    /// </summary>
    public const int ATTACK_LIST = 1;
    public const int DEFENCE_LIST = 2;

    private readonly List<int> EquipHeroList = [];
    private int _count;

    public SingleWeapon(WeaponGameData row, HeadWeaponGameData? prefix) : base(row, prefix)
    {
    }

    public bool Lock { get; set; }
    public bool isFusible { get; set; }
    public bool IsSelected { get; set; }

    /// <summary>
    /// The cast keeps the bits as they are, so a weapon with an eOther stat gives a negative
    /// number.
    /// </summary>
    int IEquipment.AbilityBits => (int)AbilityFlag;

    public int Count
    {
        get => _count;
        set
        {
            _count = value;
            if (IsFirstOfItsKind)
                isFusible = true;
        }
    }

    /// <summary>Nine records share one unique weapon; only the first one stands for it in fusion.</summary>
    private bool IsFirstOfItsKind => _prefixID is 0 or 1;

    public void Clear()
    {
        _count = 0;
        // Of the records that share a unique weapon, those with prefix 2 or higher start as not
        // fusible, as do quest weapons.
        isFusible = !IsQuest && IsFirstOfItsKind;
        EquipHeroList.Clear();
    }

    /// <summary>The count over all prefixes.</summary>
    public int GetTotalCount()
    {
        if (_prefixID == 0)
            return Count;
        var total = 0;
        // Prefix ids run from 1 up to and including WEAPON_PREFIX_NUM. For base id 1200 the
        // lookups start at 1201, and a record that isn't found adds 0.
        for (var prefix = 1; prefix <= GameDef.WEAPON_PREFIX_NUM; prefix++)
            total += Records.Current.GetWeapon(GetOrignalID() + prefix)?.Count ?? 0;
        return total;
    }

    public void AddEquipList(int heroId)
    {
        // Keeps a hero from being listed twice; RemoveEquipList takes out one entry only and
        // relies on this.
        if (!EquipHeroList.Contains(heroId))
            EquipHeroList.Add(heroId);
    }

    public void RemoveEquipList(int heroId) => EquipHeroList.Remove(heroId);

    /// <summary>
    /// Hands out the live list and not a copy: later changes and Clear show in it, and changing it
    /// while looping over it throws.
    /// </summary>
    public List<int> GetEquipList() => EquipHeroList;

    /// <summary>How well the weapon suits an equip case: lower is better, <see cref="EquipScore.Unsuitable"/> not at all.</summary>
    public float CalWeaponScore(int equipCase, int equipType, bool shoes)
    {
        // No wanted stats means an unknown equipType or an equip case without a row.
        if (WantedStats(equipCase, equipType) is not { } wanted)
            return EquipScore.Unsuitable;
        // The mask holds the rarity and group bits in every case, but the bit for move speed only
        // when shoes are asked for.
        var allowed = EnumSearchWeaponFlags.zAll | EnumSearchWeaponFlags.eAll;
        if (shoes)
            allowed |= EnumSearchWeaponFlags.vMoveSpeed;
        return EquipScore.Rate((int)AbilityFlag, wanted, (int)allowed, wanted.Length);
    }

    /// <summary>
    /// Without wanted stats the rank is the largest int, which puts the weapon last in an ascending
    /// order.
    /// </summary>
    public int GetAbRank(int equipCase, int equipType) =>
        WantedStats(equipCase, equipType) is { } wanted ? EquipScore.Rank((int)AbilityFlag, wanted) : int.MaxValue;

    /// <summary>A search word is a part of a name, or a price: 500, &gt;500, &lt;500, 300~500.</summary>
    public bool IsMatch(IEnumerable<string> matches) => matches.All(IsMatch);

    private static int[]? WantedStats(int equipCase, int equipType) => equipType switch
    {
        ATTACK_LIST => GameData.Instance.GetAutoWeaponData(equipCase)?.AtkParameters,
        DEFENCE_LIST => GameData.Instance.GetAutoWeaponData(equipCase)?.DefParameters,
        _ => null,
    };

    /// <summary>
    /// An empty word matches every weapon, and has to be tested first because IsPriceMatch reads
    /// the first character. Names are compared ordinally, so case matters. A hero that isn't found
    /// counts as no match.
    /// </summary>
    private bool IsMatch(string word) =>
        word.Length == 0
        || Name.Contains(word, StringComparison.Ordinal)
        || Prefix.Contains(word, StringComparison.Ordinal)
        || (Hero > 0 && Records.Current.GetHero(Hero)?.Name.Contains(word, StringComparison.Ordinal) == true)
        || IsPriceMatch(word);

    private bool IsPriceMatch(string word)
    {
        var sign = word[0];
        var rest = sign is '<' or '>' ? word[1..] : word;
        // Both signs include the price itself: ">500" also finds a weapon that costs 500.
        if (TryParse(rest, out var price))
            return sign switch
            {
                '>' => Price >= price,
                '<' => Price <= price,
                _ => Price == price,
            };
        // Reached when the word is no single number. "300~500" includes both ends, "300~" fails
        // because its second part is no number, and parts after a second "~" are ignored.
        return rest.Split('~') is [var from, var to, ..]
            && TryParse(from, out var least) && least <= Price
            && TryParse(to, out var most) && Price <= most;
    }

    /// <summary>
    /// Accepts a leading sign and blanks around the number; text that is no number or overflows an
    /// int gives false instead of throwing.
    /// </summary>
    private static bool TryParse(string text, out int value) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
}
