/*
 * Shows either a grade or a treasure box with its reward in the same pop-up, each by its own
 * routine that fills it, opens it and ends when it is closed. Both routines write the same labels
 * and set both pictures, so they have to run one after the other.
 */
using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The end of a season: the grade that the player has reached, then what it brings.</summary>
public sealed class PanelRankResult : PrizePopUp
{
    public const string PanelName = "Panel_Rank_Result";

    private const int RewardText = 1;
    private const int GradeText = 2;

    public Label lbTitle = null!;
    public Label lbContent = null!;
    public SceneObject TreasureBox = null!;
    public SceneObject RankGrade = null!;
    public SceneObject[] goGrade = [];
    public SceneObject btnClose = null!;

    protected override SceneObject[] CloseButtons => [btnClose];

    /// <param name="Rank">The grade, from 0.</param>
    public IEnumerator ShowRankResult(int Rank)
    {
        (TreasureBox.Active, RankGrade.Active) = (false, true);
        // The pictures take the grade as it is, from 0, while the names are numbered from 1: grade
        // 0 has name 1.
        Standing.ShowGrade(goGrade, Rank);
        (lbTitle.Text, lbContent.Text) = (GetUIString(GradeText), GameData.GetUIString(PanelUiDefine.RANK_NAME, Rank + 1));
        yield return coShowUntilClosed();
    }

    public IEnumerator ShowRankReward(int type, int id, int num)
    {
        (TreasureBox.Active, RankGrade.Active) = (true, false);
        lbTitle.Text = GetUIString(RewardText);
        // A single piece goes without a number; five add "X5" to the name.
        lbContent.Text = GameData.GetRewardName(type, id) + (num == 1 ? "" : FormattableString.Invariant($"X{num}"));
        yield return coShowUntilClosed();
    }

    protected override void OnPanelAwake()
    {
        // Wires the close button. Without it a tap would do nothing, and the two routines would
        // never end.
        base.OnPanelAwake();
        SetUIStringType(PanelUiDefine.PANEL_RANK_RESULT);
    }
}
