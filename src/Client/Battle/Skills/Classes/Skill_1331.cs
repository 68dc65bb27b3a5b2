using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Summons bombs, only so many at a time.</summary>
public sealed class Skill_1331(CharObject actor) : SkillAction(actor)
{
    /// <summary>A map of threats knows no slot, and asks what one more bomb could do.</summary>
    protected internal override bool HasOwnUseCells => indexInChar >= 0;

    private bool IsFull => indexInChar >= 0 && Caster.chessFactory.CharList.Count(IsOwnBomb) >= _skillData.SkillParam2;

    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate) =>
        IsFull ? [] : base.V_CalcSkillUseRange(chessPos, isSimulate);

    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        if (!IsFull)
            Caster.chessFactory.CreatePlayerObject(_skillData.SkillParam1, _targetPos, Caster.GetBattlePlayer(), Caster);
        yield return ProcessDamageLogic();
    }

    private bool IsOwnBomb(CharObject unit) => !unit.isDead && unit.dataID == _skillData.SkillParam1 && unit.creater == Caster;
}
