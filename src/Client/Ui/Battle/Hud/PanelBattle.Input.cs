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
    private const int NoManaText = 231;
    private const int NoMoveText = 232;
    private const int NoSkillText = 233;
    private const int NoNeedText = 234;
    private const int CooldownText = 235;
    private const int PlantedText = 263;
    private const int NoWeaponText = 266;

    /// <summary>Takes every touch on the board.</summary>
    public SceneObject MapAll = null!;

    /// <summary>A skill is explained as long as its button is held.</summary>
    private bool _showSkill;
    private MapVector lastDragPos = MapVector.down;
    private Vector2 lastDragPlace;

    /// <summary>A hand that slips within one cell has tapped it, unless it held the cell to read who stands there.</summary>
    private (bool HasLeftCell, bool IsHeld) _slip;

    /// <summary>The half-turn whose end was asked for while an order was on its way, or 0.</summary>
    private int _turnToEnd;

    /// <summary>The card that was looked at last: 1 the own, 2 the enemy's.</summary>
    private uint _lastShowHeroType = 1;

    private static PanelBattleTutorial? Tutorial => PanelBattleTutorial.Current;

    private bool IsOneFinger => Object.Host!.Input.PointersDown < 2;

    private void OnUseHeroSkill(SceneObject button) =>
        UseSkill(button, _curPlayer?.GetHeroSkill(IndexOf(button)), 1 + IndexOf(button), skillSelect, summonSkillSelect);

    private void OnUseSummonSkill(SceneObject button) =>
        UseSkill(button, _curPlayer?.GetSummonerSkill(IndexOf(button)), 4 + IndexOf(button), summonSkillSelect, skillSelect);

    /// <summary>Aims a skill, or puts the aimed one away.</summary>
    private void UseSkill(SceneObject button, SkillSlot? slot, int number, SceneObject frame, SceneObject otherFrame)
    {
        BattleGlobal.Instance.MyPlayer?.UpdateActionState();
        if (_curPlayer is not { IsActionDone: true } hero || !Battle.isPlayerControl || !Battle.isReadyForControlNew() || slot is null)
            return;
        if (Tutorial is { } tutorial && tutorial.skillBtnNum == number)
            tutorial.stepClear();
        hero.ShowOtherAttackRange(false);
        otherFrame.Active = false;
        if (slot.indexInChar != hero.activeSkillIndex)
        {
            if (!slot.CanUseSkill())
                return;
            frame.Active = true;
            (frame.LocalPosition, frame.LocalScale) = (button.LocalPosition, button.LocalScale);
            hero.PreUseSkillByIndex(slot.indexInChar);
        }
        else if (Tutorial is null)
        {
            hero.CancelUseSkill(true);
            frame.Active = false;
        }
        MarkUIDirty();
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

    /// <summary>Why the skill rests, in a line of its own; nothing when the hero's card says so.</summary>
    private string TellRefusal(SkillSlot? slot)
    {
        var why = slot?.FindRefusal() switch
        {
            SkillRefusal.Mana => GetUIString(NoManaText),
            SkillRefusal.NoMove => GetUIString(NoMoveText, slot.owner.GetHoldName()),
            SkillRefusal.NoSkill => GetUIString(NoSkillText, slot.owner.GetHoldName(BuffGameData.FLAG_NO_SKILL)),
            SkillRefusal.NoNeed => GetUIString(NoNeedText),
            SkillRefusal.NoWeapon => GetUIString(NoWeaponText, Records.Current.GetWeapon(slot.skillData!.SkillParam1)?.FullName.Trim() ?? ""),
            SkillRefusal.Planted => GetUIString(PlantedText),
            SkillRefusal.Cooldown => GetUIString(CooldownText, ((int)slot.cooldownTurns).ToText()),
            _ => "",
        };
        return why.Length > 0 ? $"[b03a10]{why}[-]\n" : "";
    }

    private void OnPressSkill(SceneObject button, bool isPress)
    {
        if (!isPress)
            CloseSkillCard();
    }

    /// <summary>A press during the last card's closing hits that card, so no button learns of the release: it is looked for here.</summary>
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
        Battle.onMap(Battle.MouseToMapPoint(), Tap);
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
        Battle.onMap(Battle.MouseToMapPoint(), _slip.HasLeftCell || _slip.IsHeld ? DragEnd : Tap);
    }

    private void OnLongPressMap(SceneObject area)
    {
        _slip.IsHeld = true;
        TurnToInfo();
        if (IsOneFinger)
            Battle.onMap(Battle.MouseToMapPoint(), LongPress);
    }

    private void onHoverMap(SceneObject area, bool isDown)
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
        if (battle.IsMyPlayerSync())
            Log.Warn("over SendPlayerSyncTurn");
        else if (Battle.isReadyForControl)
            Battle.SendPlayerSyncTurn(false);
        else
            _turnToEnd = battle.CurSubTurnNumber;
    }

    /// <summary>A slow link, or a partner who acts just then, takes no "End turn" away.</summary>
    private void EndTurnAfterOrder()
    {
        var battle = BattleGlobal.Instance;
        if (_turnToEnd == 0 || !Battle.isReadyForControl)
            return;
        if (_turnToEnd == battle.CurSubTurnNumber && battle.IsMyControl && !battle.IsMyPlayerSync())
            Battle.SendPlayerSyncTurn(false);
        _turnToEnd = 0;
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
