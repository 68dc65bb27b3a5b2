using Runemarch.Client.Data;
using Runemarch.Client.Framework;

namespace Runemarch.Client.State;

/// <summary>Every hero and every skin of the game, with what the player has of them.</summary>
public sealed class ManagerHero : ManagerBase<ManagerHero>
{
    /// <summary>Under this number the server sends the bought skins in place of a hero.</summary>
    public const int SUB_TYPE_SKIN = 10000;

    private const int ComingSoon = 50;

    private readonly List<SingleHero> _itemList = [];
    private readonly Dictionary<int, SingleSkin> _skinList = [];
    private int _runeSlotLimit = 12;

    /// <summary>Heroes on the profile's cards of the free ladders.</summary>
    public int HeroFreeRank { get; set; }

    public int HeroFree2Rank { get; set; }

    /// <summary>The open rune slots, one bit each, for all heroes. Some are always open.</summary>
    public int RuneSlotLimit
    {
        get => _runeSlotLimit;
        set => _runeSlotLimit = Math.Clamp(value, GameDef.MIN_HERO_RUNE_SLOT, GameDef.MAX_HERO_RUNE_SLOT);
    }

    public override void OnGameDataLoad()
    {
        _itemList.Clear();
        _skinList.Clear();
        foreach (var row in HeroDataPacket.Instance.DataList.Where(static row => row.id > 0).OrderBy(static row => row.id))
        {
            var hero = new SingleHero(row);
            _itemList.Add(hero);
            AddSkins(hero);
        }
        AddSkins(new SingleHero(new HeroGameData { id = SingleHero.NO_HERO, EquipCase = new int[1] }) { isBought = true });
        foreach (var row in SkinDataPacket.Instance.DataList.Where(static row => row.id > 0).OrderBy(static row => row.id))
        {
            if (row.HeroID == 0 || row.IndexInHero < 0)
                _skinList.TryAdd(row.id, new SingleSkin(null, row));
        }
    }

    public override void OnPlayerLogin()
    {
        foreach (var hero in _itemList)
            hero.Clear();
        foreach (var skin in _skinList.Values)
            skin.Clear();
    }

    public override void OnPlayerLogout()
    {
        _itemList.Clear();
        _skinList.Clear();
    }

    public IReadOnlyList<SingleHero> GetItems() => _itemList;

    public SingleHero? GetItem(int id) => RecordList.Find(_itemList, id, static hero => hero.ID);

    public SingleSkin? GetSkin(int skinID) => _skinList.GetValueOrDefault(skinID);

    public void SetSkinBuy(ServerBitArray array)
    {
        foreach (var skin in _skinList.Values)
            skin.isBought = array.GetBit(skin.ID);
    }

    public bool CheckSlotLimit(int pos) => RuneSlots.IsOpen(_runeSlotLimit, pos);

    /// <summary>What opening a rune slot costs.</summary>
    public int GetSlotPrice(int pos)
    {
        var (column, row) = RuneSlots.PriceOf(_runeSlotLimit, pos);
        return GameData.GetUseNumValue(column, row);
    }

    /// <summary>The heroes of the list pages.</summary>
    /// <param name="isSortIsBuy">Lays them out from the middle, the least advanced first.</param>
    /// <param name="isShowComming">With those that will come later.</param>
    public List<SingleHero> GetSortHeros(int excluded, bool isSortIsBuy, bool isShowComming)
    {
        var heroes = _itemList.FindAll(hero => hero.ID != excluded && hero.Sort > 0 && (isShowComming || hero.Sort < ComingSoon));
        if (isShowComming)
            heroes = [.. heroes.OrderBy(static hero => hero.Sort)];
        return isSortIsBuy ? FromTheMiddle(isShowComming ? heroes.OrderBy(static hero => hero.ID) : ByProgress(heroes)) : heroes;
    }

    /// <summary>Heroes that the player may use, most wins first.</summary>
    public List<SingleHero> GetSortHerosByWins() =>
        [.. _itemList.Where(static hero => hero.isEnable).OrderByDescending(static hero => hero.wins)];

    /// <summary>Skins that the player may wear.</summary>
    public List<SingleSkin> GetAllBoughtSkin() =>
        [.. _skinList.Values.Where(static skin => skin.Hero is { } hero && (skin.indexInHero == 0 ? hero.isBought : skin.isBought))];

    /// <summary>
    /// Something that loadouts are made of has arrived. Those that still need it are filled, and none keeps what the player no longer
    /// has, once everything is there.
    /// </summary>
    public void AutoEquip()
    {
        if (!PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.sEquip, 0))
            return;
        foreach (var hero in _itemList)
        {
            hero.AutoEquip();
            hero.CheckEquipped();
        }
    }

    /// <summary>A bought hero, drawn by chance; 0 when there is none.</summary>
    public int GetRandomHero()
    {
        var bought = _itemList.FindAll(static hero => hero.isBought);
        return bought.Count == 0 ? 0 : bought[PyxRandom.Randint(bought.Count)].ID;
    }

    private void AddSkins(SingleHero hero)
    {
        foreach (var skin in hero.SkinList)
            _skinList.TryAdd(skin.ID, skin);
    }

    private static IEnumerable<SingleHero> ByProgress(IEnumerable<SingleHero> heroes) => heroes
        .OrderBy(static hero => hero.isBought)
        .ThenBy(static hero => hero.wins)
        .ThenBy(static hero => Records.Current.GetHeroPrice(hero.ID) != (-1, -1))
        .ThenBy(static hero => hero.Sort);

    private static List<SingleHero> FromTheMiddle(IEnumerable<SingleHero> heroes)
    {
        var row = new LinkedList<SingleHero>();
        var toFront = false;
        foreach (var hero in heroes)
        {
            if (toFront)
                row.AddFirst(hero);
            else
                row.AddLast(hero);
            toFront = !toFront;
        }
        return [.. row];
    }
}
