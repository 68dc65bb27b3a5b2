using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Board;

// How taps and drags become a drawn path, and the path an order to move. Without a path, a tap on a foe is a blow.
internal sealed partial class Hand
{
    private const float DRAG_TIME = 0.3f;

    /// <summary>Where the drawn path ends now.</summary>
    public MapVector dragPos => _pathRecord.Count > 0 ? _pathRecord[^1] : unit.chessPosition;

    /// <summary>Draws the shortest way to a cell, or drops the move when there is none.</summary>
    public void SetPathToNode(MapVector pos)
    {
        var end = mapMoveRange.FindIndex(node => node.position == pos);
        if (end < 0 || unit.GetFinalPath(mapMoveRange, end, false) is not { Count: > 1 } way)
        {
            CancelMove();
            return;
        }
        _pathRecord.Clear();
        _pathRecord.AddRange(way.ConvertAll(static node => node.position));
        Map.Instance.SetPathGrid(_pathRecord);
    }

    /// <summary>May the path go on to this cell?</summary>
    public bool CheckMovePath(List<MapVector> list, MapVector pos) =>
        pos.isValid && !list.Contains(pos) && FindReachable(pos) is not null;

    /// <summary>May the path end where it ends?</summary>
    public bool CheckMoveEnd(List<MapVector> list) => list.Count > 0 && FindReachable(list[^1]) is { isPassOnly: false };

    /// <summary>Cuts a path back to the last cell on which it may end.</summary>
    public void CalLastPath(List<MapVector> list)
    {
        for (var i = list.Count - 1; i >= 1; i--)
        {
            if (!mapMoveRange.Exists(node => node.position == list[i] && !node.isPassOnly))
                continue;
            list.RemoveRange(i + 1, list.Count - i - 1);
            return;
        }
        list.Clear();
    }

    public void ConfirmMove()
    {
        unit.RequestMove(_pathRecord);
        CancelMove();
    }

    public void CancelMove()
    {
        _pathRecord.Clear();
        Map.Instance.CleanDragGrid();
        unit.chessFactory.SetWalkText(null);
        unit.SetVisualPos(unit.chessPosition, 0);
        _attackRangeDirty = true;
    }

    /// <summary>Moves the figure, not the unit.</summary>
    public void SetDragPos(Vector2 pos, bool end, float time)
    {
        if (!end)
            unit.chessFactory.SetWalkText(unit);
        unit.SetVisualPos(pos, time);
        _attackRangeDirty = true;
    }

    private MapNode? FindReachable(MapVector pos)
    {
        foreach (var node in mapMoveRange)
        {
            if (node.position == pos)
                return node;
        }
        return null;
    }

    private void TapWhilePlanning(MapVector pos, bool isUnitThere)
    {
        var hasPath = _pathRecord.Count > 0;
        // A partner may have taken the end of the way meanwhile: then it is drawn anew.
        if (hasPath && pos == _pathRecord[^1] && CheckMoveEnd(_pathRecord))
        {
            ConfirmByTap(pos);
            return;
        }
        if (!hasPath && unit.CanActionAttack(false) && TapAttacks(pos))
            return;
        SetPathToNode(pos);
        EndPath(pos);
        if (!hasPath && !isUnitThere && _pathRecord.Count == 0)
            PlayTapEffect();
    }

    private void ConfirmByTap(MapVector pos)
    {
        if (ManagerMatch.Instance.isTutorial && !SceneBattle.TutorialBattleInput(pos))
            return;
        if (SceneBattle.eMessageStep == SceneBattle.eTutorial.T1WalkArea)
        {
            SceneBattle.eClearStep = SceneBattle.eTutorial.T1WalkArea;
            BattleScreens.Instance.TutorialStepClear();
        }
        ConfirmMove();
    }

    // True when the tap was meant for a unit on the cell, be it to attack it or because it is another hero of the player.
    private bool TapAttacks(MapVector pos)
    {
        foreach (var other in unit.chessFactory.GetCharObjsByPos(pos))
        {
            if (unit.attackAction is { } strike && strike.IsCastTarget(other, false))
            {
                if (ManagerMatch.Instance.isTutorial && !SceneBattle.TutorialBattleInput(pos))
                    return true;
                CancelMove();
                unit.RequestAttack(FindStruckCell(strike, other, pos));
                return true;
            }
            if (other.isMyPlayerControl && other != SceneBattle.Instance.CurrentPlayer)
                return true;
        }
        return false;
    }

    // A tap on a large unit means all of it, not the one cell under the finger.
    private MapVector FindStruckCell(SkillAction strike, CharObject other, MapVector tapped) =>
        strike.IsInCastRange(tapped) ? tapped : strike.GetCastRange(unit.chessPosition, false).Find(node => other.IsOnPosition(node.position))?.position ?? tapped;

    private void StartPath(MapVector pos)
    {
        if (pos == unit.chessPosition)
        {
            _pathRecord.Clear();
            _pathRecord.Add(pos);
            return;
        }
        var at = _pathRecord.IndexOf(pos);
        if (at <= 0)
        {
            CancelMove();
            return;
        }
        _pathRecord.RemoveRange(at + 1, _pathRecord.Count - at - 1);
        Map.Instance.SetPathGrid(_pathRecord);
        SetDragPos(pos, false, DRAG_TIME);
    }

    private void DrawPath(MapVector pos)
    {
        var last = dragPos;
        ExtendPath(pos, last);
        if (dragPos != last)
            SetDragPos(dragPos, false, DRAG_TIME);
    }

    private void ExtendPath(MapVector pos, MapVector last)
    {
        if (_pathRecord.Count > 1 && pos == _pathRecord[^2])
        {
            _pathRecord.RemoveAt(_pathRecord.Count - 1);
            Map.Instance.SetPathGrid(_pathRecord);
            return;
        }
        if (!CheckMovePath(_pathRecord, pos))
            return;
        var isLongEnough = unit.moveSpeed >= _pathRecord.Count || unit.IsMagicNoMoveLimit();
        if (!isLongEnough || MapVector.MoveDistance(last, pos) != 1)
        {
            SetPathToNode(pos);
            return;
        }
        _pathRecord.Add(pos);
        Map.Instance.SetPathGrid(_pathRecord);
    }

    private void EndPath(MapVector pos)
    {
        if (_pathRecord.Count >= 2 && !CheckMoveEnd(_pathRecord))
        {
            if (GameGlobal.Instance.UseFastMove)
            {
                CancelMove();
                return;
            }
            CalLastPath(_pathRecord);
            Map.Instance.SetPathGrid(_pathRecord);
        }
        if (_pathRecord.Count < 2)
        {
            CancelMove();
            return;
        }
        if (IsMoveConfirmedByDrag(pos))
            return;
        Map.Instance.SetEndDrag(dragPos);
        SetDragPos(dragPos, false, DRAG_TIME);
    }

    // A tutorial confirms what its script accepts; elsewhere the player's setting decides.
    private bool IsMoveConfirmedByDrag(MapVector pos)
    {
        var isTutorial = ManagerMatch.Instance.isTutorial;
        // A path that is let go over the taught cell may end elsewhere, from where the lesson couldn't go on.
        if (isTutorial ? pos != dragPos || !SceneBattle.TutorialBattleInput(pos) : !GameGlobal.Instance.UseFastMove)
            return false;
        ConfirmMove();
        if (isTutorial)
            BattleScreens.Instance.TutorialStepClear();
        return true;
    }
}
