using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>Plays a recorded battle again.</summary>
public static class ReplayRun
{
    private const int Longest = 1_000_000;

    /// <param name="speed">As the viewer sets it.</param>
    /// <param name="frames">After so many it is given up.</param>
    public static StateLog Play(byte[] replay, float speed, double frameLength = 1 / 30.0, Action<SceneBattle>? atEnd = null, int frames = Longest)
    {
        using var host = new Host();
        using var scope = host.Enter();
        BoardScene.IsShown = false;
        RuleBook.Open();
        GameRuntime.OnGameDataLoad();
        StageManager.Instance.Reload();
        NetBattleQueue.Battle = new BattleRelay();
        ManagerReplay.Instance.ReplayData = replay;
        if (!(ReplayBlob.IsBattleLog(replay) ? NetBattleQueue.Instance.LoadBattleLog(new MemoryStream(replay), 1) : NetBattleQueue.Instance.LoadReplayLog()))
            throw new InvalidDataException("The replay can't be read.");
        BattleGlobal.Instance.OnEnterBattle();
        var scene = new SceneBattle(GameGlobal.Instance.RandSeed);
        SceneBattle.Instance = scene;
        SceneBattle.PlaceUnits();
        NetBattleQueue.Instance.ProcessBattleLog();
        scene.CoroutineWorker.AddOrderedTask(Run(scene, speed));
        var log = new StateLog();
        for (var frame = 0; log.Phase != PhaseState.GameResult && frame < frames; frame++)
        {
            host.Step(frameLength);
            scene.StepAlone();
            log.Note(scene);
        }
        atEnd?.Invoke(scene);
        SceneBattle.Instance = null!;
        return log;
    }

    /// <summary>In the game itself, with everything that a viewer sees, straight from the battle's result.</summary>
    public static StateLog PlayOnScreen(byte[] replay, float speed, double frameLength = 1 / 30.0)
    {
        using var host = new Host();
        using var scope = host.Enter();
        GameStart.Begin(host, ContentFolder.Find(), "gallery");
        host.Step(frameLength);
        ManagerReplay.Instance.ReplayData = replay;
        ManagerMatch.Instance.FightType = replay[0];
        GameGlobal.Instance.SwitchReplay();
        var log = new StateLog();
        for (var frame = 0; log.Phase != PhaseState.GameResult && frame < Longest; frame++)
        {
            host.Step(frameLength);
            if (SceneBattle.Instance is not { isGamePlaying: true } and not { isGameResult: true })
                continue;
            BattleTime.timeScale = speed;
            log.Note(SceneBattle.Instance);
        }
        return log;
    }

    private static IEnumerator Run(SceneBattle scene, float speed)
    {
        while (ManagerMatch.Instance.PlayerHeroSetting.Count > 0)
            yield return null;
        scene.BeginTurns();
        BattleTime.timeScale = speed;
        yield return scene.BattleControl();
    }
}
