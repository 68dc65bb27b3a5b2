using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Battle.Flow;

// The player's hand on the board, and the cameras over it.
public sealed partial class SceneBattle
{
    private const int Tap = 1;
    private const int DragStart = 3;
    private const int DragOver = 4;
    private const int DragEnd = 5;
    private const int LongPress = 6;

    private const float FlashTime = 0.5f;

    private static readonly Vector3 cameraHome = new(-2.5f, 10, -3.35f);

    private bool _focusCharStarted;
    private bool _showEnemyRange;
    private float _showRangeTime;

    /// <summary>A drawn path is not finished yet.</summary>
    public bool isDragging { get; private set; }

    /// <summary>The cell under the pointer; it may lie one beside the board.</summary>
    public MapVector MouseToMapPoint() => ToMapPoint(MouseToWorldPoint());

    /// <summary>The cell under a place of the screen.</summary>
    public MapVector PlaceToMapPoint(Vector2 place) => ToMapPoint(PlaceToWorldPoint(place));

    private static MapVector ToMapPoint(Vector3 at)
    {
        var column = Math.Clamp((int)MathF.Floor(0.5f - at.X), 0, MapVector.MAP_WIDTH);
        var row = Math.Clamp((int)MathF.Floor(0.5f - at.Z), 0, MapVector.MAP_HEIGHT);
        return BattleGlobal.Instance.IsUpsideDown
            ? new MapVector(column, row)
            : new MapVector(MapVector.MAP_WIDTH - 1 - column, MapVector.MAP_HEIGHT - 1 - row);
    }

    /// <summary>The point of the board under the pointer.</summary>
    public Vector3 MouseToWorldPoint() => frontCamera.IsAlive() ? PlaceToWorldPoint(frontCamera.Object.Host!.Input.LastEventPosition) : default;

    private Vector3 PlaceToWorldPoint(Vector2 place) =>
        frontCamera.IsAlive() ? frontCamera.ScreenToWorld(new Vector3(place, 0)) with { Y = 1 } : default;

    /// <summary>Where the interface draws what belongs to a point of the board.</summary>
    public Vector3 WorldToGridPoint(Vector3 world)
    {
        if (!frontCamera.IsAlive() || UICamera is not { } ui)
            return default;
        return ui.ScreenToWorld(frontCamera.WorldToScreen(world) with { Z = 0 }) with { Z = 0 };
    }

    /// <summary>A gesture of one finger on the board.</summary>
    public void onMap(MapVector cell, int type)
    {
        if (_showEnemyRange)
        {
            (CurrentEnemy ?? CurrentPlayer)?.ShowOtherAttackRange(false);
            _showEnemyRange = false;
        }
        BattleGlobal.Instance.MyPlayer?.UpdateActionState();
        if (type == LongPress)
        {
            OnMapLongPress(cell);
            return;
        }
        if (_curState != PhaseState.Hero || !isReadyForControlNew() || CurrentPlayer is not { isMyPlayerControl: true, isDead: false, IsActionDone: true } hero)
            return;
        switch (type)
        {
            case Tap:
                hero.OnClick(cell);
                break;
            case DragStart:
                hero.OnDragStart(cell);
                isDragging = true;
                break;
            case DragOver:
                hero.OnDrag(cell);
                isDragging = true;
                break;
            case DragEnd:
                hero.OnDragEnd(cell);
                isDragging = false;
                break;
        }
    }

    /// <summary>Looks at the first unit on a cell that may be looked at.</summary>
    public void OnMapLongPress(MapVector cell)
    {
        var myTeam = BattleGlobal.Instance.MyPlayerTeamID;
        foreach (var unit in chessFactory.GetCharObjsByPos(cell))
        {
            if (unit.isDead || unit.IsStatusHideInfo() || unit.IsInvisible(myTeam, true))
                continue;
            if (unit.isMyPlayerControl)
            {
                UpdateCurrentPlayer(unit);
                unit.ShowOtherAttackRange(true);
                _showEnemyRange = true;
                _showRangeTime = 0;
            }
            else
            {
                UpdateCurrentEnemy(unit, true);
            }
            return;
        }
    }

    public override void RecvKeyCode(Key key) => PanelManager.Instance.GetPanel(PanelMain)?.onPanelRecvKeyCode(key);

    /// <summary>Shakes the interface a little, and the board under it.</summary>
    public override void Shake(float time, float strenght)
    {
        if (!BoardScene.IsShown)
            return;
        base.Shake(time, strenght);
        Shake(frontCamera, cameraHome, time, strenght);
        Shake(_3DCamera, cameraHome, time, strenght);
        Shake(backCamera, Vector3.Zero, time, strenght);
    }

    private static void Shake(Camera? camera, Vector3 home, float time, float strength)
    {
        if (!camera.IsAlive())
            return;
        var thing = camera.Object;
        thing.Host!.Tweens.Stop(thing);
        thing.ShakePosition(time * 0.7f, new Vector3(strength * 0.1f, 0, strength * 0.1f))
            .OnComplete(() => thing.MoveLocalTo(home, time * 0.3f).SetEase(Ease.OutSine));
    }

    /// <summary>The camera goes over the board while the towers rise.</summary>
    private IEnumerator CameraAnimator()
    {
        _curState = PhaseState.SetCamera;
        while (Hud is null)
            yield return null;
        Hud.OnBattleSetCamera();
        var flight = backCamera.OrNull()?.Object.GetAbove<Animator>();
        if (flight is not null)
            flight.Enabled = true;
        foreach (var unit in chessFactory.CharList.ToArray())
        {
            if (unit.isTower())
                chessFactory.SpawnPreload(unit.objID);
        }
        if (flight is not null)
        {
            // Its state shows one frame after it starts.
            yield return null;
            while (flight.IsAlive() && flight.NormalizedTime < 0.99f)
                yield return null;
            flight.Enabled = false;
        }
        yield return ShowPanel(PanelField);
        if (ManagerReplay.Instance.ReplayMode)
            yield return ShowPanel(PanelReplay);
        MarkBattleGridDirty();
    }

    /// <summary>The current hero shows what it can do whenever the player may act.</summary>
    private void UpdateFocus()
    {
        if (CurrentPlayer is { } hero && !isNotMainPlayer)
        {
            if (_curState != PhaseState.Hero || _nextStateDirty)
            {
                EndFocus(hero, true);
                hero.CancelUseSkill(true);
            }
            else if (isReadyForControl && hero.IsActionDone)
            {
                if (!_focusCharStarted)
                    hero.StartFocusThis();
                _focusCharStarted = true;
                hero.UpdateGrid();
            }
            else
            {
                EndFocus(hero, false);
            }
        }
        if (_showEnemyRange && CurrentEnemy is { } enemy && !isReadyForRecv)
        {
            enemy.ShowOtherAttackRange(false);
            _showEnemyRange = false;
        }
    }

    private void EndFocus(CharObject hero, bool resetSkill)
    {
        if (!_focusCharStarted)
            return;
        hero.EndFocusThis(resetSkill);
        _focusCharStarted = false;
    }

    private void UpdateFlashedRange()
    {
        if (!BoardScene.IsShown)
        {
            showAttackRange.Clear();
            return;
        }
        if (showAttackRange.Count > 0)
        {
            var cells = new List<MapVector>();
            foreach (var unit in showAttackRange)
            {
                if (unit.attackAction is { } attack)
                    cells.AddRange(attack.V_CalcSkillUseRange(unit.chessPosition, false).Select(static node => node.position));
            }
            Map.Instance.SetGridAdvanced(cells, GridType.EnemyAttack);
            showAttackRange.Clear();
            _showRangeTime = BattleTime.time + FlashTime;
        }
        if (_showRangeTime != 0 && _showRangeTime < BattleTime.time)
        {
            Map.Instance.CleanGridAdvanced(GridType.EnemyAttack);
            _showRangeTime = 0;
        }
    }
}
