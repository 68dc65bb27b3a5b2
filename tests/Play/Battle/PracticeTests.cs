using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Battle;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class PracticeTests
{
    public static TheoryData<int> Stages()
    {
        using var game = new GameRun();
        return new TheoryData<int>(game.In(static () => PracticeRun.FindStages().ConvertAll(static row => row.id)));
    }

    [Theory]
    [MemberData(nameof(Stages))]
    public void Every_skill_can_be_practised_with_taps_alone(int id)
    {
        using var game = new GameRun();
        game.Step(3);
        var stage = game.In(() => GameData.Instance.GetStageData(id)!);
        var practice = new PracticeRun(game, stage);
        var index = stage.sortid - 1;
        var hero = game.In(static () => SceneBattle.Instance.CurrentPlayer!);
        var (mana, price) = game.In(() => (hero.Mana, hero.GetHeroSkill(index)!.skillData!.NeedMp));
        Assert.True(practice.Cast(index), $"{hero.name} finds nothing to use it on");
        Assert.Equal(mana - price, game.In(() => hero.Mana));
        Assert.Empty(game.In(static () => SceneBattle.Instance.chessFactory.CharList.FindAll(static unit => !unit.isDead && !StandsOnItsCell(unit))));
    }

    [Fact]
    public void A_practice_has_weapons_to_try_and_a_target_that_lets_one_try()
    {
        const int toll = 15011, odra = 1;
        using var game = new GameRun();
        game.EnterStage(toll, ManagerMatch.FIGHT_PRACTICE, odra);
        for (var turn = 0; turn < 4; turn++)
        {
            Assert.True(game.WaitUntil(static () => SceneBattle.Instance is { isPlayerControl: true } battle && battle.CanUseBattleStore(), 60), game.Read());
            game.Wait(1);
            if (turn == 0)
                Assert.Equal(8, game.In(static () => SceneBattle.Instance.CurrentPlayer!.storeWeapon.Count(static offer => offer.weaponID > 0)));
            game.Click("UIBtnTurn");
            game.Wait(2);
        }
        var (life, most) = game.In(static () => SceneBattle.Instance.chessFactory.GetHeroByPID(PlayerGlobal.Instance.playerID)[0] is var hero ? (hero.hpBase, hero.maxHp) : default);
        Assert.InRange(life, most * 3 / 4, most);

        // Who has tried enough has lost nothing.
        game.In(static () => SceneBattle.Instance.SendSurrender(SceneBattle.Instance.CurrentPlayer!.objID));
        Assert.True(game.WaitUntil(() => game.Shows("lbYouLose"), 60), game.Read());
        Assert.Equal(("Practice over", ""), (game.Text("lbYouLose"), game.Text("lbReason")));
    }

    [Fact]
    public void Whoever_holds_a_resting_skill_reads_why_it_rests()
    {
        const int practiceOfAfterYou = 15111, rooted = 102;
        using var game = new GameRun();
        game.Step(3);
        _ = new PracticeRun(game, game.In(static () => GameData.Instance.GetStageData(practiceOfAfterYou)!));
        game.In(static () =>
        {
            var hero = SceneBattle.Instance.CurrentPlayer!;
            hero.AddBuff(rooted, hero);
            hero.ForceUpdateCharAbility();
        });
        game.Wait(1);
        var button = game.In(() => GameRun.PlaceOf(game.Host, PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName)!.btnHeroSkill[0].Object));
        game.Host.Input.PointerMoved(Input.LeftButton, button.X, button.Y);
        game.Step();
        game.Host.Input.PointerDown(Input.LeftButton, button.X, button.Y);
        game.Wait(1.5);
        Assert.Contains("your hero can't move", game.Read());
    }

    private static bool StandsOnItsCell(CharObject unit)
    {
        var way = unit.GetRoot()!.Position - Map.Instance.MapToWorldPoint(unit.chessPosition, unit.volume);
        return (way with { Y = 0 }).Length() < 0.01f;
    }
}
