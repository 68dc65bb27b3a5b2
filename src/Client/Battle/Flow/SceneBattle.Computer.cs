using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Flow;

// The computer's units: minions and towers one after another in phases of their own, heroes whenever a think command comes.
public sealed partial class SceneBattle
{
    private const float ShownBeforeActing = 0.1f;
    private const float AfterIdleUnit = 0.05f;
    private const int TowerTips = 3;

    private readonly PYXTimeCost _AICooldown = new();
    private CharObject? _curActiveAI;
    private int _curAiActionCount;

    /// <summary>Lets the next computer unit of these kinds act. False when none is left.</summary>
    public bool LocalComAction(int curType)
    {
        var turn = BattleGlobal.Instance.CurSyncTurnNumber;
        if (_curActiveAI is { } active)
        {
            if (curType != TARGET_TYPE.HERO)
                active.ShowMoveRange(false);
            if (active.Think())
            {
                _curAiActionCount++;
                _curLogicDelay = NoDelay;
                return true;
            }
            var wasIdle = _curAiActionCount == 0;
            active.aiThinkTurn = turn;
            _curActiveAI = null;
            _curAiActionCount = 0;
            if (wasIdle && _curState != PhaseState.Hero)
            {
                _curLogicDelay = AfterIdleUnit;
                return true;
            }
        }
        if (FindComUnit(curType, turn) is not { } next)
        {
            chessFactory.SetCurrentUI(null);
            _curLogicDelay = NoDelay;
            return false;
        }
        _curActiveAI = next;
        ShowActing(next, curType);
        return true;
    }

    public void SendAiThink() =>
        NetBattleQueue.Instance.AddServerQueue(NetBattleQueue.Instance.MakeFightPassRequest(ProtocolFight.FIGHT_PASS_AI_THINK));

    public void ReceiveAiThink()
    {
        // After the end nobody acts any more: the reports of all clients have to agree.
        if (!isPlayerAction || BattleGlobal.Instance.IsEventResulted || BattleGlobal.Instance.IsAllPlayerSync())
            return;
        // The computer's turn is over. A client with a command under way stays in its phase a while longer, but draws no more than the others.
        var isComputersTurn = BattleGlobal.Instance.CurTeam is not { HavePlayer: true };
        if (isComputersTurn && _nextStateDirty)
            return;
        if (!LocalHeroAction() && isComputersTurn)
            _nextStateDirty = true;
    }

    /// <summary>Asks the computer's heroes in random order until one acts.</summary>
    public bool LocalHeroAction()
    {
        var heroes = new List<CharObject>();
        foreach (var unit in chessFactory.CharList)
        {
            if (unit is { isAIControl: true, isDead: false } && unit.isHero())
                heroes.Add(unit);
        }
        // The whole order is drawn before anybody thinks: every client draws as often.
        if (heroes.Count > 1)
            Shuffle(heroes);
        foreach (var hero in heroes)
        {
            if (hero.Think())
                return true;
        }
        return false;
    }

    private void Shuffle(List<CharObject> heroes)
    {
        var left = new List<CharObject>(heroes);
        heroes.Clear();
        while (left.Count > 1)
        {
            var drawn = RandNum.Next(left.Count);
            heroes.Add(left[drawn]);
            left.RemoveAt(drawn);
        }
        heroes.Add(left[0]);
    }

    private void StartThinkWindow((int Min, int Max) milliseconds) =>
        _AICooldown.Start(PyxRandom.Randrange(milliseconds.Min, milliseconds.Max) / 1000f);

    private void PaceComputerHeroes()
    {
        var battle = BattleGlobal.Instance;
        if (battle.CurTeam is not { } team)
            return;
        if (HasComputerPlayer(team) && battle.GetEnemyTeam(team.teamID)?.IsLose() != true)
        {
            if (!_AICooldown.IsTimeUp())
                return;
            StartThinkWindow(team.HavePlayer ? (1500, 3500) : (1000, 2500));
            SendAiThink();
        }
        else if (!team.HavePlayer)
        {
            _nextStateDirty = true;
        }
    }

    private static bool HasComputerPlayer(BattleTeam team)
    {
        foreach (var player in team.Members)
        {
            if (player.playerID == 0)
                return true;
        }
        return false;
    }

    private CharObject? FindComUnit(int curType, int turn)
    {
        var team = BattleGlobal.Instance.CurTeamID;
        if (Find(true) is { } own)
            return own;
        if (curType != TARGET_TYPE.TOWER || Find(false) is not { } tower)
            return null;
        NoteTower(tower);
        return tower;

        CharObject? Find(bool ownTeam)
        {
            foreach (var unit in chessFactory.CharList)
            {
                if (unit.isCharType(curType) && unit is { isAIControl: true, isDead: false } && unit.IsInTeam(team) == ownTeam && unit.aiThinkTurn != turn)
                    return unit;
            }
            return null;
        }
    }

    /// <summary>New players are told about towers a few times.</summary>
    private void NoteTower(CharObject tower)
    {
        if (!BoardScene.IsShown || ClientPrefs.showTowerTipNum > TowerTips)
            return;
        if (tower.ownTeamID == 1)
            Team1Tower1 ??= tower;
        else
            Team2Tower1 ??= tower;
    }

    private void ShowActing(CharObject unit, int curType)
    {
        if (_curState == PhaseState.Minion)
        {
            unit.ShowMoveRange(unit.CanActionMove(0) && !unit.IsHiddenFromPlayer);
        }
        else if (curType != TARGET_TYPE.TOWER)
        {
            _curLogicDelay = NoDelay;
            return;
        }
        chessFactory.SetCurrentUI(unit);
        _curLogicDelay = ShownBeforeActing;
    }
}
