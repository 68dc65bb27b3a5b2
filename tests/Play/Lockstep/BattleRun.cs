using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>Who fights in a battle between computers.</summary>
/// <param name="FirstSkin">Skin, and so hero, of team 1.</param>
/// <param name="IsPlayer">Team 1's hero acts in its own turns only, as a player's does against the computer.</param>
/// <param name="FirstPartner">The skin of who stands by team 1's hero, in two against two.</param>
public readonly record struct Pairing(int FirstSkin, int SecondSkin, int Seed, int Stage = 3, bool IsPlayer = false, int FirstPartner = 0, int SecondPartner = 0);

/// <summary>How a battle ended.</summary>
public readonly record struct Outcome(int Winner, int SubTurns, int Frames, ulong Digest);

/// <summary>A whole battle without a scene: the real flow, rules and computer players, as fast as the machine can.</summary>
public sealed class BattleRun : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;
    private readonly bool isAlone;

    public BattleRun(Pairing pairing)
    {
        scope = host.Enter();
        BoardScene.IsShown = false;
        host.Drawing.IsWanted = false;
        RuleBook.Open();
        var match = ManagerMatch.Instance;
        match.InitFightInfo();
        match.FightType = pairing.FirstPartner > 0 ? ManagerMatch.FIGHT_2V2_AI : ManagerMatch.FIGHT_1V1_AI;
        GameGlobal.Instance.StageID = pairing.Stage;
        GameGlobal.Instance.RandSeed = pairing.Seed;
        // A human must take part; this one has no hero and only ends the first team's turns.
        match.Self = new MatchPlayer { PlayerID = 1, TeamID = 1, isLock = true, Loading = 100, PlayerName = "Umpire" };
        match.PlayerList.Add(Computer(pairing.FirstSkin, 1));
        match.PlayerList.Add(match.Self);
        match.PlayerList.Add(Computer(pairing.SecondSkin, 2));
        if (pairing.FirstPartner > 0)
            match.PlayerList.Add(Computer(pairing.FirstPartner, 1, 3));
        if (pairing.SecondPartner > 0)
            match.PlayerList.Add(Computer(pairing.SecondPartner, 2, 4));
        NetBattleQueue.Battle = new BattleRelay();
        BattleGlobal.Instance.OnEnterBattle();
        Scene = new SceneBattle(pairing.Seed);
        SceneBattle.Instance = Scene;
        SceneBattle.PlaceUnits();
        Scene.BeginTurns();
        isAlone = pairing is { IsPlayer: true, FirstPartner: 0 };
        if (pairing.IsPlayer)
            TakeOverFirstHero();
        Scene.CoroutineWorker.AddOrderedTask(Scene.BattleControl());
    }

    public SceneBattle Scene { get; }

    public Host Host => host;

    /// <summary>Long at first: the battle takes one frame of its own in each, and nobody waits for thinking computers.</summary>
    public double FrameLength { get; init; } = 1;

    /// <summary>How the first team's heroes think: a benchmark holds a watch beside it.</summary>
    public Func<CharObject, bool> Think { get; set; } = static hero => hero.Think();

    public void Dispose()
    {
        SceneBattle.Instance = null!;
        scope.Dispose();
        host.Dispose();
    }

    public void Step()
    {
        StepFrame();
        StepBattle();
    }

    /// <summary>What every frame of the game costs, battle or not.</summary>
    public void StepFrame() => host.Step(FrameLength);

    public void StepBattle()
    {
        if (isAlone)
            RestInPlayersTurn();
        Scene.StepAlone();
        EndTurnWhenDone();
    }

    /// <summary>Plays on until somebody has won, or for a number of frames.</summary>
    public Outcome Play(int most = 2_000_000)
    {
        var frames = 0;
        while (Scene.CurBattleState > PhaseState.SetCamera && frames < most)
        {
            Step();
            frames++;
        }
        return new Outcome(Scene.CurBattleResult, BattleGlobal.Instance.CurSubTurnNumber, frames, BattleState.Digest(BattleState.Describe(Scene)));
    }

    /// <summary>The game asks no computer for a thought in the turn of a team where none plays.</summary>
    private void RestInPlayersTurn()
    {
        foreach (var unit in Scene.chessFactory.CharList)
        {
            if (unit.isHero() && unit.IsInTeam(2))
                unit.isAIControl = BattleGlobal.Instance.CurTeamID == 2;
        }
    }

    private void TakeOverFirstHero()
    {
        Scene.chessFactory.CharList.First(static unit => unit.isHero() && unit.IsInTeam(1)).isAIControl = false;
        Think = static hero =>
        {
            // A partner is one of the computer's heroes.
            if (hero.isAIControl)
                return hero.Think();
            hero.isAIControl = true;
            var acts = hero.Think();
            hero.isAIControl = false;
            return acts;
        };
    }

    /// <summary>The first team's heroes act until none has anything left to do.</summary>
    private void EndTurnWhenDone()
    {
        var battle = BattleGlobal.Instance;
        // A thought that the game has asked for may be under way: two at a time would both choose from the same place.
        if (!battle.IsMyControl || battle.IsMyPlayerSync() || !Scene.isReadyForRecv || !Scene.isReadyForSend)
            return;
        foreach (var unit in Scene.chessFactory.CharList)
        {
            if (unit.isHero() && unit.IsInTeam(1) && Think(unit))
                return;
        }
        Scene.SendPlayerSyncTurn(false);
    }

    private static MatchPlayer Computer(int skinID, int team, int? number = null)
    {
        var skin = GameData.Instance.GetSkinData(skinID) ?? throw new ArgumentException($"There is no skin {skinID}.");
        var player = new MatchPlayer { AIControlID = (uint)(number ?? team), TeamID = team, isLock = true, Loading = 100, PlayerName = $"Computer {team}" };
        player.HeroID[0] = skin.HeroID;
        player.SkinIndex[0] = skin.IndexInHero < 0 ? -skinID : skin.IndexInHero;
        player.isNeedSetEquip[0] = false;
        return player;
    }
}
