using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Works only as a soul.</summary>
public sealed class Skill_2604(CharObject actor) : SoulSkill(actor)
{
    public override IEnumerator Action() => Caster.isSoul ? base.Action() : PyxCoroutine.Empty;
}
