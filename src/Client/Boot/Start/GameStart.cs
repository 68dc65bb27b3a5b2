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
    /// <param name="door">The server to play on.</param>
    public static void Begin(Host host, string contentFolder, string firstScene = "login", GameDoor? door = null)
    {
        using var scope = host.Enter();
        GameDoor.Current = door;
        host.Assets.Open(contentFolder);
        host.Scenes.Source = name => host.Assets.Load<SceneObject>("scenes/" + name);
        Connect();
        LoadTables();
        host.Assets.Load<SceneObject>("scenes/global")?.Copy();
        SceneGlobalSingleton.Touch();
        host.Scenes.Load(firstScene);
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
        PyxConfigAsset.PlayerSetupResource();
        ClientPrefs.ApplyAudioVolume();
        VynGlobal.Instance.SetupLanguage();
    }

    /// <summary>Reads the rules and texts of the chosen language, and makes the records that stand on them.</summary>
    internal static void LoadTables()
    {
        var language = VynGlobal.GetSupportLanguageName(VynGlobal.Instance.languageMode);
        GameDataInternal.Instance.LoadDesignDataFromAsset(language);
        GameData.Instance.LoadDesignDataFromBundle(language);
        GameRuntime.OnGameDataLoad();
        StageManager.Instance.Reload();
        ManagerChallenge.Instance.Reload();
        ManagerGashapon.Instance.Reload();
        ManagerShop.Instance.Reload();
        ManagerPayStore.Instance.Reload();
        ManagerNotice.Instance.Reload();
    }
}
