using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Battle.Flow;

// From the loading screen to the first turn.
public sealed partial class SceneBattle
{
    private const string PanelField = "Panel_battlefield";
    private const string PanelInfo = "Panel_battle_info";
    private const string PanelReplay = "Panel_battle_replay";
    private const string PanelShowWeapon = "Panel_show_weapon";
    private const string PanelSkillInfo = "Panel_SkillInfo";
    private const string PanelSub = "Panel_battle_sub";

    private const int TestStage = 2;
    private const int BattleMusic = 10;
    private const int NoBattle = 37;
    private const float LetterboxBelow = 0.5f;

    private static readonly MapVector testHeroCell = new(3, 0);

    // The scene's template fills these.
    [Saved] private Camera? _uiOverlay = null;
    [Saved] private SceneObject? _sideCenter = null;
    [Saved] private Camera? _3DCamera = null;

    private Camera? backCamera;
    /// <summary>The camera through which the board is seen and touched.</summary>
    private Camera? frontCamera;
    private SceneObject? _mapGrid;
    private bool _isAbandoned;

    /// <summary>Shows the board's lines as the player likes them.</summary>
    public void MarkBattleGridDirty()
    {
        if (_mapGrid.IsAlive())
            _mapGrid.Active = GameGlobal.Instance.ShowBattleGrid;
    }

    /// <summary>Starts the stage's music, or one of the battle pieces.</summary>
    public void LoadAudioBgm()
    {
        var music = BattleGlobal.Instance.CurStageData?.music ?? 0;
        if (music == 0)
        {
            var pieces = new List<int>();
            for (var id = 1; id <= BattleMusic; id++)
            {
                if (id != ClientPrefs.StageAudio && GameData.Instance.GetAudioData(id) is { sename.Length: > 0 })
                    pieces.Add(id);
            }
            if (pieces.Count == 0)
                return;
            music = pieces[World.Current.Chance.Range(0, pieces.Count)];
        }
        PlayBgm(music);
    }

    public void UpdateScreenSize(Vector4 rect)
    {
        foreach (var camera in new[] { backCamera, frontCamera, _3DCamera })
        {
            if (camera.IsAlive())
                camera.Viewport = rect;
        }
    }

    /// <summary>Lets the script set up the board: its turn 0.</summary>
    public static void PlaceUnits()
    {
        var battle = BattleGlobal.Instance;
        battle.OnEventNextTurn();
        battle.OnEventStartTurn();
        battle.OnEventEndTurn();
    }

    /// <summary>The first turn begins.</summary>
    public void BeginTurns()
    {
        _curState = PhaseState.Start;
        BattleTime.Reset();
        BattleGlobal.Instance.OnEventNextTurn();
        BattlePanels.MarkDirty();
        ManagerMatch.Instance.lastFightType = ManagerMatch.Instance.FightType;
    }

    protected override void OnSceneAwake()
    {
        Instance = this;
        ResetTutorial();
        NetBattleQueue.Battle ??= new BattleRelay();
        RandNum = new PyxRandom(GameGlobal.Instance.RandSeed);
        chessFactory.GetContainer().SetParent(Object);
        Object.Host!.FixedStep = 0.02f;
        Object.Host.TargetFrameRate = 30;
    }

    protected override void OnSceneStart()
    {
        if (SceneController.Instance.IsOvertaken)
        {
            clearBattle();
            return;
        }
        CoroutineWorker.AddParalleledTask(coSendLoadingPass());
        CoroutineWorker.AddOrderedTask(coPreloadAssets());
        CoroutineWorker.AddOrderedTask(coLoadMap());
        CoroutineWorker.AddOrderedTask(ManagerMatch.Instance.isTutorial ? loadTutorialHero() : GameGlobal.Instance.TestMode ? loadTestHero() : loadHero());
        CoroutineWorker.AddOrderedTask(SceneReady());
        Progress = 0.1f;
        NetBattleQueue.Instance.ProcessBattleLog();
    }

    protected override void OnSceneEnabled() => BattleOffice.Instance.OnBattleShown(true);

    protected override void OnSceneDisabled() => BattleOffice.Instance.OnBattleShown(false);

    protected override void OnSceneDestroy()
    {
        _curState = PhaseState.Gameover;
        if (instance.Value == this)
            instance.Value = null;
    }

    protected override void OnSceneSwitched()
    {
        if (_isAbandoned)
            return;
        var match = ManagerMatch.Instance;
        var isLesson = match.isTutorial && !isNotMainPlayer && !GameGlobal.Instance.TestMode;
        var setUp = isNotMainPlayer ? SetReplayHero()
            : GameGlobal.Instance.TestMode ? SetTestHero()
            : isLesson ? SetTutorialHero()
            : match.isSinglePlayer ? SetSinglePlayerHero()
            : match.isMultiPlayer ? SetMultiPlayerHero()
            : null;
        if (setUp is null)
        {
            Log.Error("No battle is known for fight type {0}", match.FightType);
            CoroutineWorker.AddOrderedTask(Abandon());
            return;
        }
        CoroutineWorker.AddOrderedTask(CameraAnimator());
        CoroutineWorker.AddOrderedTask(setUp);
        CoroutineWorker.AddOrderedTask(startBattle());
        CoroutineWorker.AddOrderedTask(isLesson ? TutorialControl() : BattleControl());
    }

    private IEnumerator coPreloadAssets()
    {
        Log.Info("========SceneBattle PreloadAssets=========");
        var panels = PanelsToLoad();
        if (_sideCenter?.Parent is { } side)
            side.Active = false;
        for (var i = 0; i < panels.Count; i++)
        {
            yield return LoadPanel(panels[i].Name, panels[i].Under);
            Progress = 0.1f + 0.5f * i / panels.Count;
        }
        Progress = 0.6f;
        if (!PanelManager.Instance.PanelIsExist(PanelPrepare))
        {
            Log.Error("Without {0} no battle starts", PanelPrepare);
            yield return Abandon();
        }
        foreach (var panel in new[] { PanelField, PanelPrepare, PanelStore, PanelShowWeapon, PanelSub, PanelInfo, PanelSkillInfo, PanelReplay })
        {
            if (PanelManager.Instance.PanelIsExist(panel))
                PanelManager.Instance.SetPanelActive(panel, false);
        }
        yield return ShowPanel(PanelMain);
        LoadAudioBgm();
    }

    private List<(string Name, SceneObject? Under)> PanelsToLoad()
    {
        var ui = UICamera?.Object;
        var overlay = _uiOverlay?.Object;
        List<(string, SceneObject?)> panels = [(PanelMain, ui), (PanelField, ui)];
        if (ManagerReplay.Instance.ReplayMode)
            panels.Add((PanelReplay, ui));
        panels.AddRange(
        [
            (PanelShowWeapon, overlay), ("Panel_show_reward", overlay), ("Panel_tutorial", overlay), (PanelPrepare, ui), (PanelSub, overlay),
            (PanelInfo, overlay), (PanelSkillInfo, overlay), (PanelStore, overlay), ("Panel_shop_cash", ui),
        ]);
        if (ManagerMatch.Instance.isTutorial)
            panels.Add((TutorialPanelName, overlay));
        return panels;
    }

    private IEnumerator coLoadMap()
    {
        const int firstMap = 101;
        const int lastMap = 109;
        var stageID = GameGlobal.Instance.StageID;
        if (stageID == TestStage)
            stageID = World.Current.Chance.Range(firstMap, lastMap + 1);
        if (GameData.Instance.GetStageData(stageID) is not { } stage)
        {
            // Without one the match was called off while it was loading.
            if (stageID != 0)
                Log.Error("There is no stage {0}", stageID);
            yield return Abandon();
            yield break;
        }
        var path = "asset/map/" + stage.map;
        var request = PyxAssetManager.Instance.LoadObjectAsync<SceneObject>(path);
        yield return request;
        if (request?.GetAsset<SceneObject>(PyxAssetManager.GetAssetName(path)) is not { } template)
        {
            Log.Error("There is no map {0}", path);
            yield return Abandon();
            yield break;
        }
        TakeMap(template.Copy());
        Progress = 0.8f;
    }

    private void TakeMap(SceneObject map)
    {
        backCamera = map.Find("fbx_camera")?.GetBelow<Camera>(true);
        if (backCamera?.Object.GetAbove<Animator>() is { } flight)
        {
            flight.Enabled = false;
            flight.Rebind();
        }
        if (map.Find("GR") is { } ground)
        {
            ground.Active = true;
            frontCamera = ground.GetBelow<Camera>(true);
            _mapGrid = ground.Find("grid");
            if (_mapGrid is not null)
                _mapGrid.Active = false;
        }
        if (frontCamera is not null)
        {
            frontCamera.Mask = Layers.Mask(Layers.Game);
            AddUpperCamera(frontCamera);
        }
        var screen = Object.Host!.Screen;
        if ((float)screen.Width / screen.Height < LetterboxBelow)
        {
            var height = 16f * screen.Width / (9f * screen.Height);
            UpdateScreenSize(new Vector4(0, (1 - height) / 2, 1, height));
        }
    }

    /// <summary>Entrances and pings stand over the board: the same view once more, of their layer alone.</summary>
    private static void AddUpperCamera(Camera front)
    {
        const float aboveBoard = 0.3f;
        var upper = new SceneObject("UpperCamera", front.Object).Add<Camera>();
        upper.Depth = front.Depth + aboveBoard;
        upper.Orthographic = front.Orthographic;
        upper.HalfHeight = front.HalfHeight;
        upper.Near = front.Near;
        upper.Far = front.Far;
        upper.Mask = Layers.Mask(Layers.UI3D);
    }

    private IEnumerator loadHero()
    {
        CurrentPlayer = tutPlayerHero;
        CurrentEnemy = tutEnemyHero;
        PlaceUnits();
        yield break;
    }

    private IEnumerator loadTestHero()
    {
        if (GameGlobal.Instance.StageID == TestStage
            && chessFactory.PreloadPlayerObject(GameGlobal.Instance.TestHeroID, 0, testHeroCell, BattleGlobal.Instance.MyPlayer) is { } hero)
        {
            ManagerMatch.Instance.PlayerHeroSetting.Add(hero.objID);
            UpdateCurrentPlayer(hero);
            CurrentEnemy = null;
        }
        PlaceUnits();
        yield break;
    }

    private IEnumerator startBattle()
    {
        BeginTurns();
        yield break;
    }

    /// <summary>No battle comes of it: the loading screen goes, the player hears why and is back in the lobby.</summary>
    private IEnumerator Abandon()
    {
        _isAbandoned = true;
        Progress = 1;
        yield return BattleScreens.Instance.Tell(GameData.GetCommonString(NoBattle));
        GameGlobal.Instance.SwitchLobby();
        yield return PyxCoroutine.Break;
    }

    /// <summary>Until it has come back: what is sent as a link dies is lost, and everybody would wait for it.</summary>
    private IEnumerator coSendLoadingPass()
    {
        do
        {
            SendLoadingPass((int)(Progress * 100));
            yield return new PyxWaitForSeconds(0.5f);
        }
        while (ManagerMatch.Instance.Self is { Loading: < 100 });
    }

    private static void SendLoadingPass(int progress)
    {
        if (ManagerMatch.Instance.isMultiPlayer)
            NetSenderGlobal.Instance.SendSimpleCommand1(Protocol.CSIMP_CMD_BATTLE_LOADING, progress);
        else if (ManagerMatch.Instance.Self is { } self)
            self.Loading = progress;
    }
}
