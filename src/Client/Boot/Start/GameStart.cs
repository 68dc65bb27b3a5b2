using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>Starts the game in a host: its content, its scenes, the first of them.</summary>
public static class GameStart
{
    public const string FirstScene = "splash";
    public const string InitScene = "init";

    private static readonly string[] largeAtlases = ["title", "figures", "hero", "frame", "camp", "rank"];
    private static readonly WorldValue<IReadOnlyList<StartTrouble>> troubles = new(static () => []);

    internal static IReadOnlyList<StartTrouble> Troubles => troubles.Value;

    /// <summary>The code of the language whose tables count.</summary>
    internal static string Language => VynGlobal.GetSupportLanguageName(VynGlobal.Instance.languageMode);

    /// <param name="firstScene">A scene that isn't on the way to the login begins alone, with the content that the program brought.</param>
    /// <param name="door">The server to play on.</param>
    public static void Begin(Host host, string contentFolder, string firstScene = FirstScene, ServiceDoor? door = null, IReadOnlyList<StartTrouble>? met = null)
    {
        using var scope = host.Enter();
        ServiceDoor.Current = door ?? ServiceDoor.Current;
        troubles.Value = met ?? [];
        host.Assets.Open(contentFolder);
        host.Scenes.Source = name => host.Assets.Load<SceneObject>("scenes/" + name);
        Connect();
        if (firstScene is not (FirstScene or InitScene))
        {
            SetUp();
            LoadTables();
        }
        host.Assets.Load<SceneObject>("scenes/global")?.Copy();
        SceneGlobalSingleton.Touch();
        if (VynGlobal.Instance.IsDeveloper)
            SceneGlobal.Instance.ShowConsole();
        host.Scenes.Load(firstScene);
    }

    /// <summary>What takes longest to unpack on the way to the lobby.</summary>
    public static List<Atlas> LargeAtlases(Host host)
    {
        using var scope = host.Enter();
        return [.. largeAtlases.Select(name => host.Assets.Load<Atlas>("atlas/" + name)).OfType<Atlas>()];
    }

    /// <summary>All that can be done before there is any content.</summary>
    internal static void SetUp()
    {
        PYXZelkMgr.Touch();
        VynGlobal.Instance.SetupLanguage();
        GameRuntime.Touch();
        PyxConfigAsset.PlayerSetupResource();
        CrashReports.Start(VynGlobal.Instance.Setup.crashReportProject, Product.Version, ZelkFunction.GetDeviceId());
        GameDataInternal.Instance.LoadDesignDataFromAsset(Language);
        ClientPrefs.ApplyAudioVolume();
        ClientPrefs.ApplyScreenQuality();
    }

    /// <summary>Gives the lower rooms what they ask of the upper ones.</summary>
    private static void Connect()
    {
        DeskSdk.Install();
        GameServices.Current = new GameFacts();
        SyncValueSystem.Server = new SyncServer();
        ServerClock.ToLocalTime = VynGlobal.ServerTimeToLocalTime;
        GameGlobal.Instance.Flow = new GameFlow();
        NetBattleQueue.Battle = new BattleRelay();
        BattleOffice.Instance = new BattleDesk();
        RevivalDesk.Instance = new RevivalCounter();
    }

    /// <summary>Reads the rules and texts of the chosen language, and makes the records that stand on them.</summary>
    internal static void LoadTables()
    {
        GameData.Instance.LoadDesignDataFromBundle(Language);
        GameRuntime.OnGameDataLoad();
        StageManager.Instance.Reload();
        ManagerNotice.Instance.Reload();
        ManagerGashapon.Instance.Reload();
        ManagerShop.Instance.Reload();
        ManagerPayStore.Instance.Reload();
        ManagerChallenge.Instance.Reload();
    }
}
