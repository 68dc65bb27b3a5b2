/*
 * Draws one day of a bonus calendar from its data row and a state of past, now or future. The
 * calendar panel calls SetInfo for the content and then SetSelection for the marker, on every
 * refresh, since a cell may be given another day.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>A day of a bonus calendar.</summary>
public sealed class DailyBonusHandler : Component
{
    public enum DailyBonusState
    {
        Past = 0,
        Now = 1,
        Future = 2,
    }

    public Label _lbItemTitle = null!;
    public Label? _lbItemCount;
    public Sprite _spBonusClear = null!;
    public SceneObject? _goBonusNext;
    public Sprite _spBackGround = null!;
    public RewardItemHandler _rewardHandler = null!;
    public SceneObject selectIndicator = null!;
    public SceneObject _goDone = null!;

    public void SetInfo(DailyBonusData data, DailyBonusState state, bool showNextDay)
    {
        var isPast = state == DailyBonusState.Past;
        _goBonusNext?.Active = showNextDay;
        _lbItemTitle.Text = GameData.GetUIString(PanelUiDefine.PANEL_DAILY_BONUS, 1, data.day.ToText());
        _lbItemTitle.Color = isPast ? new Color(0.5f, 0.5f, 0.5f) : Color.White;
        // Past wins over the group: a past day of group 5 is gray, not purple. Group 1 and those
        // above 5 fall through to yellow.
        _spBackGround.SpriteName = isPast ? "dailyBonusGray" : data.group switch
        {
            >= 2 and <= 4 => "dailyBonusBlue",
            5 => "dailyBonusPurple",
            _ => "dailyBonusYellow",
        };
        _rewardHandler.SetInfo(data.icontpye, data.iconid, data.title, LayoutSize.Small, active: true);
        _rewardHandler.SetItemEnable(!isPast);
        // A layout without the label skips the whole assignment; with it, the row needs at least
        // one reward number.
        _lbItemCount?.Text = $"x{data.rewardnum[0]}";
        _spBonusClear.Object.Active = _goDone.Active = isPast;
    }

    public void SetSelection(bool selected) => selectIndicator.Active = selected;
}
