using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Tests.Play;

/// <summary>
/// A skill in its practice stage, on the screen, used as a player would: walk to where it is worth most, aim with taps, cast.
/// </summary>
public sealed class PracticeRun
{
    private const int Tap = 1;
    private const uint LocalPlayer = 1;
    private const int AnyHero = 2;
    private const int FILM_MOMENTS = 18;
    private const double FILM_STEP = 0.066;

    private readonly GameRun game;
    private readonly List<MapVector> cells = [];
    private readonly List<CharObject> hits = [];

    public PracticeRun(GameRun game, StageGameData stage, int fightType = ManagerMatch.FIGHT_1V1_AI)
    {
        this.game = game;
        game.Step(3);
        game.In(() => Enter(stage, fightType));
        if (!WaitForTurn())
            throw new InvalidOperationException($"{stage.name} doesn't begin.\n{game.Read()}");
    }

    /// <summary>Called when the hero stands ready with the skill aimed, while it is cast, and when all is over.</summary>
    public Action<string> Watch { get; set; } = static _ => { };

    /// <summary>Called again and again from the last tap on, as long as a cast takes.</summary>
    public Action? Film { get; set; }

    private static SceneBattle Scene => SceneBattle.Instance;

    private static CharObject Hero => Scene.chessFactory.GetHeroByPID(LocalPlayer)[0];

    /// <summary>The practice stages, one for each skill.</summary>
    public static List<StageGameData> FindStages() => StageDataPacket.Instance.DataList.FindAll(static row => row.id is > 15000 and < 16000);

    /// <summary>Casts the hero's skill; false when it can't be aimed at anything from anywhere.</summary>
    public bool Cast(int index)
    {
        if (game.In(() => FindStand(index)) is not { } stand)
            return false;
        if (stand != game.In(() => Hero.chessPosition))
        {
            Touch(stand);
            Touch(stand);
            WaitForTurn();
        }
        game.In(() => Hero.PreUseSkillByIndex(index + 1));
        game.Wait(0.4);
        // Every step is aimed with one tap; a second one on the last target casts.
        MapVector? last = null;
        for (var taps = 0; taps < 6 && game.In(() => Hero is { IsActionDone: true } && Hero.IsSkillActived()); taps++)
        {
            if (last is null || !game.In(() => Hero.mapSkillRange.Contains(last.Value)))
                last = game.In(() => FindAim(index));
            Watch("aim");
            Touch(last.Value);
        }
        game.Wait(0.3);
        Watch("cast");
        WaitForTurn();
        game.Wait(0.5);
        Watch("after");
        return true;
    }

    /// <summary>Gives up, and packs all that happened as a battle that can come with the game.</summary>
    public byte[] Record()
    {
        game.In(static () => Scene.SendSurrender(Hero.objID));
        game.WaitUntil(static () => Scene.curState == PhaseState.GameResult);
        var blob = game.In(static () => ReplayBlob.Unpack(ManagerReplay.Instance.ReplayData!)!);
        // A name would be in one language only.
        blob.Players[0].PlayerName = "";
        blob.TeamMode = 2;
        return blob.PackBattleLog();
    }

    private static void Enter(StageGameData stage, int fightType)
    {
        var skin = SkinDataPacket.Instance.GetHeroSkin(stage.needhero.FirstOrDefault(static hero => hero > 0, AnyHero), 0)!;
        var match = ManagerMatch.Instance;
        match.InitFightInfo();
        match.FightType = fightType;
        GameGlobal.Instance.StageID = stage.id;
        GameGlobal.Instance.RandSeed = 1;
        GameGlobal.Instance.UseFastSkill = false;
        match.Self = new MatchPlayer { PlayerID = LocalPlayer, PlayerName = "Apprentice", TeamID = 1, isLock = true };
        match.Self.HeroID[0] = skin.HeroID;
        match.Self.isNeedSetEquip[0] = false;
        match.PlayerList.Add(match.Self);
        match.PlayerList.AddRange(ManagerMatch.FillAIPlayer(match.FightType, stage.showboss[..1], stage.showboss_rank, 2));
        match.MapState = ManagerMatch.MAP_STATE_READY;
        GameGlobal.Instance.SwitchBattle();
    }

    private bool WaitForTurn() => game.WaitUntil(static () =>
        Scene is { curState: PhaseState.Hero } scene && scene.isReadyForControlNew() && BattleGlobal.Instance.IsMyControl
        && scene.CurrentPlayer is { IsActionDone: true }, 60);

    private void Touch(MapVector cell)
    {
        game.In(() => Scene.onMap(cell, Tap));
        for (var moment = 0; Film is not null && moment < FILM_MOMENTS; moment++)
        {
            game.Wait(FILM_STEP);
            Film();
        }
        game.Wait(0.3);
    }

    /// <summary>Where the skill would reach most, as near as possible.</summary>
    private MapVector? FindStand(int index)
    {
        var reach = new SkillReach(Hero.GetHeroSkill(index)!.actionData!);
        var stands = new List<MapNode> { new(Hero.chessPosition, 0) };
        stands.AddRange(Hero.mapMoveRange.FindAll(static node => !node.isPassOnly && node.position != Hero.chessPosition));
        MapVector? best = null;
        var most = -1;
        foreach (var stand in stands)
        {
            reach.FindCastCells(stand.position, cells);
            foreach (var cell in cells)
            {
                reach.FindHits(stand.position, cell, hits);
                if (hits.Count <= most)
                    continue;
                (best, most) = (stand.position, hits.Count);
            }
        }
        return best;
    }

    /// <summary>The cell that is worth most now; for a later step the last one offered.</summary>
    private MapVector FindAim(int index)
    {
        var offered = Hero.mapSkillRange;
        if (offered.Count == 0)
            throw new InvalidOperationException($"{Hero.GetHeroSkill(index)!.skillData!.Name} has nothing to aim at.");
        if (Hero.activeSkillPos.isValid)
            return offered[^1];
        var reach = new SkillReach(Hero.GetHeroSkill(index)!.actionData!);
        var (best, most) = (offered[0], -1);
        foreach (var cell in offered)
        {
            reach.FindHits(Hero.chessPosition, cell, hits);
            if (hits.Count > most)
                (best, most) = (cell, hits.Count);
        }
        return best;
    }
}
