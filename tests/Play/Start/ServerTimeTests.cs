using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Server;
using Runemarch.Server.Goods;
using Runemarch.Server.People;
using Runemarch.Server.Tournaments;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class ServerTimeTests
{
    /// <summary>Letters end, chests and events run out, days and a season begin.</summary>
    [Fact]
    public void A_game_that_was_open_for_days_knows_what_one_knows_that_has_just_begun()
    {
        using var server = new TestServer(static options => options with { Chance = new Random(5), PrepareNewcomer = Prepare }, waitsForClient: true);
        // Two days before the season ends.
        server.Pass(TimeSpan.FromDays(4));
        using var game = new GameRun(server, isSeen: false);
        game.OnServer(static (realm, player) =>
        {
            Company.GiveMails(realm, player, 5);
            Company.GiveFriends(realm, player, 2);
            Guildsman.Seed(realm, player, "Watch");
        });
        game.StayOpen(TimeSpan.FromDays(3));
        var here = Settled(game);
        using var elsewhere = game.OnAnotherMachine();
        var there = Settled(elsewhere);
        string[] differences = [.. here.Except(there).Select(static line => "open: " + line), .. there.Except(here).Select(static line => "new: " + line)];
        Assert.True(differences.Length == 0, string.Join('\n', differences));

        static void Prepare(Realm realm, Player player)
        {
            Seeds.Busy(realm, player);
            var state = player.State;
            (state.Energy, state.Today.MatchMoney) = (0, 300);
            (state.Chests.Queue, state.Chests.Done) = ([1, 2], realm.Agenda.Seconds + 7200);
            state.Calendars.Clear();
            (state.TwoOnTwo.Score, state.Ranked.Wins) = (900, 5);
            state.Run = new TournamentRun { Group = 1, Wins = 1, Ends = Tournament.Find(1, realm.Agenda)!.Ends };
        }

        static List<string> Settled(GameRun client)
        {
            client.Wait(6);
            client.HearServer();
            return Knowledge.Of(client);
        }
    }

    /// <summary>Where two systems share a machine, its clock may be hours behind until the network sets it right.</summary>
    [Fact]
    public void A_running_game_follows_a_clock_that_is_set_forward()
    {
        using var server = new TestServer(waitsForClient: true);
        server.SetDateAhead(TimeSpan.FromHours(-8));
        server.Restart();
        using var game = new GameRun(server, isSeen: false);
        game.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, 50));
        server.SetDateAhead(TimeSpan.Zero);
        game.PassServerTime(TimeSpan.FromMinutes(10));
        Assert.Equal(60, game.In(static () => PlayerGlobal.Instance.Energy));
    }

    [Fact]
    public void A_running_game_gets_its_gifts_and_finds_them_again_after_the_server_was_off()
    {
        const int epicWeapon = 221;
        using var game = GameRun.Seeded(static (_, player) => player.State.Weapons.Remove(epicWeapon));
        var money = game.In(static () => PlayerGlobal.Instance.Money);
        game.Give(Reward.Money(140), new Reward(GameDef.REWARD_TYPE_WEAPON, epicWeapon, 1), new Reward(GameDef.REWARD_TYPE_HERO, 11, 1), new Reward(GameDef.REWARD_TYPE_SKIN, 21, 1));
        game.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, 50));
        Assert.Equal((money + 140, 10, 1, true, true), Seen());

        game.RestartServer(offFor: TimeSpan.FromHours(1));
        Assert.Equal((money + 140, 22, 1, true, true), Seen());
        game.PassServerTime(TimeSpan.FromDays(1));
        Assert.Equal(60, Seen().Energy);

        (int Money, int Energy, int Copies, bool Hero, bool Skin) Seen() => game.In(static () => (
            PlayerGlobal.Instance.Money, PlayerGlobal.Instance.Energy, ManagerWeapon.Instance.GetItem(epicWeapon)!.Count,
            ManagerHero.Instance.GetItem(11)!.isBought, ManagerHero.Instance.GetSkin(21)!.isBought));
    }
}
