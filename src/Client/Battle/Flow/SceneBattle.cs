using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

/// <summary>The running battle: its units, its generator, its log, and the phase in which it is.</summary>
public partial class SceneBattle
{
    private static readonly WorldValue<SceneBattle?> instance = new();
    private static readonly WorldValue<bool> _isTutorialTowerControl = new();

    private PhaseState _curState;
    private int _resultWinTeam = -1;

    public SceneBattle()
        : this(GameGlobal.Instance.RandSeed)
    {
    }

    public SceneBattle(int seed) => RandNum = new PyxRandom(seed);

    /// <summary>The battle of this client; missing between battles.</summary>
    public static SceneBattle Instance
    {
        get => instance.Value!;
        set => instance.Value = value;
    }

    /// <summary>The client takes no part: it plays a replay or watches.</summary>
    public static bool isNotMainPlayer => ManagerReplay.Instance.ReplayMode || ManagerMatch.Instance.isViewMode;

    /// <summary>A lesson lets the towers shoot by itself.</summary>
    public static bool isTutorialTowerControl
    {
        get => _isTutorialTowerControl.Value;
        set => _isTutorialTowerControl.Value = value;
    }

    public ChessFactory chessFactory { get; } = new();

    /// <summary>Every decision of this battle draws from here, on all clients alike.</summary>
    public PyxRandom RandNum { get; set; }

    public RecordManager recordManager { get; } = new();

    public PhaseState curState
    {
        get => _curState;
        set => _curState = value;
    }

    public PhaseState CurBattleState => _curState;

    /// <summary>The team that has won; -1 while nothing is decided, 0 for a draw.</summary>
    public int CurBattleResult => _resultWinTeam;

    public bool isGamePlaying => _curState > PhaseState.SetCamera;

    /// <summary>The phase in which players steer their heroes.</summary>
    public bool isPlayerControl => _curState == PhaseState.Hero;

    /// <summary>The unit that the local player steers, or watches.</summary>
    public CharObject? CurrentPlayer { get; private set; }

    /// <summary>The unit that the enemy panel shows.</summary>
    public CharObject? CurrentEnemy { get; private set; }

    /// <summary>Units whose attack range is shown for a moment from the next frame on.</summary>
    public List<CharObject> showAttackRange { get; } = [];

    /// <summary>Shakes the view of the board.</summary>
    public virtual void Shake(float time, float strength)
    {
    }

    /// <summary>The point of the board under the pointer.</summary>
    public virtual Vector3 MouseToWorldPoint() => default;
}
