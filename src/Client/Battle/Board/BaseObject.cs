using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>Whatever stands on the board: an id, a square of cells, a span of life and lanes of timed actions.</summary>
public partial class BaseObject : ModelObject
{
    private const int Never = int.MaxValue;

    // Off the board, where an object waits until it is placed.
    private static readonly Vector3 Aside = new(-100, 0, 0);

    /// <summary>Unique within a battle, and the same on every client.</summary>
    public int objID;

    /// <summary>The hero this unit was made from; 0 for others.</summary>
    public int heroID;
    public int skinIndex;

    protected int _dataID;

    /// <summary>The monster row that the unit has changed into; below 1 when it hasn't.</summary>
    public int transID;

    private ChessFactory? _chessFactory;

    /// <summary>The lowest column and row of the cells that the object covers.</summary>
    public MapVector chessPosition;

    /// <summary>Side of the square of cells.</summary>
    public int volume = 1;

    /// <summary>Decides who gives way when units push into each other.</summary>
    public int weight;

    private int _removeTurn = Never;

    public BaseObject(ChessFactory factory, int objectID, MapVector pos)
    {
        if (root is not null)
        {
            SetParent(factory.GetContainer());
            SetModelPos(Aside, 0);
        }
        objID = objectID;
        _chessFactory = factory;
        chessPosition = pos;
    }

    public delegate void VoidDelegate();

    public delegate void IntDelegate(int ID);

    public delegate void FloatDelegate(float value);

    public delegate void PosDelegate(MapVector pos);

    public delegate void DamageDelegate(Damage damage);

    public delegate void CharDelegata(CharObject obj);

    /// <summary>A death without a killer has none.</summary>
    public delegate void KillerDelegate(CharObject? killer);

    public delegate void CharPosDelegate(CharObject obj, MapVector pos);

    public delegate void CharDmgDelegate(CharObject obj, Damage damage);

    /// <summary>A team's sub-turn begins, whichever team it is.</summary>
    public event VoidDelegate? onTurnStart;

    /// <summary>A team's sub-turn ends.</summary>
    public event VoidDelegate? onTurnEnd;

    /// <summary>The monster row that describes the object now.</summary>
    public int dataID => transID >= 1 ? transID : _dataID;

    public int chessPosition_x => chessPosition.x;

    public int chessPosition_y => chessPosition.y;

    public ChessFactory chessFactory => _chessFactory ?? SceneBattle.Instance.chessFactory;

    public SceneObject? GetRoot() => root;

    public virtual void SetEvent()
    {
    }

    public virtual void RemoveEvent()
    {
    }

    protected virtual void V_BeforeDestroy()
    {
    }

    protected virtual void V_Destroy()
    {
    }

    public virtual void OnTeamStartTurn(int teamid) => OnTurnStart();

    public virtual void OnTeamEndTurn(int teamid)
    {
        OnTurnEnd();
        if (_removeTurn is > 0 and not Never)
            _removeTurn--;
    }

    public void OnTurnStart() => onTurnStart?.Invoke();

    public void OnTurnEnd() => onTurnEnd?.Invoke();

    public virtual void SetModel()
    {
    }

    public virtual void SetBorder()
    {
    }

    public virtual void RemoveModel() => RemoveAllModel();

    /// <summary>Brings the object into the battle at its own cell.</summary>
    public virtual void SpawnChar(bool preload, bool showChar)
    {
        SetEvent();
        SetPos(chessPosition);
        if (showChar)
            ShowEntrance();
    }

    /// <summary>Puts the model on the board and plays its entrance.</summary>
    public void ShowEntrance()
    {
        SetVisualPos(chessPosition, 0);
        SetAnim(ANIM_DEF.IDLE, true, 1, false);
        SetAnim(ANIM_DEF.INTO, false, 1, false);
    }

    /// <summary>Moves the model alone; 0 seconds is at once.</summary>
    public virtual void SetVisualPos(MapVector pos, float moveTime)
    {
        if (!IsRemoved())
            SetModelPos(Map.Instance.MapToWorldPoint(pos, volume), moveTime);
    }

    /// <summary>Sets the cell alone.</summary>
    public virtual void SetPos(MapVector pos) => chessPosition = pos;

    public void SetChessPos(MapVector pos)
    {
        SetVisualPos(pos, 0);
        SetPos(pos);
    }

    public override void SetRotate(MapVector dir) => base.SetRotate(BattleGlobal.Instance.IsUpsideDown ? -dir : dir);

    /// <summary>Removes the object after so many ends of team turns: 0 at once, a negative number never.</summary>
    public void SetRemoveTime(int turn) => _removeTurn = turn < 0 ? Never : turn;

    public bool IsRemoved() => _removeTurn < 1;

    /// <summary>Takes the object out of the battle. Its models are deleted later, with the registry's destroy list.</summary>
    public void Destroy()
    {
        if (_chessFactory is null)
            return;
        V_BeforeDestroy();
        KillTween();
        V_Destroy();
        RemoveEvent();
        SetActive(false);
        _chessFactory.RemoveByID(objID);
        _chessFactory = null;
    }
}
