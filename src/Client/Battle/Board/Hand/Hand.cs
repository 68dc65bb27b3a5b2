namespace Runemarch.Client.Battle.Board;

/// <summary>
/// What a person does with one unit on the board and has only half chosen: the path that is being drawn, the skill that is
/// being aimed, and the marks around both. It asks the rules, shows, and sends orders; nothing else of it leaves this client.
/// </summary>
internal sealed partial class Hand(CharObject unit)
{
    /// <summary>The path that is being drawn, from the unit's own cell on.</summary>
    public readonly List<MapVector> _pathRecord = [];

    /// <summary>The slot that is being aimed; -1 for none.</summary>
    public int activeSkillIndex = -1;

    /// <summary>Target cells chosen so far for the aimed skill: one array a step.</summary>
    public List<MapVector[]> _activeSkillPosList = [];

    /// <summary>The cells chosen for the current step, until a second tap confirms them.</summary>
    private readonly List<MapVector> checkSkill = [];

    /// <summary>Where a path may lead now.</summary>
    public List<MapNode> mapMoveRange = [];

    /// <summary>The cells that the aimed step can take, and all that lie in its range.</summary>
    public List<MapVector> mapSkillRange = [];
    public List<MapVector> mapSkillUseRange = [];

    private bool _focusThis;
    private bool _moveRangeDirty;
    private bool _attackRangeDirty;
    private bool _skillRangeDirty;
    private bool _skillFireRangeDirty;

    /// <summary>The cell that was tapped to draw a way, and where that way ends: on a friend it stops before.</summary>
    private (MapVector Cell, MapVector End) _tapped = (MapVector.error, MapVector.error);

    // Who has confirmed one by a second tap needn't be told again.
    private bool _hasWalkedByTap;
    private bool _hasCastByTap;

    /// <summary>Whoever chose this cell knows that nobody is there.</summary>
    private MapVector _emptyCell = MapVector.error;

    /// <summary>Whoever was told that this strike is the last one may still strike, in the same turn.</summary>
    private (MapVector Cell, int Turn) _fatalStrike = (MapVector.error, 0);

    public bool IsAiming => activeSkillIndex >= 0;
}
