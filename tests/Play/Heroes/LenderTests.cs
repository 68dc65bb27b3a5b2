/*
 * Checks the order in which PanelHeroPrepare offers the people who lend a weapon, and that its
 * list is complete. SortLenders gets hand-made or server-made lenders together with a hero's ID,
 * and the order of names or weapons that comes back is compared. ListLenders is asked for the full
 * list after the stock of names has been cut down.
 */
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Server.People;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>Who lends a weapon for a match.</summary>
public sealed class LenderTests : IDisposable
{
    private const int Corin = 2, Sabre = 105, GateOfCorin = 111, BeltOfAnotherHero = 122, Axe = 9021, Jar = 9022, Stove = 9013;

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so each case has its own game
    /// and Dispose ends it.
    /// </summary>
    private readonly KitPage page = new();

    public void Dispose() => page.Dispose();

    [Fact]
    public void Weapons_that_the_hero_can_use_come_first_then_friends_then_the_rare()
    {
        (string Name, int Relation, int Weapon)[] lenders =
        [
            ("foreign", SinglePlayer.FRIEND_RELATION_TYPE_FRIEND, BeltOfAnotherHero), ("plain", SinglePlayer.FRIEND_RELATION_TYPE_NONE, Sabre),
            ("rare", SinglePlayer.FRIEND_RELATION_TYPE_FANS, GateOfCorin), ("friend", SinglePlayer.FRIEND_RELATION_TYPE_FRIEND, Sabre),
        ];
        // The lender of another hero's belt comes last although he is a friend. Among the usable
        // weapons the friend's plain sabre goes before the rarer 111, and that before the same
        // sabre from a stranger.
        var sorted = page.Game.In(() => PanelHeroPrepare.SortLenders(
            lenders.Select(static lender => new SinglePlayer { szName = lender.Name, nRelationType = lender.Relation, nWeapon = lender.Weapon }), Corin));

        Assert.Equal(["friend", "rare", "plain", "foreign"], sorted.Select(static lender => lender.szName));
    }

    /// <summary>The first friends of a newcomer lend these three, each once a day.</summary>
    [Theory]
    [InlineData(1, new[] { Jar, Stove, Axe })]
    [InlineData(3, new[] { Axe, Stove, Jar })]
    [InlineData(Corin, new[] { Axe, Stove, Jar })]
    public void Of_equal_weapons_the_one_that_suits_the_hero_is_taken(int hero, int[] weapons)
    {
        var sorted = page.Game.In(() => PanelHeroPrepare.SortLenders(
            MadeUpPeople.Ids.TakeLast(3).Select(static id => new SinglePlayer { nWeapon = MadeUpPeople.MakeState(id, new Server.RuleBook(""), 0).LentWeapon }), hero));

        Assert.Equal(weapons, sorted.Select(static lender => lender.nWeapon));
    }

    [Fact]
    public void There_are_always_twelve_with_names_of_their_own()
    {
        page.Game.In(static () =>
        {
            // Two names for twelve people.
            var names = RandomNameDataPacket.Instance.DataList;
            // Two names can't tell twelve people apart, so the list has to make the rest differ by
            // itself.
            names.RemoveRange(2, names.Count - 2);
        });
        var lenders = page.Game.In(PanelHeroPrepare.ListLenders);

        Assert.Equal(12, lenders.Select(static lender => lender.szName).Distinct().Count());
        Assert.All(lenders, lender => Assert.NotNull(page.Game.In(() => ManagerWeapon.Instance.GetItem(lender.nWeapon))));
    }
}
