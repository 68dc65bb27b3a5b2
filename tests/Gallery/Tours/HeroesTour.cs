/*
 * Shows the hero list in two modes, one hero's loadout and story, the status and skill pages, and
 * the preparation for a battle. Walk seeds the account and opens the pages; Pages works on the
 * loadout, Story carries on from the panel Pages left open, and Preparation comes last because it
 * leaves the lobby for a skirmish. Going home between pages gives the next one a known start.
 * Controls are pressed through the Outfitter, which takes the panel's own objects, or by name
 * through the run.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Tests.Play;
using static Runemarch.Client.Ui.Heroes.PanelHeroEquip;

namespace Runemarch.Tests.Gallery;

/// <summary>The list of heroes, a hero's loadout and story, the pages about one hero and all skills, and the preparation for a battle.</summary>
internal sealed class HeroesTour : Tour
{
    private const int Wren = 4;

    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login", static options => options with
        {
            PrepareNewcomer = static (realm, player) =>
            {
                Seeds.Seasoned(realm, player);
                Outfitter.WellOff(realm, player);
                // Taken away after seeding, so that some skills are still unowned when the pages
                // offer them for sale.
                player.State.SummonSkills.ExceptWith([18, 20, 21]);
            },
        });
        var hand = new Outfitter(run);
        run.Open("hero", new PanelHeroParm { PanelHeroMode = ePanelHeroMode.HeroEquip });
        Picture(run, "list");
        run.Open(LobbyWays.Home);
        run.Open("hero", new PanelHeroParm { PanelHeroMode = ePanelHeroMode.ChangeHead });
        run.Wait(1);
        // Switched on by hand, so that the picture includes this part of the panel.
        run.In(() => hand.Panel<PanelHero>(PanelHero.PanelName).myShowHero.Active = true);
        Picture(run, "list_picture");
        Pages(run, hand);
        Story(run, hand);
        run.Open("herostatus", new HeroStatusPram { HeroID = Wren });
        Picture(run, "status");
        run.Click("btnGoBack");
        run.Open(LobbyWays.Home);
        run.Open("skill");
        run.Wait(1);
        Picture(run, "all_skills");
        Preparation(run, hand);
    }

    private void Pages(GameRun run, Outfitter hand)
    {
        var screen = hand.OpenLoadout(eheroEqMode.Weapon);
        run.Wait(1);
        Picture(run, "weapons");
        hand.PickUp(screen.weaponTabs[0].tab);
        // The tab is held over its neighbour for the picture, then let go at another spot, not on
        // that neighbour.
        hand.MoveTo(hand.PlaceOf(screen.weaponTabs[1].tab.Object));
        Picture(run, "dragging");
        hand.LetGo(run.Pixels(0, 0));
        hand.Click(screen.btnAutoWear);
        Picture(run, "presets");
        hand.Click(screen.btnAutoEquipReturn);
        // Here index 2 is runes and 0 is skills; the preparation panel further down numbers its
        // pages differently.
        hand.Click(screen.btnPageCmd[2], 1);
        Picture(run, "runes");
        hand.Click(screen.runeTabs[3].tab, 1);
        Picture(run, "page_for_sale");
        hand.Click(screen.btnPageCmd[0], 1);
        Picture(run, "skills");
        hand.Click(screen.skillPages.btnNext, 1.5);
        // The last page may be only partly filled, so inactive cells are passed over; Last throws
        // if none is active.
        hand.Click(screen.skillPages.cells.Last(static cell => cell.Object.Active));
        Picture(run, "skill_for_sale");
        // A press away from the popup puts it away before the next skill is opened.
        run.Click(run.Pixels(0, -600));
        run.Wait(0.5);
        hand.Click(screen.skillHandler[1]);
        Picture(run, "own_skill");
        run.Click(run.Pixels(0, -600));
        run.Wait(0.5);
    }

    private void Story(GameRun run, Outfitter hand)
    {
        var screen = hand.Loadout;
        hand.Click(screen.btnHeroStory, 1.5);
        Picture(run, "figure");
        hand.Click(screen.btnModelBackGround, 2);
        hand.Click(screen.BtnPopInfo);
        Picture(run, "help");
        hand.Click(screen.btnAbility);
        Picture(run, "help_numbers");
        hand.Click(screen.BtnClosePop);
        hand.Click(screen.BtnClosePop);
        run.Open(LobbyWays.Home);
        // The loadout opens again for another hero, yet screen is kept, so this relies on the
        // panel being the same object as before.
        run.Open("heroequip", new HeroEquipPram { HeroID = Wren, entranceMode = eEntranceMode.Story, skinMode = eSkinShowMode.ForceHide });
        Picture(run, "story");
        hand.Click(screen.BtnSkinNext[1], 2);
        Picture(run, "skin");
        hand.Click(screen.btnModelBackGround, 2);
        Picture(run, "skin_for_sale");
        hand.Click(screen.skillHandlerInfoPgae[1]);
        run.Click("btnDemonstration");
        // The demonstration is a battle of its own. The pattern also copes with the scene not
        // being there yet, when Instance is null.
        run.WaitUntil(static () => SceneBattle.Instance is { curState: PhaseState.HeroAfterTurn }, 30);
        run.Wait(1.5);
        Picture(run, "demonstration");
        run.WaitUntil(() => hand.IsAsked, 30);
        // Declines the question that ends the demonstration, then waits for the loadout panel to
        // return; leaving earlier would start the next steps in the wrong scene.
        hand.No();
        run.WaitUntil(static () => PanelManager.Instance.PanelIsActive(PanelName), 30);
        run.Wait(2);
    }

    private void Preparation(GameRun run, Outfitter hand)
    {
        run.EnterSkirmish(hero: 1);
        run.WaitUntil(() => run.Shows("Btn_start"), 60);
        run.Wait(1.5);
        var screen = hand.Panel<PanelHeroPrepare>(PanelHeroPrepare.PanelName);
        foreach (var (page, name) in new[] { (1, "weapons"), (2, "runes"), (3, "skills") })
        {
            // Pages 1 to 3 are weapons, runes and skills on this panel.
            hand.Click(screen.btnPageCmd[page]);
            Picture(run, "prepare_" + name);
        }
    }
}
