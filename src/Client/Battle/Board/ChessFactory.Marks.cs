/*
 * Builds the battle markers on first use and parents them to the units they point at. The
 * properties go through GetFrame or GetMark, which copy a prefab when the cached marker is no
 * longer alive and give null when none can be made, so callers test for null. Attach then places
 * or parks a frame, and for selected and computer-steered units FitFrame adjusts size and layer
 * afterwards, since it shifts from the position that Attach has set. Separately, UpdateTowerGround
 * marks the cells that towers of other teams reach, and redraws them only when the set of tower
 * positions changes.
 */
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

// Frames under chosen and acting units, and what hangs over a walking one. Each exists once and moves from unit to unit.
public sealed partial class ChessFactory
{
    private static readonly Vector3 AboveUnit = new(0, 2, 0);
    private static readonly Vector3 BelowUnit = new(0, -0.2f, 0);
    /// <summary>
    /// Added to the position that Attach has set, so an own tower's frame that is not on a border
    /// ends at (0, -0.2, -0.2).
    /// </summary>
    private static readonly Vector3 OwnTowerShift = new(0, 0, -0.2f);

    private ChessIndicator? _currentUIIndicator;
    private ChessIndicator? _selectUIIndicator;
    private ChessIndicator? _selectUIIndicatorEnemy;
    private ChessIndicator? _currentAIUIIndicator;
    private SceneObject? _uiAttackMask;
    private SceneObject? _uiMoveText;
    private SceneObject? _uiMoveArrow;

    private readonly GridPoolManager towerGround = new("prefabs/TowerGround");
    /// <summary>
    /// One bit for each tower position drawn last; zero means that no tower's reach is drawn.
    /// </summary>
    private ulong shownTowers;

    public ChessIndicator? uiFocusFrame => GetFrame(ref _currentUIIndicator, "prefabs/CurrentUI");

    public ChessIndicator? uiSelectFrame => GetFrame(ref _selectUIIndicator, "prefabs/CurrentUI_blue");

    public ChessIndicator? uiSelectFrameEnemy => GetFrame(ref _selectUIIndicatorEnemy, "prefabs/CurrentUI_red");

    public ChessIndicator? uiCurrentAIFrame => GetFrame(ref _currentAIUIIndicator, "prefabs/CurrentUI_AI");

    public SceneObject? uiAttackMark => GetMark(ref _uiAttackMask, "prefabs/AttFlag");

    public SceneObject? uiMoveText => GetMark(ref _uiMoveText, "prefabs/fx_walkpoint");

    /// <summary>The arrow over a walking unit, in its form with four sides.</summary>
    public SceneObject? uiMoveArrow
    {
        get
        {
            // The children are looked up only just after a new copy was made; a living arrow, or a
            // failed load, returns here and leaves them as they are.
            if (_uiMoveArrow.IsAlive() || GetMark(ref _uiMoveArrow, "prefabs/fx_WalkPoint_8side") is not { } arrow)
                return _uiMoveArrow.OrNull();
            uiMoveArrow4 = arrow.Children.FirstOrDefault(static child => child.Name == "_4side");
            uiMoveArrow8 = arrow.Children.FirstOrDefault(static child => child.Name == "_8side");
            if (uiMoveArrow4 is not null)
                uiMoveArrow4.Active = true;
            if (uiMoveArrow8 is not null)
                uiMoveArrow8.Active = false;
            return arrow;
        }
    }

    /// <summary>
    /// Null until uiMoveArrow has been read and a copy made, and also when that copy has no child
    /// of this name.
    /// </summary>
    public SceneObject? uiMoveArrow4 { get; private set; }

    public SceneObject? uiMoveArrow8 { get; private set; }

    /// <summary>The frame under the unit that the player steers.</summary>
    public void SetControlUI(CharObject? obj)
    {
        if (uiFocusFrame is { } frame && Attach(frame, obj))
            frame.SetInfo(obj!.dataID);
    }

    /// <summary>The frame under the unit that the player looks at, in the colour of its side.</summary>
    public void SetSelectUI(CharObject? obj)
    {
        // Null counts as not own, and then both frames below receive null and are hidden. For a
        // unit, exactly one of the two receives it, so the other colour disappears in the same
        // call.
        var isOwn = obj?.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID) == true;
        if (uiSelectFrame is { } own && Attach(own, isOwn ? obj : null))
            FitFrame(own, obj!, true);
        if (uiSelectFrameEnemy is { } enemy && Attach(enemy, isOwn ? null : obj))
            FitFrame(enemy, obj!, false);
    }

    /// <summary>The frame under the unit with which the computer acts now.</summary>
    public void SetCurrentUI(CharObject? obj)
    {
        if (uiCurrentAIFrame is { } frame && Attach(frame, obj))
            FitFrame(frame, obj!, obj!.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID));
    }

    public void SetCurrentUI(MapVector pos)
    {
    }

    public void SetAttFlag(CharObject? obj)
    {
    }

    /// <summary>The marks over a unit while its path is drawn.</summary>
    public void SetWalkText(CharObject? obj)
    {
        foreach (var mark in (ReadOnlySpan<SceneObject?>)[uiMoveText, uiMoveArrow])
        {
            if (mark is null)
                continue;
            // Without a unit the marks go back to the container and are switched off, so they
            // don't stay on the one that walked last.
            mark.SetParent(obj?.GetRoot() ?? GetContainer(), false);
            mark.LocalPosition = AboveUnit;
            mark.Active = obj is not null;
        }
    }

    /// <summary>The ground is scorched wherever towers of the other side reach, as long as they stand.</summary>
    public void UpdateTowerGround()
    {
        // Leaves shownTowers untouched, so a tower change that happens meanwhile is still noticed
        // once the board is shown.
        if (!BoardScene.IsShown)
            return;
        var towers = 0UL;
        foreach (var unit in _charList)
        {
            // The position's hash picks the bit; a shift of a ulong uses only its low six bits, so
            // the mask has room for 64 positions.
            if (IsFoesTower(unit))
                towers |= 1UL << unit.chessPosition.GetHashCode();
        }
        // Compares positions, not units. When the last tower falls the mask becomes 0, differs
        // from the old one, and the grid is set with no cells, which clears the display.
        if (towers == shownTowers)
            return;
        shownTowers = towers;
        // A tower without an attack action adds no cells.
        var reach = _charList.Where(IsFoesTower).SelectMany(static tower => tower.attackAction?.GetAttackRange(tower.chessPosition) ?? []);
        towerGround.SetGridAdvanced(Map.Instance.MapToBitArray([.. reach.Select(static node => node.position)]), GridType.EnemyAttack);
    }

    /// <summary>
    /// The position must be valid because UpdateTowerGround turns it into a bit. Any tower outside
    /// the player's team counts.
    /// </summary>
    private static bool IsFoesTower(CharObject unit) =>
        unit.isTower() && !unit.isDead && unit.chessPosition.isValid && !unit.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID);

    private ChessIndicator? GetFrame(ref ChessIndicator? frame, string path)
    {
        // Starts as null so that GetMark tries to make a copy; only the component is kept, and its
        // scene object is reached through frame.Object.
        SceneObject? mark = null;
        if (!frame.IsAlive())
            frame = GetMark(ref mark, path)?.Get<ChessIndicator>();
        return frame;
    }

    private SceneObject? GetMark(ref SceneObject? mark, string path)
    {
        if (mark.IsAlive() || !BoardScene.IsShown || PyxAssetManager.Instance.LoadObject<SceneObject>(path) is not { } template)
            return mark.OrNull();
        mark = template.Copy(GetContainer());
        mark.LocalScale = Vector3.One;
        // New marks start hidden; the setters switch them on once they have a unit.
        mark.Active = false;
        return mark;
    }

    // Hangs a frame under a living unit; without one the frame goes away.
    private bool Attach(ChessIndicator frame, CharObject? obj)
    {
        // Returning true guarantees a non-null, living unit with a root, which is why callers may
        // write obj! after it.
        var isShown = obj?.isDead == false && obj.GetRoot() is not null;
        frame.SetActive(isShown);
        if (!isShown)
        {
            frame.Object.SetParent(GetContainer(), false);
            return false;
        }
        var isOnBorder = obj!.GetBorderBip(out var anchor);
        frame.Object.SetParent(anchor, false);
        // Position, rotation and scale are all set anew on each call, since the same frame may
        // come from a unit with another kind of anchor. This also keeps the tower shift in
        // FitFrame from adding up.
        frame.Object.LocalPosition = isOnBorder ? Vector3.Zero : BelowUnit;
        frame.Object.LocalEuler = isOnBorder ? new Vector3(-90, 0, 0) : Vector3.Zero;
        frame.Object.LocalScale = Vector3.One;
        return true;
    }

    private static void FitFrame(ChessIndicator frame, CharObject obj, bool isOwn)
    {
        if (!obj.isTower())
        {
            // Needed even for ordinary units: the frame may last have marked a tower and still be
            // on the raised Scene layer.
            frame.SetLayer(ChessIndicator.LayerType.Game);
            frame.SetInfo(obj.dataID);
            return;
        }
        if (isOwn)
            frame.Object.LocalPosition += OwnTowerShift;
        // Towers get this size whatever their monster row says.
        frame.SetInfo(ChessIndicator.Type.Sold1x1);
        frame.SetLayer(ChessIndicator.LayerType.Scene);
    }
}
