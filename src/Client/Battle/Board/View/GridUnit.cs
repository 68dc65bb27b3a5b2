using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>The marks of one cell. The template fills in what shows each of them.</summary>
public sealed class GridUnit : Component
{
    public SceneObject? gridR, gridG, gridB, gridMS, gridMSFlash, gridFriend, gridSkull, gridEnemyAttack, gridRFlash;

    /// <summary>These start their animation whenever they are switched on.</summary>
    public SceneObject? gridBFlash, gridZoomB, gridZoomR;

    /// <summary>The path's arrow, and the pieces of which it shows one at a time.</summary>
    public SceneObject? gridDrag, corner, end, line;

    /// <summary>Sides of an outline: top, left, bottom, right.</summary>
    public SceneObject[] gridEdgeR = [], gridEdgeRFlash = [], gridEdgeR_enemy = [], gridEdgeB = [], gridEdgeFriend = [];

    private GridDirection _dirction;
    private Edge edgeR, edgeRFlash, edgeR_enemy, edgeB, edgeFriend;

    /// <summary>One bit a mark that is on.</summary>
    private int _activeRecord;

    /// <summary>Which sides of an outline are drawn.</summary>
    public readonly record struct Edge(bool top, bool left, bool bottom, bool right);

    public bool CheckUsed() => _activeRecord != 0;

    public void DisableUnit() => _dirction = GridDirection.None;

    /// <summary>How the drawn path came into this cell.</summary>
    public GridDirection GetDirction() => _dirction;

    public void SetGridAdvanced(GridType type, bool active)
    {
        Note(type, active);
        ShowMark(type, active);
    }

    public void SetGrid(GridType type, bool active, GridDirection dir)
    {
        Note(type, active);
        switch (type)
        {
            case GridType.none:
                _dirction = dir;
                for (var mark = GridType.R; mark <= GridType.FriendRange; mark++)
                    ShowMark(mark, active);
                Switch(gridDrag, active);
                _activeRecord = 0;
                break;
            case GridType.corenr:
                ShowArrow(corner, active, dir, CornerAngle(dir));
                break;
            case GridType.end:
                _dirction = dir;
                ShowArrow(end, active, dir, EndAngle(dir));
                break;
            case GridType.line:
                if (dir != GridDirection.None)
                    _dirction = dir;
                ShowArrow(line, active, _dirction, LineAngle(_dirction));
                break;
            default:
                ShowMark(type, active);
                break;
        }
    }

    public void SetGridEdge(GridType type, bool top, bool left, bool bottom, bool right)
    {
        var edge = new Edge(top, left, bottom, right);
        switch (type)
        {
            case GridType.R:
                ShowEdge(gridEdgeR, edgeR = edge, true);
                break;
            case GridType.B:
                ShowEdge(gridEdgeB, edgeB = edge, true);
                break;
            case GridType.EnemyAttack:
                ShowEdge(gridEdgeR_enemy, edgeR_enemy = edge, true);
                break;
            case GridType.RFlash:
                ShowEdge(gridEdgeRFlash, edgeRFlash = edge, true);
                break;
            case GridType.FriendRange:
                ShowEdge(gridEdgeFriend, edgeFriend = edge, true);
                break;
        }
    }

    private static int CornerAngle(GridDirection dir) => dir switch
    {
        GridDirection.Top => 90,
        GridDirection.Down => 270,
        GridDirection.Right => 180,
        _ => 0,
    };

    private static int EndAngle(GridDirection dir) => dir switch
    {
        GridDirection.Top => 180,
        GridDirection.Left => -90,
        GridDirection.Right => 90,
        _ => 0,
    };

    private static int LineAngle(GridDirection dir) => dir switch
    {
        GridDirection.Left => -270,
        GridDirection.Down => -180,
        GridDirection.Right => -90,
        _ => 0,
    };

    private static void Switch(SceneObject? mark, bool active)
    {
        if (mark is not null)
            mark.Active = active;
    }

    private static void ShowEdge(SceneObject[] sides, Edge edge, bool state)
    {
        if (sides.Length < 4)
            return;
        sides[0].Active = state && edge.top;
        sides[1].Active = state && edge.left;
        sides[2].Active = state && edge.bottom;
        sides[3].Active = state && edge.right;
    }

    private void Note(GridType type, bool active)
    {
        var bit = 1 << (int)type;
        _activeRecord = active ? _activeRecord | bit : _activeRecord & ~bit;
    }

    private void ShowMark(GridType type, bool active)
    {
        switch (type)
        {
            case GridType.R:
                Switch(gridR, active);
                ShowEdge(gridEdgeR, edgeR, active);
                break;
            case GridType.B:
                Switch(gridB, active);
                ShowEdge(gridEdgeB, edgeB, active);
                break;
            case GridType.EnemyAttack:
                Switch(gridEnemyAttack, active);
                ShowEdge(gridEdgeR_enemy, edgeR_enemy, active);
                break;
            case GridType.RFlash:
                Switch(gridRFlash, active);
                ShowEdge(gridEdgeRFlash, edgeRFlash, active);
                break;
            case GridType.FriendRange:
                Switch(gridFriend, active);
                ShowEdge(gridEdgeFriend, edgeFriend, active);
                break;
            case GridType.G:
                Switch(gridG, active);
                break;
            case GridType.MultiStep:
                Switch(gridMS, active);
                break;
            case GridType.MultiStepFlash:
                Switch(gridMSFlash, active);
                break;
            case GridType.Skull:
                Switch(gridSkull, active);
                break;
            case GridType.BFlash:
                Switch(gridBFlash, active);
                break;
            // A cell is zoomed at in one colour only.
            case GridType.ZoomRed:
                Switch(gridZoomB, false);
                Switch(gridZoomR, active);
                break;
            case GridType.ZoomBlue:
                Switch(gridZoomR, false);
                Switch(gridZoomB, active);
                break;
        }
    }

    private void ShowArrow(SceneObject? piece, bool active, GridDirection dir, int angle)
    {
        if (gridDrag is null)
            return;
        gridDrag.Active = active;
        Switch(corner, piece == corner);
        Switch(end, piece == end);
        Switch(line, piece == line);
        var flat = dir == GridDirection.None ? 0 : 90;
        gridDrag.LocalEuler = new Vector3(flat, 0, angle + (BattleGlobal.Instance.IsUpsideDown ? 0 : 180));
    }
}
