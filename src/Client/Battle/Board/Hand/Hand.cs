using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// What a person does with one unit on the board and has only half chosen: the path that is being drawn, the skill that is
/// being aimed, and the marks around both. It asks the rules, shows, and sends orders; nothing else of it leaves this client.
/// </summary>
internal sealed partial class Hand(CharObject unit)
{
    private const int TAP_EFFECT = 9;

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

    public bool IsAiming => activeSkillIndex >= 0;

    /// <summary>Where a second tap walks or casts; none while nothing waits for it, or only a skill on the unit's own cell.</summary>
    public MapVector? AwaitedTap =>
        IsAiming ? (checkSkill is [.., var aim] && aim != activeChessPos ? aim : null)
        : _pathRecord.Count > 1 ? _pathRecord[^1] : null;

    public void OnClick(MapVector pos)
    {
        var isUnitThere = IsVisibleUnitOn(pos);
        if (IsAiming)
            TapWhileAiming(pos, isUnitThere);
        else if (SceneBattle.Instance.isPlayerControl)
            TapWhilePlanning(pos, isUnitThere);
        else if (!isUnitThere)
            PlayTapEffect();
    }

    public void OnDragStart(MapVector pos)
    {
        if (IsAiming)
            StartSkillPath(pos);
        else if (SceneBattle.Instance.isPlayerControl && unit.CanActionMove(0))
            StartPath(pos);
    }

    public void OnDrag(MapVector pos)
    {
        if (IsAiming)
            DrawSkillPath(pos);
        else if (SceneBattle.Instance.isPlayerControl && _pathRecord.Count > 0)
            DrawPath(pos);
    }

    public void OnDragEnd(MapVector pos)
    {
        if (IsAiming)
            EndSkillPath();
        else if (SceneBattle.Instance.isPlayerControl)
            EndPath(pos);
    }

    private bool IsVisibleUnitOn(MapVector pos) =>
        unit.chessFactory.GetCharObjsByPos(pos).Exists(other => !other.IsStatusHideInfo() && !other.IsInvisible(unit, false));

    private static void PlayTapEffect() => EffectObject.PlayEffect(TAP_EFFECT, SceneBattle.Instance.MouseToWorldPoint(), null);
}
