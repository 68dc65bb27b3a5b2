using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Equipment;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Server;
using Runemarch.Server.Goods;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

/// <summary>What came of some evenings.</summary>
/// <param name="Fault">The first thing that wasn't as the player had left it, with all steps before it.</param>
public sealed record EveningsTale(int Seed, string? Fault, IReadOnlyList<string> Steps);

/// <summary>
/// A player gains, breaks, refines, lends and chooses at random. Each evening ends with a restart of game or server, another account on the
/// machine, or a second machine, and often with a cut link or a wrong date. The next match must be fought with exactly what was chosen.
/// </summary>
public sealed class Evenings : IDisposable
{
    private const int AnotherMachine = 5;
    private const int Nights = 6;

    private static readonly int[] heroes = [2, 3, 4];

    private readonly Random chance;
    private readonly TestServer server;
    private readonly List<string> steps = [];
    private GameRun game;

    /// <summary>The player's other machine, as it was left.</summary>
    private GameRun? elsewhere;

    private Evenings(int seed)
    {
        chance = new Random(seed);
        server = new TestServer(
            options => options with { Chance = new Random(seed), SearchTime = (1, 1), PrepareNewcomer = Wanderer.FirstOnly(Prepare) }, waitsForClient: true);
        game = new GameRun(server);
    }

    public static EveningsTale Live(int seed, int count)
    {
        using var life = new Evenings(seed);
        try
        {
            for (var evening = 0; evening < count; evening++)
                life.Spend();
            return new EveningsTale(seed, null, life.steps);
        }
        catch (InvalidOperationException fault)
        {
            return new EveningsTale(seed, $"seed {seed}: {fault.Message}\nafter\n{string.Join('\n', life.steps)}", life.steps);
        }
    }

    public void Dispose()
    {
        game.Dispose();
        elsewhere?.Dispose();
        server.Dispose();
    }

    private static void Prepare(Realm realm, Player player)
    {
        Seeds.Seasoned(realm, player);
        Outfitter.WellOff(realm, player);
        var state = player.State;
        (state.Crafting, state.UpgradeStones) = (90_000, 9_000);
        foreach (var hero in heroes)
            (state.HeroOf(hero).IsBought, state.HeroOf(hero).WeaponPages, state.HeroOf(hero).RunePages) = (true, 2, 2);
        state.Skins.UnionWith(SkinDataPacket.Instance.DataList.Select(static row => row.id));
    }

    private void Spend()
    {
        for (var acts = chance.Next(2, 8); acts > 0; acts--)
            Act();
        game.HearServer();
        var isCut = chance.Next(3) == 0;
        if (isCut)
        {
            Note("the link dies");
            game.CutLink();
        }
        Choose();
        var packed = Packed();
        var night = chance.Next(Nights);
        // From another machine nobody can see what hasn't left this one.
        if (isCut && night == AnotherMachine)
            AwaitLobby();
        Rest(night);
        if (Packed() is var found && found != packed)
            throw new InvalidOperationException($"Packed was\n{packed}\nand found is\n{found}");
        Fight(heroes[chance.Next(heroes.Length)]);
    }

    private string Packed() => new Outfitter(game).Packed(heroes);

    private void Fight(int hero)
    {
        var hand = new Outfitter(game);
        var chosen = hand.ChosenFor(hero);
        Note($"hero {hero} fights with {chosen}");
        if (hand.FightMatch(hero) is var fought && fought != chosen)
            throw new InvalidOperationException($"Chosen was\n{chosen}\nand fought is\n{fought}");
    }

    private void Note(string step) => steps.Add(step);

    private SingleHero Hero(int id) => game.In(() => ManagerHero.Instance.GetItem(id)!);

    /// <summary>Something that changes what there is.</summary>
    private void Act()
    {
        var weapons = game.In(static () => ManagerWeapon.Instance.GetItems().Where(static weapon => weapon.Count > 0).ToList());
        var runes = game.In(static () => ManagerRune.Instance.GetItems().Where(static rune => rune.Count > 0).ToList());
        switch (chance.Next(6))
        {
            case 0:
                var gift = new Reward(chance.Next(2) == 0 ? GameDef.REWARD_TYPE_WEAPON_UNIQUE : GameDef.REWARD_TYPE_RUNE_EPIC, 0, 1);
                Note($"a gift of type {gift.Type}");
                game.Give(gift);
                break;
            case 1:
                Break(EquipmentKind.Weapons, weapons[chance.Next(weapons.Count)].ID);
                break;
            case 2:
                Break(EquipmentKind.Runes, runes[chance.Next(runes.Count)].ID);
                break;
            case 3 when weapons.FindAll(static weapon => weapon.IsUnique) is { Count: > 0 } uniques:
                Refine(uniques[chance.Next(uniques.Count)].ID);
                break;
            case 4:
                var lent = weapons[chance.Next(weapons.Count)].ID;
                Note($"lend {lent}");
                game.In(() => NetSenderGlobal.Instance.SendSimpleCommand2(Protocol.CSIMP_CMD_SET_PLAYER_INFO, PLAYER_INFO_ACK.WEAPON, lent));
                break;
            default:
                Choose();
                break;
        }
        game.HearServer();
    }

    private void Break(EquipmentKind kind, int item)
    {
        Note($"break {item}");
        game.In(() => WorkshopOrder.Break(kind, item, 1));
    }

    private void Refine(int weapon)
    {
        var hand = new Outfitter(game);
        var details = hand.OpenDetails(weapon);
        if (details.btnFuncRefine0.buttonObject.Active)
            hand.Click(details.btnFuncRefine0.buttonObject);
        if (hand.IsAsked)
            hand.Yes();
        game.Wait(2);
        Note($"refine {weapon} to {details.ItemId}");
        game.In(static () => PanelManager.Instance.SetPanelActive(ShowWeaponPram.PanelName, false));
        game.Wait(0.3);
    }

    /// <summary>As the loadout's screens do it.</summary>
    private void Choose()
    {
        var hero = Hero(heroes[chance.Next(heroes.Length)]);
        var what = chance.Next(6);
        Note($"hero {hero.ID}: choice {what}");
        game.In(() =>
        {
            var (weapons, runes) = (hero.GetWeaponPage(chance.Next(hero.GetWeaponPageCount()))!, hero.GetRunePage(chance.Next(hero.RunePageCount))!);
            switch (what)
            {
                case 0:
                    weapons.AutoEquip(chance.Next(3));
                    break;
                case 1:
                    runes.AutoEquip(chance.Next(3));
                    break;
                case 2:
                    weapons.EquipList.RemoveRange(0, weapons.EquipList.Count / 2);
                    runes.RemoveRune(chance.Next(GameDef.MAX_HERO_RUNE_EQUIP_NUM));
                    break;
                case 3:
                    (hero.UseWeaponPage, hero.UseRunePage) = (chance.Next(hero.GetWeaponPageCount()), chance.Next(hero.RunePageCount));
                    break;
                case 4:
                    var skills = ManagerSkill.Instance.GetItems().Where(static skill => skill.State).OrderBy(_ => chance.Next()).Take(2).ToArray();
                    hero.SetSummonSkill(0, skills[0].ID);
                    hero.SetSummonSkill(1, skills[1].ID);
                    break;
                default:
                    HeroFacts.Wear(hero, chance.Next(2));
                    break;
            }
            hero.Save();
        });
    }

    /// <summary>It takes a player a second to go to another machine. All else may happen at once.</summary>
    private void Rest(int night)
    {
        var isWrong = chance.Next(4) == 0;
        if (isWrong)
        {
            Note("the date is a year ahead, until it is set right");
            server.SetDateAhead(TimeSpan.FromDays(365));
            game.RestartServer();
            server.SetDateAhead(TimeSpan.Zero);
        }
        switch (night)
        {
            case 0:
                Note("the server starts anew");
                game.RestartServer();
                break;
            case 1:
                Note("the server is killed");
                game.HearServer();
                server.RestartAsIfKilled();
                game.Wait(1);
                AwaitLobby();
                break;
            case 2:
                Note("the game is closed");
                game = game.StartAnew();
                game.SignIn();
                break;
            case 3:
                Note("the game is killed");
                game.HearServer();
                game = game.StartAnew(isKilled: true);
                game.SignIn();
                break;
            case 4:
                Note("another account");
                game.Wait(chance.Next(2));
                ChangePlayers();
                break;
            case AnotherMachine:
                Note("another machine");
                game.Wait(1);
                (game, elsewhere) = (elsewhere?.Reopen() ?? game.OnAnotherMachine(), game);
                break;
        }
        game.Wait(3);
        game.HearServer();
    }

    private void AwaitLobby()
    {
        if (!game.WaitUntil(static () => SceneGlobal.LoginState == eLoginState.Map_Ok, 60))
            throw new InvalidOperationException($"The player doesn't come back.\n{game.Read()}");
        game.Wait(4);
        game.HearServer();
    }

    private void ChangePlayers()
    {
        var (id, password) = game.In(static () => (DeskAccounts.Instance.PlayerID, DeskAccounts.Instance.OneClickPassword));
        foreach (var getIn in new Action[] { static () => DeskAccounts.Instance.CreateAccount(""), () => DeskAccounts.Instance.LoginByPlayerIDWithPassword(id, password) })
        {
            game.In(static () => GameGlobal.Instance.SwitchLogin());
            game.Await("btnGameStart");
            game.In(getIn);
            game.AwaitLobby();
        }
    }
}
