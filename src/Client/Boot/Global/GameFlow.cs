using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>The ways between login, lobby, battle and replay. What belongs to the old place is put away first.</summary>
public sealed class GameFlow : IGameFlow
{
    private enum PlayerState
    {
        Lobby = 0,
        PvpBattle = 1,
        Battle = 2,
        Replay = 3,
    }

    private PlayerState _reported;

    private static GameGlobal Game => GameGlobal.Instance;

    /// <summary>At each login: the word may have gone with the old link, and friends see only who is said to be free.</summary>
    public void ReportAgain() => NetSenderGlobal.Instance.SendSimpleCommand1(Protocol.CSIMP_CMD_PLAYER_STATE, (int)_reported);

    public void SwitchInit()
    {
        SwitchLogin(null);
        SceneGlobal.LoginState = eLoginState.Init;
    }

    public void SwitchLogin(object? reason)
    {
        SceneGlobal.Instance.HideLoadingRabbit();
        PyxAssetManager.Instance.UnloadAssets();
        // First the state, then the connection: a logout is not a lost connection.
        SceneGlobal.Instance.OnLogout();
        NetManager.Instance.Disconnect(true);
        LeaveBattle();
        Game.isSwitchFromLogin = true;
        ManagerMatch.Untouch();
        PlayerGlobal.Untouch();
        GameRuntime.OnPlayerLogout();
        SceneController.Instance.SwitchScene("temp", reason, showLoading: false);
    }

    public void SwitchLobby()
    {
        PyxAssetManager.Instance.UnloadAssets();
        LeaveBattle();
        ManagerMatch.Instance.InitFightInfo();
        if (SceneController.Instance is { CurScene.SceneName: "lobby" } and not { isLoading: true, Destination: "battle" })
            ManagerMatch.Pages?.OnSentHome();
        else
            GoTo("lobby");
        SceneGlobal.Instance.HideLoadingRabbit();
        PanelManager.Instance.MarkPanelDirty("Panel_lobby");
        Report(PlayerState.Lobby);
    }

    public void SwitchBattle()
    {
        PyxAssetManager.Instance.UnloadAssets();
        Game.isSwitchFromLogin = false;
        var scene = SceneController.Instance.CurScene?.SceneName;
        if (!ManagerMatch.Instance.isMapStateReady)
        {
            if (scene != "lobby")
                SwitchLobby();
        }
        else if (scene == "battle")
        {
            if (BattleGlobal.Instance.CurStageID != Game.StageID)
                Log.Error("stage not matched.");
        }
        else if (GameData.Instance.GetStageData(Game.StageID) is null)
        {
            Log.Error("stage {0} not found.", Game.StageID);
            SwitchLobby();
        }
        else
        {
            BattleTime.Reset();
            ProtectUtils.SetEncryptKey();
            EnterBattle();
            ReportBattle();
        }
    }

    public void ReBattle()
    {
        ClearBattle();
        NetBattleQueue.Untouch();
        EnterBattle();
        ReportBattle();
    }

    public void SwitchReplay()
    {
        var replay = ManagerReplay.Instance;
        replay.ReplayMode = true;
        Game.isSwitchFromLogin = false;
        Time.Scale = 1;
        BattleTime.Reset();
        ClearBattle();
        NetBattleQueue.Untouch();

        var loaded = ManagerMatch.Instance.isHeroChallengeMode && replay.ReplayData is { } data && ReplayBlob.IsBattleLog(data)
            ? NetBattleQueue.Instance.LoadBattleLog(new MemoryStream(data, writable: false), 1)
            : NetBattleQueue.Instance.LoadReplayLog();
        if (!loaded)
        {
            replay.ForgetWayBack();
            SceneGlobal.ShowServernWarning(MsgboxCase.ACK_TYPE_DATA_ERROR);
            SwitchLobby();
            return;
        }
        EnterBattle();
        Report(PlayerState.Replay);
    }

    public void EnterBattle()
    {
        BattleGlobal.Instance.OnEnterBattle();
        // A match begins whatever the lobby was asking, and nobody waits there for the answer any more.
        SceneGlobal.Instance.WithdrawQuestions();
        GoTo("battle");
    }

    private static void LeaveBattle()
    {
        ManagerReplay.Instance.ClearReplayData();
        Game.TestMode = false;
        Game.StageID = 0;
        ClearBattle();
        NetBattleQueue.Untouch();
        BattleGlobal.Untouch();
        Time.Scale = 1;
    }

    private static void ClearBattle()
    {
        if (SceneBattle.Instance is not { } battle)
            return;
        battle.clearBattle();
        SceneGlobal.Instance.WithdrawQuestions();
    }

    private static void GoTo(string scene)
    {
        SceneGlobal.Instance.LoadGlobalPanel();
        SceneController.Instance.SwitchScene(scene, null, showLoading: true);
    }

    private void ReportBattle() =>
        Report(ManagerMatch.Instance.isPVPMode ? PlayerState.PvpBattle : PlayerState.Battle);

    private void Report(PlayerState state)
    {
        _reported = state;
        ReportAgain();
    }
}
