using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Lobby;
using Xunit;
using static Runemarch.Client.Ui.Heroes.PanelHeroEquip;

namespace Runemarch.Tests.Play;

public sealed class SkillCardTests
{
    [Fact]
    public void Every_skill_has_a_demonstration_in_which_it_is_cast()
    {
        using var run = new GameRun(firstScene: "gallery");
        run.Step(3);
        foreach (var stage in run.In(PracticeRun.FindStages))
        {
            var index = stage.sortid - 1;
            var skill = run.In(() => GameData.Instance.GetMonsterData(SkinDataPacket.Instance.GetHeroSkin(stage.needhero[0], 0)!.MonsterID)!.Skill[index]);
            var battle = run.In(() => run.Host.Assets.Load<byte[]>(NetBattleQueue.BuiltInFolder + skill.ToText()));
            var casts = 0;
            var isOver = battle is not null && ReplayRun.Play(battle, speed: 4, atEnd: scene =>
                casts = scene.chessFactory.GetHeroByPID(1)[0].Record.GetRecordData(RecordType.Skill1 + index)).Phase == PhaseState.GameResult;
            Assert.True(isOver && casts > 0, $"The demonstration of {skill} is out of date: gallery demonstrations");
        }
    }

    [Fact]
    public void Watching_and_practising_lead_back_to_the_hero()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        hand.OpenLoadout(eheroEqMode.Weapon);
        run.Wait(1);
        hand.Click(hand.Loadout.skillHandler[1]);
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
            player.State.SummonSkills.Remove(springWater);
        });
        var hand = new Outfitter(run);
        run.In(static () => SceneLobby.Current!.ShowPanel(PanelSkill.PanelName));
        run.Wait(1);
        var screen = hand.Panel<PanelSkill>(PanelSkill.PanelName);
        hand.Click(screen.BtnOpenPopSearch);
        hand.Click(screen.btnSearch[(int)PanelSkill.eSkillSearchFlag.NOT_HOLD - 1]);
        hand.Click(screen.BtnClosePopSearch);
        Assert.Equal(springWater, Assert.Single(screen.skillPages.cells, static cell => cell.Object.Active).GetSkillID());
        run.In(static () => PanelManager.Instance.SetPanelActive(PanelSkill.PanelName, false));

        var pages = hand.OpenLoadout(eheroEqMode.Skill).skillPages;
        run.Wait(1);
        hand.Click(pages.btnNext, 1.5);
        hand.Click(pages.cells.Last(static cell => cell.Object.Active));
        run.Click("btnMoneyBuy");
        hand.Yes();
        hand.Yes();
        Assert.Equal((true, 48500), run.OnServer(static (_, player) => (player.State.SummonSkills.Contains(springWater), player.State.Money)));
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
        Assert.Equal((true, 1850), run.OnServer(static (_, player) => (player.State.HeroOf(pim).IsBought, player.State.FreeGold)));
        Assert.False(screen.BtnGroup._btnGold.ActiveInHierarchy);
    }

    private static void AssertBackAtTheStory(GameRun run, Outfitter hand)
    {
        Assert.True(run.WaitUntil(static () => PanelManager.Instance.PanelIsActive(PanelName), 30), run.Read());
        run.Wait(2);
        Assert.Equal((Outfitter.Corin, true), (hand.Loadout.Hero!.ID, hand.Loadout.gpPageStory.Active));
    }
}
