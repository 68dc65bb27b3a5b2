using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The stages of the events that are on now.</summary>
public sealed class PanelLobby_Event : GroupPage
{
    private const int NoEventText = 96;
    private const float PostScale = 2.5f;
    private const float SlideOutSeconds = 0.2f;

    public SceneObject Event = null!;
    public SceneObject lbCostCaption = null!;
    public Label EventTitle = null!;
    public SceneObject btnEventInfo = null!;
    public SceneObject groupBack = null!;
    public MenuHandler[] btnEvent = [];
    public SceneObject[] EventSpriteback = [];
    public Label lbEventEnergy = null!;
    public int blankCount;

    protected override int FightType => ManagerMatch.FIGHT_EVENT_CHALLENGE;

    protected override int BlankCount => Math.Max(0, blankCount);

    protected override void InitEventListener()
    {
        base.InitEventListener();
        UIEventListener.Get(btnEventInfo).onClick = OnEventInfoPage;
    }

    private protected override MenuColumn MakeColumn() => new(btnEvent, EventSpriteback, selectIndicator, PostScale);

    protected override List<int> GetOpenGroups() => Stages.GetAllOpenEventGroupID();

    protected override IEnumerator coInit()
    {
        EventTitle.Text = "";
        var hasColumn = Open(Event);
        groupBack.Active = OpenGroups.Count > 1;
        yield return new PyxWaitForSeconds(hasColumn ? Column.SlideInSeconds : SlideOutSeconds);
        MarkUIDirty();
        yield return SubSceneHome.coWaitHeroScrollerComplete();
    }

    protected override void UpdateInfo(SingleStage? stage)
    {
        btnEventInfo.Active = lbCostCaption.Active = lbPlayerEnergy.Object.Parent!.Active = stage is not null;
        EventTitle.Text = stage?.Name ?? GetUIString(NoEventText);
        lbEventEnergy.Text = stage is null ? NoCost : CostOf(stage);
        UpdateEnergy();
    }

    private void OnEventInfoPage(SceneObject btn) => ShowInfoPage(stage => ChaptersOf(stage, 4), DropCard(1011, 0, -160));
}
