/*
 * Plays the client as a user would and checks what it tells about skills, what can be bought from
 * the hero screens, and where closing a screen leads. Tests that need no account start a GameRun
 * in the gallery and step a few frames before reading design data. The others seed an account
 * through Outfitter, which then also opens panels, clicks and answers questions. Purchases are
 * judged by the account inside run.OnServer, not by what the screen shows.
 */
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Equipment;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;
using static Runemarch.Client.Ui.Heroes.PanelHeroEquip;

namespace Runemarch.Tests.Play;

public sealed class SkillCardTests
{
    [Fact]
    public void Every_skill_has_a_demonstration_in_which_it_is_cast_and_hits()
    {
        // Whoever falls at once shows no push and no stun. Only Wren's skills go on from there.
        const int wren = 4;
        using var run = new GameRun(firstScene: "gallery");
        run.Step(3);
        foreach (var stage in run.In(PracticeRun.FindStages))
        {
            // sortid counts from 1, while Skill and the records from RecordType.Skill1 on are
            // indexed from 0. A sortid of 3 gives index 2, hence Skill[2] and Skill1 + 2.
            var index = stage.sortid - 1;
            var skill = run.In(() => GameData.Instance.GetMonsterData(SkinDataPacket.Instance.GetHeroSkin(stage.needhero[0], 0)!.MonsterID)!.Skill[index]);
            var battle = run.In(() => run.Host.Assets.Load<byte[]>(NetBattleQueue.BuiltInFolder + skill.ToText()));
            // Both a placeholder in the description and a damage share above 0 are needed. A
            // missing row gives false, and the skill is then held to less below.
            var promisesDamage = run.In(() => GameData.Instance.GetSkillData(skill) is { } row && row.Description.Contains('{') && row.PAttackDamage + row.PMagicDamage > 0);
            var (casts, damage, isSeenWhole) = (0, 0, false);
            // A demonstration that can't be loaded leaves isOver false without being played, so it
            // fails at the assertion with the skill's name instead of crashing here.
            var isOver = battle is not null && ReplayRun.Play(battle, speed: 4, frames: 3000, atEnd: scene =>
            {
                var record = scene.chessFactory.GetHeroByPID(1)[0].Record;
                (casts, damage) = (record.GetRecordData(RecordType.Skill1 + index), record.GetRecordData(RecordType.AttackPoint));
                // Somebody in team 2 has to be left alive, hurt and still movable, or the damage
                // alone wouldn't prove that the whole hit can be seen.
                isSeenWhole = stage.needhero[0] == wren || scene.chessFactory.CharList.Exists(static unit =>
                    !unit.isDead && unit.IsInTeam(2) && unit.hpBase < unit.maxHp && !unit.IsStatusCantBeMoved() && !unit.IsMagicCantBeMoved());
            }).Phase == PhaseState.GameResult;
            // A finished replay with at least one cast is demanded of each skill; damage and a
            // surviving target only of those that promise damage, since && binds before ||.
            Assert.True(isOver && casts > 0 && (damage > 0 && isSeenWhole || !promisesDamage), $"The demonstration of {skill} is out of date: gallery demonstrations");
        }
    }

    [Fact]
    public void A_skill_tells_its_strength_also_where_no_unit_gives_it_a_number()
    {
        using var run = new GameRun(firstScene: "gallery");
        run.Step(3);
        run.In(static () =>
        {
            foreach (var language in new[] { "en", "big5", "cn" })
            {
                GameData.Instance.LoadDesignDataFromBundle(language);
                foreach (var row in SkillDataPacket.Instance.DataList.Where(static row => row.Description.Contains('{')))
                {
                    // Shares of 0 are passed over. A row with a PAttackDamage of 60 and no other
                    // share must contain "60% " even though null is given for the unit.
                    foreach (var share in new[] { row.PAttackDamage, row.PMagicDamage, row.PMaxHp }.Where(static share => share > 0))
                        Assert.Contains(share.ToText() + "% ", GameData.Instance.GetSkillFormatDes(row.id, null));
                }
            }
        });
    }

    [Fact]
    public void A_summoner_skill_that_costs_mana_says_so_in_words_since_its_picture_has_no_drop()
    {
        const int lastSummonerSkill = 27;
        using var run = new GameRun(firstScene: "gallery");
        run.Step(3);
        run.In(static () =>
        {
            foreach (var language in new[] { "en", "big5", "cn" })
            {
                GameData.Instance.LoadDesignDataFromBundle(language);
                // With a NeedMp of 3 the description must hold " 3 ", then at most one unbroken
                // word, then the opening of link 1. The blank in front keeps a 13 from passing for
                // a 3.
                foreach (var row in SkillDataPacket.Instance.DataList.Where(static row => row.id <= lastSummonerSkill && row.NeedMp > 0))
                    Assert.Matches($@" {row.NeedMp} \S*\[link=1\]", row.Description);
            }
        });
    }

    [Fact]
    public void Watching_and_practising_lead_back_to_the_hero()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        hand.OpenLoadout(eheroEqMode.Weapon);
        run.Wait(1);
        hand.Click(hand.Loadout.skillHandler[1]);
        // In MAP_STATE_LOOK the button only brings up a page to close; afterwards the state and
        // the lobby must be as they were.
        run.In(static () => ManagerMatch.Instance.MapState = ManagerMatch.MAP_STATE_LOOK);
        run.Click("btnDemonstration");
        run.Wait(1);
        run.Click("_conformPageClose");
        run.Wait(1);
        Assert.Equal((ManagerMatch.MAP_STATE_LOOK, "lobby"), run.In(static () => (ManagerMatch.Instance.MapState, SceneController.Instance.CurScene?.SceneName)));
        // With the state cleared the same button plays the demonstration, which ends in a
        // question. Declining it has to bring back the loadout.
        run.In(static () => ManagerMatch.Instance.MapState = ManagerMatch.MAP_STATE_NONE);
        run.Click("btnDemonstration");
        Assert.True(run.WaitUntil(() => hand.IsAsked, 40), run.Read());
        hand.No();
        AssertBackAtTheStory(run, hand);

        hand.Click(hand.Loadout.skillHandlerInfoPgae[2]);
        run.Click("btnShowSkill");
        Assert.True(run.WaitUntil(static () => SceneBattle.Instance is { curState: PhaseState.Hero }, 40), run.Read());
        Assert.Equal(15022, run.In(static () => GameGlobal.Instance.StageID));
        run.In(static () => GameGlobal.Instance.SwitchLobby());
        AssertBackAtTheStory(run, hand);
    }

    [Fact]
    public void A_summoner_skill_that_the_list_of_all_shows_as_missing_is_bought_beside_a_hero()
    {
        const int springWater = 18;
        using var run = GameRun.Seeded(static (realm, player) =>
        {
            Outfitter.WellOff(realm, player);
            // Has to follow WellOff, which fills the account. This skill is then the only one
            // missing, as the filter check below demands.
            player.State.SummonSkills.Remove(springWater);
        });
        var hand = new Outfitter(run);
        run.Open("skill");
        run.Wait(1);
        var screen = hand.Panel<PanelSkill>(PanelSkill.PanelName);
        hand.Click(screen.BtnOpenPopSearch);
        hand.Click(screen.btnSearch[(int)PanelSkill.eSkillSearchFlag.NOT_HOLD - 1]);
        hand.Click(screen.BtnClosePopSearch);
        Assert.Equal(springWater, Assert.Single(screen.skillPages.cells, static cell => cell.Object.Active).GetSkillID());
        hand.Click(screen.btnBack, 1);
        Assert.False(screen.IsActive);

        var pages = hand.OpenLoadout(eheroEqMode.Skill).skillPages;
        run.Wait(1);
        hand.Click(pages.btnNext, 1.5);
        hand.Click(pages.cells.Last(static cell => cell.Object.Active));
        run.Click("btnMoneyBuy");
        hand.Yes();
        hand.Yes();
        // Summoner skills are sold under their id plus 300, so 318 here, and Price1 is taken from
        // the 50000 in Money.
        Assert.Equal((true, 50000 - run.In(static () => GameData.Instance.GetShopData(300 + springWater)!.Price1)), run.OnServer(static (_, player) => (player.State.SummonSkills.Contains(springWater), player.State.Money)));
    }

    [Fact]
    public void A_hero_is_bought_from_its_own_page()
    {
        const int pim = 3;
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        run.Open("herostatus", new HeroStatusPram { HeroID = pim });
        run.Wait(1);
        var screen = hand.Panel<PanelHeroStatus>(PanelHeroStatus.PanelName);
        hand.Click(screen.BtnGroup._btnGold);
        hand.Yes();
        hand.Yes();
        // Heroes are sold under their own id, 3 here; Price2 comes off the 2000 in FreeGold.
        Assert.Equal((true, 2000 - run.In(static () => GameData.Instance.GetShopData(pim)!.Price2)), run.OnServer(static (_, player) => (player.State.HeroOf(pim).IsBought, player.State.FreeGold)));
        Assert.False(screen.BtnGroup._btnGold.ActiveInHierarchy);

        // A skin is offered when it is turned to, and not again for a tap on its picture.
        hand.Click(screen.BtnSkinNext, 2);
        hand.No();
        hand.Click(screen.heroBigHandler);
        Assert.False(hand.IsAsked, run.Read());
    }

    [Fact]
    public void What_a_screen_explains_is_read_on_that_screen()
    {
        const int thrust = 221;
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        var screen = hand.OpenLoadout(eheroEqMode.Rune);
        hand.Click(screen.btnGoWear, 1.5);
        var shelf = hand.Panel<PanelEquipRune>(PanelEquipRune.PanelName);
        Assert.NotEqual("", ReadWhileHolding(run, hand.PlaceOf(shelf.Label_Rune_Type[0].Object)));

        run.In(static () => HeroFacts.ExplainSkill(thrust, SkillShowMode.Status));
        run.Wait(1);
        var text = hand.Panel<PanelSkillInfo>(ShowSkillParam.PanelName).lbSkillContent;
        Assert.Equal("Armour is taken off physical damage.", ReadWhileHolding(run, PlaceOfLink(run, text)));
        Assert.True(text.Object.ActiveInHierarchy);
    }

    [Fact]
    public void Escape_closes_a_card_before_the_screen_under_it()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        string Seen() => run.In(static () => string.Join(' ', new[] { ShowWeaponPram.PanelName, ShowSkillParam.PanelName, PanelWeapon.PanelName }.Where(PanelManager.Instance.PanelIsActive)));
        run.Open("weapon");
        run.Wait(1);
        hand.OpenDetails(111);
        run.In(static () => HeroFacts.ExplainSkill(221, SkillShowMode.Status));
        run.Wait(1);
        List<string> seen = [];
        for (var presses = 0; presses < 3; presses++)
        {
            run.Press(Key.Escape);
            run.Wait(1);
            seen.Add(Seen());
        }
        // The skill card was opened last and goes first, then the weapon card, then the shelf. The
        // empty string means that none of the three is active.
        Assert.Equal([$"{ShowWeaponPram.PanelName} {PanelWeapon.PanelName}", PanelWeapon.PanelName, ""], seen);
    }

    /// <summary>What the explanation on the screen says.</summary>
    private static string ReadWhileHolding(GameRun run, Vector2 place)
    {
        run.Host.Input.PointerMoved(Input.LeftButton, place.X, place.Y);
        run.Step(3);
        run.Host.Input.PointerDown(Input.LeftButton, place.X, place.Y);
        run.Wait(1.5);
        // Read while the button is still down. A tooltip counts only above an alpha of 0.9, so one
        // that is fading is ignored. None gives an empty string, which the callers' assertions
        // reject.
        var seen = run.In(() => run.Host.Roots.SelectMany(static root => root.GetAllBelow<PYXTooltip>())
            .FirstOrDefault(static tip => tip.text is { FinalAlpha: > 0.9f })?.text!.Text ?? "");
        run.Host.Input.PointerUp(Input.LeftButton, place.X, place.Y);
        run.Wait(1);
        return seen;
    }

    /// <summary>
    /// Tries a grid of 40 by 40 points over the label and takes the last that hits a link, going
    /// from corners[0] towards corners[2]. Last throws when the text has no link. The point lies in
    /// the world, so the camera of the label's layer turns it into the screen position that the
    /// pointer needs.
    /// </summary>
    private static Vector2 PlaceOfLink(GameRun run, Label text) => run.In(() =>
    {
        var (corners, camera) = (text.WorldCorners, run.Host.Drawing.CameraOf(text.Object.Layer)!);
        var places = from row in Enumerable.Range(0, 40)
                     from column in Enumerable.Range(0, 40)
                     select new Vector3(float.Lerp(corners[0].X, corners[2].X, column / 40f), float.Lerp(corners[0].Y, corners[2].Y, row / 40f), corners[0].Z);
        var screen = camera.WorldToScreen(places.Last(place => text.LinkAt(place) is not null));
        return new Vector2(screen.X, screen.Y);
    });

    private static void AssertBackAtTheStory(GameRun run, Outfitter hand)
    {
        // PanelName is that of PanelHeroEquip, brought in by the static using. The further wait
        // gives the panel time to settle before its hero and page are checked.
        Assert.True(run.WaitUntil(static () => PanelManager.Instance.PanelIsActive(PanelName), 30), run.Read());
        run.Wait(2);
        Assert.Equal((Outfitter.Corin, true), (hand.Loadout.Hero!.ID, hand.Loadout.gpPageStory.Active));
    }
}
