/*
 * Tries to enter stages from the client and checks whether it refuses, and with which words, or
 * goes on to wait for the server. Enter prepares the player's state and starts the request; the
 * tests then look at the message box, at IsBlocking and at the list of players. xUnit builds a new
 * instance for each case, so each has its own game, which Dispose closes.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class StageEntryTests : IDisposable
{
    private readonly GameRun game = new(firstScene: "gallery");

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The last number is the text of the refusal, 0 where entry goes ahead, and -1 where nothing
    /// happens and no box appears. Enter makes only hero 1 bought, yet hero 3 may enter the
    /// practice stage.
    /// </summary>
    [Theory]
    [InlineData(99999, 1, ManagerMatch.FIGHT_1V1_AI, 37)]
    [InlineData(4012, 1, ManagerMatch.FIGHT_HERO_ADVENTURE, 38)]
    [InlineData(3, 2, ManagerMatch.FIGHT_1V1_AI, 39)]
    [InlineData(1001, 1, ManagerMatch.FIGHT_DAILY, 40)]
    // The limit of a day holds for daily runs alone.
    [InlineData(1001, 1, ManagerMatch.FIGHT_1V1_AI, 0)]
    [InlineData(4011, 1, ManagerMatch.FIGHT_HERO_ADVENTURE, 42)]
    [InlineData(3, 99, ManagerMatch.FIGHT_1V1_AI, -1)]
    [InlineData(3, 1, ManagerMatch.FIGHT_1V1_AI, 0)]
    [InlineData(15021, 3, ManagerMatch.FIGHT_PRACTICE, 0)]
    public void Whoever_may_not_enter_a_stage_hears_why(int stage, int hero, int fightType, int text)
    {
        const int nothing = -1;
        // Stage 4011 is open, so the low energy of 2 is what leads to text 42.
        Enter(stage, hero, fightType, energy: stage == 4011 ? 2 : 100);

        Assert.Equal(text > 0, game.Shows("Panel_Msgbox"));
        Assert.Equal(text == 0, game.In(static () => NetManager.Instance.IsBlocking));
        if (text > 0)
            Assert.Contains(game.In(() => GameData.GetCommonString(text, GameData.GetRewardName(GameDef.REWARD_TYPE_HERO, hero))), game.Read());
        if (text is > 0 or nothing)
            Assert.Equal(0, game.In(static () => ManagerMatch.Instance.PlayerList.Count));
    }

    [Theory]
    [InlineData(GameDef.REWARD_TYPE_CRAFTING)]
    [InlineData(GameDef.REWARD_TYPE_UPGRADE_STONE)]
    [InlineData(GameDef.REWARD_TYPE_MONEY)]
    [InlineData(GameDef.REWARD_TYPE_GOLD)]
    public void A_stage_may_cost_something(int kind)
    {
        // The price must be in place before Enter starts the request. The box has to name the kind
        // that is wanting, and the client must not be left waiting.
        game.In(() => (StageManager.Instance.GetItem(3)!.CostType, StageManager.Instance.GetItem(3)!.CostNum) = (kind, 5));
        Enter(3, 1, ManagerMatch.FIGHT_1V1_AI, energy: 100);
        Assert.Contains(game.In(() => GameData.GetCommonString(1, GameData.GetRewardName(kind, 0))), game.Read());
        Assert.False(game.In(static () => NetManager.Instance.IsBlocking));
    }

    /// <summary>
    /// Stage 4012 stays out of the opened ones, and all 3 daily runs count as used. The closing
    /// wait gives the added task time to run before anything is checked.
    /// </summary>
    private void Enter(int stage, int hero, int fightType, int energy)
    {
        game.Step(2);
        game.In(() =>
        {
            var stages = StageManager.Instance;
            foreach (var id in new[] { 3, 1001, 4011, 15021 })
                stages.SetStageOpen(id, true);
            (stages.MaxDailyStageTime, stages.DailyCompleteTime) = (3, 3);
            ManagerHero.Instance.GetItem(1)!.isBought = true;
            PlayerGlobal.Instance.MaxEnergy = energy;
            SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(stages.coRequestEnterStage(stage, [hero], [0], fightType, isReBattle: false));
        });
        game.Wait(1);
    }
}
