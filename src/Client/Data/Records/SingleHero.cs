/*
 * Keeps one hero's design data, what the player may do with it, and its loadout: summoner skills,
 * weapon pages, rune pages and the chosen page and skin. The constructor copies the design row and
 * builds the skins, while the page lists start empty and grow only through the page counts. Set
 * those counts before Load, because reading a stored loadout stops at a page count larger than the
 * list it fills. Clear returns the hero to the state in which Load reads the blob again.
 */
namespace Runemarch.Client.Data;

/// <summary>
/// Two independent groups share one value, and eAll and zAll are their masks: 1+2+4+8 = 15 and
/// 16+32+64 = 112. A value of 33 is eTank with zMagic: 33 &amp; eAll gives 1, 33 &amp; zAll gives
/// 32.
/// </summary>
[Flags]
public enum EnumHeroTypeFlags
{
    eTank = 1,
    eAssassin = 2,
    eMarksman = 4,
    eMages = 8,
    eAll = 15,
    zAttack = 16,
    zMagic = 32,
    zMix = 64,
    zAll = 112,
}

/// <summary>
/// A hero: whether the player may use it, and the player's loadout for it. The client owns the loadout; it is kept as a
/// blob in the preferences and on the server.
/// </summary>
public sealed partial class SingleHero
{
    public const byte HERO_FREE_STATE_NONE = 0;
    public const byte HERO_FREE_STATE_PVP = 1;
    public const byte HERO_FREE_STATE_PVE = 2;
    public const byte HERO_FREE_STATE_ALL = 3;

    /// <summary>The record that carries the skins of no hero.</summary>
    public const int NO_HERO = -1;

    /// <summary>
    /// List positions start at 0, but each page is created with its number counted from 1.
    /// </summary>
    private readonly List<SingleEquipWeapon> _weaponPage = [];
    private readonly List<SingleEquipRune> _runePage = [];
    private readonly int[] _summonSkill = new int[GameDef.MAX_SUMMONER_SKILL_EQUIP_NUM];

    public SingleHero(HeroGameData row)
    {
        ID = row.id;
        Title = row.LocalTitle;
        OperationDifficulty = row.OperationDifficulty;
        Story = row.Story;
        Health = row.Health;
        AbilityPower = row.AbilityPower;
        AttackPower = row.AttackPower;
        Sort = row.Sort;
        TypeFlag = (EnumHeroTypeFlags)row.HeroType;
        // Only the first entry of the row's list counts; an empty list gives case 0.
        EquipCase = row.EquipCase.Length > 0 ? row.EquipCase[0] : 0;
        foreach (var skin in SkinRowsOf(row.id))
            SkinList.Add(new SingleSkin(this, skin));
    }

    public int ID { get; }
    public string Title { get; set; }
    public string OperationDifficulty { get; set; }
    public string Story { get; set; }
    public int Health { get; set; }
    public int AbilityPower { get; set; }
    public int AttackPower { get; set; }
    public int Sort { get; set; }
    public EnumHeroTypeFlags TypeFlag { get; set; }
    public int EquipCase { get; set; }

    public bool isBought { get; set; }
    public byte isFreeUse { get; set; }
    public int wins { get; set; }

    public List<SingleSkin> SkinList { get; } = [];
    public int UseSkinIndex { get; set; }
    public int UseWeaponPage { get; set; }
    public int UseRunePage { get; set; }

    /// <summary>
    /// Prefers the first skin's name, then the title looked up anew by ID, and last a text such as
    /// "no data 7", so a missing design row still shows something.
    /// </summary>
    public string Name =>
        SkinList.Count > 0 ? SkinList[0].name : GameData.Instance.GetHeroData(ID)?.LocalTitle ?? $"no data {ID}";

    /// <summary>
    /// Save and AutoEquip do nothing while this is false.
    /// </summary>
    public bool isEnable => isBought || isFreeUse != HERO_FREE_STATE_NONE;
    public bool isEnablePVP => isBought || isFreeUse is HERO_FREE_STATE_PVP or HERO_FREE_STATE_ALL;
    public bool isEnablePVE => isBought || isFreeUse is HERO_FREE_STATE_PVE or HERO_FREE_STATE_ALL;

    public int GetSellGoldPrice => Records.Current.GetHeroPrice(ID).Gold;
    public int GetSellMoneyPrice => Records.Current.GetHeroPrice(ID).Money;

    public bool IsMatch(IEnumerable<string> matches) => SearchWords.AllIn(Name, matches);

    public int GetWeaponPageCount() => _weaponPage.Count;

    public void SetWeaponPageCount(int num) => Resize(_weaponPage, num, page => new SingleEquipWeapon(page, ID));

    public int RunePageCount
    {
        get => _runePage.Count;
        set => Resize(_runePage, value, page => new SingleEquipRune(page, ID));
    }

    public SingleEquipWeapon? GetWeaponPage(int idx) => idx >= 0 && idx < _weaponPage.Count ? _weaponPage[idx] : null;

    public SingleEquipRune? GetRunePage(int idx) => idx >= 0 && idx < _runePage.Count ? _runePage[idx] : null;

    /// <summary>
    /// An index outside the array is ignored. Reading a stored loadout relies on this to drop
    /// surplus ids.
    /// </summary>
    public void SetSummonSkill(int index, int id)
    {
        if (index >= 0 && index < _summonSkill.Length)
            _summonSkill[index] = id;
    }

    public int GetSummonSkill(int index) => index >= 0 && index < _summonSkill.Length ? _summonSkill[index] : 0;

    /// <summary>True when the page exists, whatever it makes of the rune.</summary>
    public bool SetEquipRune(int pageID, int runeID, int pos)
    {
        if (GetRunePage(pageID) is not { } page)
            return false;
        page.SetRuneID(pos, runeID);
        return true;
    }

    /// <summary>Forgets what the server and the stored loadout said about the hero.</summary>
    public void Clear()
    {
        UseSkinIndex = 0;
        isBought = false;
        isFreeUse = HERO_FREE_STATE_NONE;
        // The next Load reads the blob without being forced, and until then LoadAgain does
        // nothing.
        _isLoaded = false;
        _isNeedAutoEquip = false;
        _weaponPage.Clear();
        _runePage.Clear();
        Array.Clear(_summonSkill);
    }

    private static IEnumerable<SkinGameData> SkinRowsOf(int heroID)
    {
        if (heroID == NO_HERO)
            return SkinDataPacket.Instance.GetOtherSkin();
        // Indices without a row are dropped, so a place in SkinList can differ from the skin's own
        // index: rows at 0 and 2 land at places 0 and 1.
        return Enumerable.Range(0, GameDef.MAX_HERO_SKIN_NUM)
            .Select(index => SkinDataPacket.Instance.GetHeroSkin(heroID, index))
            .OfType<SkinGameData>();
    }

    /// <summary>
    /// Pages that remain are the same objects with their contents; shrinking cuts from the end.
    /// Going from 2 to 4 creates pages numbered 3 and 4, and a negative count empties the list.
    /// </summary>
    private static void Resize<T>(List<T> pages, int count, Func<int, T> create)
    {
        count = Math.Max(0, count);
        if (count < pages.Count)
            pages.RemoveRange(count, pages.Count - count);
        while (pages.Count < count)
            pages.Add(create(pages.Count + 1));
    }
}
