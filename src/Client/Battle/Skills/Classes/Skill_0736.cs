using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Throws the grabbed units onto the aimed cell.</summary>
public sealed class Skill_0736(CharObject actor) : CarrySkill(actor)
{
    protected internal override bool HasOwnUseCells => true;

    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate) =>
        KeepAim(chessPos, isSimulate, false);

    public override IEnumerator V_ProcessEffect()
    {
        yield return base.V_ProcessEffect();
        var flight = 0f;
        if (Carried is { Count: > 0 } units)
        {
            // From the caster's cell: where its hand is depends on the picture, which differs between players.
            var way = _targetPos - Caster.chessPosition;
            flight = 0.05f * MathF.Sqrt(way.x * way.x + way.y * way.y);
            LetGo(units, MoveType.Throw, flight);
            units.Clear();
        }
        yield return new WaitForBattleTime(MathF.Max(flight, 0.01f));
    }
}
