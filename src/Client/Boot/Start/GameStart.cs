using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Boot;

/// <summary>Starts the game in a host: its content, its scenes, the first of them.</summary>
public static class GameStart
{
    public const string FirstScene = "splash";
    public const string InitScene = "init";

    private static readonly string[] earlyPictures =
    [
        "gui/textures/title_sign", Backgrounds.GetName(Backgrounds.Default), Backgrounds.GetName(0),
        "atlas/ui", "atlas/table", "atlas/title", "atlas/figures", "atlas/fx", "atlas/frame", "atlas/camp", "atlas/hero", "atlas/rank", "atlas/chest", "atlas/kit",
        "atlas/reward", "atlas/battle",
    ];

    private static readonly string[] pagePictures =
    [
        "atlas/arena", "atlas/trail", Backgrounds.GetName(1), "atlas/quest", Backgrounds.GetName(3), "atlas/workshop", "atlas/ability", "atlas/skill",
        "atlas/weapon", "atlas/rune", "gui/textures/shop/stall", "atlas/stall", "gui/textures/shop/counter", "gui/textures/shop/awning", "atlas/shop", "atlas/people", "atlas/haunts",
        "atlas/guild", Backgrounds.GetName(6), "gui/textures/shop/fair", "gui/textures/shop/wheel", "atlas/replay", "atlas/board", "atlas/buff",
        "atlas/outcome",
    ];

    private static readonly WorldValue<Task<IReadOnlyList<StartTrouble>>> troubles = new(static () => Task.FromResult<IReadOnlyList<StartTrouble>>([]));

    /// <summary>Known once the program's own server has started, which may take until the first picture is over.</summary>
    internal static Task<IReadOnlyList<StartTrouble>> Troubles => troubles.Value;

    /// <summary>The player waits for steps that take a frame each, on the way to the title or into the lobby.</summary>
    public static bool IsLoading => SceneController.Instance is var scenes && scenes.CurScene?.SceneName switch
    {
        null or "battle" => false,
        "prelogin" => scenes.isLoading || !scenes.CurScene.CoroutineWorker.isDone,
        "login" => scenes.isLoading || SceneGlobal.LoginState is >= eLoginState.Account and not eLoginState.Login_Fail,
        _ => scenes.isLoading || SceneGlobal.LoginState is eLoginState.Scene_Ok or eLoginState.Map,
    };

    /// <summary>The lobby stands, and no way leads out of it yet.</summary>
    public static bool IsInLobby => SceneController.Instance is { isLoading: false, CurScene.SceneName: "lobby" };

    /// <summary>The code of the language whose tables count.</summary>
    internal static string Language => VynGlobal.GetSupportLanguageName(VynGlobal.Instance.languageMode);

    /// <param name="firstScene">A scene that isn't on the way to the login begins alone, with the content that the program brought.</param>
    /// <param name="door">The server to play on.</param>
    public static void Begin(Host host, string contentFolder, string firstScene = FirstScene, ServiceDoor? door = null, Task<IReadOnlyList<StartTrouble>>? met = null)
    {
        using var scope = host.Enter();
        ServiceDoor.Current = door ?? ServiceDoor.Current;
        troubles.Value = met ?? troubles.Value;
        if (host.Assets.BuiltIn is null)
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

    /// <summary>The pictures that are shown on the way to the lobby, in that order, each with the asset that it belongs to.</summary>
    public static IEnumerable<(object Asset, Texture Picture)> EarlyPictures(Assets assets) => PicturesOf(assets, earlyPictures);

    /// <summary>The pictures that the lobby's pages and every battle add to those, in the order in which they are likely to be seen.</summary>
    public static IEnumerable<(object Asset, Texture Picture)> PagePictures(Assets assets) => PicturesOf(assets, pagePictures);

    /// <summary>All that can be done before there is any content.</summary>
    internal static void SetUp()
    {
        PYXZelkMgr.Touch();
        VynGlobal.Instance.SetupLanguage();
        GameRuntime.Touch();
        Host.Current.Input.TooltipsOn = false;
        PyxConfigAsset.PlayerSetupResource();
        CrashReports.Start(VynGlobal.Instance.Setup.crashReportProject, Product.Version, ZelkFunction.GetDeviceId());
        GameDataInternal.Instance.LoadDesignDataFromAsset(Language);
        ClientPrefs.ApplyAudioVolume();
        ClientPrefs.ApplyScreenQuality();
    }

    private static IEnumerable<(object Asset, Texture Picture)> PicturesOf(Assets assets, string[] paths)
    {
        foreach (var path in paths)
        {
            if (assets.Load<object>(path) is { } asset && (asset as Texture ?? (asset as Atlas)?.Texture) is { } picture)
                yield return (asset, picture);
        }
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
