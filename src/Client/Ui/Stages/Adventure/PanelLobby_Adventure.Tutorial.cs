using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Stages;

// What a tutorial may ask of the page.
public sealed partial class PanelLobby_Adventure
{
    private enum TutorialStep
    {
        ShowTasks = 1,
        StartTask = 2,
        ShowAdventure = 3,
        OpenMap = 4,
        StartAdventure = 5,
        TakeSpecialReward = 6,
        WaitUntilIdle = 7,
    }

    public override void onPanelTutorial(int[] parm)
    {
        const int practice = 2;
        var step = (TutorialStep)parm[0];
        var isIdle = CoroutineWorker.isDone;
        if (step is < TutorialStep.ShowTasks or > TutorialStep.TakeSpecialReward || (!isIdle && step is TutorialStep.StartTask or TutorialStep.StartAdventure))
            return;
        var taskLevel = parm is [_, practice, ..] ? eAdventureMode.Practice : eAdventureMode.Challenge;
        // A map that is open stays: closing it would drop the chosen stage.
        if (Page != LobbyType.AdventureList || step < TutorialStep.StartAdventure)
            SetLobbyShowType(LobbyType.Adventure);
        switch (step)
        {
            case TutorialStep.ShowTasks:
                ShowFirstHero(taskLevel);
                break;
            case TutorialStep.StartTask:
                SetStageLevel(taskLevel);
                MarkUIDirty();
                StartWithCentreHero(ManagerMatch.FIGHT_HERO_CHALLENGE);
                break;
            case TutorialStep.ShowAdventure:
                ShowFirstHero(eAdventureMode.Normal);
                break;
            case TutorialStep.OpenMap:
                Carousel.isLockHero = true;
                (ClientPrefs.LastUseHeroID, ClientPrefs.LastUseHeroSkinIndex) = (Carousel.GetCurHeroID(), Carousel.GetCurSkinIndex());
                SetLobbyShowType(LobbyType.AdventureList);
                break;
            case TutorialStep.StartAdventure:
                StartWithCentreHero(ManagerMatch.FIGHT_HERO_ADVENTURE);
                break;
            case TutorialStep.TakeSpecialReward when IsAtRest:
                TakeFirstSpecialReward();
                break;
        }
    }

    public override void onPanelWaitTutorial(int[] parm)
    {
        if ((TutorialStep)parm[0] == TutorialStep.WaitUntilIdle && CoroutineWorker.isDone)
            CompleteTutorialStep();
    }

    private void ShowFirstHero(eAdventureMode level)
    {
        const int firstHero = 2;
        Carousel.SlideTo(firstHero, 0, false);
        SetStageLevel(level);
    }

    private void StartWithCentreHero(int fightType)
    {
        Carousel.isLockHero = true;
        _ = CoroutineWorker / coRequestBattle(Carousel.GetCurHeroID(), Carousel.GetCurSkinIndex(), fightType);
    }

    private void TakeFirstSpecialReward()
    {
        Carousel.isLockHero = true;
        SetLobbyShowType(LobbyType.AdventureList);
        MarkUIDirty();
        OnClickSpecialReward(GetSortedStageList(_mode, ClientPrefs.LastUseHeroID).Find(static id => Stages.GetItem(id) is { SpecialRewardType: not 0 }));
    }
}
