using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// Explanations that come and go, and the count of a series of kills.
public sealed partial class PanelBattle
{
    private const float SkillTipSeconds = 3;
    private const float HindranceSeconds = 3;

    /// <summary>Who can do nothing has nothing else to look at. It goes with the turn, or when a friend washes the stun off.</summary>
    private const float StunnedSeconds = 9;
    private const int StunnedText = 236;
    private const int ShortTurnText = 237;
    private const int StunnedBesideMateText = 247;
    private const int TheirLastLifeText = 221;
    private const int OwnLastLifeText = 222;
    private const int MateIsDoneText = 239;
    private const int FromTheStartText = 249;
    private const int FallenText = 253;
    private const int FallenBesideMateText = 254;
    private const int MateEndsTurnText = 259;
    private const int WalkText = 206;
    private const float FromTheStartSeconds = 5;
    private const float MateWorksSeconds = 25;

    public BattleTipHandler battlTip = null!;
    public Label lbSkillTip = null!;
    public Label lbBigTip = null!;
    public Widget comboKill = null!;
    public Sprite comboKillNum0 = null!;
    public Sprite comboKillNum1 = null!;
    public SceneObject comboKillNumCenter = null!;

    /// <summary>The pointer is held on the board.</summary>
    private bool _isHoverBoard;
    private MapVector _prevHoverPoint = MapVector.error;
    private float _skillTipTime;
    private int _toldTurn;
    private int _toldMateTurn;
    private int _toldFallTurn;
    private int _toldWayTurn;
    private int _mateEndsTurn;
    private int _ordersAtEnd;
    private bool _toldOfPast;
    private Func<bool>? _isBigTipTrue;
    private readonly int[] _toldFalls = new int[3];

    /// <summary>Explains the unit on which the pointer rests.</summary>
    public void UpdateUnitTip()
    {
        if (!_isHoverBoard)
        {
            _prevHoverPoint = MapVector.error;
            battlTip.SetActive(false);
            return;
        }
        var cell = Battle.MouseToMapPoint();
        if (cell == _prevHoverPoint)
            return;
        _prevHoverPoint = cell;
        var text = TipAt(cell);
        battlTip.SetActive(text.Length > 0);
        if (text.Length == 0)
            return;
        // Towards the middle of the board as the player sees it.
        var place = Map.Instance.MapToWorldPoint(cell, 1);
        var (isRight, isLow) = (-place.X >= MapVector.MAP_WIDTH / 2, -place.Z < MapVector.MAP_HEIGHT / 2);
        battlTip.SetPivot((isRight, isLow) switch
        {
            (true, true) => Pivot.BottomRight,
            (true, false) => Pivot.TopRight,
            (false, true) => Pivot.BottomLeft,
            _ => Pivot.TopLeft,
        });
        battlTip.SetTip((int)PanelUiDefine.TOOLTIP_LABEL, text);
        battlTip.Object.Position = Battle.WorldToGridPoint(place + new Vector3(isRight ? 0.35f : -0.35f, 0, isLow ? -0.35f : 0.35f));
    }

    public void SetSkillTip(string content, bool forceShow)
    {
        if (lbSkillTip.Text == content && !forceShow)
            return;
        lbSkillTip.Text = content;
        lbSkillTip.Object.Active = true;
        lbSkillTip.Alpha = 1;
        _skillTipTime = (float)Time.Now + SkillTipSeconds;
    }

    public void UpdateSkillTip()
    {
        if (!lbSkillTip.Object.Active)
            return;
        if (_curPlayer is null || !_curPlayer.IsSkillActived())
        {
            lbSkillTip.Object.Active = false;
            lbSkillTip.Text = "";
        }
        else if (_skillTipTime < Time.Now)
        {
            lbSkillTip.Alpha = 0;
        }
    }

    public void SetBigTip(string content) => SetBigTip(content, 1);

    /// <summary>It goes early when it isn't true any more.</summary>
    public void SetBigTip(string content, float seconds, Func<bool>? isTrue = null)
    {
        Tweens.Stop(lbBigTip);
        _isBigTipTrue = isTrue;
        lbBigTip.Text = content;
        lbBigTip.Alpha = 1;
        lbBigTip.Object.Active = true;
        lbBigTip.FadeTo(0, 0.25f).SetDelay(seconds).SetEase(Ease.Linear).OnComplete(() => lbBigTip.Object.Active = false);
    }

    /// <summary>Said once, as the player's turn begins: a hero that can do nothing, or less time than usual.</summary>
    private void TellWhatHinders(CharObject hero)
    {
        var turn = BattleGlobal.Instance.CurSubTurnNumber;
        if (_toldTurn == turn || SceneBattle.isNotMainPlayer || !Battle.isPlayerControl || !BattleGlobal.Instance.IsMyTurn || IsTurnOver)
            return;
        _toldTurn = turn;
        // Whoever leads two heroes would end the other's turn as well.
        if (IsStunned(hero) && !Battle.chessFactory.CharList.Exists(static other => other is { isMyPlayerControl: true, isDead: false } && other.isHero() && !IsStunned(other)))
            SetBigTip(GetUIString(HasBusyComputer ? StunnedBesideMateText : StunnedText), StunnedSeconds, () => IsStillMine && IsStunned(hero));
        else if (BattleGlobal.Instance.CurStageData is { time: > 0 } && BattleGlobal.Instance.IsCurTeamRopeBurn(true))
            SetBigTip(GetUIString(ShortTurnText), HindranceSeconds);
    }

    private void DropOldBigTip()
    {
        if (_isBigTipTrue is null || _isBigTipTrue())
            return;
        _isBigTipTrue = null;
        Tweens.Stop(lbBigTip);
        lbBigTip.Object.Active = false;
    }

    /// <summary>A computer at the hero's side acts in the same turn.</summary>
    private static bool HasBusyComputer => Battle.chessFactory.CharList.Exists(static mate => SceneBattle.IsMateAtWork(mate) && !IsStunned(mate));

    /// <summary>The player hasn't ended the turn yet.</summary>
    private static bool IsStillMine => BattleGlobal.Instance is { IsMyControl: true } battle && !battle.IsMyPlayerSync();

    private static bool IsPair => ManagerMatch.Instance is { isFourPlayer: true } or { is2V2AI: true };

    private static bool IsStunned(CharObject hero) => hero.IsMagicNoMove() && hero.IsMagicNoAttack() && hero.IsMagicNoSkill();

    /// <summary>Said once a turn to whoever still plays when a teammate has ended it, or a computer has nothing more to do.</summary>
    private void TellOfWaitingMate()
    {
        var battle = BattleGlobal.Instance;
        // Who has ended the turn already is waited for by nobody, and a warning or an answer comes first.
        if (_toldMateTurn == battle.CurSubTurnNumber || _mateEndsTurn == battle.CurSubTurnNumber || lbBigTip.Object.Active || SceneBattle.isNotMainPlayer || !IsStillMine)
            return;
        var waiting = battle.CurTeam?.Members.FirstOrDefault(mate => mate != battle.MyPlayer && mate.isPlayer() && mate.isSyncTurn(battle.CurSyncTurnNumber))?.playerName
            ?? (Battle.AreMatesIdle ? Battle.chessFactory.CharList.Find(SceneBattle.IsMateAtWork)?.name : null);
        if (waiting is null)
            return;
        _toldMateTurn = battle.CurSubTurnNumber;
        SetBigTip(GetUIString(MateIsDoneText, waiting), HindranceSeconds, static () => IsStillMine);
    }

    /// <summary>Said once to whose only hero has fallen in its own turn, which waits for its end. Whom a candle brings back is busy rising.</summary>
    public void TellOfOwnFall()
    {
        var battle = BattleGlobal.Instance;
        if (_toldFallTurn == battle.CurSubTurnNumber || _mateEndsTurn == battle.CurSubTurnNumber || lbBigTip.Object.Active || SceneBattle.isNotMainPlayer
            || !IsStillMine || battle.IsEventResulted || battle.MyPlayer?.isLose() != false)
        {
            return;
        }
        var own = Battle.chessFactory.CharList.FindAll(static unit => unit.isMyPlayerControl && unit.isHero());
        if (own.Count == 0 || own.Exists(static hero => !hero.IsActionDone || !hero.isDead && !(hero.isSoul && hero.IsMagicReborn())))
            return;
        _toldFallTurn = battle.CurSubTurnNumber;
        SetBigTip(GetUIString(HasBusyComputer ? FallenBesideMateText : FallenText), StunnedSeconds, static () => IsStillMine);
    }

    /// <summary>
    /// The figure stands at the end of a drawn way already: who ends the turn without the second tap is told once. Who was
    /// warned of the way has thought better of it.
    /// </summary>
    private bool RemindsOfWay()
    {
        var turn = BattleGlobal.Instance.CurSubTurnNumber;
        if (Tutorial is not null || _toldWayTurn == turn || _curPlayer is not { isDead: false, _pathRecord.Count: > 1, IsWayDeadly: false } hero)
            return false;
        _toldWayTurn = turn;
        SetBigTip(GetUIString(WalkText), HindranceSeconds, () => hero._pathRecord.Count > 1);
        return true;
    }

    /// <summary>"End turn" lets a computer at the hero's side finish first. Pressed again, it doesn't.</summary>
    private bool WaitsForMate()
    {
        var battle = BattleGlobal.Instance;
        if (Tutorial is not null || _mateEndsTurn == battle.CurSubTurnNumber || Battle.AreMatesIdle || _curPlayer is not { } hero || !HasBusyComputer)
            return false;
        _mateEndsTurn = battle.CurSubTurnNumber;
        // What was only half chosen isn't wanted any more, and its warnings go with it.
        hero.ForgetPerils();
        hero.CancelMove();
        hero.CancelUseSkill(true);
        _ordersAtEnd = Battle.OrderCount;
        TellOfWaitingEnd(true);
        return true;
    }

    /// <summary>Stands as long as it holds: what else is said in the meantime only covers it.</summary>
    private void TellOfWaitingEnd(bool isNew)
    {
        if (IsEndWaiting() && (isNew || !lbBigTip.Object.Active))
            SetBigTip(GetUIString(MateEndsTurnText), MateWorksSeconds, IsEndWaiting);

        bool IsEndWaiting() => IsStillMine && !Battle.AreMatesIdle && _mateEndsTurn == BattleGlobal.Instance.CurSubTurnNumber;
    }

    /// <summary>Whoever lights a skill, draws a way, acts or opens the store after "End turn" has thought better of it, be it for a moment.</summary>
    private void TakeBackEnd()
    {
        if (_mateEndsTurn > 0 && _curPlayer is { } hero
            && (hero.IsSkillActived() || hero._pathRecord.Count > 1 || Battle.OrderCount != _ordersAtEnd || IsShown(StorePanel)))
        {
            _mateEndsTurn = 0;
        }
    }

    private void EndTurnAfterMate()
    {
        var battle = BattleGlobal.Instance;
        if (_mateEndsTurn == battle.CurSubTurnNumber && _earlyBlow is null && Battle.AreMatesIdle && IsStillMine && Battle.isReadyForSend)
            Battle.SendPlayerSyncTurn(false);
    }

    /// <summary>Said once to who comes to watch a match that has been going on.</summary>
    private void TellOfPast()
    {
        var newest = NetBattleQueue.Instance.NewestSyncTurn / BattleGlobal.StepsOfATurn;
        if (_toldOfPast || !ManagerMatch.Instance.isViewMode || newest <= BattleGlobal.Instance.CurSubTurnNumber)
            return;
        _toldOfPast = true;
        SetBigTip(GetUIString(FromTheStartText, $"{newest}"), FromTheStartSeconds);
    }

    /// <summary>Said when a hero has fallen whose next fall ends the battle. A pair loses it after the last tower, not with it.</summary>
    private void TellOfLastLife()
    {
        // What stands there until it isn't true any more is a warning or an answer.
        if (SceneBattle.isNotMainPlayer || lbBigTip.Object.Active && _isBigTipTrue is not null)
            return;
        var battle = BattleGlobal.Instance;
        for (var team = 1; team <= 2; team++)
        {
            var falls = battle.EventManager?.GetHeroFalls(team) ?? 0;
            if (falls == _toldFalls[team])
                continue;
            _toldFalls[team] = falls;
            if (!battle.IsEventResulted && BattleEventManager.LivesOf(team) == (IsPair ? 0 : 1))
                SetBigTip(GetUIString(team == battle.MyPlayerTeamID ? OwnLastLifeText : TheirLastLifeText), HindranceSeconds);
        }
    }

    /// <summary>Slides in with the number of kills, up to 99, and out again.</summary>
    public void ShowComboKill(int num)
    {
        const float inside = 360;
        const float outside = 650;
        var banner = comboKill.Object;
        var shown = Math.Clamp(num, 0, 99);
        comboKillNum0.SpriteName = CountDownNumSprite(shown % 10);
        comboKillNum1.SpriteName = CountDownNumSprite(shown / 10);
        comboKillNum1.Enabled = shown > 9;

        Tweens.Stop(banner);
        comboKill.Alpha = 1;
        banner.Active = true;
        comboKill.FadeTo(0, 0.5f).SetDelay(1).SetEase(Ease.Linear);
        var digits = shown > 9 ? comboKillNumCenter : comboKillNum0.Object;
        digits.ScaleTo(1.5f, 0.2f).SetEase(Ease.OutCubic).SetId(banner);
        digits.ScaleTo(1, 0.2f).SetEase(Ease.InOutCubic).SetDelay(0.201f).SetId(banner);
        banner.MoveLocalTo(0, inside, 0.2f);
        banner.MoveLocalTo(0, outside, 0.5f).SetDelay(1.2f).OnComplete(() => banner.Active = false);
    }

    /// <summary>Of the unit that came last, bodies after all others; empty when there is none, or nothing to say about it.</summary>
    private static string TipAt(MapVector cell)
    {
        var units = Battle.chessFactory.CharList.OrderBy(static unit => !unit.isCharType(TARGET_TYPE.DEADBODY)).ToList();
        var myTeam = BattleGlobal.Instance.MyPlayerTeamID;
        for (var i = units.Count - 1; i >= 0; i--)
        {
            if (units[i].IsOnPosition(cell) && !units[i].IsInvisible(myTeam, true) && GameData.Instance.GetMonsterData(units[i].dataID) is { tooltip.Length: > 0 } row)
                return row.tooltip;
        }
        return "";
    }
}
