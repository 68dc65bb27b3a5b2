using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class CarouselTests : IDisposable
{
    private const float RingY = -70;

    private readonly GameRun game = new();
    private readonly List<int> chosen = [];

    private HeroScroll Ring => game.In(static () => SubSceneHome.LobbyHeroScroller.LinkHeroScroll!);

    private List<int> Heroes => game.In(static () => ManagerHero.Instance.GetSortHerosByWins().ConvertAll(static hero => hero.ID));

    public void Dispose() => game.Dispose();

    [Fact]
    public void Wheel_keys_clicks_and_drags_choose_a_neighbour_and_a_lock_stops_them()
    {
        (string How, Action Do, int Places)[] moves =
        [
            ("a click on the right card", () => game.Click(game.Pixels(220, RingY)), 1),
            ("down", () => game.Press(Key.Down), 1),
            ("up", () => game.Press(Key.Up), -1),
            ("the wheel", () => game.Host.Input.Scrolled(1), -1),
            ("a slow drag", () => game.Drag(game.Pixels(60, RingY), game.Pixels(-60, RingY), steps: 20), 1),
        ];
        var (heroes, ring) = (Heroes, Ring);
        foreach (var isLocked in new[] { false, true })
        {
            ring.isLockHero = isLocked;
            foreach (var (how, move, places) in moves)
            {
                var before = heroes.IndexOf(ring.GetCurHeroID());
                move();
                Settle();
                var expected = heroes[(before + (isLocked ? 0 : places) + heroes.Count) % heroes.Count];
                Assert.Equal((how, expected, expected), game.In(() => (how, PanelLobby.ChooseHeroID, ClientPrefs.LastUseHeroID)));
            }
        }
    }

    [Fact]
    public void A_flick_ends_on_a_card_with_one_report_however_many_heroes_there_are()
    {
        var ring = Ring;
        ring.SetHeroChooseCallback((hero, _) => chosen.Add(hero));
        foreach (var count in new[] { 4, 7, 8, 11 })
        {
            game.In(() => ring.SetHeroList(ManagerHero.Instance.GetSortHerosByWins()[..count]));
            Settle();
            chosen.Clear();
            game.Drag(game.Pixels(200, RingY), game.Pixels(-100, RingY), steps: 3);
            Settle();

            Assert.Equal([ring.GetCurHeroID()], chosen);
            Assert.Equal(0, ring.GetCurHeroHandler()!.Position.X, 0.001);
        }
    }

    [Fact]
    public void A_new_list_comes_back_to_the_chosen_hero_wherever_that_one_stands()
    {
        foreach (var hero in Heroes)
        {
            game.In(() =>
            {
                PanelLobby.ChooseHeroID = hero;
                PanelLobby.UpdateHeroList();
            });
            Settle();
            Assert.Equal((hero, hero), (Ring.GetCurHeroID(), game.In(static () => PanelLobby.ChooseHeroID)));
        }
    }

    [Fact]
    public void The_middle_card_opens_its_loadout()
    {
        game.Click(game.Pixels(0, RingY));
        game.Await("Panel_hero_equip");
        game.Press(Key.Escape);
        game.Await("btnHeroPvp");
    }

    private void Settle()
    {
        game.Step(5);
        game.WaitForLobby();
    }
}
