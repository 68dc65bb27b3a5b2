/*
 * Walks through the lobby's fights: StagesTour through adventures and the daily, event and legend
 * stages, ArenaTour through matches, chests, the tower and the end of a season. Both drive one
 * GameRun through a Party, which clicks, waits and fights, and their Visit joins a click, a wait
 * and a picture. Steps depend on the screen left by the one before, so taking out a click may
 * leave the next without its button. To save play, server time is passed and some states are
 * written directly.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Runemarch.Server.People;
using Runemarch.Tests.Play;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Gallery;

/// <summary>The map of an adventure before and after a win, and the pages of daily, event and legend stages.</summary>
internal sealed class StagesTour : Tour
{
    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login", static options => options with
        {
            PrepareNewcomer = static (realm, player) =>
            {
                Seeds.Seasoned(realm, player);
                // One stage has its three stars, one lacks the third and one is open without any,
                // so the map has three different cases to show.
                player.State.Stages[4021] = new StageProgress { IsOpen = true, Stars = [true, true, true] };
                player.State.Stages[4022] = new StageProgress { IsOpen = true, Stars = [true, true, false] };
                player.State.Stages[4023] = new StageProgress { IsOpen = true };
            },
        });
        var party = new Party(run);
        run.In(static () => LobbyHeroScroller.SlideTo(2, 0, false));
        Visit("btnMenuStage", "levels");
        Visit("btnAdvStart", "map");
        Visit("btnAdventureInfo", "help");
        party.Click("newAdventureInfoPage btnBack");
        party.Click("btnEnterStage");
        party.Fight();
        // The waits add up from the end of the fight: stars at 1.2 seconds, unlock at 4.6 and
        // opened at 8.6. Changing one moves the later pictures too.
        party.Wait(1.2);
        Picture(run, "stars");
        party.Wait(3.4);
        Picture(run, "unlock");
        party.Wait(4);
        Picture(run, "opened");
        Visit("btnReturn", "waiting");
        party.Click("btnChallenge");
        Visit("btnAdvStart", "task");
        party.Click("btnReturn");
        party.Click("btnAdventureLevel");
        Visit("btnAdvStart", "practice");
        party.Click("btnReturn");
        Visit("btnDailySelect", "daily");
        Visit("btnDailyInfo", "daily_help");
        party.Click("infoPage btnBack");
        Visit("btnEventSelect", "event");
        Visit("btnWeaponHuntSelect", "legend");
        Visit("btnWeaponHuntInfo", "legend_help");
        // Picks the second label below selectMenu by its place, so a label added before it would
        // change what is clicked.
        party.Click(() => run.Find("selectMenu").GetAllBelow<Label>()[1]);
        Picture(run, "legend_prize");
        party.Click("infoPage btnBack");
        Visit("btnSelectFriendWeaponHunt", "friends");
        party.Click("InviteFriendsv svi00");
        party.Click("_conformPageClose");
        run.PassServerTime(TimeSpan.FromSeconds(2));
        run.PassServerTime(TimeSpan.FromSeconds(5));
        party.Wait(1.5);
        Picture(run, "legend_room");

        void Visit(string button, string name)
        {
            party.Click(button);
            party.Wait(1.2);
            Picture(run, name);
        }
    }
}

/// <summary>Matches and their search, the chests, the tower of an event, and the end of a season.</summary>
internal sealed class ArenaTour : Tour
{
    protected override void Walk()
    {
        // Both ends of the search time are 30 seconds, which makes its length certain: the picture
        // after 22 seconds still finds the search running, and passing 30 seconds on the server
        // ends it.
        using var run = new GameRun(Device(), "login", static options => options with { SearchTime = (30, 30) });
        var party = new Party(run);
        Visit("btnHeroPvp", "match");
        Visit("btnPvpTutorialSelect", "computer");
        party.Click("btnLadder2v2Select");
        party.Click("btnFriendPvp");
        party.Click("InviteFriendsv svi00");
        party.Click("_conformPageClose");
        Picture(run, "invited");
        run.PassServerTime(TimeSpan.FromSeconds(2));
        run.PassServerTime(TimeSpan.FromSeconds(5));
        party.Wait(1.5);
        Picture(run, "room");
        party.Click("btnExit");
        party.Click("btnHeroPvp");
        party.Click("btnFreeStart");
        party.Wait(22);
        Picture(run, "search");
        run.PassServerTime(TimeSpan.FromSeconds(30));
        party.Fight();
        party.Wait(1.3);
        Picture(run, "new_chest");

        party.Wait(2);
        // Three more chests join the one from the fight, so that the loop below has enough to
        // drag.
        run.Give(new Reward(GameDef.REWARD_TYPE_CHEST, 3, 1), new Reward(GameDef.REWARD_TYPE_CHEST, 4, 1), new Reward(GameDef.REWARD_TYPE_CHEST, 2, 1));
        Visit("Panel_lobby_Match btnPvpReward", "chests");
        run.OnServer(static (_, player) => player.State.Chests.Won[0] = 1);
        for (var place = 0; place < 2; place++)
        {
            // Place 0 is dragged from x = -225 and place 1 from x = -75, both to the same spot,
            // with a second between them to settle.
            run.Drag(run.Pixels(-225 + 150 * place, 330), run.Pixels(0, -200));
            party.Wait(1);
        }
        party.Wait(33);
        Picture(run, "queue");
        Visit("BtnPopInfo", "chest_help");
        party.Click("BtnClosePop");
        party.Click("Panel_pvp_reward btnBack");
        party.Click("btnBattleExit");

        Visit("btnMenuPvpEvent", "poster");
        Visit("btnPvpEventStart", "tower");
        Visit("btnOpenClearResult", "prizes");
        run.Click(run.Pixels(0, -600));
        party.Click("btnJoinFree");
        party.Click(Party.Yes);
        party.Click(Party.Ok);
        // Run can be null until the tower is joined, so this must follow the clicks above. A null
        // here would throw a NullReferenceException, which Tour.Take does not catch.
        run.OnServer(static (_, player) => (player.State.Run!.Wins, player.State.Run.Losses) = (3, 1));
        party.Click("btnEnterStage");
        run.PassServerTime(TimeSpan.FromSeconds(30));
        party.Fight();
        party.Wait(7);
        Picture(run, "climbed");
        Visit("btnOpenClearResult", "won");
        run.Click(run.Pixels(0, -600));
        party.Click("Panel_pvp_event btnBack");

        // Written into the client alone. No click opens the panel; it comes up during the wait.
        run.In(static () => (PlayerGlobal.Instance.Rank_Result, PlayerGlobal.Instance.Rank_Bonus_Result) = (3, 0));
        party.Wait(1.5);
        Picture(run, "season");
        Visit("Panel_Rank_Result btnClose", "season_reward");
        party.Click("Panel_Rank_Result btnClose");
        // The panel is made active first, because the next step takes it from PanelManager and
        // queues the coroutine on the panel's own worker.
        run.In(static () => PanelManager.Instance.SetPanelActive(PanelRankBonus.PanelName, true));
        party.Wait(0.2);
        run.In(static () =>
        {
            var bonus = PanelManager.Instance.GetPanel<PanelRankBonus>(PanelRankBonus.PanelName)!;
            bonus.CoroutineWorker.AddOrderedTask(bonus.ShowRankBonus(GameDef.REWARD_TYPE_GOLD, 0, 100));
        });
        party.Wait(1);
        Picture(run, "place_bonus");

        void Visit(string button, string name)
        {
            party.Click(button);
            party.Wait(1.2);
            Picture(run, name);
        }
    }
}
