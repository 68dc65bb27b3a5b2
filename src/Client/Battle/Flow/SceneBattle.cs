using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

/// <summary>
/// The running battle: its units, its generator, its log, and the phase in which it is. It is a scene of the game;
/// without one (a benchmark, a test) the same object runs alone, stepped by hand.
/// </summary>
public sealed partial class SceneBattle : SceneBase
{
    public const int WIN_TYPE_DRAW = 0;
    public const int WIN_TYPE_LOSE = 1;
    public const int WIN_TYPE_WIN = 2;

    /// <summary>The panels that play a part in the battle's course, by name.</summary>
    internal const string PanelMain = "Panel_battle_main";
    internal const string PanelPrepare = "Panel_hero_prepare";

    private static readonly WorldValue<SceneBattle?> instance = new();

    private PhaseState _curState;
    private int _resultWinTeam = -1;
    private ChessFactory? _chessFactory;
    private PyxRandom? _randNum;

    public SceneBattle()
    {
    }

    public SceneBattle(int seed) => _randNum = new PyxRandom(seed);

    /// <summary>The battle of this client; missing between battles.</summary>
    public static SceneBattle Instance
    {
        get => instance.Value!;
        set => instance.Value = value;
    }

    /// <summary>The client takes no part: it plays a replay or watches.</summary>
    public static bool isNotMainPlayer => ManagerReplay.Instance.ReplayMode || ManagerMatch.Instance.isViewMode;

    public ChessFactory chessFactory => _chessFactory ??= new ChessFactory();

    /// <summary>Every decision of this battle draws from here, on all clients alike.</summary>
    public PyxRandom RandNum
    {
        get => _randNum ??= new PyxRandom(GameGlobal.Instance.RandSeed);
        set => _randNum = value;
    }

    public RecordManager recordManager { get; } = new();

    public PhaseState curState
    {
        get => _curState;
        set => _curState = value;
    }

    public PhaseState CurBattleState => _curState;

    /// <summary>The team that has won; -1 while nothing is decided, 0 for a draw.</summary>
    public int CurBattleResult => _resultWinTeam;

    /// <summary>The player has given up, and left the heroes to a partner: that is a defeat, even if the partner wins before this client is home.</summary>
    public bool HasLeft { get; private set; }

    /// <summary>How the battle ended for this client.</summary>
    public int MyWinType => _resultWinTeam == 0 ? WIN_TYPE_DRAW
        : _resultWinTeam == BattleGlobal.Instance.MyPlayerTeamID ? WIN_TYPE_WIN : WIN_TYPE_LOSE;

    public bool isGameReady => _curState > PhaseState.Gameover;

    public bool isGameResult => _curState == PhaseState.GameResult;

    public bool isSetCamera => _curState == PhaseState.SetCamera;

    public bool isGamePlaying => _curState > PhaseState.SetCamera;

    public bool isGameMinion => _curState == PhaseState.Minion;

    /// <summary>The phase in which players steer their heroes.</summary>
    public bool isPlayerControl => _curState == PhaseState.Hero;

    public bool isPlayerAction => _curState is PhaseState.Hero or PhaseState.HeroAfterTurn;

    /// <summary>The unit that the local player steers, or watches.</summary>
    public CharObject? CurrentPlayer { get; private set; }

    /// <summary>The unit that the enemy panel shows.</summary>
    public CharObject? CurrentEnemy { get; private set; }

    /// <summary>Units whose attack range is shown for a moment from the next frame on.</summary>
    public List<CharObject> showAttackRange { get; } = [];

    /// <summary>The first tower of each team that the player is told about.</summary>
    public CharObject? Team1Tower1 { get; set; }

    public CharObject? Team2Tower1 { get; set; }

    /// <summary>Own and enemy hero that a lesson shows from the start.</summary>
    public CharObject? tutPlayerHero { get; set; }

    public CharObject? tutEnemyHero { get; set; }

    /// <summary>The head-up display, when there is one.</summary>
    internal static IBattleHud? Hud => BoardScene.IsShown ? PanelManager.Instance.GetPanel<IBattleHud>(PanelMain) : null;

    /// <summary>A new parallel task for skills that go their own way.</summary>
    public PyxCoroutine GetNewParalleledTask() => CoroutineWorker.NewParalleledTask();
}
