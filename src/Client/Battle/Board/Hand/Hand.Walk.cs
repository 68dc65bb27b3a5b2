using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

// How taps and drags become a drawn path, and the path an order to move.
internal sealed partial class Hand
{
    private const int TAP_EFFECT = 9;
    private const int NO_TARGET_TEXT = 131;
    private const int WRONG_TARGET_TEXT = 248;
    private const int BARRED_TEXT = 268;
    private const int WALK_TEXT = 206;
    private const int CAST_TEXT = 207;
    private const int STRIKE_TEXT = 209;
    private const int HELD_TEXT = 232;
    private const int OUT_OF_REACH_TEXT = 238;
    private const int DISARMED_TEXT = 250;
    private const int STRUCK_TEXT = 240;
    private const int WALKED_TEXT = 267;
    private const int PUT_AWAY_TEXT = 246;
    private const int WALK_INSTEAD_TEXT = 251;
    private const int WALK_TWICE_TEXT = 252;
    private const int UNHURT_TEXT = 262;
    private const float HINT_SECONDS = 3;
    private const float TURN_SECONDS = 90;
    private const float DRAG_TIME = 0.3f;

    /// <summary>Where the drawn path ends now.</summary>
    public MapVector dragPos => _pathRecord.Count > 0 ? _pathRecord[^1] : unit.chessPosition;

    /// <summary>Where the drawn path ends, or where the aimed skill acts from.</summary>
    public MapVector activePathPos => _pathRecord.Count > 0 ? _pathRecord[^1] : activeChessPos;

    public void OnClick(MapVector pos)
    {
        CountTap(pos);
        if (_taps.Answer == Answer.Wait)
            return;
        var isUnitThere = FindVisibleUnit(pos) is not null;
        if (IsAiming)
            TapWhileAiming(pos, isUnitThere);
        else if (SceneBattle.Instance.isPlayerControl)
            TapWhilePlanning(pos, isUnitThere);
        else if (!isUnitThere)
            PlayTapEffect();
    }

    public void OnDragStart(MapVector pos)
    {
        if (IsAiming)
        {
            if (ManagerMatch.Instance.isTutorial || !IsAimingPath())
                return;
            if (pos == activeChessPos)
            {
                checkSkill.Clear();
                checkSkill.Add(pos);
            }
            else if (!CutPathAfter(checkSkill, pos))
            {
                return;
            }
            _skillFireRangeDirty = true;
            return;
        }

        if (!SceneBattle.Instance.isPlayerControl || !unit.CanActionMove(0))
            return;
        if (pos == unit.chessPosition)
        {
            _pathRecord.Clear();
            _pathRecord.Add(pos);
            // A way that is drawn anew has nothing to do with what was tapped before.
            _taps.Until = 0;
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

    public void OnDrag(MapVector pos)
    {
        if (IsAiming)
        {
            if (mapSkillRange.Contains(pos) && IsAimingPath() && ExtendSkillPath(pos))
                _skillFireRangeDirty = true;
            return;
        }

        if (!SceneBattle.Instance.isPlayerControl || _pathRecord.Count == 0)
            return;
        var last = _pathRecord[^1];
        ExtendPath(pos, last);
        if (dragPos != last)
            SetDragPos(dragPos, false, DRAG_TIME);
    }

    public void OnDragEnd(MapVector pos)
    {
        CountTap(pos);
        // Who draws a way means it.
        if (_taps.Answer != Answer.Wait)
            _taps.Answer = Answer.None;
        EndDrag(pos);
    }

    private void EndDrag(MapVector pos)
    {
        if (IsAiming)
        {
            EndSkillDrag();
            return;
        }
        if (!SceneBattle.Instance.isPlayerControl)
            return;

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
        Map.Instance.SetEndDrag(_pathRecord[^1]);
        SetDragPos(_pathRecord[^1], false, DRAG_TIME);
        // The figure stands there already: who doesn't read on believes to have walked.
        if (!WarnOfFall(_pathRecord) && !_hasWalkedByTap && !ManagerMatch.Instance.isTutorial)
            ShowHint(WALK_TEXT, TURN_SECONDS, () => _pathRecord.Count > 0);
    }

    /// <summary>Draws the shortest way to a cell, or drops the move when there is none.</summary>
    public void SetPathToNode(MapVector pos)
    {
        var end = mapMoveRange.FindIndex(node => node.position == pos);
        var way = end >= 0 ? unit.GetFinalPath(mapMoveRange, end, false)?.ConvertAll(static node => node.position) : null;
        if (way is not { Count: > 1 })
        {
            CancelMove();
            return;
        }
        _pathRecord.Clear();
        // Of equally long ways, the one on which towers and thorns take the least, and what lies there heals most.
        _pathRecord.AddRange(MapPath.AllShortest(mapMoveRange, mapMoveRange[end]).Prepend(way).MinBy(other => FindHurtOnWay(other) - FindHealOnWay(other))!);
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
        SetAnswer(Answer.Deed);
        CancelMove();
    }

    public void CancelMove()
    {
        _pathRecord.Clear();
        unit.ClearWalkMarks();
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

    private CharObject? FindVisibleUnit(MapVector pos)
    {
        foreach (var other in unit.chessFactory.GetCharObjsByPos(pos))
        {
            if (!other.IsStatusHideInfo() && !other.IsInvisible(unit, false))
                return other;
        }
        return null;
    }

    private void TapWhileAiming(MapVector pos, bool isUnitThere)
    {
        if (ManagerMatch.Instance.isTutorial && !SceneBattle.TutorialBattleInput(pos))
            return;
        // A quick hand taps before the cells are lit.
        if (_skillRangeDirty)
            UpdateSkillRange(true);
        if (!IsAiming)
            return;
        pos = FindAimedCell(pos);
        if (HasLostPrey())
        {
            ShowHint(NO_TARGET_TEXT);
            CancelUseSkill(false);
            return;
        }
        if (mapSkillRange.Contains(pos))
        {
            // Some skills stay lit when they have been cast, as another one.
            if (_taps.Answer == Answer.Deed)
                return;
            // What has turned into a skill on the hero itself while it was lit has chosen nobody yet.
            if (checkSkill.Count == 0 && pos == activeChessPos && AimedSlot is { skillData.UseRange: 0 or -3 } back && back.skillID != back.orgSkillID)
            {
                PreUseSkill2(pos);
                if (!checkSkill.Contains(pos) || WarnOfCast(back, pos))
                    return;
            }
            if (checkSkill.Contains(pos))
            {
                if (IsRunningNowhere())
                {
                    BattleScreens.Instance.SetSkillTip(activeSkillState!.GetTip(), true);
                    return;
                }
                // A partner may have felled or moved whom the player chose.
                if (pos != _emptyCell && activeSkillState is { } chosen && HitsNobody(chosen, pos))
                {
                    WarnOfNobody(pos);
                    return;
                }
                // A skill on the hero itself takes a single tap and teaches nothing.
                _hasCastByTap |= pos != activeChessPos;
                _activeSkillPosList.Add([.. checkSkill]);
                RequestSkill();
                return;
            }
            if (activeSkillState is not { } step)
            {
                CancelUseSkill(true);
                return;
            }
            if (IsDisplacing(step) && pos != activeChessPos)
            {
                // Its way has to be drawn, other than that of a walk.
                BattleScreens.Instance.SetSkillTip(step.GetTip(), true);
                if (CanStrike(pos))
                    ShowHint(PUT_AWAY_TEXT);
                // The skill's own way may lead farther.
                else if (unit.CanActionMove(0) && unit.chessFactory.FindMovePosition(unit, unit.moveSpeed).Exists(node => node.position == pos && !node.isPassOnly))
                    ShowHint(WALK_INSTEAD_TEXT);
                return;
            }
            _emptyCell = MapVector.error;
            PreUseSkill2(pos);
            // Towers shoot whoever leaps before it strikes, and whoever is taunted strikes at once.
            if (checkSkill.Contains(pos) && !WarnOfCast(step, pos))
            {
                if (HitsNobody(step, pos))
                    WarnOfNobody(pos);
                else if (!_hasCastByTap && !IsDisplacing(step))
                    ShowHint(CAST_TEXT, TURN_SECONDS, () => IsAiming && checkSkill.Count > 0);
            }
        }
        else if (activeSkillState is { } leap && LandsBeside(leap, pos))
        {
            // Where to land is the player's choice, be it for the towers alone.
            BattleScreens.Instance.SetBigTip(leap.GetTip());
        }
        else if (mapSkillUseRange.Contains(pos) || IsLeftOut(pos))
        {
            // A skill that fits nobody now is only in the way of a strike.
            if (mapSkillRange.Count == 0 && CanStrike(pos))
                ShowHint(PUT_AWAY_TEXT);
            // It is near enough, and stands alone.
            else if (activeSkillState is { actionData: Skill_10001 thread } && FindVisibleUnit(pos) is { } lonely && thread.IsCastTarget(lonely, false))
                BattleScreens.Instance.SetBigTip(activeSkillState.GetTip());
            else if (FindVisibleUnit(pos) is { } other)
                ShowHint(activeSkillState?.actionData?.IsCastTarget(other, false) == true ? BARRED_TEXT : WRONG_TARGET_TEXT, other.name);
            else
                ShowHint(NO_TARGET_TEXT);
            BattleScreens.Instance.SetSkillTip(activeSkillState?.GetTip() ?? "", true);
        }
        else
        {
            // Some skills stay aimed when they have been cast, though the player is done with them.
            if (pos == activeChessPos)
                ShowHint(WRONG_TARGET_TEXT, unit.name);
            else
                ShowHint(CanStrike(pos) ? STRIKE_TEXT : OUT_OF_REACH_TEXT);
            SetAnswer(Answer.Missed);
            CancelUseSkill(true);
        }
        if (!isUnitThere)
            PlayTapEffect();
    }

    private void TapWhilePlanning(MapVector pos, bool isUnitThere)
    {
        var hasPath = _pathRecord.Count > 0;
        var isFoeThere = FindAttackable(pos) is not null;
        // Whoever taps on where a foe has fallen, a friend was helped or the hero was called home doesn't send it there.
        if (_taps.Answer == Answer.Deed && !hasPath && !isFoeThere)
            return;
        var isLastStrikeMeant = _fatalStrike == (pos, BattleGlobal.Instance.CurSubTurnNumber);
        _fatalStrike = (MapVector.error, 0);
        // A partner may have taken the end of the way meanwhile: then it is drawn anew.
        if (hasPath && CheckMoveEnd(_pathRecord) && (pos == _pathRecord[^1] || ((pos, _pathRecord[^1]) == _tapped && !CheckMoveEnd([pos]))))
        {
            ConfirmByTap(pos);
            return;
        }
        if (!hasPath && unit.CanActionAttack(false) && (!isLastStrikeMeant && CanStrike(pos) && WarnOfStrike(pos) || TapAttacks(pos)))
            return;

        var (planned, isWayDeadly) = (dragPos, IsWayDeadly);
        // Some heroes slip past a foe, and yet nobody who taps one wants to stand beside it.
        if (isFoeThere)
        {
            CancelMove();
        }
        else
        {
            SetPathToNode(pos);
            EndDrag(pos);
        }
        if (_pathRecord.Count > 0)
        {
            _tapped = (pos, _pathRecord[^1]);
            return;
        }
        // Foes in reach of the path's end are marked, and yet a tap on one drops the path.
        if (hasPath && isFoeThere && unit.CanActionAttack(false))
        {
            // Whoever is sent away from a foe first, out of its reach or to its end, has lost the strike.
            if (CanStrike(pos) && (isWayDeadly || unit.attackAction!.GetCastRange(planned, false).TrueForAll(node => node.position != pos)))
                ShowHint(STRIKE_TEXT);
            else
                TellToWalk();
        }
        else if (!hasPath && !isUnitThere)
        {
            PlayTapEffect();
            if (unit.moveSpeed > 0 && unit.IsMagicNoMove() && BattleGlobal.Instance.IsMyControl)
                ShowHint(HELD_TEXT, unit.GetHoldName());
            else if (unit.isActionMoved && BattleGlobal.Instance.IsMyControl)
                ShowHint(WALKED_TEXT);
        }
        else if (!hasPath && isFoeThere && unit.IsMagicNoAttack() && BattleGlobal.Instance.IsMyControl)
        {
            ShowHint(DISARMED_TEXT, unit.GetHoldName(BuffGameData.FLAG_NO_ATTACK));
        }
        else if (!hasPath && unit.isActionAttacked && BattleGlobal.Instance.IsMyControl && unit.attackAction?.IsInCastRange(pos) == true)
        {
            ShowHint(STRUCK_TEXT);
        }
    }

    /// <summary>Whoever stands there can't be aimed at, and yet would be hit from one of the lit cells.</summary>
    private bool LandsBeside(SkillSlot leap, MapVector pos) =>
        leap is { skillData: { } row, actionData: { } cast } && row.IsSkillType(SkillGameData.FLAG_NEED_MOVE) && !IsDisplacing(leap)
        && FindVisibleUnit(pos) is { } other && mapSkillRange.Exists(cell => cast.GetCastTarget(activeChessPos, cell, false).Contains(other));

    /// <summary>Near enough for where the chosen foe is to go, and not allowed all the same.</summary>
    private bool IsLeftOut(MapVector pos) =>
        _activeSkillPosList.Count > 0 && activeSkillState?.skillData is { } row && MapVector.MoveDistance(activeChessPos, pos) <= row.Distance;

    private bool CanStrike(MapVector pos) => unit.CanActionAttack(false) && unit.attackAction?.IsInCastRange(pos) == true;

    // Whoever taps a large unit means all of it, not the one cell under the finger, and whoever taps a foe in a fan's reach means that fan.
    private MapVector FindAimedCell(MapVector tapped)
    {
        // The way back leads to its hook: a tap there means it, too.
        if (AimedSlot is { } slot && FindHook(slot) == tapped && FindVisibleUnit(tapped) is null)
            return activeChessPos;
        if (mapSkillRange.Contains(tapped) || activeSkillState is not { skillData: { } row, actionData: { } action })
            return tapped;
        var isThrown = row.DamageLogic == HURTS && !row.IsSkillType(SkillGameData.FLAG_NEED_MOVE) && !row.IsSkillType(SkillGameData.FLAG_DISPLACE);
        foreach (var other in unit.chessFactory.GetCharObjsByPos(tapped))
        {
            var isMeant = action.IsCastTarget(other, false);
            if (!isMeant && !isThrown || other.IsInvisible(unit, false))
                continue;
            foreach (var cell in mapSkillRange.OrderBy(cell => checkSkill.Contains(cell) ? -1 : MapVector.MoveDistance(cell, tapped)))
            {
                if (isMeant && other.IsOnPosition(cell) || isThrown && action.GetCastTarget(activeChessPos, cell, false).Contains(other))
                    return cell;
            }
        }
        return tapped;
    }

    private MapVector FindCellInReach(CharObject other, MapVector tapped) =>
        CanStrike(tapped) ? tapped : unit.attackAction?.GetCastRange(unit.chessPosition, false).Find(node => other.IsOnPosition(node.position))?.position ?? tapped;

    // Who has changed places tumbles when the towers have shot, which is before any blow could land.
    private static string FindProof(CharObject other)
    {
        var held = other.GetAllBuff().Where(static buff => !buff.isBuffDie).Select(static buff => buff.buffData!).ToList();
        var coming = held.SelectMany(static row => GameData.Instance.GetSkillData(row.TriggerSkill)?.Buff ?? []).Select(GameData.Instance.GetBuffData);
        return held.Concat(coming).FirstOrDefault(static row => row is not null && (row.Flag & BuffGameData.FLAG_RESIST_ATTACK_DAMAGE) != 0)?.Name ?? "";
    }

    public CharObject? FindAttackable(MapVector pos) => unit.chessFactory.GetCharObjsByPos(pos).Find(IsAttackable);

    private bool IsAttackable(CharObject other) => unit.attackAction?.IsCastTarget(other, false) == true;

    private void ConfirmByTap(MapVector pos)
    {
        if (ManagerMatch.Instance.isTutorial && !SceneBattle.TutorialBattleInput(pos))
            return;
        if (SceneBattle.eMessageStep == SceneBattle.eTutorial.T1WalkArea)
        {
            SceneBattle.eClearStep = SceneBattle.eTutorial.T1WalkArea;
            BattleScreens.Instance.TutorialStepClear();
        }
        _hasWalkedByTap = true;
        ConfirmMove();
    }

    // True when the tap was meant for a unit on the cell, be it to attack it or because it is another hero of the player.
    private bool TapAttacks(MapVector pos)
    {
        foreach (var other in unit.chessFactory.GetCharObjsByPos(pos))
        {
            if (FindProof(other) is { Length: > 0 } proof && !other.IsInTeam(unit.ownTeamID) && !other.IsInvisible(unit, false) && unit.CanActionAttack(false))
            {
                ShowHint(UNHURT_TEXT, proof);
                return true;
            }
            if (IsAttackable(other))
            {
                if (ManagerMatch.Instance.isTutorial && !SceneBattle.TutorialBattleInput(pos))
                    return true;
                CancelMove();
                var cell = FindCellInReach(other, pos);
                if (!CanStrike(cell) && unit.CanActionMove(0))
                    TellToWalk();
                else if (!CanStrike(cell))
                    ShowHint(OUT_OF_REACH_TEXT);
                SetAnswer(CanStrike(cell) ? Answer.Deed : Answer.Missed);
                unit.RequestAttack(cell);
                return true;
            }
            if (other.isMyPlayerControl && other != SceneBattle.Instance.CurrentPlayer)
                return true;
        }
        return false;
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

    // A tutorial confirms what its script accepts; elsewhere the player's setting decides.
    private bool IsMoveConfirmedByDrag(MapVector pos)
    {
        var isTutorial = ManagerMatch.Instance.isTutorial;
        // A path that is let go over the taught cell may end elsewhere, from where the lesson couldn't go on.
        // Nobody falls by a single tap, and whoever taps on beyond a skill's reach doesn't want to walk there.
        if (isTutorial ? pos != dragPos || !SceneBattle.TutorialBattleInput(pos) : !GameGlobal.Instance.UseFastMove || IsDeadly(_pathRecord) || _taps.Answer == Answer.Missed)
            return false;
        ConfirmMove();
        if (isTutorial)
            BattleScreens.Instance.TutorialStepClear();
        return true;
    }

    // An aimed displacement is drawn like a walk. Without a step to aim, aiming ends.
    private bool IsAimingPath()
    {
        if (activeSkillState is { } step)
            return IsDisplacing(step);
        CancelUseSkill(true);
        return false;
    }

    // Two taps on a hero who already stands at the foe may strike from there; elsewhere they would cost the turn's walk for nothing.
    private bool IsRunningNowhere() =>
        checkSkill.Count == 1
        && IsAimingPath()
        && !activeSkillState!.actionData!.GetCastTarget(activeChessPos, checkSkill[0], false).Exists(struck => !struck.IsInvisible(unit, false));

    private bool ExtendSkillPath(MapVector pos)
    {
        var count = checkSkill.Count;
        if (count > 1 && checkSkill[^2] == pos)
        {
            checkSkill.RemoveAt(count - 1);
            return true;
        }
        var row = activeSkillState!.skillData!;
        if (!CheckMovePath(checkSkill, pos)
            || !(row.IsSkillType(SkillGameData.FLAG_NOLENGTHLIMIT) || count <= unit.moveSpeed + row.SkillParam1)
            || count == 0
            || MapVector.MoveDistance(checkSkill[^1], pos) != 1)
        {
            return false;
        }
        checkSkill.Add(pos);
        return true;
    }

    private void EndSkillDrag()
    {
        if (ManagerMatch.Instance.isTutorial || !IsAimingPath())
            return;
        if (checkSkill.Count > 0 && !CheckMoveEnd(checkSkill))
            CalLastPath(checkSkill);
        if (checkSkill.Count == 0)
        {
            CancelUseSkill(false);
            return;
        }
        _skillFireRangeDirty = true;
        if (!WarnOfFall(checkSkill, isCast: true) && activeSkillState is { skillData: { } row, actionData: { } claws } && checkSkill.Exists(cell => FellsItself(row, claws, cell, cell)))
            Warn(FATAL_BLOW_TEXT, () => IsAiming && checkSkill.Count > 0);
    }

    private static bool CutPathAfter(List<MapVector> list, MapVector pos)
    {
        var at = list.IndexOf(pos);
        if (at < 1 || at == list.Count - 1)
            return false;
        list.RemoveRange(at + 1, list.Count - at - 1);
        return true;
    }

    private static void ShowHint(int text, string about = "") =>
        BattleScreens.Instance.SetBigTip(GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, text, about));

    private void TellToWalk() => ShowHint(WALK_TWICE_TEXT, HINT_SECONDS, () => !IsAiming && _pathRecord.Count == 0);

    private static void ShowHint(int text, float seconds, Func<bool> isTrue) =>
        BattleScreens.Instance.SetBigTip(GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, text), seconds, isTrue);

    /// <summary>Tells what the next tap at the same cell would bring upon the hero.</summary>
    private void Warn(int text, Func<bool> isTrue)
    {
        SetAnswer(Answer.Wait);
        ShowHint(text, TURN_SECONDS, isTrue);
    }

    private static void PlayTapEffect() => EffectObject.PlayEffect(TAP_EFFECT, SceneBattle.Instance.MouseToWorldPoint(), null);
}
