using Runemarch.Client.Battle.Board;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Skills;

/// <summary>The part of a skill's effect to play.</summary>
public enum ConditionType
{
    Start = 0,
    Hit = 1,
}

/// <summary>
/// What a cast looks like, in the battle's own terms. The effect player makes world points and body
/// parts of it, so that the rules never ask a model where it stands.
/// </summary>
public sealed class SkillCastView(CharObject caster, MapVector target, List<MapNode> cells, List<CharObject> units)
{
    public CharObject Caster { get; } = caster;
    /// <summary>Where the caster stood when the cast began: its model may be on its way by the time of the hit.</summary>
    public MapVector From { get; } = caster.chessPosition;
    /// <summary>The aimed cell.</summary>
    public MapVector Target { get; } = target;
    /// <summary>Every cell of the area; those that are hit have <c>isSkillUseable</c>.</summary>
    public List<MapNode> Cells { get; set; } = cells;
    /// <summary>The affected units, in the order in which effects visit them.</summary>
    public List<CharObject> Units { get; set; } = units;
    /// <summary>Seconds for tracks without a duration of their own; negative: the player's default.</summary>
    public float GlobalDuration { get; set; } = -1f;
}

/// <summary>
/// What skills ask of the presentation. No rule reads an answer, and every member does nothing by itself:
/// a battle that nobody watches runs the same.
/// </summary>
public interface ISkillFx
{
    /// <summary>False when nothing would be shown; casts then don't even describe themselves.</summary>
    bool IsWatched => false;

    /// <summary>A unit may cast this skill soon.</summary>
    void Preload(int skillID)
    {
    }

    /// <summary>Plays one part of an effect and returns its control id; -1 when nothing plays.</summary>
    int Play(int effect, ConditionType part, SkillCastView cast) => -1;

    /// <summary>Stops the played effect as soon as the condition holds.</summary>
    void StopOnCondition(int controlId, Func<bool> condition)
    {
    }

    /// <summary>The first object of the played effect whose name contains the text and which is a line.</summary>
    ISkillLine? FindLine(int controlId, string name) => null;

    /// <summary>Slides the model to a cell (quartic ease-out), ending any slide it is still in.</summary>
    void Glide(CharObject unit, MapVector cell, float seconds)
    {
    }

    /// <summary>Throws the model at a cell and lets it come home again.</summary>
    void Lunge(CharObject unit, MapVector cell, float seconds)
    {
    }

    /// <summary>Grows or shrinks the whole model.</summary>
    void Scale(CharObject unit, float scale, float seconds)
    {
    }

    /// <summary>
    /// Keeps the models of the units at the holder's left hand, frame by frame, until the list is empty or
    /// the holder, its hand or the units are gone.
    /// </summary>
    void HoldInHand(CharObject holder, List<CharObject> units)
    {
    }
}

/// <summary>A line between two units.</summary>
public interface ISkillLine
{
    /// <summary>Fades in and grows from one unit to the other, then follows both.</summary>
    void Grow(CharObject from, CharObject to, float seconds, float fadeSpeed);

    /// <summary>Completes the growth if it still runs, then fades out.</summary>
    void FadeOut(float speed);
}

/// <summary>The presentation of the battle that is running.</summary>
public static class SkillEffects
{
    private static readonly WorldValue<ISkillFx?> current = new();

    public static ISkillFx Current
    {
        get => current.Value ?? NoSkillFx.Instance;
        set => current.Value = value;
    }
}

/// <summary>Nobody watches.</summary>
public sealed class NoSkillFx : ISkillFx
{
    public static readonly NoSkillFx Instance = new();
}
