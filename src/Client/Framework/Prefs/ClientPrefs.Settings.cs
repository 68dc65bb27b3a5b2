namespace Runemarch.Client.Framework;

public static partial class ClientPrefs
{
    public static string LoginAccount
    {
        get => GetConfigVarStr(ConfigVar.LoginAccount);
        set => SetConfigVarStr(ConfigVar.LoginAccount, value);
    }

    public static int LoginllAccount
    {
        get => GetConfigVarInt(ConfigVar.LoginllAccount);
        set => SetConfigVarInt(ConfigVar.LoginllAccount, value);
    }

    public static string LoginAuthCode
    {
        get => GetConfigVarStr(ConfigVar.LoginAuthCode);
        set => SetConfigVarStr(ConfigVar.LoginAuthCode, value);
    }

    public static string PlayerPXN
    {
        get => GetConfigVarStr(ConfigVar.PLAYER_PXN);
        set => SetConfigVarStr(ConfigVar.PLAYER_PXN, value);
    }

    public static string LoginPXNAcc
    {
        get => GetConfigVarStr(ConfigVar.LoginPXNAcc);
        set => SetConfigVarStr(ConfigVar.LoginPXNAcc, value);
    }

    public static string LoginPXNPwd
    {
        get => GetConfigVarStr(ConfigVar.LoginPXNPwd);
        set => SetConfigVarStr(ConfigVar.LoginPXNPwd, value);
    }

    public static string LoginGuestAcc
    {
        get => GetConfigVarStr(ConfigVar.LoginGuestAcc);
        set => SetConfigVarStr(ConfigVar.LoginGuestAcc, value);
    }

    public static string LoginGuessPwd
    {
        get => GetConfigVarStr(ConfigVar.LoginGuessPwd);
        set => SetConfigVarStr(ConfigVar.LoginGuessPwd, value);
    }

    public static int LastLoginType
    {
        get => ReadInt(ConfigVar.LastLoginType, 0);
        set => SetConfigVarInt(ConfigVar.LastLoginType, value);
    }

    public static string GameLanguage
    {
        get => ReadStr(ConfigVar.GameLanguage, GameServices.Current.GetSystemLanguage());
        set => SetConfigVarStr(ConfigVar.GameLanguage, value);
    }

    public static bool GuideTitleActive
    {
        get => ReadBool(ConfigVar.GuideTitleActive, true);
        set => SetConfigVarBool(ConfigVar.GuideTitleActive, value);
    }

    public static int TestHeroID
    {
        get => ReadInt(ConfigVar.TestHeroID, 1);
        set => SetConfigVarInt(ConfigVar.TestHeroID, value);
    }

    public static int LastUseHeroID
    {
        get => ReadInt(ConfigVar.LastUseHeroID, 2);
        set => SetConfigVarInt(ConfigVar.LastUseHeroID, value);
    }

    public static int LastUseHeroSkinIndex
    {
        get => ReadInt(ConfigVar.LastUseHeroSkinIndex, 0);
        set => SetConfigVarInt(ConfigVar.LastUseHeroSkinIndex, value);
    }

    public static byte[]? SyncUpdateBin
    {
        get => GetConfigVarBytes(ConfigVar.SyncUpdateBin);
        set => SetConfigVarBytes(ConfigVar.SyncUpdateBin, value ?? []);
    }

    /// <summary>Ticks since 1970; kept in whole seconds.</summary>
    public static long SyncUpdateTime
    {
        get => GetTime(ConfigVar.SyncUpdateTime);
        set => SetTime(ConfigVar.SyncUpdateTime, value);
    }

    public static bool BattleGrid
    {
        get => ReadBool(ConfigVar.BattleGrid, true);
        set => SetConfigVarBool(ConfigVar.BattleGrid, value);
    }

    public static bool FastSkill
    {
        get => ReadBool(ConfigVar.FastSkill, false);
        set => SetConfigVarBool(ConfigVar.FastSkill, value);
    }

    public static bool FastMove
    {
        get => ReadBool(ConfigVar.FastMove, false);
        set => SetConfigVarBool(ConfigVar.FastMove, value);
    }

    public static bool AlwaysShowAttack
    {
        get => ReadBool(ConfigVar.AlwaysShowAttack, false);
        set => SetConfigVarBool(ConfigVar.AlwaysShowAttack, value);
    }

    public static bool RecommendWeapon
    {
        get => ReadBool(ConfigVar.RecommendWeapon, true);
        set => SetConfigVarBool(ConfigVar.RecommendWeapon, value);
    }

    public static int StageAudio
    {
        get => ReadInt(ConfigVar.StageAudio, 1);
        set => SetConfigVarInt(ConfigVar.StageAudio, value);
    }

    /// <summary>Takes what the server knows at the first read, for good.</summary>
    public static bool isFirstLogin
    {
        get => ReadBool(ConfigVar.isFirstLogin, GameServices.Current.HasSeenTutorialList != true);
        set => SetConfigVarBool(ConfigVar.isFirstLogin, value);
    }

    public static bool isTutorialListFirstEntry
    {
        get => ReadBool(ConfigVar.isTutorialListFirstEntry, GameServices.Current.HasSeenTutorialList == true);
        set => SetConfigVarBool(ConfigVar.isTutorialListFirstEntry, value);
    }

    public static bool isShowTutorialList
    {
        get => ReadBool(ConfigVar.isShowToturialList, false);
        set => SetConfigVarBool(ConfigVar.isShowToturialList, value);
    }

    public static int showTowerTipNum
    {
        get => ReadInt(ConfigVar.showTowerTipNum, 0);
        set => SetConfigVarInt(ConfigVar.showTowerTipNum, value);
    }

    public static bool isBattleStoreDetail
    {
        get => ReadBool(ConfigVar.BattleStoreDetail, true);
        set => SetConfigVarBool(ConfigVar.BattleStoreDetail, value);
    }

    public static int weaponHuntLevel
    {
        get => GetConfigVarInt(ConfigVar.weaponHuntLevel);
        set => SetConfigVarInt(ConfigVar.weaponHuntLevel, value);
    }

    public static int adventureLevel
    {
        get => ReadInt(ConfigVar.adventureLevel, 1);
        set => SetConfigVarInt(ConfigVar.adventureLevel, value);
    }

    public static int PvpEventSelect
    {
        get => GetConfigVarInt(ConfigVar.PvpEventSelect);
        set => SetConfigVarInt(ConfigVar.PvpEventSelect, value);
    }

    public static int legendStageID
    {
        get => GetConfigVarInt(ConfigVar.LegendStageID);
        set => SetConfigVarInt(ConfigVar.LegendStageID, value);
    }

    public static int TestStage
    {
        get => ReadInt(ConfigVar.TestStage, 3);
        set => SetConfigVarInt(ConfigVar.TestStage, value);
    }

    public static int LastSelectServer
    {
        get => ReadInt(ConfigVar.LastSelectServer, -1);
        set => SetConfigVarInt(ConfigVar.LastSelectServer, value);
    }

    public static int PushNotificationStatus
    {
        get => ReadInt(ConfigVar.PushNotificationStatus, 3);
        set => SetConfigVarInt(ConfigVar.PushNotificationStatus, value);
    }

    public static bool NotificationWeapon
    {
        get => ReadBool(ConfigVar.Notification_Weapon, false);
        set => SetConfigVarBool(ConfigVar.Notification_Weapon, value);
    }

    /// <summary>Ticks since 1970; kept in whole seconds.</summary>
    public static long BannerShowTime
    {
        get => GetTime(ConfigVar.BannerTIme);
        set => SetTime(ConfigVar.BannerTIme, value);
    }

    public static bool showTutMessage
    {
        get => ReadBool(ConfigVar.tutMessage, true);
        set => SetConfigVarBool(ConfigVar.tutMessage, value);
    }

    public static bool IntroAnim
    {
        get => GetConfigVarBool(ConfigVar.IntroAnim);
        set => SetConfigVarBool(ConfigVar.IntroAnim, value);
    }

    public static int LastVipExp
    {
        get => ReadInt(ConfigVar.LastVipExp, -1);
        set => SetConfigVarInt(ConfigVar.LastVipExp, value);
    }

    public static int LastVipLevel
    {
        get => ReadInt(ConfigVar.LastVipLevel, -1);
        set => SetConfigVarInt(ConfigVar.LastVipLevel, value);
    }

    public static int PanelAdMode
    {
        get => ReadInt(ConfigVar.panel_ad_mode, 0);
        set => SetConfigVarInt(ConfigVar.panel_ad_mode, value);
    }

    public static int PanelFriendMode
    {
        get => ReadInt(ConfigVar.panel_friend_mode, 0);
        set => SetConfigVarInt(ConfigVar.panel_friend_mode, value);
    }

    private static int ReadInt(ConfigVar var, int defValue)
    {
        CheckDefaultInt(var, defValue);
        return GetConfigVarInt(var);
    }

    private static bool ReadBool(ConfigVar var, bool defValue)
    {
        CheckDefaultBool(var, defValue);
        return GetConfigVarBool(var);
    }

    private static string ReadStr(ConfigVar var, string defValue)
    {
        CheckDefaultStr(var, defValue);
        return GetConfigVarStr(var);
    }

    private static long GetTime(ConfigVar var) => GetConfigVarInt(var) * TimeSpan.TicksPerSecond;

    private static void SetTime(ConfigVar var, long ticks) =>
        SetConfigVarInt(var, unchecked((int)(ticks / TimeSpan.TicksPerSecond)));
}
