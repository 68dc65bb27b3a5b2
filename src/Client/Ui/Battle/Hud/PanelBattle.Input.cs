using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// What the player's hand does: skills, the board, the end of the turn, the two cards.
public sealed partial class PanelBattle
{
    private const int Tap = 1;
    private const int DragStart = 3;
    private const int DragOver = 4;
    private const int DragEnd = 5;
    private const int LongPress = 6;

    /// <summary>A hand that slips by less than a sixth of a cell has tapped.</summary>
    private const float BoardSlack = 2.5f;
    private const double EarlySkillSeconds = 3;
    private const double TakenSkillSeconds = 0.6;
    private const double DoublePressSeconds = 0.35;
    private const double EndTurnPause = 0.6;
    private const int NoManaText = 231;
    private const int NoMoveText = 232;
    private const int NoSkillText = 233;
    private const int NoNeedText = 234;
    private const int CooldownText = 235;
    private const int PlantedText = 263;
    private const int FullText = 264;
    private const int NoWeaponText = 266;

    /// <summary>Takes every touch on the board.</summary>
    public SceneObject MapAll = null!;

    /// <summary>A skill is explained as long as its button is held.</summary>
    private bool _showSkill;
    private MapVector lastDragPos = MapVector.down;
    private Vector2 lastDragPlace;

    /// <summary>A hand that slips within one cell has tapped it, unless it held the cell to read who stands there.</summary>
    private (bool HasLeftCell, bool IsHeld) _slip;

    /// <summary>The card that was looked at last: 1 the own, 2 the enemy's.</summary>
    private uint _lastShowHeroType = 1;

    private static PanelBattleTutorial? Tutorial => PanelBattleTutorial.Current;

    private bool IsOneFinger => Object.Host!.Input.PointersDown < 2;

    /// <summary>The button of a skill that was chosen before the turn began, or while the hero still walked, struck or bought, and until when that counts.</summary>
    private (SceneObject Button, int Slot, double Until)? _earlySkill;

    /// <summary>The foe that was tapped while the hero still walked, cast or bought, and until when that counts.</summary>
    private (CharObject Foe, double Until)? _earlyBlow;
    private (MapVector Cell, double Time) _lastTouch;

    /// <summary>Whoever presses the same button again just then wants it all the more.</summary>
    private (SceneObject? Button, double Until) _takenSkill;

    /// <summary>Who taps everything twice hasn't read yet what the first tap was answered.</summary>
    private double _endTurnRests;

    private void OnUseHeroSkill(SceneObject button) =>
        UseSkill(button, _curPlayer?.GetHeroSkill(IndexOf(button)), 1 + IndexOf(button), skillSelect, summonSkillSelect);

    private void OnUseSummonSkill(SceneObject button) =>
        UseSkill(button, _curPlayer?.GetSummonerSkill(IndexOf(button)), 4 + IndexOf(button), summonSkillSelect, skillSelect);

    /// <summary>Aims a skill, or puts the aimed one away.</summary>
    private void UseSkill(SceneObject button, SkillSlot? slot, int number, SceneObject frame, SceneObject otherFrame)
    {
        BattleGlobal.Instance.MyPlayer?.UpdateActionState();
        _earlySkill = null;
        if (_curPlayer is not { } hero || slot is null)
            return;
        if (_takenSkill.Button == button && Time.Now < _takenSkill.Until)
        {
            _takenSkill.Until = Math.Max(_takenSkill.Until, Time.Now + DoublePressSeconds);
            return;
        }
        if (IsBusy(hero))
        {
            _earlySkill = (button, slot.indexInChar, Time.Now + EarlySkillSeconds);
            return;
        }
        if (Tutorial is { } tutorial && tutorial.skillBtnNum == number)
            tutorial.stepClear();
        hero.ShowOtherAttackRange(false);
        otherFrame.Active = false;
        if (slot.indexInChar != hero.activeSkillIndex)
        {
            if (!slot.CanUseSkill())
            {
                hero.RefuseSkill();
                if (Tutorial is null && FindRefusal(slot) is { Length: > 0 } why)
                    SetBigTip(why);
                return;
            }
            frame.Active = true;
            (frame.LocalPosition, frame.LocalScale) = (button.LocalPosition, button.LocalScale);
            hero.PreUseSkillByIndex(slot.indexInChar);
            // Whoever has taken the wrong one puts it away hardly later.
            _takenSkill = (button, Time.Now + DoublePressSeconds);
        }
        else if (Tutorial is null)
        {
            hero.CancelUseSkill(true);
            hero.ForgetPerils();
            frame.Active = false;
        }
        MarkUIDirty();
    }

    private bool IsBusy(CharObject hero) => !Battle.isPlayerControl || !hero.IsActionDone || !Battle.isReadyForControlNew();

    private void TouchCell(MapVector cell)
    {
        // Whoever taps on quickly, or before anything has come of it, still means the same deed, and a skill that waits wants its own target.
        var isMeant = _earlySkill is null && (cell != _lastTouch.Cell || Battle.isReadyForControl && Time.Now > _lastTouch.Time + DoublePressSeconds);
        _lastTouch = (cell, Time.Now);
        if (isMeant && Tutorial is null && _curPlayer is { isDead: false } hero && BattleGlobal.Instance.IsMyControl && IsBusy(hero))
        {
            _earlyBlow = hero.FindAttackable(cell) is { } foe ? (foe, Time.Now + EarlySkillSeconds) : null;
            // An end that was asked for before isn't wanted any more.
            if (_earlyBlow is not null)
                _mateEndsTurn = 0;
        }
        Battle.onMap(cell, Tap);
    }

    /// <summary>It comes before a skill that was pressed after it.</summary>
    private void StrikeEarly()
    {
        if (_earlyBlow is not { } early || _curPlayer is not { } hero)
            return;
        if (Time.Now >= early.Until || hero.isDead || early.Foe.isDead || !BattleGlobal.Instance.IsMyControl)
        {
            _earlyBlow = null;
        }
        else if (!IsBusy(hero))
        {
            _earlyBlow = null;
            if (hero.CanActionAttack(false) && hero.attackAction?.IsInCastRange(early.Foe.chessPosition) == true)
                Battle.onMap(early.Foe.chessPosition, Tap);
            _ordersAtEnd = Battle.OrderCount;
        }
    }

    private void UseEarlySkill()
    {
        if (_earlySkill is not { } early)
            return;
        // The own minions and towers, who come first, may take longer than that.
        if (BattleGlobal.Instance.IsMyTurn && Battle.CurBattleState < PhaseState.Hero)
        {
            _earlySkill = early with { Until = Time.Now + EarlySkillSeconds };
            return;
        }
        if (Time.Now >= early.Until)
        {
            _earlySkill = null;
            return;
        }
        // Some skills work in the other team's turn, too: whoever is thrown there wants them most.
        var isTheirTurn = !BattleGlobal.Instance.IsMyControl && _curPlayer?.GetOwnSkill(early.Slot)?.CanUseSkill() != true;
        if (_curPlayer is not { } hero || IsBusy(hero) || isTheirTurn)
            return;
        _earlySkill = null;
        // What has stayed lit, as a cast's second form does, isn't put away.
        if (hero.activeSkillIndex != early.Slot)
            UIEvent(early.Button).onClick?.Invoke(early.Button);
        _takenSkill = (early.Button, Time.Now + TakenSkillSeconds);
    }

    private void OnLongPressSkill(SceneObject button)
    {
        if (_curPlayer is not { } hero || button.Get<SkillListHandler>() is not { } cell || GameData.Instance.GetSkillData(cell.GetSkillID()) is null)
            return;
        PanelManager.Instance.SetPanelActive(ShowSkillParam.PanelName, true, new ShowSkillParam
        {
            ID = cell.GetSkillID(),
            title = GameData.Instance.GetSkillName(cell.GetSkillID()),
            content = TellRefusal(hero.GetOwnSkillState(cell.GetSkillID())) + GameData.Instance.GetSkillFormatDes(cell.GetSkillID(), hero),
            showType = SkillShowMode.Skill,
            closeType = true,
        });
        _showSkill = true;
        MarkUIDirty();
    }

    private string TellRefusal(SkillSlot? slot) => FindRefusal(slot) is { Length: > 0 } why ? $"[b03a10]{why}[-]\n" : "";

    /// <summary>Why the skill rests, when the hero's card doesn't say so.</summary>
    private string FindRefusal(SkillSlot? slot) => slot?.FindRefusal() switch
    {
        SkillRefusal.Mana => GetUIString(NoManaText),
        SkillRefusal.NoMove => GetUIString(NoMoveText, slot.owner.GetHoldName()),
        SkillRefusal.NoSkill => GetUIString(NoSkillText, slot.owner.GetHoldName(BuffGameData.FLAG_NO_SKILL)),
        SkillRefusal.NoNeed => GetUIString(NoNeedText),
        SkillRefusal.NoWeapon => GetUIString(NoWeaponText, Records.Current.GetWeapon(slot.skillData!.SkillParam1)?.FullName.Trim() ?? ""),
        SkillRefusal.Planted => GetUIString(PlantedText),
        SkillRefusal.Full => GetUIString(FullText),
        SkillRefusal.Cooldown => GetUIString(CooldownText, ((int)slot.cooldownTurns).ToText()),
        _ => "",
    };

    private void OnPressSkill(SceneObject button, bool isPress)
    {
        if (!isPress)
            CloseSkillCard();
    }

    /// <summary>Who pressed while the last card was still closing has pressed that card, and no button hears of the release.</summary>
    private void WatchSkillCard()
    {
        if (Object.Host!.Input.PointersDown == 0)
            CloseSkillCard();
    }

    private void CloseSkillCard()
    {
        if (!_showSkill)
            return;
        _showSkill = false;
        if (PanelManager.Instance.GetPanel<PanelAnimate>(ShowSkillParam.PanelName) is { } details)
            details.ClosePanelAnimation(details.posCurve, details.scaleCurve);
    }

    private void touchMap(SceneObject area)
    {
        if (!IsOneFinger)
            return;
        TouchCell(Battle.MouseToMapPoint());
        Hide(ShowSkillParam.PanelName);
    }

    private void dragStartMap(SceneObject area)
    {
        if (!IsOneFinger)
            return;
        lastDragPlace = Object.Host!.Input.LastEventPosition;
        lastDragPos = Battle.MouseToMapPoint();
        _slip.HasLeftCell = false;
    }

    private void dragMap(SceneObject area, Vector2 delta)
    {
        if (!IsOneFinger)
            return;
        var place = Object.Host!.Input.LastEventPosition;
        DrawTo(lastDragPlace, place);
        lastDragPlace = place;
    }

    /// <summary>
    /// The board hears of every cell that the pointer has crossed. Between two frames it may have passed a corner or a whole
    /// cell, and a way with a gap would end there, or be replaced by the shortest one.
    /// </summary>
    private void DrawTo(Vector2 from, Vector2 to)
    {
        var cell = Battle.PlaceToMapPoint(to);
        var hasGap = lastDragPos != MapVector.down && MapVector.MoveDistance(lastDragPos, cell) > 1;
        if (hasGap && Vector2.DistanceSquared(from, to) > 1)
        {
            var middle = (from + to) / 2;
            DrawTo(from, middle);
            DrawTo(middle, to);
            return;
        }
        if (hasGap)
            DragOverCell(new MapVector(cell.x, lastDragPos.y));
        if (cell != lastDragPos)
            DragOverCell(cell);
    }

    private void DragOverCell(MapVector cell)
    {
        if (!_slip.HasLeftCell)
            Battle.onMap(lastDragPos, DragStart);
        _slip.HasLeftCell = true;
        lastDragPos = cell;
        Battle.onMap(cell, DragOver);
    }

    private void dragEndMap(SceneObject area)
    {
        if (!IsOneFinger)
            return;
        // The quickest stroke ends before anything was heard of its way.
        DrawTo(lastDragPlace, Object.Host!.Input.LastEventPosition);
        lastDragPos = MapVector.down;
        if (_slip.HasLeftCell || _slip.IsHeld)
            Battle.onMap(Battle.MouseToMapPoint(), DragEnd);
        else
            TouchCell(Battle.MouseToMapPoint());
    }

    private void OnLongPressMap(SceneObject area)
    {
        _slip.IsHeld = true;
        TurnToInfo();
        if (IsOneFinger)
            Battle.onMap(Battle.MouseToMapPoint(), LongPress);
    }

    private void onPressMap(SceneObject area, bool isDown)
    {
        _isHoverBoard = isDown;
        _slip.IsHeld &= !isDown;
    }

    private void OnDragOverMap(SceneObject area) => _isHoverBoard = true;

    private void OnDragOutMap(SceneObject area) => _isHoverBoard = false;

    private void OnPressFinishTurn(SceneObject button, bool isPress)
    {
        BattleGlobal.Instance.MyPlayer?.UpdateActionState();
        EndTurnTween_hover.Play(isPress);
    }

    private void OnClickFinishTurn(SceneObject button)
    {
        var battle = BattleGlobal.Instance;
        if ((SceneBattle.isNotMainPlayer && !battle.IsTutorial) || battle.MyPlayer?.isLose() == true)
            return;
        if (Tutorial is { isEndturnClear: true } tutorial)
        {
            tutorial.isEndturnClear = false;
            tutorial.stepClear();
        }
        else
        {
            Tutorial?.isTutorialEndTurn();
        }
        if (!battle.IsMyControl)
            return;
        _earlySkill = null;
        if (battle.IsMyPlayerSync())
            Log.Warn("over SendPlayerSyncTurn");
        else if (Time.Now < _endTurnRests)
            return;
        else if (RemindsOfWay() || WaitsForMate())
            _endTurnRests = Time.Now + EndTurnPause;
        else if (!Battle.isReadyForControl || _earlyBlow is not null)
            EndAfterOrder();
        else
            Battle.SendPlayerSyncTurn(false);
    }

    /// <summary>The last order may still be on its way.</summary>
    private void EndAfterOrder()
    {
        _curPlayer?.CancelUseSkill(true);
        (_mateEndsTurn, _ordersAtEnd) = (BattleGlobal.Instance.CurSubTurnNumber, Battle.OrderCount);
    }

    private void OnClickHero(SceneObject card)
    {
        // Before that a card would lie over the page on which the hero is prepared.
        if (!Battle.isGamePlaying)
            return;
        _lastShowHeroType = card == playerHeroInfo.hero2DHandler.Object ? 1u : card == enemyHeroInfo.hero2DHandler.Object ? 2u : 0;
        PanelManager.Instance.GetPanel<PanelBattleInfo>(InfoPanel)?.SetClickHeroData(_lastShowHeroType);
        TurnToInfo();
    }

    /// <summary>The page about a unit takes the place of the one about a skill.</summary>
    private static void TurnToInfo()
    {
        if (!IsShown(ShowSkillParam.PanelName))
            return;
        Hide(ShowSkillParam.PanelName);
        PanelManager.Instance.SetPanelActive(InfoPanel, true);
    }
}
