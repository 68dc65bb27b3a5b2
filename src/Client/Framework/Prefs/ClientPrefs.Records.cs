namespace Runemarch.Client.Framework;

public static partial class ClientPrefs
{
    private const string _PREFS_HERO_DATA = "HeroEquip_";
    private const string _PREFS_SYNC_DATA = "SyncData_";
    private const string _Replay_DATA = "ReplayData_";
    private const string _PREFS_NEW_PRODUCTS_VIEWED_DATA = "NewProductsViewed_";
    private const string _PREFS_NEW_PVPEVENT_VIEWED_DATA = "NewPVPEventsViewed_";

    private const int ReplaySlots = 10;
    private const int ShopModes = 6;
    private const int PvpEvents = 16;
    private const int FirstHero = 2;

    /// <summary>What this machine remembers of one player. The rest is its owner's: language, sound, the look of battles, and the ways in.</summary>
    private static readonly ConfigVar[] ofOnePlayer =
    [
        ConfigVar.LastUseHeroID, ConfigVar.LastUseHeroSkinIndex, ConfigVar.adventureLevel, ConfigVar.weaponHuntLevel, ConfigVar.PvpEventSelect, ConfigVar.LegendStageID,
        ConfigVar.isFirstLogin, ConfigVar.isTutorialListFirstEntry, ConfigVar.isShowToturialList, ConfigVar.showTowerTipNum, ConfigVar.tutMessage, ConfigVar.GuideTitleActive,
        ConfigVar.Notification_Weapon, ConfigVar.BannerTIme, ConfigVar.LastVipExp, ConfigVar.LastVipLevel, ConfigVar.panel_friend_mode,
    ];

    private static readonly string ReplayCountKey = GetPlayerPrefName(_Replay_DATA + "Count");

    /// <summary>The stored text of a hero's loadout, or null.</summary>
    public static string? GetHeroEquioData(int HeroID)
    {
        var key = GetPlayerPrefName(_PREFS_HERO_DATA + HeroID);
        return Store.Has(key) ? Store.GetText(key) : null;
    }

    public static byte[]? GetHeroEquioInfo(int HeroID) => GetBytes(GetPlayerPrefName(_PREFS_HERO_DATA + HeroID));

    public static void SetHeroEquipInfo(int HeroID, byte[] RawData, int size) =>
        SetBytes(GetPlayerPrefName(_PREFS_HERO_DATA + HeroID), RawData.AsSpan(0, size));

    /// <summary>Another player has logged in, and finds the game as on a new machine, or as that one has left it. The last one's settings wait.</summary>
    public static void ChangePlayer(string last, string next)
    {
        string[] keys =
        [
            .. ofOnePlayer.Select(GetPlayerPrefName),
            .. Enumerable.Range(1, ShopModes).Select(static mode => GetPlayerPrefName(_PREFS_NEW_PRODUCTS_VIEWED_DATA + mode)),
            .. Enumerable.Range(0, PvpEvents).Select(static index => GetPlayerPrefName(_PREFS_NEW_PVPEVENT_VIEWED_DATA + index)),
        ];
        foreach (var key in keys)
            Store.Move(key, $"{key}_{last}");
        ClearHeroEquipInfo();
        foreach (var key in keys)
            Store.Move($"{key}_{next}", key);
        // At once with the settings: a program that is killed between the two would take them for the last player's.
        PlayerPXN = next;
    }

    public static void ClearHeroEquipInfo()
    {
        foreach (var hero in GameServices.Current.HeroIDs)
            Store.Delete(GetPlayerPrefName(_PREFS_HERO_DATA + hero));
        LastUseHeroID = FirstHero;
        LastUseHeroSkinIndex = 0;
    }

    public static string? GetSyncString(string subkey)
    {
        var key = GetPlayerPrefName(_PREFS_SYNC_DATA + subkey);
        return Store.Has(key) ? Store.GetText(key) : null;
    }

    public static void SetSyncString(string subkey, string value) => Store.Set(GetPlayerPrefName(_PREFS_SYNC_DATA + subkey), value);

    public static byte[]? GetSyncBytes(string subkey) => GetBytes(GetPlayerPrefName(_PREFS_SYNC_DATA + subkey));

    public static void SetSyncBytes(string subkey, byte[] value) => SetBytes(GetPlayerPrefName(_PREFS_SYNC_DATA + subkey), value);

    /// <summary>The slot that the next replay takes.</summary>
    public static int GetReplayDataCount() => Store.GetInt(ReplayCountKey);

    public static void SetReplayDataCount(int count) => Store.Set(ReplayCountKey, count < ReplaySlots ? count : 0);

    /// <summary>Stores a replay in the place of the oldest one.</summary>
    public static void SetReplayData(byte[] RawData, int size)
    {
        var slot = GetReplayDataCount();
        SetBytes(GetPlayerPrefName(_Replay_DATA + slot), RawData.AsSpan(0, size));
        SetReplayDataCount(slot + 1);
    }

    public static byte[]? GetReplayData(int count) => GetBytes(GetPlayerPrefName(_Replay_DATA + count));

    public static void DelReplayData(int count) => Store.Delete(GetPlayerPrefName(_Replay_DATA + count));

    public static byte[]? GetNewProductsViewedInfo(int ShopIndex) =>
        GetBytes(GetPlayerPrefName(_PREFS_NEW_PRODUCTS_VIEWED_DATA + ShopIndex));

    public static void SetNewProductsViewedInfo(int ShopIndex, byte[] RawData, int size) =>
        SetBytes(GetPlayerPrefName(_PREFS_NEW_PRODUCTS_VIEWED_DATA + ShopIndex), RawData.AsSpan(0, size));

    public static void ClearNewProductsViewedInfo()
    {
        for (var mode = 1; mode <= ShopModes; mode++)
            Store.Delete(GetPlayerPrefName(_PREFS_NEW_PRODUCTS_VIEWED_DATA + mode));
    }

    public static int GetNewPVPEventsViewedInfo(int index) => Store.GetInt(GetPlayerPrefName(_PREFS_NEW_PVPEVENT_VIEWED_DATA + index));

    public static void SetNewPVPEventsViewedInfo(int index, int group) =>
        Store.Set(GetPlayerPrefName(_PREFS_NEW_PVPEVENT_VIEWED_DATA + index), group);
}
