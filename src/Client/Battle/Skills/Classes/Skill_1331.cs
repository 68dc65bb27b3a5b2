using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Summons bombs, only so many at a time.</summary>
public sealed class Skill_1331(CharObject actor) : SkillAction(actor)
{
    /// <summary>A map of threats knows no slot, and so no bombs to count.</summary>
    protected internal override bool HasOwnUseCells => indexInChar >= 0;

    private List<CharObject>? Bombs => Caster.GetOwnSkillParam(indexInChar) as List<CharObject>;

    public override bool IsFull => Bombs?.Count >= _skillData.SkillParam2;

    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate) =>
        IsFull ? [] : base.V_CalcSkillUseRange(chessPos, isSimulate);

    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        var bombs = Bombs ?? [];
        Caster.SetOwnSkillParam(indexInChar, bombs);
        DropDead();
        if (bombs.Count < _skillData.SkillParam2)
            Place(bombs);
        yield return ProcessDamageLogic();
    }

    private void Place(List<CharObject> bombs)
    {
        var bomb = Caster.chessFactory.CreatePlayerObject(_skillData.SkillParam1, _targetPos, Caster.GetBattlePlayer(), Caster);
        if (bomb is null)
            return;
        bombs.Add(bomb);
        bomb.onDieAfter += OnBombDie;
    }

    private void OnBombDie(CharObject? killer) => DropDead();

    private void DropDead() => Bombs?.RemoveAll(static bomb => bomb.isDead);
}
