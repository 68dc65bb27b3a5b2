using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

// What happens to one unit and concerns all the others. By index, for a handler may bring units onto the board.
public sealed partial class SceneBattle
{
    /// <summary>A unit stands on a new cell: everybody hears of it, then those that share its cells meet it.</summary>
    public void OnCharMove(CharObject obj, MapVector from, bool finalStep)
    {
        var units = chessFactory.CharList;
        for (var i = 0; i < units.Count; i++)
        {
            if (!units[i].isDead)
                units[i].OnCharMove(obj, from, finalStep);
        }
        if (obj.isDead)
            return;
        for (var i = 0; i < units.Count; i++)
        {
            var other = units[i];
            if (other == obj || !other.IsOnPosition(obj) || other.isDead)
                continue;
            obj.OnCollideChar(other);
            other.OnCollideChar(obj);
        }
        if (_focusCharStarted)
            CurrentPlayer?.MarkRangesDirty();
    }

    /// <summary>A hero or a minion has been killed: friends and foes of the killer hear of it.</summary>
    public void OnCharKilled(CharObject killer, CharObject dead)
    {
        if (!dead.isCharType(TARGET_TYPE.HERO | TARGET_TYPE.MINION))
            return;
        var units = chessFactory.CharList;
        for (var i = 0; i < units.Count; i++)
        {
            var unit = units[i];
            if (unit == killer || unit == killer.creater || unit.isDead)
                continue;
            if (unit.IsInTeam(killer))
                unit.OnAllyKillChar(killer);
            else
                unit.OnEnemyKillChar(killer);
        }
    }

    public void OnTeamStartTurn(int teamID)
    {
        var objects = chessFactory.ObjList;
        for (var i = 0; i < objects.Count; i++)
        {
            if (!objects[i].IsRemoved())
                objects[i].OnTeamStartTurn(teamID);
        }
    }

    public void OnTeamEndTurn(int teamID)
    {
        var objects = chessFactory.ObjList;
        for (var i = 0; i < objects.Count; i++)
        {
            if (!objects[i].IsRemoved())
                objects[i].OnTeamEndTurn(teamID);
        }
        // A fallen hero's card tells when he is back; of others there is nothing to read any more.
        if (CurrentEnemy is { isDead: true } fallen && !fallen.isHero())
            FindNextShowCurrentEnemy(TARGET_TYPE.HERO);
    }

    public void OnRebornTurn(int teamID)
    {
        var units = chessFactory.CharList;
        for (var i = 0; i < units.Count; i++)
        {
            if (!units[i].IsRemoved())
                units[i].OnRebornTurn(teamID);
        }
    }

    /// <summary>The unit that the enemy panel shows from now on.</summary>
    public void UpdateCurrentEnemy(CharObject? unit, bool showAtkRange)
    {
        chessFactory.SetSelectUI(unit);
        if (unit is null)
            return;
        CurrentEnemy = unit;
        if (BoardScene.IsShown)
        {
            _showEnemyRange = true;
            if (showAtkRange)
            {
                unit.ShowOtherAttackRange(true);
                _showRangeTime = 0;
            }
        }
        BattlePanels.MarkDirty();
    }

    /// <summary>The unit that the local player steers from now on.</summary>
    public void UpdateCurrentPlayer(CharObject? unit)
    {
        chessFactory.SetControlUI(unit);
        if (unit is null || unit.isAIControl)
            return;
        if (CurrentPlayer is { } before && before != unit && BattleGlobal.Instance.IsMyControl)
        {
            before.EndFocusThis(true);
            _focusCharStarted = false;
        }
        CurrentPlayer = unit;
        if (_showEnemyRange)
        {
            unit.ShowOtherAttackRange(false);
            _showEnemyRange = false;
        }
        BattlePanels.MarkDirty();
    }

    /// <summary>Goes on to the local player's next living unit of that kind.</summary>
    public void FindNextShowCurrentPlayer(int charType) =>
        UpdateCurrentPlayer(chessFactory.FindNextPlayer(BattleGlobal.Instance.MyPlayerID, charType));

    /// <summary>Shows the first living unit of that kind on another team.</summary>
    public void FindNextShowCurrentEnemy(int charType)
    {
        var team = BattleGlobal.Instance.MyPlayerTeamID;
        if (chessFactory.CharList.Find(unit => !unit.isDead && unit.isCharType(charType) && !unit.IsInTeam(team)) is { } enemy)
            UpdateCurrentEnemy(enemy, false);
    }
}
