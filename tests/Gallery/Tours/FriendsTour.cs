/*
 * Plays a legend with two clients on one server, from the invitation to the moment one player
 * gives up. Walk makes the accounts friends and takes a hero from Ada; Room then gathers both in a
 * party, and Battle plays on from there. The runs and their Party are fields set at the start of
 * Walk, so the helpers work only while it is running. Steps given to the Party without a named run
 * are for both players.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Server.Goods;
using Runemarch.Server.Social;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>A legend for two: the room, a turn that one of them has ended, and the one who stays alone with both heroes.</summary>
internal sealed class FriendsTour : Tour
{
    private const int Wren = 4;

    private GameRun ada = null!;
    private GameRun bob = null!;
    private Party both = null!;

    protected override void Walk()
    {
        using var first = ada = new GameRun(Device(), "login", static options => options with
        {
            PrepareNewcomer = static (realm, player) =>
            {
                Seeds.Seasoned(realm, player);
                player.State.Friends.Clear();
                // Runs for each newcomer on the shared server. Ada finds nobody but herself and is
                // left alone; Bob, who comes second, finds her and is befriended.
                if (realm.People.FindByName("Ada") is { } friend && friend != player)
                    FriendDesk.Befriend(friend, player);
            },
        });
        // Declared second and so disposed first, while the run whose server it plays on still
        // exists.
        using var second = bob = new GameRun(ada.Server, device: Device());
        both = new Party(ada, bob);
        both.Until(static _ => ManagerFriend.Instance.FriendList.Count == 1);
        ada.OnServer(static (_, player) =>
        {
            player.State.Heroes.Remove(Wren);
            // The client is told of the loss, or it would go on showing the hero as owned.
            player.SendHeroes(Wren);
        });
        Choose(ada, 3);
        Choose(bob, 2);
        Room();
        Battle();
    }

    private static void Choose(GameRun game, int hero) => game.In(() => SubSceneHome.LobbyHeroScroller.SlideTo(hero, 0, false));

    private void Room()
    {
        both.Click("btnMenuStage");
        both.Click("btnWeaponHuntSelect");
        both.Wait(1);
        ada.Click(ada.Pixels(250, 390));
        both.Click("btnSelectFriendWeaponHunt");
        both.Click("InviteFriendsv svi00");
        Picture(ada, "invited");
        both.Click("_conformPageClose");
        both.Click("Panel_frame btnInvite", bob);
        both.Click("_InvitePageBtnYes", bob);
        both.Wait(2);
        both.Click("btnBattleStart", bob);
        both.Wait(1);
        Picture(ada, "mate_ready");
        // Ada turns to the hero she lost for the sale picture, and must turn back to one she owns
        // before starting.
        Choose(ada, Wren);
        both.Wait(2);
        Picture(ada, "hero_for_sale");
        Choose(ada, 3);
        both.Wait(1);
        Picture(bob, "awaits_mate");
        // Ada presses start after Bob has, which gives the pictures of each side waiting.
        both.Click("btnBattleStart", ada);
        both.Until(static game => game.Shows("Panel_hero_prepare"));
        both.Wait(1);
        Picture(ada, "choosing");
    }

    private void Battle()
    {
        both.Begin();
        both.Wait(2);
        ada.Click("UIBtnTurn");
        both.Wait(2.5);
        Picture(ada, "turn_ended");
        Picture(bob, "mate_waits");
        both.Wait(2);
        // Bob surrenders for himself alone, which leaves Ada to lead both heroes.
        bob.In(static () => SceneBattle.Instance.SendSurrender(0));
        both.Wait(3);
        Picture(ada, "leads_both");
    }
}
