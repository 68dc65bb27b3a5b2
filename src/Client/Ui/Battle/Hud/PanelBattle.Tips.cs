using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// Explanations that come and go, and the count of a series of kills.
public sealed partial class PanelBattle
{
    private const float SkillTipSeconds = 3;
    private const int WalkText = 206;
    private const int CastText = 207;

    private static readonly Vector3 below = new(0, 0, 0.63f);

    public BattleTipHandler battlTip = null!;
    public Label lbSkillTip = null!;
    public Label lbBigTip = null!;

    /// <summary>Lies under the mark that waits for a second tap.</summary>
    public Label lbTapAgain = null!;
    public Widget comboKill = null!;
    public Sprite comboKillNum0 = null!;
    public Sprite comboKillNum1 = null!;
    public SceneObject comboKillNumCenter = null!;

    /// <summary>The pointer is held on the board.</summary>
    private bool _isHoverBoard;
    private MapVector _prevHoverPoint = MapVector.error;
    private float _skillTipTime;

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

    public void SetBigTip(string content)
    {
        Tweens.Stop(lbBigTip);
        lbBigTip.Text = content;
        lbBigTip.Alpha = 1;
        lbBigTip.Object.Active = true;
        lbBigTip.FadeTo(0, 0.25f).SetDelay(1).SetEase(Ease.Linear).OnComplete(() => lbBigTip.Object.Active = false);
    }

    private void UpdateTapAgain()
    {
        var place = Tutorial is null && !_isHoverBoard ? _curPlayer?.AwaitedTap : null;
        lbTapAgain.Object.Active = place is not null;
        if (place is not { } cell)
            return;
        lbTapAgain.Text = GetUIString(_curPlayer!.IsSkillActived() ? CastText : WalkText);
        lbTapAgain.Object.Position = Battle.WorldToGridPoint(Map.Instance.MapToWorldPoint(cell, 1) + below);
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
