using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Paints on the board where the skill can be used, what it would cover and whom it would kill.</summary>
public partial class SkillAction
{
    public void ShowSkillUseRange(bool changeColor) => ShowSkillUseRange(Caster.activeChessPos, changeColor);

    /// <param name="chessPos">Where the caster would stand.</param>
    /// <param name="changeColor">For another unit's attack range, and for the later steps of a skill.</param>
    public void ShowSkillUseRange(MapVector chessPos, bool changeColor)
    {
        var nodes = V_CalcSkillUseRange(chessPos, false);
        var all = new List<MapVector>(nodes.Count);
        foreach (var node in nodes)
            all.Add(node.position);
        var usable = UsableCells(nodes);
        if (_hurtType == AttackType.Attack)
            ShowAttackRange(chessPos, changeColor, nodes, all, usable);
        else
            ShowCastRange(chessPos, changeColor, nodes, all, usable);
    }

    public void ShowSkillFireRange(MapVector pos)
    {
        var action = FollowFireRange().After(EarlierAim);
        action.SetPos(pos);
        var nodes = action.V_CalcSkillFireRange(Caster.activePathPos, pos);
        var all = new List<MapVector>(nodes.Count);
        var skulls = new List<MapVector>();
        var isDrawn = action.IsLeftToChance(pos);
        foreach (var node in nodes)
        {
            all.Add(node.position);
            if (action._skillData.DamageLogic != 1 || isDrawn && !(action.TakesAimed && node.position == pos))
                continue;
            action.IsAffectPosition(node.position, out var killable, true);
            node.isSkillSkull = killable;
            if (killable)
                skulls.Add(node.position);
        }
        Map.Instance.SetGridAdvanced(skulls, GridType.Skull);
        Map.Instance.SetGridAdvanced([pos], action._skillData.LockColor == 1 ? GridType.ZoomBlue : GridType.ZoomRed);
        Map.Instance.SetGridAdvanced(all, action._skillData.DamageColor == 1 ? GridType.FriendRange : GridType.RFlash);
    }

    public void ShowSkillFireRange(List<MapVector> poss) => ShowSkillFireRange(poss.ToArray());

    /// <summary>A chosen path: a displacing skill also shows the way and where the caster will stand.</summary>
    public void ShowSkillFireRange(MapVector[] poss)
    {
        if (poss.Length == 0)
            return;
        if (_skillData.IsSkillType(SkillGameData.FLAG_DISPLACE))
        {
            Map.Instance.SetPathGrid(poss);
            Map.Instance.SetTransModel(poss[^1], Caster, 1);
        }
        ShowSkillFireRange(poss[^1]);
    }

    /// <summary>More stand there than will be struck.</summary>
    private bool IsLeftToChance(MapVector pos) => _skillData.MaxAffectNum > 0
        && FindCastTarget(V_CalcSkillFireRange(Caster.activePathPos, pos)).Count(unit => !unit.IsInvisible(Caster, false)) > _skillData.MaxAffectNum;

    private void ShowAttackRange(MapVector chessPos, bool otherUnit, List<MapNode> nodes, List<MapVector> all, List<MapVector> usable)
    {
        if (otherUnit)
        {
            Clear(GridType.RFlash, GridType.R, GridType.ZoomRed, GridType.Skull);
            Map.Instance.SetGridAdvanced(all, GridType.EnemyAttack);
            return;
        }
        var skulls = new List<MapVector>();
        foreach (var node in nodes)
        {
            if (node.isSkillSkull)
                skulls.Add(node.position);
        }
        if (GameGlobal.Instance.AlwaysShowAttack || chessPos != Caster.chessPosition)
        {
            Map.Instance.SetGridAdvanced(usable, GridType.ZoomRed);
            Clear(GridType.RFlash);
            Map.Instance.SetGridAdvanced(all, GridType.R);
        }
        else if (usable.Count == 0 && skulls.Count == 0)
        {
            Clear(GridType.RFlash, GridType.R, GridType.ZoomRed, GridType.Skull);
            return;
        }
        else
        {
            Clear(GridType.RFlash, GridType.R);
            Map.Instance.SetGridAdvanced(usable, GridType.ZoomRed);
        }
        Map.Instance.SetGridAdvanced(skulls, GridType.Skull);
    }

    private void ShowCastRange(MapVector chessPos, bool laterStep, List<MapNode> nodes, List<MapVector> all, List<MapVector> usable)
    {
        if (_skillData.IsSkillType(SkillGameData.FLAG_DISPLACE))
            Caster.mapMoveRange = nodes;
        Map.Instance.SetGridAdvanced(all, laterStep ? GridType.MultiStep : GridType.B);
        Map.Instance.SetGridAdvanced(usable, laterStep ? GridType.MultiStepFlash : GridType.BFlash);
        if (laterStep)
            Clear(GridType.B, GridType.BFlash);
        else
            Clear(GridType.MultiStep, GridType.MultiStepFlash);
        if (_skillData.IsSkillType(SkillGameData.FLAG_AFTERMOVE))
            Map.Instance.SetTransModel(chessPos, Caster, 0);
        Caster.mapSkillRange = usable;
        Caster.mapSkillUseRange = all;
    }

    private static void Clear(params ReadOnlySpan<GridType> colours)
    {
        foreach (var colour in colours)
            Map.Instance.CleanGridAdvanced(colour);
    }
}
