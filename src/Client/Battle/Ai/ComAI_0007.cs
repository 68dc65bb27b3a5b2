using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Like 4, but acts from its first turn on.</summary>
public sealed class ComAI_0007(CharObject unit) : ComAI_0004(unit, 0)
{
    protected override void OnStrike(CharObject target)
    {
    }
}
