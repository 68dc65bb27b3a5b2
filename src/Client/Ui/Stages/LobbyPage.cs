using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A page around the lobby's row of heroes. Twice a second it looks who stands in the middle, and shows the buttons that go with it.</summary>
public abstract class LobbyPage : PanelBase
{
    protected const int StartText = 6;
    protected const int FirstChapterText = 50;

    /// <summary>The chapter of a help page that shows what there is to win.</summary>
    protected const int PrizeChapter = 1;

    private const float PollSeconds = 0.5f;
    private const int EveryGroup = 0;

    /// <summary>The buttons under the hero, one group at a time.</summary>
    public AnimateList HeroButtonAnim = null!;

    protected static HeroScrollControler Carousel => SubSceneHome.LobbyHeroScroller;

    protected static SubSceneHome.LobbyType Page => SubSceneHome.LobbyShowType;

    protected static ManagerMatch Match => ManagerMatch.Instance;

    protected static StageManager Stages => StageManager.Instance;

    protected static SingleHero? CentreHero => ManagerHero.Instance.GetItem(Carousel.GetCurHeroID());

    /// <summary>Nothing moves and nothing is under way.</summary>
    protected bool IsAtRest => !HeroButtonAnim.Locked && !Carousel.IsSwipeing() && CoroutineWorker.isDone;

    protected sealed override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_LOBBY_CENTER);
        InitEventListener();
    }

    protected override void OnPanelStart() => _ = CoroutineWorker + coPanelUpdate();

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable() => Carousel.isLockHero = false;

    protected override void OnPanelDestroy()
    {
    }

    protected abstract void InitEventListener();

    /// <summary>Twice a second.</summary>
    protected abstract void Poll();

    /// <summary>For pages with rooms: a press that waited for its page to come back would count in the next one.</summary>
    protected void EndPress() => CoroutineWorker.ClearTask();

    protected void HideHeroButtons() => HeroButtonAnim.HideGroup(EveryGroup);

    /// <summary>Chapters of a help page, with these texts under the usual headings.</summary>
    protected InfoPageHandler.Info[] Chapters(IEnumerable<int> texts) =>
        [.. texts.Select((text, index) => new InfoPageHandler.Info(GetUIString(FirstChapterText + index), GetUIString(text)))];

    protected static InfoPageHandler.Info[] WithRoomForPrizes(InfoPageHandler.Info[] chapters)
    {
        chapters[PrizeChapter] = chapters[PrizeChapter] with { content = chapters[PrizeChapter].content + "\n\n\n\n" };
        return chapters;
    }

    protected static InfoPageHandler.Info[] EmptyChapters(int count) => [.. Enumerable.Repeat(new InfoPageHandler.Info("", ""), count)];

    /// <summary>Enters a stage with the hero in the middle.</summary>
    protected static IEnumerator coStartStage(int stageID, int fightType) =>
        SubSceneHome.coRequestBattle(stageID, fightType, [Carousel.GetCurHeroID()], [Carousel.GetCurSkinIndex()]);

    private IEnumerator coPanelUpdate()
    {
        while (true)
        {
            Poll();
            yield return new PyxWaitForSeconds(PollSeconds);
        }
    }
}
