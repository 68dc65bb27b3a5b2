using System.Numerics;
using Runemarch.Client.Battle.Ai;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// The bar at the top: the unit that the player looks at, and the tip when a first tower falls.
public sealed partial class PanelBattle
{
    private const int TowerTips = 2;
    private const int LastTurnOfTowerTips = 19;

    public aGroupHero enemyHeroInfo = new();
    public SceneObject tutorialTowerTip = null!;

    private CharObject? _curEnemy;
    private int _deadStateEnemy;
    private bool isTeam1Tower1Alive = true;
    private bool isTeam2Tower1Alive = true;
    private bool isShowTowerTip;
    private bool isAddshowTowerTipNum;
    private readonly PYXTimeCost TowerShowCountDown = new();

    public CharObject? CurEnemy => _curEnemy;

    public void UpdateEnemyHero()
    {
        _curEnemy = Battle.CurrentEnemy;
        if (_curEnemy is not { } unit)
        {
            enemyHeroInfo.Clear();
            return;
        }
        ShowUnit(enemyHeroInfo, unit, !unit.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID), NameOf(unit));
        if (Math.Abs(_deadStateEnemy) != unit.objID)
            _deadStateEnemy = unit.objID;
        ShowDeath(enemyHeroInfo, unit, ref _deadStateEnemy);
        ShowNumbers(enemyHeroInfo, unit);
        ShowBuffs(enemyHeroInfo, unit);
    }

    public void UpdateTowerState()
    {
        if (HasFallen(Battle.Team1Tower1, ref isTeam1Tower1Alive))
            ShowTowerTip(Battle.Team1Tower1!.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID));
        if (HasFallen(Battle.Team2Tower1, ref isTeam2Tower1Alive))
            ShowTowerTip(Battle.Team2Tower1!.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID));
        if (!isShowTowerTip || !TowerShowCountDown.IsTimeUp())
            return;
        if (!isAddshowTowerTipNum)
            ClientPrefs.showTowerTipNum++;
        isAddshowTowerTipNum = true;
        isShowTowerTip = false;
        tutorialTowerTip.Active = false;
    }

    public void ShowTowerTip(bool isMyTeam)
    {
        tutorialTowerTip.LocalScale = Vector3.Zero;
        tutorialTowerTip.Active = true;
        tutorialTowerTip.LocalPosition = isMyTeam ? new Vector3(-135, -350, 0) : new Vector3(70, 410, 0);
        tutorialTowerTip.ScaleTo(1, 0.3f).SetEase(Ease.OutBack);
        isShowTowerTip = true;
        TowerShowCountDown.Start(3);
    }

    private static bool HasFallen(CharObject? tower, ref bool isAlive)
    {
        if (!isAlive || tower is not { isDead: true } || BattleGlobal.Instance.CurSubTurnNumber > LastTurnOfTowerTips)
            return false;
        isAlive = false;
        return true;
    }

    /// <summary>Only heroes have players. Those of the computer may go by a title.</summary>
    private static string NameOf(CharObject unit)
    {
        if (!unit.isHero() || unit.GetBattlePlayer() is not { } player)
            return "";
        return ManagerMatch.Instance.isPVEMode && unit.isAIControl && unit.AI is BaseAI { Title.Length: > 0 } ai ? ai.Title : player.playerName;
    }
}
