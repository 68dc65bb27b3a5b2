using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The stages of the day, which can be played only so often.</summary>
public sealed class PanelLobby_Daily : GroupPage
{
    private const int FirstHelpText = 58;
    private const int TutorialStart = 1;

    public SceneObject Daily = null!;
    public Label DailyTitle = null!;
    public SceneObject btnDailyInfo = null!;
    public SceneObject[] DailySpriteback = [];
    public Label lbDailyCount = null!;
    public Label lbDailyEnergy = null!;
    public MenuHandler[] btnDailyStage = [];
    public int _btnBlankCount;

    protected override int FightType => ManagerMatch.FIGHT_DAILY;

    protected override int BlankCount => Math.Max(0, _btnBlankCount);

    public override void onPanelTutorial(int[] parm)
    {
        if (parm[0] == TutorialStart && CoroutineWorker.isDone)
            _ = CoroutineWorker / coRequestBattle();
    }

    protected override void InitEventListener()
    {
        base.InitEventListener();
        UIEventListener.Get(btnDailyInfo).onClick = OnDailyInfoPage;
    }

    private protected override MenuColumn MakeColumn() => new(btnDailyStage, DailySpriteback, selectIndicator);

    protected override List<int> GetOpenGroups() => Stages.GetAllOpenDailyGroupID();

    protected override IEnumerator coInit()
    {
        DailyTitle.Text = lbDailyEnergy.Text = "";
        Open(Daily);
        foreach (var post in DailySpriteback)
            post.Active = OpenGroups.Count > 1;
        MarkUIDirty();
        yield return SubSceneHome.coWaitHeroScrollerComplete();
    }

    protected override void UpdateInfo(SingleStage? stage)
    {
        lbDailyCount.Text = FormattableString.Invariant($"{Stages.DailyCompleteTime}/{Stages.MaxDailyStageTime}");
        DailyTitle.Text = stage?.Name ?? "";
        lbDailyEnergy.Text = stage is null ? NoCost : CostOf(stage);
        TweenComponent.RestartAll(DailyTitle.Object);
        UpdateEnergy();
    }

    private void OnDailyInfoPage(SceneObject btn) =>
        ShowInfoPage(_ => Chapters(Enumerable.Range(FirstHelpText, 4)), DropCard(1007, -170), DropCard(1008, 0), DropCard(1009, 170));
}
