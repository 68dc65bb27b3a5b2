/*
 * Drives the turn phases of a battle with two humans in one team and checks its clocks, sync
 * numbers, waits and the way out of a replay. xUnit builds a new instance for each case, so the
 * constructor's relay, match type and partner are in place before every test body. A test writes
 * Scene.curState, lets BattleStateLogic act on it, usually through Enter, and then reads the
 * scene, the players or the doubles at the end of the class. Wire, flow and screens are static
 * members, so a test replaces them before it enters the phase that should meet them.
 */
using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.Flow;

public sealed class PhaseTests : IDisposable
{
    private readonly TestBattle battle = new();
    private readonly BattlePlayer partner = new(8, 0, "", 0);

    public PhaseTests()
    {
        NetBattleQueue.Battle = new BattleRelay();
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_FREE_2V2;
        // Field initialisers run before this body, so the battle exists by now.
        battle.Battle.AddPlayer(partner, 1, false);
    }

    private SceneBattle Scene => battle.Scene;

    public void Dispose() => battle.Dispose();

    [Theory]
    // The stage's time for a turn, whether the team let its last one run out, and what the clock shows at first.
    [InlineData(20, false, 20)]
    [InlineData(20, true, 10)]
    [InlineData(0, false, 999)]
    public void A_turn_has_its_time(int stageTime, bool ranOut, int shown)
    {
        battle.Stage.time = stageTime;
        if (ranOut)
            (battle.Player.syncState, partner.syncState) = (BattlePlayer.SYNC_STATE_S_ROPEBURN, BattlePlayer.SYNC_STATE_S_ROPEBURN);
        Enter(PhaseState.HeroReborn);
        Assert.Equal((PhaseState.Hero, shown), (Scene.curState, Scene.GetTurnRemainSeconds()));
        // A stage time of 0 shows 999 seconds, and their end isn't waited for.
        if (stageTime == 0)
            return;
        // A second is 16 frames. For 20 seconds the first run is 19 * 16 = 304 frames; 17 more
        // make 321, one past 20 * 16 = 320. For 10 seconds the two points are 144 and 161.
        battle.Run((shown - 1) * 16);
        Assert.False(Scene.LocalPlayerAction(TARGET_TYPE.HERO));
        battle.Run(17);
        Assert.True(Scene.LocalPlayerAction(TARGET_TYPE.HERO));
    }

    [Theory]
    [InlineData(false, 30)]
    [InlineData(true, 10)]
    public void Who_is_done_first_sets_the_partner_a_time(bool isSlow, int shown)
    {
        // Without a time from the stage, the 30 or 10 seconds can only come from the partner
        // having reached the current sync number first.
        battle.Stage.time = 0;
        Enter(PhaseState.HeroReborn);
        partner.syncTurn = battle.Battle.CurSyncTurnNumber;
        battle.Player.syncState = isSlow ? BattlePlayer.SYNC_STATE_S_ROPEBURN : 0;
        Enter(PhaseState.Hero);
        Assert.Equal(shown, Scene.GetTurnRemainSeconds());
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, BattlePlayer.SYNC_STATE_C_ROPEBURN)]
    public void Whose_link_is_cut_in_the_own_turn_has_not_been_idle(bool isConnected, int expected)
    {
        NetBattleQueue.Wire = new Link(isConnected);
        Enter(PhaseState.HeroReborn);
        battle.Player.ownTeam!.ResetActionState();
        Enter(PhaseState.Hero);
        // The mask keeps other bits of syncState out of the comparison.
        Assert.Equal(expected, battle.Player.syncState & BattlePlayer.SYNC_STATE_C_ROPEBURN);
    }

    [Fact]
    public void Every_place_in_a_half_turn_has_its_number()
    {
        var places = new List<int>();
        foreach (var phase in Enum.GetValues<PhaseState>())
        {
            Scene.curState = phase;
            // A half-turn owns a block of eight numbers, so the rest is the place within it.
            // Places stay between 0 and 4, which keeps two half-turns from sharing a number.
            places.Add(battle.Battle.CurSyncTurnNumber - battle.Battle.CurSubTurnNumber * 8);
        }
        Assert.Equal([0, 0, 0, 0, 0, 0, 0, 0, 1, 1, 1, 2, 2, 3, 4, 4, 4], places);
        // The second team has no human.
        battle.Battle.SwitchToNextTeam();
        Scene.curState = PhaseState.HeroAfterSync;
        Assert.Equal(battle.Battle.CurSubTurnNumber * 8 + 2, battle.Battle.CurSyncTurnNumber);
    }

    [Fact]
    public void Heroes_wait_a_moment_and_every_step_waits_for_the_last_action()
    {
        Scene.curState = PhaseState.HeroBeforeTurn;
        Scene.BattleStateLogic();
        Assert.Equal(21, FramesUntilReady());
        Scene.chessFactory.processor.AddParalleledTask(new WaitForBattleTime(0.25f));
        // A wait of 0.25 seconds is 4 frames at 16 a second; 2 more pass before the scene is
        // ready.
        Assert.Equal(4 + 2, FramesUntilReady());
        // Nothing runs actions before the first turn, so nothing waits for them.
        Scene.chessFactory.processor.AddParalleledTask(new WaitForBattleTime(9));
        Scene.curState = PhaseState.SetHero;
        Assert.True(Scene.isReadyForRecv);
    }

    [Theory]
    [InlineData(0, 5, false)]
    [InlineData(5, 5, false)]
    [InlineData(5, 6, true)]
    public void Who_watches_leaves_a_battle_that_went_another_way(int ownDraw, int reported, bool leaves)
    {
        var (flow, screens) = (new Ways(), new Teller());
        (GameGlobal.Instance.Flow, BattleScreens.Instance) = (flow, screens);
        ManagerReplay.Instance.ReplayMode = true;
        Scene.curState = PhaseState.HeroBeforeSync;
        // The phase has to be set before this, because CurSyncTurnNumber depends on it.
        foreach (var player in battle.Battle.PlayerList)
            (player.syncTurn, player.syncSeed) = (battle.Battle.CurSyncTurnNumber, reported);
        // Searches for a seed whose first draw is the wanted number. The search draws from
        // throwaway generators, so the scene's own still has that draw ahead of it.
        Scene.RandNum = new PyxRandom(Enumerable.Range(0, 1_000_000).First(seed => new PyxRandom(seed).Next() == ownDraw));

        Scene.BattleStateLogic();
        Scene.CoroutineWorker.Update();

        Assert.Equal((PhaseState.HeroBeforeTurn, leaves, leaves), (Scene.curState, flow.IsInLobby, screens.HasTold));
    }

    private void Enter(PhaseState phase)
    {
        Scene.curState = phase;
        Scene.BattleStateLogic();
    }

    /// <summary>
    /// Gives 0 if the scene is ready already, and doesn't return while something keeps it waiting.
    /// </summary>
    private int FramesUntilReady()
    {
        var frames = 0;
        for (; !Scene.isReadyForRecv; frames++)
            battle.Run();
        return frames;
    }

    private sealed class Teller : IBattleScreens
    {
        public bool HasTold { get; private set; }

        /// <summary>
        /// This is no iterator, so the call itself sets HasTold, even if nobody runs the routine it
        /// returns.
        /// </summary>
        public IEnumerator Tell(string text, Func<bool>? isOutdated)
        {
            HasTold = true;
            return PyxCoroutine.Empty;
        }
    }

    private sealed class Ways : IGameFlow
    {
        public bool IsInLobby { get; private set; }

        public void SwitchLobby() => IsInLobby = true;

        public void SwitchLogin(object? reason)
        {
        }

        public void SwitchBattle()
        {
        }

        public void ReBattle()
        {
        }

        public void SwitchReplay()
        {
        }

        public void EnterBattle()
        {
        }
    }

    private sealed record Link(bool IsConnected) : IRelayWire
    {
        public void Send(FlashBaseRequest pass)
        {
        }
    }
}
