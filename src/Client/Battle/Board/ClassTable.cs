using Runemarch.Client.Battle.Ai;
using Runemarch.Client.Battle.Skills;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// Which class stands behind a number of the design data. The room that owns the classes fills its table from a module
/// initializer, before any game starts; from then on a table never changes.
/// </summary>
public sealed class ClassTable<TMake>(string missing) where TMake : Delegate
{
    private readonly Dictionary<int, TMake> classes = [];
    private bool isInUse;

    public void Register(int id, TMake make)
    {
        if (isInUse)
            throw new InvalidOperationException($"Class {id} comes too late: battles may already have asked for it.");
        classes.Add(id, make);
    }

    /// <summary>The constructor for a number, or none and a line in the log.</summary>
    public TMake? Find(int id)
    {
        isInUse = true;
        if (classes.TryGetValue(id, out var make))
            return make;
        Log.Error(missing, id);
        return null;
    }
}

/// <summary>The classes of units, skills and computer players.</summary>
public static class ChessClasses
{
    public delegate CharObject MakeChar(ChessFactory factory, int objectID, int dataID, MapVector pos);

    public delegate SkillAction MakeSkill(CharObject owner);

    public delegate BaseAI MakeAi(CharObject unit, int aiIndex);

    /// <summary>By the monster row's logic id.</summary>
    public static readonly ClassTable<MakeChar> Chars = new("Monster {0} not defined.");

    /// <summary>By the skill row's logic id.</summary>
    public static readonly ClassTable<MakeSkill> Skills = new("Skill {0} not defined.");

    /// <summary>By the monster row's AI mode.</summary>
    public static readonly ClassTable<MakeAi> AIs = new("ComAI {0} not defined.");
}
