using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

// The turn machine. Each team's half of a turn goes through the same phases; a phase asks for the next one when its work
// is done, and nothing goes on while a timed action runs or an own command is on its way.
public sealed partial class SceneBattle
{
    private const float NoDelay = -1;
    private const float BeforeHeroes = 1.25f;
    private const int Unlimited = 999;

    /// <summary>Makes the seconds on the screen start at the full time.</summary>
    private const int RoundUp = 998;
    private const int RopeBurnTime = 10;
    private const int TeammateTime = 30;

    private bool _nextStateDirty;
    private float _curLogicDelay = NoDelay;
    private int _syncIdle;
    private int _syncTick;

    /// <summary>No own command is on its way.</summary>
    public bool isReadyForControl => !NetBattleQueue.Instance.isSending;

    public bool isReadyForSend => chessFactory.processor.isIdle && !NetBattleQueue.Instance.isSending && !NetBattleQueue.Instance.isRunning;

    /// <summary>Without another command nothing goes on. Until then even the last units act, and may decide the battle.</summary>
    private bool IsWaitingForCommands =>
        !_nextStateDirty && _curState is (PhaseState.HeroBeforeSync or PhaseState.HeroAfterTurn or PhaseState.HeroAfterSync);

    public bool isReadyForTurn => isReadyForRecv;

    /// <summary>
    /// The next step may come: two battle frames after the last timed action, and after the pause that a phase asked for.
    /// Before the first turn nothing runs the actions, so nothing waits for them either.
    /// </summary>
    public bool isReadyForRecv
    {
        get
        {
            if (_curState < PhaseState.Start)
                return true;
            if (!chessFactory.processor.isIdle)
            {
                _syncIdle = BattleTime.frameCount;
                return false;
            }
            if (_curLogicDelay > 0)
            {
                _syncIdle = BattleTime.frameCount + (int)MathF.Ceiling(_curLogicDelay / BattleTime.deltaTime) - 1;
                _curLogicDelay = NoDelay;
            }
            return _syncIdle + 1 < BattleTime.frameCount;
        }
    }

    /// <summary>Some stages let nobody act while anything moves.</summary>
    public bool isReadyForControlNew() =>
        BattleGlobal.Instance.CurStageData is { CanBlockControl: true } ? isReadyForSend : isReadyForControl;

    public bool CanUseBattleStore() =>
        _curState == PhaseState.Hero || (_curState == PhaseState.HeroAfterTurn && BattleGlobal.Instance.IsCurTeamShouldTurned());

    /// <summary>
    /// A battle can be given up only while heroes act. Against the computer, a player who has just ended the turn must wait for the next
    /// one, because a replay has already gone on.
    /// </summary>
    public bool CanSurrender() =>
        isPlayerControl && (!ManagerMatch.Instance.isSinglePlayer || (isReadyForControl && !BattleGlobal.Instance.IsMyPlayerSync()));

    /// <summary>Runs from the first turn to the result, one step a frame at most.</summary>
    public IEnumerator BattleControl()
    {
        while (_curState > PhaseState.SetCamera)
        {
            while (!isReadyForRecv)
                yield return null;
            recordManager.ArrangeRecord();
            // A command that left behind this player's end never comes back.
            while (!isReadyForControl && _curState != PhaseState.GameResult)
                yield return null;
            if (_nextStateDirty)
            {
                NextState();
                _nextStateDirty = false;
            }
            BattleStateLogic();
            if (isNotMainPlayer && IsWaitingForCommands && isReadyForSend)
            {
                if (ManagerMatch.Instance.isMapStateDone)
                    break;
                if (ManagerReplay.Instance.ReplayMode)
                    EndRecording();
            }
            yield return null;
        }
        yield return ManagerReplay.Instance.ReplayMode ? stopReplay() : ManagerMatch.Instance.isViewMode ? stopView() : reportBattle();
    }

    public void NextState()
    {
        var battle = BattleGlobal.Instance;
        if (battle.IsEventResulted)
        {
            _curState = PhaseState.GameResult;
            return;
        }
        switch (_curState)
        {
            case PhaseState.Hero:
                _curState = battle.CurTeam is { HavePlayer: true } ? PhaseState.HeroAfterTurn : PhaseState.HeroAfterSync;
                break;
            case PhaseState.End:
                _curState = PhaseState.Start;
                battle.SwitchToNextTeam();
                break;
            case >= PhaseState.Start and < PhaseState.End:
                _curState++;
                break;
        }
    }

    /// <summary>The work of the present phase.</summary>
    public void BattleStateLogic()
    {
        var battle = BattleGlobal.Instance;
        switch (_curState)
        {
            case PhaseState.Start:
                battle.OnEventStartTurn();
                _nextStateDirty = true;
                break;
            case PhaseState.Reset:
                OnTeamStartTurn(battle.CurTeamID);
                _nextStateDirty = true;
                break;
            case PhaseState.Minion:
                _nextStateDirty |= !LocalComAction(TARGET_TYPE.MINION | TARGET_TYPE.SKULL);
                break;
            case PhaseState.TowerBefore:
            case PhaseState.TowerAfter:
                _nextStateDirty |= !LocalComAction(TARGET_TYPE.TOWER);
                break;
            case PhaseState.HeroBeforeSync:
                if (PassFullSync())
                    BeginHeroes();
                break;
            case PhaseState.HeroBeforeTurn:
                BeginHeroes();
                break;
            case PhaseState.HeroReborn:
                _curLogicDelay = NoDelay;
                if (!isNotMainPlayer)
                    SetTurnDeadline();
                OnRebornTurn(battle.CurTeamID);
                battle.CurTeam?.ResetActionState();
                _curState = PhaseState.Hero;
                HeroPhase();
                break;
            case PhaseState.Hero:
                HeroPhase();
                break;
            case PhaseState.HeroAfterTurn:
                if (PassTurnSync())
                    AfterHeroes();
                break;
            case PhaseState.HeroAfterSync:
                AfterHeroes();
                break;
            case PhaseState.BeforeEnd:
                OnTeamEndTurn(battle.CurTeamID);
                _nextStateDirty = true;
                break;
            case PhaseState.End:
                battle.OnEventEndTurn();
                foreach (var player in battle.PlayerList)
                    player.OnTurnEnd();
                _nextStateDirty = true;
                break;
        }
    }

    /// <summary>The stage's script has found the winner.</summary>
    public void SetBattleResult(int winteam)
    {
        _resultWinTeam = winteam;
        _nextStateDirty = true;
        CompareAnnouncedResult();
    }

    public void SetTurnRemainSeconds(int seconds) => _syncTick = DeadlineIn(seconds);

    /// <summary>Whole seconds left of the turn; 999 without a limit, -1 when there is nothing to count.</summary>
    public int GetTurnRemainSeconds()
    {
        if (isNotMainPlayer || ManagerMatch.Instance.isTutorial)
            return Unlimited;
        if (!isPlayerAction)
            return -1;
        return _syncTick == 0 ? Unlimited : Math.Max(0, MillisecondsLeft) / 1000;
    }

    public float GetTurnRemainSecondsF()
    {
        if (isNotMainPlayer || ManagerMatch.Instance.isTutorial)
            return Unlimited;
        if (_curState != PhaseState.Hero)
            return -1;
        return _syncTick == 0 ? Unlimited : Math.Max(0, MillisecondsLeft) / 1000f;
    }

    /// <summary>Whether the hero phase is over as far as this client can tell.</summary>
    public bool LocalPlayerAction(int curType)
    {
        var battle = BattleGlobal.Instance;
        if (!battle.IsMyTurn || battle.MyPlayer is not { } me || me.isLose())
        {
            var isOver = GetTurnRemainSeconds() < 1;
            return battle.CurTeam?.isServerSyncTurn() == true ? isOver : battle.IsCurTeamSync() || isOver;
        }
        if (CurrentPlayer is null or { isDead: true })
            UpdateCurrentPlayer(chessFactory.FindNextPlayer(battle.MyPlayerID, curType));
        return battle.IsMyPlayerSync() || me.isServerSyncTurn() || GetTurnRemainSeconds() < 1;
    }

    private int MillisecondsLeft => unchecked(_syncTick - Time.Ticks);

    protected override void OnSceneUpdate()
    {
        if (isGamePlaying)
        {
            chessFactory.Update();
            if (BattleTime.Update())
            {
                chessFactory.processor.Update();
                MarkBattleGridDirty();
            }
            chessFactory.UpdateTowerGround();
            UpdateFocus();
        }
        UpdateFlashedRange();
    }

    /// <summary>One frame of a battle that has no scene: its tasks, then its upkeep.</summary>
    public void StepAlone()
    {
        CoroutineWorker.Update();
        OnSceneUpdate();
    }

    private void BeginHeroes()
    {
        _curState = PhaseState.HeroBeforeTurn;
        StartThinkWindow(BattleGlobal.Instance.CurTeam is { HavePlayer: true } ? (2500, 4500) : (1500, 3500));
        _curLogicDelay = BeforeHeroes;
        _nextStateDirty = true;
    }

    private void HeroPhase()
    {
        if (isNotMainPlayer)
        {
            _curState = PhaseState.HeroAfterTurn;
            if (PassTurnSync())
                AfterHeroes();
            return;
        }
        var battle = BattleGlobal.Instance;
        if (battle.CurTeam is { HavePlayer: true })
        {
            // Whom a cut link keeps from playing hasn't been idle: the next turn keeps its full time.
            if (battle is { IsMyTurn: true, MyPlayer: { } me } && (me.isServerSyncTurn() || !NetBattleQueue.Wire.IsConnected))
                me.UpdateActionState();
            if (LocalPlayerAction(TARGET_TYPE.HERO))
                _nextStateDirty = true;
            if (_syncTick == 0 && battle.IsCurTeamTurned())
                _syncTick = DeadlineIn(battle.IsCurTeamRopeBurn(false) ? RopeBurnTime : TeammateTime);
        }
        if (ManagerMatch.Instance.isSinglePlayer)
            PaceComputerHeroes();
        // The server has ended the computer's turn for this player, who was away, and the partner has gone: no thought comes any more.
        else if (battle.CurTeam is { HavePlayer: false } && battle.IsAllPlayerSync())
            _nextStateDirty = true;
    }

    private void AfterHeroes()
    {
        if (!PassShortSync())
            return;
        foreach (var unit in chessFactory.CharList)
        {
            if (unit.isTower())
                unit.isActionAttacked = false;
        }
        _curState = PhaseState.TowerAfter;
        _nextStateDirty |= !LocalComAction(TARGET_TYPE.TOWER);
    }

    private void SetTurnDeadline()
    {
        var battle = BattleGlobal.Instance;
        var seconds = battle.CurStageData?.time ?? 0;
        _syncTick = seconds == 0 ? 0 : DeadlineIn(battle.IsCurTeamRopeBurn(true) ? RopeBurnTime : seconds);
    }

    /// <summary>Never 0, which stands for no deadline.</summary>
    private static int DeadlineIn(int seconds) => unchecked(Time.Ticks + seconds * 1000 + RoundUp) | 1;
}
