using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>What the player's gold buys, against the real server.</summary>
public sealed class GoldTests : IDisposable
{
    private readonly GameRun game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Energy_is_bought_for_gold_once_some_is_missing()
    {
        Press();
        Answer("_conformPageBtnYes");
        Assert.False(game.Shows("_buyEnergyButton"));

        EnterAdventure();
        Assert.True(game.WaitUntil(static () => PlayerGlobal.Instance.Energy < PlayerGlobal.Instance.MaxEnergy));
        var gold = game.In(static () => ManagerPayStore.Instance.nTotalPoint);

        Press();
        Answer("_buyEnergyButton");

        Assert.True(game.WaitUntil(static () => PlayerGlobal.Instance.Energy == PlayerGlobal.Instance.MaxEnergy));
        Assert.Equal(gold - game.In(static () => GameData.GetUseNumValue(2, 0)), game.In(static () => ManagerPayStore.Instance.nTotalPoint));
    }

    [Fact]
    public void A_fallen_hero_is_revived_for_gold()
    {
        var gold = game.In(static () => ManagerPayStore.Instance.nTotalPoint);
        var hero = game.LetHeroFall();
        Answer("_yesnoPageBtnYes");

        Assert.True(game.WaitUntil(() => !hero.isSoul && !hero.isDead));
        Assert.Equal(gold - game.In(static () => GameData.GetUseNumValue(26, 1)), game.In(static () => ManagerPayStore.Instance.nTotalPoint));
    }

    private void EnterAdventure()
    {
        const int firstAdventure = 4011;
        game.In(() => SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(
            StageManager.Instance.coRequestEnterStage(firstAdventure, [1, 0], [0, 0], ManagerMatch.FIGHT_HERO_ADVENTURE, false)));
    }

    private void Press() => game.In(static () => SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(MsgboxCase.showPopEnergy(null!)));

    private void Answer(string button)
    {
        Assert.True(game.WaitUntil(() => game.Shows(button)));
        game.Wait(0.3);
        game.Click(button);
        Assert.True(game.WaitUntil(static () => SceneGlobal.Instance.isMsgboxEmpty()));
    }
}
