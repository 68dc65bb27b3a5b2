using System.Text.RegularExpressions;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Equipment;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Server;
using Runemarch.Server.People;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

/// <summary>
/// Bea's first days, once in a fresh world, and once where Ada has played in the same program before, where the date was more than a year
/// ahead on the first evening, and the link died under the last change.
/// </summary>
public sealed partial class UsedWorldTests
{
    private const int Saffi = 3;

    private static readonly string[] screens = ["hero", "weapon", "rune", "shop", "mail", "friend", "guild", "playerinfo", "config", "equip_weapon", "equip_rune"];

    private static readonly LobbyType[] pages =
        [LobbyType.Match, LobbyType.Adventure, LobbyType.Daily, LobbyType.Event, LobbyType.Legend_Friend, LobbyType.PvpEvent, LobbyType.System, LobbyType.Home];

    [Fact]
    public void A_used_world_is_the_same_as_a_fresh_one()
    {
        var (fresh, used) = (Live(isUsed: false), Live(isUsed: true));
        foreach (var (one, other) in fresh.Zip(used))
            Assert.Equal(one, other);
    }

    /// <summary>Ada has looked around, and signs out while a pack that she has just paid is on its way.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    public void Whoever_signs_in_next_has_nothing_in_mind_that_a_new_machine_would_not_have(int seed)
    {
        using var server = new TestServer(static options => options with { Chance = new Random(5), PrepareNewcomer = Prepare }, waitsForClient: true);
        using var game = Wanderer.Fiddle(new GameRun(server), seed, acts: 60);
        var ada = new Shopper(game);
        ada.Enter();
        ada.Touch(9);
        ada.Press(Shopper.WithMoney);
        ada.SayYes();
        Assert.True(game.WaitUntil(static () => NetManager.Instance.IsBlocking));
        LetSomebodyElseIn(game);
        var here = Settled(game);
        using var elsewhere = game.OnAnotherMachine();
        var there = Settled(elsewhere);
        Assert.Equal(there, here);
    }

    /// <summary>The link breaks before the server hears of it, so that it is asked for again, or under the answer.</summary>
    [Theory]
    [InlineData("mail", "svMails/svi01", false)]
    [InlineData("mail", "svMails/svi01", true)]
    [InlineData("mail", "btnReciveAll", false)]
    [InlineData("mail", "btnReciveAll", true)]
    [InlineData("lottery", "btnEnergy", true)]
    [InlineData("mail", "svMails/svi01", false, true)]
    [InlineData("mail", "btnReciveAll", false, true)]
    public void What_is_taken_as_the_link_breaks_is_gone_from_the_open_page_too(string screen, string button, bool isHeard, bool isPageLeft = false)
    {
        using var server = new TestServer(static options => options with { Chance = new Random(5), PrepareNewcomer = Prepare }, waitsForClient: true);
        using var game = new GameRun(server);
        game.OnServer(static (realm, player) => Company.GiveMails(realm, player, 4));
        game.Open(screen);
        var framesLeft = isHeard ? 1 : 0;
        game.Stepping = () => game.In(() =>
        {
            if (NetManager.Instance is not { IsBlocking: true, IsConnected: true } || framesLeft-- > 0)
                return;
            game.Stepping = null;
            NetManager.Instance.Disconnect();
        });
        game.Click(button);
        Assert.True(game.WaitUntil(() => game.Stepping is null));
        if (isPageLeft)
            game.In(static () => LobbyWays.BackWithBar());
        game.AwaitLobby();
        while (game.WaitUntil(() => game.CanPress("_conformPageBtnYes"), 3))
            game.Click("_conformPageBtnYes");
        game.Open("config");
        game.Open("home");
        var here = Settled(game);
        using var elsewhere = game.OnAnotherMachine();
        Assert.Equal(Settled(elsewhere), here);
    }

    /// <summary>
    /// Of what goes out without an answer: here the weapon for friends, with its screen open until the link is back or the program is started
    /// anew, and a tour that was seen.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void What_is_chosen_on_a_dying_link_counts_unless_another_machine_has_a_newer_choice(bool isNewerElsewhere, bool isKilled)
    {
        const int before = 103;
        const int chosen = 105;
        const int newer = 221;
        const int tour = 200;
        using var server = new TestServer(static options => options with { Chance = new Random(5), PrepareNewcomer = Prepare }, waitsForClient: true);
        var game = new GameRun(server);
        game.In(static () => NetSenderGlobal.Instance.SendSimpleCommand2(Protocol.CSIMP_CMD_SET_PLAYER_INFO, PLAYER_INFO_ACK.WEAPON, before));
        game.HearServer();
        game.Open("weapon");
        game.MuteLink();
        game.In(static () =>
        {
            ManagerWeapon.Instance.SupportWeaponID = chosen;
            PanelManager.Instance.MarkPanelDirty(PanelWeapon.PanelName);
            FunctionStateManager.Instance.SetUITutorial(tour);
        });
        game.Wait(2);
        if (isNewerElsewhere)
            game.OnServer(static (_, player) => player.State.LentWeapon = newer);
        if (isKilled)
        {
            game = game.StartAnew(isKilled: true);
            game.SignIn();
        }
        game.Wait(60);
        game.HearServer();
        var expected = isNewerElsewhere ? newer : chosen;
        Assert.Equal((expected, true), game.OnServer(static (_, player) => (player.State.LentWeapon, player.State.ScreenTutorials.Contains(tour))));
        Assert.Equal(expected, game.In(static () => ManagerWeapon.Instance.SupportWeaponID));
        game.Dispose();
    }

    /// <summary>Ada breaks weapons while the link is dead, and signs out before any of it has been heard.</summary>
    [Fact]
    public void What_one_player_still_had_to_break_is_not_taken_from_the_next()
    {
        using var server = new TestServer(static options => options with { Chance = new Random(5), PrepareNewcomer = Prepare }, waitsForClient: true);
        using var game = new GameRun(server);
        var before = game.OnServer(static (_, player) => player.State.Weapons.Values.Sum());
        game.MuteLink();
        game.In(static () =>
        {
            foreach (var weapon in ManagerWeapon.Instance.GetItems().Where(static weapon => weapon.Count > 1).Take(5))
                WorkshopOrder.Break(EquipmentKind.Weapons, weapon.ID, 1);
        });
        game.Wait(1);
        LetSomebodyElseIn(game);
        game.Wait(3);
        Assert.Equal(before, game.OnServer(static (_, player) => player.State.Weapons.Values.Sum()));
    }

    /// <summary>What Bea sees and has at first, after a restart, in a match, and on a second machine.</summary>
    private static List<string> Live(bool isUsed)
    {
        using var server = new TestServer(static options => options with { Chance = new Random(5), SearchTime = (1, 1), PrepareNewcomer = Prepare }, waitsForClient: true);
        var ada = Roam(new GameRun(server));
        if (isUsed)
        {
            server.SetDateAhead(TimeSpan.FromDays(420));
            ada.RestartServer();
            LetSomebodyElseIn(ada);
        }
        else
        {
            ada.Dispose();
        }
        var bea = isUsed ? ada : new GameRun(server);
        List<string> found = [.. Look(bea)];
        SpendEvening(bea, isUsed);
        server.SetDateAhead(TimeSpan.Zero);
        bea.RestartServer();
        bea.RestartServer(TimeSpan.FromDays(1));

        bea = bea.StartAnew();
        bea.SignIn();
        found.AddRange([.. Look(bea), new Outfitter(bea).FightMatch(Saffi)]);
        using (var elsewhere = bea.OnAnotherMachine())
            found.AddRange(Look(elsewhere));
        bea.Dispose();
        return found;
    }

    private static List<string> Settled(GameRun client)
    {
        client.Wait(6);
        client.HearServer();
        return Knowledge.Of(client);
    }

    internal static void LetSomebodyElseIn(GameRun game)
    {
        game.In(static () => GameGlobal.Instance.SwitchLogin());
        game.Await("btnGameStart");
        game.In(static () => DeskAccounts.Instance.CreateAccount(""));
        game.AwaitLobby();
    }

    private static void Prepare(Realm realm, Player player)
    {
        Seeds.Seasoned(realm, player);
        Outfitter.WellOff(realm, player);
        foreach (var hero in player.State.Heroes.Values)
            hero.IsBought = true;
    }

    /// <summary>Ada looks at everything, and leaves nothing as it stood at first.</summary>
    private static GameRun Roam(GameRun game)
    {
        foreach (var screen in screens)
            Open(game, screen);
        game.Open("shop", new[] { 3 });
        game.Open("home");
        foreach (var page in pages)
            game.TurnTo(page);
        game.In(static () =>
        {
            foreach (var level in new[] { ConfigVar.adventureLevel, ConfigVar.weaponHuntLevel, ConfigVar.PvpEventSelect, ConfigVar.panel_friend_mode })
                ClientPrefs.SetConfigVarInt(level, level == ConfigVar.adventureLevel ? 2 : 1);
            ClientPrefs.LastUseHeroID = 4;
            PanelLobby.ShowQuests(PanelLobby.eActivityMode.Achievement);
        });
        return Wanderer.Fiddle(game, seed: 3, acts: 100);
    }

    private static void SpendEvening(GameRun game, bool isCut)
    {
        var hand = new Outfitter(game);
        game.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, 50));
        var screen = hand.OpenLoadout(PanelHeroEquip.eheroEqMode.Weapon, Saffi);
        game.Wait(1);
        hand.ThrowAway(screen.btnOnWeapon[2]);
        game.HearServer();
        if (isCut)
            game.CutLink();
        hand.ThrowAway(screen.btnOnWeapon[0]);
        game.Wait(10);
        game.HearServer();
    }

    private static void Open(GameRun game, string screen) =>
        game.Open(screen, screen == "hero" ? new PanelHeroParm { PanelHeroMode = ePanelHeroMode.HeroEquip } : null);

    private static IEnumerable<string> Look(GameRun game)
    {
        game.Wait(3);
        yield return new Outfitter(game).Packed(2, Saffi, 4);
        yield return Seen(game);
        foreach (var screen in screens)
        {
            Open(game, screen);
            game.Wait(1);
            yield return $"{screen}\n{Seen(game)}";
        }
        game.Open("home");
        foreach (var page in pages)
        {
            game.TurnTo(page);
            game.Wait(2);
            yield return $"{page}\n{Seen(game)}";
        }
    }

    /// <summary>All that can be read and pressed, but for what changes by itself, and the account's number.</summary>
    private static string Seen(GameRun game) =>
        string.Join('\n', game.Read().Split('\n').Where(static line => !line.Contains("runHorse") && !line.Contains("lbAccount")).Select(static line => Times().Replace(line, "#")));

    [GeneratedRegex(@"\d+:\d+(:\d+)?( \w\w)?|\d+ (day|hour|minute|second)s?|\d+ ?[dhms]\b")]
    private static partial Regex Times();
}
