using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// The marks on the board: one pooled component a cell that shows any, and up to two ghosts of units. Without a scene
/// nothing is kept.
/// </summary>
/// <param name="look">The template of one cell's marks.</param>
public sealed class GridPoolManager(string look = "prefabs/GridUnit")
{
    public const int MAX_MODELOBJ = 2;

    private const float GHOST_ALPHA = 0.5f;
    private const float GHOST_GLIDE = 0.3f;

    // Half a unit above the board.
    private static readonly Vector3 _gridHeight = new(0, 0.5f, 0);

    // Bits of the marks that have an outline.
    private const int OUTLINED = 1 << (int)GridType.R | 1 << (int)GridType.B | 1 << (int)GridType.EnemyAttack
        | 1 << (int)GridType.RFlash | 1 << (int)GridType.FriendRange;

    private readonly GridUnit?[,] _unitUseGrid = new GridUnit?[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];
    private readonly Stack<GridUnit> _unitUnuseList = new();
    private readonly ModelObject?[] _ModelList = new ModelObject?[MAX_MODELOBJ];
    private SceneObject? template;
    private SceneObject? _root;

    private SceneObject Root => _root ??= new SceneObject("GridRoot") { Layer = Layers.Game };

    /// <summary>Paints a mark on the cells of a set (bit column + 8 · row) and takes it off all others.</summary>
    public void SetGridAdvanced(ServerBitArray list, GridType color)
    {
        if (!BoardScene.IsShown)
            return;
        for (var x = 0; x < MapVector.MAP_WIDTH; x++)
        {
            for (var y = 0; y < MapVector.MAP_HEIGHT; y++)
            {
                var active = list.GetBit(x + 8 * y);
                if (active || _unitUseGrid[x, y] is not null)
                    SetGridAdvanced(new MapVector(x, y), color, active);
            }
        }
        if ((OUTLINED >> (int)color & 1) != 0)
            DrawOutline(list, color);
    }

    public void SetGridAdvanced(MapVector pos, GridType color, bool active)
    {
        if (GetUnit(pos.x, pos.y) is not { } unit)
            return;
        unit.SetGridAdvanced(color, active);
        PlaceOrRelease(pos, unit, active);
    }

    /// <summary>Takes one mark off the whole board.</summary>
    public void CleanGridAdvanced(GridType color)
    {
        for (var x = 0; x < MapVector.MAP_WIDTH; x++)
        {
            for (var y = 0; y < MapVector.MAP_HEIGHT; y++)
            {
                if (_unitUseGrid[x, y] is null)
                    continue;
                _unitUseGrid[x, y]!.SetGridAdvanced(color, false);
                ReleaseUnit(x, y);
            }
        }
    }

    public void SetGrid(MapVector pos, GridType type, GridDirection dir, bool active)
    {
        if (GetUnit(pos.x, pos.y) is not { } unit)
            return;
        unit.SetGrid(type, active, dir);
        PlaceOrRelease(pos, unit, active);
    }

    /// <summary>An arrow from the first cell of a path to its last.</summary>
    public void SetPathGrid(IReadOnlyList<MapVector> path)
    {
        CleanDragGrid();
        if (path.Count == 0)
            return;
        SetDragFirstGrid(path[0]);
        for (var i = 1; i < path.Count; i++)
            SetDragCurGrid(path[i], path[i - 1]);
    }

    public void SetDragFirstGrid(MapVector current) => SetGrid(current, GridType.end, GridDirection.None, false);

    public void SetDragCurGrid(MapVector current, MapVector previous)
    {
        SetGrid(current, GridType.end, CalDirction(current, previous), true);
        SetDragPreGrid(current, previous);
    }

    /// <summary>Turns the arrow's former head into the piece that leads on.</summary>
    public void SetDragPreGrid(MapVector current, MapVector previous)
    {
        var (to, from) = (GetUnitDirction(current), GetUnitDirction(previous));
        if (to == from)
        {
            if (to != GridDirection.None)
                SetGrid(previous, GridType.line, to, true);
        }
        else if (from == GridDirection.None)
        {
            SetGrid(previous, GridType.end, Opposite(to), true);
        }
        else if (CornerOf(to, from) is var corner and not GridDirection.None)
        {
            SetGrid(previous, GridType.corenr, corner, true);
        }
    }

    public void SetDragEndGrid(MapVector current) => SetGrid(current, GridType.end, GetUnitDirction(current), true);

    public void HideDragGrid(MapVector pos) => GetUnit(pos.x, pos.y)?.SetGrid(GridType.line, false, GetUnitDirction(pos));

    public void CleanDragGrid(MapVector cur, MapVector pre) => SetDragFirstGrid(cur);

    public void CleanDragGrid()
    {
        for (var x = 0; x < MapVector.MAP_WIDTH; x++)
        {
            for (var y = 0; y < MapVector.MAP_HEIGHT; y++)
            {
                if (_unitUseGrid[x, y] is null)
                    continue;
                _unitUseGrid[x, y]!.SetGrid(GridType.end, false, GridDirection.None);
                ReleaseUnit(x, y);
            }
        }
    }

    public static GridDirection CalDirction(MapVector current, MapVector previous)
    {
        var step = current - previous;
        return step == MapVector.right ? GridDirection.Right
            : step == MapVector.up ? GridDirection.Top
            : step == MapVector.left ? GridDirection.Left
            : step == MapVector.down ? GridDirection.Down
            : GridDirection.None;
    }

    public GridDirection GetUnitDirction(MapVector pos) =>
        pos.isValid ? _unitUseGrid[pos.x, pos.y]?.GetDirction() ?? GridDirection.None : GridDirection.None;

    /// <summary>Shows where a unit would stand. A ghost that is already seen glides to its new cell.</summary>
    public void SetTransModel(MapVector pos, CharObject actor, int index)
    {
        if (!BoardScene.IsShown || index is < 0 or >= MAX_MODELOBJ)
            return;
        var ghost = _ModelList[index] ??= CreateGhost();
        if (ghost.SetMonModel(actor.dataID, !actor.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID)))
        {
            ghost.root?.SetLayerBelow(Layers.Game);
            ghost.SetFade(GHOST_ALPHA, 0, GHOST_ALPHA);
        }
        var place = Map.Instance.MapToWorldPoint(pos, actor.volume);
        if (ghost.root is { Active: true })
        {
            ghost.SetModelPos(place, GHOST_GLIDE);
            return;
        }
        ghost.SetActive(true);
        ghost.SetAnim(ANIM_DEF.IDLE, true, 0, false);
        ghost.SetModelPos(place, 0);
    }

    public void ClearTransModel(int index)
    {
        if (index is >= 0 and < MAX_MODELOBJ)
            _ModelList[index]?.SetActive(false);
    }

    public void Destroy()
    {
        foreach (var ghost in _ModelList)
            ghost?.DestroyAll();
    }

    /// <summary>The marks of a cell, taken from the pool when it has none yet.</summary>
    public GridUnit? GetUnit(int x, int y)
    {
        if (!BoardScene.IsShown || !new MapVector(x, y).isValid)
            return null;
        return _unitUseGrid[x, y] ??= _unitUnuseList.TryPop(out var free) ? free : CreateUnit();
    }

    public void ReleaseUnit(int x, int y)
    {
        if (_unitUseGrid[x, y] is not { } unit || unit.CheckUsed())
            return;
        _unitUnuseList.Push(unit);
        _unitUseGrid[x, y] = null;
        unit.DisableUnit();
    }

    private static GridDirection Opposite(GridDirection direction) => direction switch
    {
        GridDirection.Top => GridDirection.Down,
        GridDirection.Down => GridDirection.Top,
        GridDirection.Left => GridDirection.Right,
        GridDirection.Right => GridDirection.Left,
        _ => GridDirection.None,
    };

    // A reversal has no corner.
    private static GridDirection CornerOf(GridDirection to, GridDirection from) => (to, from) switch
    {
        (GridDirection.Top, GridDirection.Right) or (GridDirection.Left, GridDirection.Down) => GridDirection.Left,
        (GridDirection.Top, GridDirection.Left) or (GridDirection.Right, GridDirection.Down) => GridDirection.Down,
        (GridDirection.Down, GridDirection.Right) or (GridDirection.Left, GridDirection.Top) => GridDirection.Top,
        (GridDirection.Down, GridDirection.Left) or (GridDirection.Right, GridDirection.Top) => GridDirection.Right,
        _ => GridDirection.None,
    };

    private void PlaceOrRelease(MapVector pos, GridUnit unit, bool active)
    {
        if (active)
            unit.Object.LocalPosition = Map.Instance.MapToWorldPoint(pos, 1) + _gridHeight;
        else
            ReleaseUnit(pos.x, pos.y);
    }

    // Around the painted cells, as the viewer sees them.
    private void DrawOutline(ServerBitArray list, GridType color)
    {
        var up = BattleGlobal.Instance.IsUpsideDown ? -1 : 1;
        for (var x = 0; x < MapVector.MAP_WIDTH; x++)
        {
            for (var y = 0; y < MapVector.MAP_HEIGHT; y++)
            {
                if (_unitUseGrid[x, y] is not { } unit)
                    continue;
                if (!list.GetBit(x + 8 * y))
                    unit.SetGridEdge(color, false, false, false, false);
                else
                    unit.SetGridEdge(color, IsBorder(list, x, y + up), IsBorder(list, x - up, y), IsBorder(list, x, y - up), IsBorder(list, x + up, y));
            }
        }
    }

    private static bool IsBorder(ServerBitArray list, int x, int y) => !new MapVector(x, y).isValid || !list.GetBit(x + 8 * y);

    private ModelObject CreateGhost()
    {
        var ghost = new ModelObject();
        ghost.SetParent(Root);
        ghost.SetActive(false);
        return ghost;
    }

    private GridUnit? CreateUnit()
    {
        template ??= PyxAssetManager.Instance.LoadObject<SceneObject>(look);
        return template?.Copy(Root).Get<GridUnit>();
    }
}
