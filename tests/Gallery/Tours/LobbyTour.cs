/*
 * Tours the lobby of a busy account: its modes, the quest board, a hero for sale, and then notes,
 * an invitation and the news. Visit is the common step of pressing, waiting and photographing, and
 * goes home afterwards only when asked. Where it doesn't, the next button is on the page just
 * opened, so those calls form chains that must keep their order. Server changes are made through
 * OnServer and have to reach the client before they can be photographed.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Server.Goods;
using Runemarch.Server.People;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>The camp, its modes, the board of quests, an invitation and the news.</summary>
internal sealed class LobbyTour : Tour
{
    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login", static options => options with { PrepareNewcomer = Seeds.Busy });
        run.Wait(3);
        Picture(run, "home");
        Visit(run, "btnHeroPvp", "matches", isLeft: true);
        Visit(run, "btnMenuPvpEvent", "tourney", isLeft: true);
        Visit(run, "btnMenuStage", "stages");
        Visit(run, "btnDailySelect", "daily");
        Visit(run, "btnEventSelect", "event", isLeft: true);
        Board(run);
        ForSale(run);
        Messages(run);
    }

    /// <summary>
    /// With isLeft the run turns home after the picture; without it the page stays open for the
    /// next press, as stages does for daily and event.
    /// </summary>
    private void Visit(GameRun run, string button, string name, bool isLeft = false)
    {
        run.Click(button);
        run.Wait(1.5);
        Picture(run, name);
        if (isLeft)
            run.TurnTo(SubSceneHome.LobbyType.Home);
    }

    private void Board(GameRun run)
    {
        Visit(run, "btnMenuEvent", "expert");
        run.Click("btnDelete");
        run.Wait(0.5);
        // Confirms the deletion asked for just before, and the picture shows what took the quest's
        // place.
        Visit(run, "_yesnoPageBtnYes", "replaced");
        Visit(run, "btnMissionDaily", "dailies");
        Visit(run, "btnReward", "reward");
        run.Click(run.Pixels(0, 500));
        run.Click("btnMissionAchievement");
        run.Wait(0.5);
        Visit(run, "btnShowAllMission", "achievements", isLeft: true);
    }

    /// <summary>A hero who is only lent for matches, on a page of stages.</summary>
    private void ForSale(GameRun run)
    {
        const int hero = 3;
        run.OnServer(static (realm, player) =>
        {
            // Marks the hero as lent for matches only, so a page of stages offers it for sale. The
            // money comes along for the purchase, and SendHeroes brings the change to the client.
            player.State.HeroOf(hero).FreeUse = SingleHero.HERO_FREE_STATE_PVP;
            realm.Purse.Give(player, Reward.Money(20000), Reward.Gold(2000));
            player.SendHeroes(hero);
        });
        run.TurnTo(SubSceneHome.LobbyType.Adventure);
        run.In(static () => SubSceneHome.LobbyHeroScroller.SlideTo(hero, 0, false));
        run.Wait(3);
        Picture(run, "for_sale");
        run.Click("btnBuyHeroGold");
        // Short enough to catch the purchase as it happens; the 2 seconds after it let it finish
        // before the page changes.
        run.Wait(0.35);
        Picture(run, "bought");
        run.Wait(2);
        run.TurnTo(SubSceneHome.LobbyType.Home);
    }

    private void Messages(GameRun run)
    {
        run.OnServer(static (realm, player) => realm.Deeds.Report(player, DeedKind.StageWon, 4001, detail: ManagerMatch.FIGHT_HERO_ADVENTURE));
        run.Wait(1);
        Picture(run, "done");
        // Waits for the quest's note to clear, so that it does not cover the invitation.
        run.WaitUntil(static () => SceneGlobal.Instance.isMissionNoteEmpty(), 30);
        run.In(static () =>
        {
            var invite = new SingleInvite { FightType = ManagerMatch.FIGHT_FREE_1V1, PlayerName = "Bob", HeroID = 2 };
            // The invitation lasts 5 seconds: it is photographed after 2, and 4 more bring the
            // count to 6, so it has run out before the news opens.
            invite.timer.Start(5);
            ManagerMatch.Instance.AddInvite(invite);
        });
        run.Wait(2);
        Picture(run, "invited");
        run.Wait(4);
        run.Open("news", new PanelNews.aNewsData(PanelNews.eNewsType.Banner, ["/pages/news", "/pages/game"]));
        Picture(run, "news");
        run.Open("journey");
        Picture(run, "journey");
        Visit(run, "btnNews", "letter");
        run.Click("btnFold");
        run.In(static () => SceneGlobal.Show_Webview("/pages/help"));
        run.Wait(1.5);
        Picture(run, "web_page");
    }
}
