using System.Globalization;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The language, the server's clock, and what the set-up of this build says.</summary>
public sealed class VynGlobal : SingletonBase<VynGlobal>
{
    public enum eLanguageMode
    {
        BIG5 = 0,
        ENG = 1,
        JP = 2,
        CHS = 3,
        KOR = 4,
        ID = 5,
        THAI = 6,
        MAX = 7,
    }

    private const string FallbackLanguage = "en";

    public static readonly DateTime utcTime1970 = DateTime.UnixEpoch;

    private static readonly WorldValue<DateTime> timeAtStart = new(static () => Time.UtcNow.AddSeconds(-Time.RealNow));

    /// <summary>The server's time at the moment at which the game was started; the device's until the server has spoken.</summary>
    public static DateTime serverTimeAdjustment
    {
        get => timeAtStart.Value;
        set => timeAtStart.Value = value;
    }

    public static DateTime serverUtcTime => serverTimeAdjustment.AddSeconds(Time.RealNow);

    public static DateTime serverNowTime => ToLocalTime(serverUtcTime);

    /// <summary>A picture at least twice as long as wide.</summary>
    public static bool isLongScreenRatio => Host.Current.Screen.IsLong;

    public static bool IsiPhoneX => (Host.Current.Screen.Width, Host.Current.Screen.Height) is (1125, 2436) or (2436, 1125);

    /// <summary>Also chooses the fonts: the same character has another shape in each of the languages that share it.</summary>
    public eLanguageMode languageMode
    {
        get;
        set
        {
            field = value;
            Fonts.Language = (TextLanguage)value;
        }
    }

    /// <summary>How the chosen language writes times, whatever the machine speaks.</summary>
    public CultureInfo Culture => CultureInfo.GetCultureInfo(languageMode switch
    {
        eLanguageMode.BIG5 => "zh-TW",
        eLanguageMode.CHS => "zh-CN",
        eLanguageMode.JP => "ja-JP",
        eLanguageMode.KOR => "ko-KR",
        eLanguageMode.ID => "id-ID",
        eLanguageMode.THAI => "th-TH",
        _ => "en-US",
    });

    /// <summary>The program was started with the developer's switch.</summary>
    public bool IsDeveloper { get; set; }

    public PyxConfigAsset Setup { get; set; } = new();

    /// <summary>From the set-up of the build.</summary>
    public string patchServerUrl { get; set; } = "";

    public int buildNumber { get; set; }

    /// <summary>How busy the search for one opponent is; 3600 divided by it are the seconds to expect.</summary>
    public int RankNum { get; set; }

    /// <summary>The same for two against two.</summary>
    public int Rank2Num { get; set; }

    /// <summary>A time stamp of the server on the clock that the player sees.</summary>
    public static DateTime ServerTimeToLocalTime(long secondsSince1970) =>
        ToLocalTime(utcTime1970.AddSeconds(secondsSince1970) + (Time.UtcNow - serverUtcTime));

    /// <summary>Asks the device to vibrate once; those that this client runs on can't.</summary>
    public static void MobileShake()
    {
    }

    public static bool isCanUseLanguage(eLanguageMode mode) => GameLanguages.CanUse((int)mode);

    public static string GetSupportLanguageName(eLanguageMode mode)
    {
        if ((uint)mode < GameLanguages.Codes.Length)
            return GameLanguages.Codes[(int)mode];
        Log.Warn("language_{0} setting doesn't exist!!!", mode);
        return FallbackLanguage;
    }

    /// <summary>The code for a device's language, by its English name.</summary>
    public static string GetSystemLanguage(string deviceLanguage) => GetSupportLanguageName(deviceLanguage switch
    {
        "Indonesian" => eLanguageMode.ID,
        "Korean" => eLanguageMode.KOR,
        "ChineseSimplified" => eLanguageMode.CHS,
        "Chinese" or "ChineseTraditional" => eLanguageMode.BIG5,
        "Thai" => eLanguageMode.THAI,
        _ => eLanguageMode.ENG,
    });

    /// <summary>Takes over the language that the player chose last; one without texts becomes English.</summary>
    public void SetupLanguage()
    {
        var mode = Array.IndexOf(GameLanguages.Codes, ClientPrefs.GameLanguage);
        if (mode < 0)
            return;
        languageMode = (eLanguageMode)mode;
        if (!isCanUseLanguage(languageMode))
        {
            languageMode = eLanguageMode.ENG;
            ClientPrefs.GameLanguage = FallbackLanguage;
        }
        if (Sdk<IToolsSdk>.IsThere)
            PYXZelkMgr.Instance.SetSDKLanguage((eLanguageMode)mode);
    }

    public void ImportPluginDefine() => PYXPlugin.Instance.InitPlugin(null, "", "");

    /// <summary>Changes the language and starts over at the login.</summary>
    public void ChangeLanguage(eLanguageMode mode)
    {
        if ((uint)mode >= GameLanguages.Codes.Length)
        {
            Log.Error("language_{0} setting doesn't exist!!!", mode);
            return;
        }
        ClientPrefs.GameLanguage = GetSupportLanguageName(mode);
        SetupLanguage();
        GameGlobal.Instance.SwitchLogin(new LoginReason(LoginReasonType.ChangeLanguage));
    }

    protected override void OnCreated() => Object.Host?.Paused += OnApplicationPause;

    private static void OnApplicationPause(bool paused)
    {
        if (paused && PanelManager.Instance.PanelIsActive("Panel_news"))
            PYXPlugin.Instance.DestroyWebView();
    }

    private static DateTime ToLocalTime(DateTime utc) => TimeZoneInfo.ConvertTimeFromUtc(utc, World.Current.Clock.TimeZone);
}
