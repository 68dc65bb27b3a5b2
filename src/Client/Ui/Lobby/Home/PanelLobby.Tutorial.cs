/*
 * Turns the numbered commands of a tutorial into moves through the lobby, and starts lessons as
 * stages. onPanelTutorial takes the first number, gets an action for it from TutorialCommand, runs
 * it and has the panel redrawn. Most actions turn to a page first and set the hero or the fight
 * type after that. Where a command needs a hero the player owns, the carousel slides to FirstHero
 * if the current one is not bought.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Tutorial;
using static Runemarch.Client.Net.ManagerMatch;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

// A tutorial takes the player to what it is about to explain.
public sealed partial class PanelLobby
{
    /// <summary>Everybody owns this one.</summary>
    private const int FirstHero = 2;

    /// <summary>
    /// Lessons are consecutive stages from here on: lesson 0 is stage 61, lesson 3 is stage 64.
    /// </summary>
    private const int FirstLesson = 61;

    /// <summary>Starts a lesson, counted from 0. Not from a room or a search: the others would wait in vain.</summary>
    public static void goTutLevel(int Level)
    {
        if (!LobbyWays.IsFree())
            return;
        SceneBattle.ResetTutorial();
        StageManager.Instance.RequestTutorialStage(FirstLesson + Level);
    }

    /// <summary>The hero may be changed again.</summary>
    public void ResetTutorial() => HeroScroller.isLockHero = false;

    /// <summary>
    /// Only the first element counts. A null or empty array fails the pattern and an unknown number
    /// gives null; in both cases nothing runs and nothing is redrawn.
    /// </summary>
    public override void onPanelTutorial(int[] parm)
    {
        if (parm is [var command, ..] && TutorialCommand(command) is { } carryOut)
        {
            carryOut();
            MarkUIDirty();
        }
    }

    /// <summary>
    /// A hero without an entry counts as not owned.
    /// </summary>
    private static bool Owns(int hero) => ManagerHero.Instance.GetItem(hero) is { isBought: true };

    private static void SlideToFirstHero() => LobbyHeroScroller.SlideTo(FirstHero, 0, false);

    /// <summary>
    /// The hero is checked even if the page was already the current one and SetLobbyShowType
    /// returned at once.
    /// </summary>
    private static void ShowWithOwnHero(LobbyType page)
    {
        SetLobbyShowType(page);
        if (!Owns(LobbyHeroScroller.GetCurHeroID()))
            SlideToFirstHero();
    }

    /// <summary>
    /// Runs the two in order. The parameters also give lambdas and method groups the delegate type
    /// that + needs.
    /// </summary>
    private static Action Both(Action first, Action second) => first + second;

    /// <summary>
    /// Numbers without an entry, such as 3 and 10, give null. The page comes before the fight type
    /// in each pair, because leaving the legend page can set the fight type back to FIGHT_NONE.
    /// </summary>
    private Action? TutorialCommand(int command) => command switch
    {
        1 => Both(SlideToFirstHero, static () => SetLobbyShowType(LobbyType.Adventure)),
        2 => () => ShowBoard(activityMode),
        4 => () => TurnTo(LobbyType.Home),
        5 => ShowWeaponsOfOwnHero,
        6 => Both(static () => SetLobbyShowType(LobbyType.Match), () => ChooseFightType(FIGHT_2V2_AI)),
        7 => Both(static () => ShowWithOwnHero(LobbyType.Match), static () => Match.FightType = FIGHT_FREE_1V1),
        8 => static () => ShowWithOwnHero(LobbyType.Daily),
        9 => Both(static () => ShowWithOwnHero(LobbyType.Match), static () => Match.FightType = FIGHT_RANK_1V1),
        11 => static () => LobbyWays.Open("lottery"),
        12 => static () => LobbyWays.Open("login_bonus"),
        13 => () => ShowBoard(eActivityMode.Daily),
        14 => static () => LobbyWays.GoToPage(LobbyType.Adventure),
        15 => () => ShowBoard(eActivityMode.Expert),
        16 => static () => LobbyWays.GoToMatchPage(FIGHT_FREE_1V1),
        17 => static () => SceneLobby.Current?.ShowPanel(SceneLobby.TutorialListPanel, PanelNewbieTutor.Parameter.YesOrNo),
        18 => () => ShowBoard(eActivityMode.Achievement),
        19 => Both(static () => ShowWithOwnHero(LobbyType.Match), () => ChooseFightType(FIGHT_2V2_AI)),
        20 => SlideToFirstHero,
        21 => Both(static () => ShowWithOwnHero(LobbyType.Match), () => ChooseFightType(FIGHT_RANK_2V2)),
        _ => null,
    };

    private void ShowBoard(eActivityMode list)
    {
        TurnTo(LobbyType.System);
        ShowQuests(list);
    }

    /// <summary>
    /// With an unowned hero 7 chosen, the carousel slides to hero 2 and the loadout opens for 2.
    /// The ID is passed from the local, so the loadout need not wait for the slide to change
    /// ChooseHeroID.
    /// </summary>
    private void ShowWeaponsOfOwnHero()
    {
        var hero = Owns(ChooseHeroID) ? ChooseHeroID : FirstHero;
        if (hero != ChooseHeroID)
            SlideToFirstHero();
        OpenLoadout(new HeroEquipPram { HeroID = hero, heroEqMode = PanelHeroEquip.eheroEqMode.Weapon });
    }
}
