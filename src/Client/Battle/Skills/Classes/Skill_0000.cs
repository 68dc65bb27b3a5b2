using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Aim, effect, damage kind.</summary>
public sealed class Skill_0000(CharObject actor) : SkillAction(actor);
