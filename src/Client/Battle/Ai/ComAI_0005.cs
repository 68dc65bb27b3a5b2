using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Runs at heroes.</summary>
public sealed class ComAI_0005 : GreedyAI
{
    public ComAI_0005(CharObject unit) : base(unit, 2) => Title = unit.name;

    protected override bool PrefersHeroes => true;

    protected override List<int> FindGoals(List<MapNode> moves) => FindNearest(moves, TARGET_TYPE.HERO);
}
