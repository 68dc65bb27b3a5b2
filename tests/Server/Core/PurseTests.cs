using Runemarch.Client.Data;
using Runemarch.Server.Goods;
using Runemarch.Server.People;
using static Runemarch.Client.Data.GameDef;

namespace Runemarch.Tests.Server;

public sealed class PurseTests : IDisposable
{
    private readonly TestRealm home = TestRealm.WithContent();
    private readonly TestClient ada;

    public PurseTests() => ada = home.Enter("ada");

    private Purse Purse => home.Realm.Purse;

    private PlayerState State => ada.Player.State;

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData(REWARD_TYPE_ENERGY, 0, 366)]
    [InlineData(REWARD_TYPE_HERO, 11, 118)]
    [InlineData(REWARD_TYPE_WEAPON, 221, 506)]
    [InlineData(REWARD_TYPE_WEAPON, 110, 506)]
    [InlineData(REWARD_TYPE_RUNE, 303, 505)]
    [InlineData(REWARD_TYPE_CRAFTING, 0, 366)]
    [InlineData(REWARD_TYPE_UPGRADE_STONE, 0, 366)]
    [InlineData(REWARD_TYPE_MONEY, 0, 366)]
    [InlineData(REWARD_TYPE_GOLD, 0, 111)]
    [InlineData(REWARD_TYPE_STORE_GOLD, 0, 111)]
    [InlineData(REWARD_TYPE_DROP, 2001, 366)]
    [InlineData(REWARD_TYPE_SKIN, 21, 118)]
    [InlineData(REWARD_TYPE_EXP, 0, 366)]
    [InlineData(REWARD_TYPE_FRIEND_MAX, 0, 366)]
    [InlineData(REWARD_TYPE_SKILL, 18, 507)]
    [InlineData(REWARD_TYPE_RUNE_EPIC, 0, 505)]
    [InlineData(REWARD_TYPE_WEAPON_RARE, 0, 506)]
    [InlineData(REWARD_TYPE_WEAPON_UNIQUE2, 0, 506)]
    [InlineData(REWARD_TYPE_STAGE, 16110, 489)]
    [InlineData(REWARD_TYPE_DROP_CHOICE, 3, 488)]
    [InlineData(REWARD_TYPE_VIP, 2, 371)]
    public void Every_kind_of_reward_is_told_shown_and_kept(int type, int id, int push)
    {
        var before = ada.Stored();
        var given = Purse.Grant(ada.Player, RewardCause.Prize, new Reward(type, id, 1));
        home.Step();
        Assert.All(given, static reward => Assert.Equal(0, reward.InsteadCount));
        Assert.Superset(new HashSet<int> { push, 372 }, ada.HeardIds.ToHashSet());
        var after = ada.Stored();
        Assert.NotEqual(before, after);
        home.Restart();
        Assert.Equal(after, home.Enter("ada").Stored());
    }

    [Fact]
    public void What_finds_no_room_becomes_material()
    {
        var division = GameData.Instance.GetWeaponsData(221)!.Division;
        State.Weapons[111] = 98;
        var given = Purse.Give(ada.Player, new Reward(REWARD_TYPE_WEAPON, 221, 5), new Reward(REWARD_TYPE_WEAPON, 112, 2), new Reward(REWARD_TYPE_HERO, 2, 1));
        Assert.Equal([new Reward(REWARD_TYPE_WEAPON, 221, 2), new Reward(REWARD_TYPE_WEAPON, 221, 3, REWARD_TYPE_CRAFTING, 0, 3 * division)], given[..2]);
        Assert.Equal([false, true, true], given[2..].Select(static reward => reward.InsteadCount > 0));
        Assert.Equal((2, 1, 100 + given.Sum(static reward => reward.InsteadCount)), (State.Weapons[221], State.Weapons[112], State.Crafting));
    }

    [Theory]
    [InlineData(REWARD_TYPE_MONEY, 501, 3)]
    [InlineData(REWARD_TYPE_MONEY, -1, 3)]
    [InlineData(REWARD_TYPE_GOLD, 101, 35)]
    [InlineData(REWARD_TYPE_ENERGY, 61, 42)]
    [InlineData(REWARD_TYPE_HERO, 1, 1)]
    public void A_price_that_cannot_be_paid_says_what_is_missing(int type, int price, int code) =>
        Assert.Equal(code, Assert.Throws<Refusal>(() => Purse.Pay(ada.Player, type, price)).Code);

    [Fact]
    public void Free_gold_goes_first_and_a_weapon_that_is_gone_is_lent_no_more()
    {
        (State.BoughtGold, State.LentWeapon) = (50, 103);
        Purse.Pay(ada.Player, REWARD_TYPE_GOLD, 120);
        Purse.Pay(ada.Player, REWARD_TYPE_WEAPON, 1, 103);
        Assert.Equal((0, 30, 103), (State.FreeGold, State.BoughtGold, State.LentWeapon));
        Purse.Pay(ada.Player, REWARD_TYPE_WEAPON, 1, 103);
        Assert.Equal(0, State.LentWeapon);
    }

    [Fact]
    public void Energy_and_days_go_on_while_the_server_is_off()
    {
        Purse.Pay(ada.Player, REWARD_TYPE_ENERGY, 50);
        State.Today.DailyRuns = 3;
        home.Sleep(TimeSpan.FromSeconds(200));
        // Paying doesn't cost the time that the next point has grown.
        Purse.Pay(ada.Player, REWARD_TYPE_ENERGY, 5);
        home.Restart(offFor: TimeSpan.FromSeconds(700));
        var again = home.Enter("ada").Player;
        Assert.Equal((8, 3), (Purse.Has(again, REWARD_TYPE_ENERGY), again.State.Today.DailyRuns));
        home.Restart(offFor: TimeSpan.FromDays(3));
        again = home.Enter("ada").Player;
        Assert.Equal((60, 0), (Purse.Has(again, REWARD_TYPE_ENERGY), again.State.Today.DailyRuns));
    }

    [Fact]
    public void Each_level_is_a_deed_and_opens_its_features()
    {
        var levels = new List<int>();
        home.Realm.Deeds.Done += (_, deed) => levels.AddRange(deed.Kind == DeedKind.LevelReached ? [deed.Id] : []);
        Assert.DoesNotContain(FunctionStateManager.FUNCTION_TYPE_GUILD, State.Features);
        Purse.Give(ada.Player, Reward.Exp((int)home.Realm.Rules.GetLevel(home.Realm.Rules.GetLevel(0).To).To));
        home.Step();
        Assert.Equal([2, 3], levels.Take(2));
        Assert.Contains(FunctionStateManager.FUNCTION_TYPE_GUILD, State.Features);
        Assert.Contains(371, ada.HeardIds);
    }

    [Fact]
    public void A_gift_of_choice_waits_for_the_player_and_is_taken_once()
    {
        Purse.Give(ada.Player, new Reward(REWARD_TYPE_DROP_CHOICE, 3, 1));
        home.Restart();
        var again = home.Arrive("ada");
        Assert.Contains(488, again.HeardIds);
        Assert.Equal([0, 0, 1, 0], new[] { 3, -1, 1, 2 }.Select(card => (int)again.Ask(52, message => message.I32(3).I32(card)).ReadUInt8()));
        Assert.Equal((true, false), (again.Player.State.OwnsHero(5), again.Player.State.OwnsHero(6)));
    }

    [Fact]
    public void A_game_master_has_commands_that_give()
    {
        using var own = new TestRealm(static options => options with { GameMasters = ["gm"], ContentFolder = Engine.ContentFolder.Find() });
        var master = own.Arrive("gm");
        Assert.Contains(374, master.HeardIds);
        var state = master.Player.State;
        var before = (state.FreeGold, state.Money);
        foreach (var line in new[] { "addgold 7", "addgold 9 1", "addmoney -5", "addmoney", "" })
            master.Tell(2, message => message.U8(0).Text(line));
        Assert.Equal((before.FreeGold + 7, 9, before.Money), (state.FreeGold, state.BoughtGold, state.Money));
        master.Tell(2, static message => message.U8(0).Text("powerkvq"));
        Assert.All(own.Realm.Rules.Heroes, hero => Assert.Equal(own.Realm.Rules.PlayableHeroes.Contains(hero), state.OwnsHero(hero)));
    }
}
