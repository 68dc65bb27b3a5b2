using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>A structure that strikes at every unit passing through its reach; the passer-by waits for the blow.</summary>
public abstract class ReactionTower : CharObject
{
    protected ReactionTower(ChessFactory factory, int objectID, int dataID, MapVector pos) : base(factory, objectID, dataID, pos)
    {
    }

    public override void SetEvent()
    {
        base.SetEvent();
        onOtherMove += CharPass;
    }

    public override void RemoveEvent()
    {
        onOtherMove -= CharPass;
        base.RemoveEvent();
    }

    /// <summary>Stands on the ground, below the other units, and never glides.</summary>
    public override void SetVisualPos(MapVector pos, float moveTime)
    {
        if (GetRoot() is { } stand)
            stand.LocalPosition = Map.Instance.MapToWorldPoint(pos, volume) with { Y = 0 };
    }

    protected virtual bool MayStrike => true;

    protected virtual void OnStrike(CharObject target)
    {
    }

    protected void StandOnSceneLayer()
    {
        if (GetRoot() is not { } stand)
            return;
        stand.SetLayerBelow(Layers.Scene);
        stand.Layer = Layers.Game;
    }

    private void CharPass(CharObject obj, MapVector from)
    {
        if (!MayStrike || !CanActionAttack(false) || attackAction?.IsCastTarget(obj, false) != true || Attack(obj) is not { } blow)
            return;
        AddExclusiveAction(blow);
        obj.AddReferenceAction(blow);
        OnStrike(obj);
    }
}

/// <summary>The tower of a team. It faces the other side and leans a little towards its own.</summary>
public sealed class Mon_2101 : ReactionTower
{
    private const float LEAN = 0.38f;

    public Mon_2101(ChessFactory factory, int objectID, int dataID, MapVector pos) : base(factory, objectID, dataID, pos)
    {
    }

    protected override bool MayStrike => !SceneBattle.isTutorialTowerControl;

    private bool IsViewers => IsInTeam(BattleGlobal.Instance.MyPlayerTeamID);

    public override void SetModel()
    {
        base.SetModel();
        if (GetRoot() is { } stand)
            stand.LocalEuler = new(0, IsViewers ? 0 : 180, 0);
        // A solid tower looks at the other side; a drawn one stays upright.
        if (_2DModel?.Parent is { } drawing)
            drawing.Rotation = Quaternion.Identity;
        StandOnSceneLayer();
    }

    public override void SetVisualPos(MapVector pos, float moveTime)
    {
        base.SetVisualPos(pos, moveTime);
        if (_3DModel is null)
            return;
        var depth = (Map.Instance.MapToWorldPoint(pos, volume).Z + MapVector.MAP_HEIGHT) * 0.125f;
        _3DModel.LocalPosition = new(0, 0, depth * (IsViewers ? -LEAN : LEAN));
    }

    public override void SetRotate(MapVector dir) => base.SetRotate(IsViewers ? -dir : dir);

    protected override void OnStrike(CharObject target)
    {
        SetOwnSkillParam(0, target);
        if (isTower() && !IsHiddenFromPlayer)
            SceneBattle.Instance.showAttackRange.Add(this);
    }
}

/// <summary>A trap-like structure that strikes like a tower.</summary>
public sealed class Mon_2111 : ReactionTower
{
    public Mon_2111(ChessFactory factory, int objectID, int dataID, MapVector pos) : base(factory, objectID, dataID, pos)
    {
    }

    public override void SetModel()
    {
        base.SetModel();
        if (GetRoot() is { } stand)
            stand.LocalPosition = new(0, 0, 0);
        StandOnSceneLayer();
    }
}

/// <summary>Lies on the board until the unit that made it comes by, pays it and is gone.</summary>
public sealed class Mon_6607 : CharObject
{
    public Mon_6607(ChessFactory factory, int objectID, int dataID, MapVector pos) : base(factory, objectID, dataID, pos)
    {
    }

    public override void SetEvent()
    {
        base.SetEvent();
        onCollideChar += OtherCharPass;
    }

    public override void RemoveEvent()
    {
        onCollideChar -= OtherCharPass;
        base.RemoveEvent();
    }

    private void OtherCharPass(CharObject targetObj)
    {
        if (targetObj != creater)
            return;
        if (GameData.Instance.GetSkillData(creater.passiveSkillID) is { } gift)
        {
            creater.AddMoney(gift.Dollor, true);
            foreach (var buff in gift.Buff)
                creater.AddBuff(buff, creater);
        }
        Dead(null, 0);
    }
}

/// <summary>A hero that stays hidden while it stands on a hiding place of its own making.</summary>
public sealed class Hero0010 : CharObject
{
    private const int HIDING_BUFF = 559;

    public Hero0010(ChessFactory factory, int objectID, int dataID, MapVector pos) : base(factory, objectID, dataID, pos)
    {
    }

    public override void SetEvent()
    {
        base.SetEvent();
        onCollideChar += OnCollide;
        onSelfMove += OnSelfMove;
        onTurnStart += LookForHide;
    }

    public override void RemoveEvent()
    {
        onCollideChar -= OnCollide;
        onSelfMove -= OnSelfMove;
        onTurnStart -= LookForHide;
        base.RemoveEvent();
    }

    public bool IsVaildHide(CharObject target) => target.dataID is 4001 or 4003 && target.creater == this;

    private void OnCollide(CharObject target)
    {
        if (IsVaildHide(target))
            AddBuff(HIDING_BUFF, this);
    }

    private void OnSelfMove(MapVector from) => LookForHide();

    /// <summary>Whether it has left the place, or the place is gone by now: then all see it.</summary>
    private void LookForHide()
    {
        foreach (var unit in chessFactory.GetCharObjsByPos(chessPosition))
        {
            if (IsVaildHide(unit))
                return;
        }
        RemoveBuff(HIDING_BUFF, -1);
    }
}
