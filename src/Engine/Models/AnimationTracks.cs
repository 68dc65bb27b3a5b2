namespace Runemarch.Engine;

/// <summary>What a clip changes on a part: its local place, turn and scale, its colour, or whether it is there.</summary>
public enum AnimatedValue
{
    X,
    Y,
    Z,
    TurnX,
    TurnY,
    Turn,
    ScaleX,
    ScaleY,
    ScaleZ,
    /// <summary>All three scales.</summary>
    Scale,
    Red,
    Green,
    Blue,
    Alpha,
    /// <summary>There or not: 1 or 0, held from each key to the next.</summary>
    Shown,
}

/// <summary>One value of one part over the time of a clip.</summary>
/// <param name="Part">Name or path below the animator; "" is the animator's own object.</param>
public readonly record struct AnimationTrack(string Part, AnimatedValue Value, Curve Curve);

/// <summary>
/// The moving values of a clip. In templates one a line: the part, a dot, the value, then a curve:
/// "arm.turn 0,-5 0.6,5 1.2,-5". Without a part it is the animator's object.
/// </summary>
public sealed class AnimationTracks(params AnimationTrack[] tracks)
{
    public static readonly AnimationTracks None = new();

    public IReadOnlyList<AnimationTrack> List => tracks;

    /// <summary>Time of the last key.</summary>
    public float Length => tracks.Length == 0 ? 0 : tracks.Max(static track => track.Curve.LastTime);

    /// <summary>Null when a line isn't a track.</summary>
    public static AnimationTracks? Read(string text)
    {
        var read = new List<AnimationTrack>();
        foreach (var line in text.Split(['\n', ';'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var blank = line.IndexOf(' ');
            if (blank < 0)
                return null;
            var dot = line.LastIndexOf('.', blank);
            if (!Enum.TryParse<AnimatedValue>(line.AsSpan(dot + 1, blank - dot - 1), true, out var value) || TemplateValues.Convert(line[blank..], typeof(Curve)) is not Curve { Keys.Count: > 0 } curve)
                return null;
            read.Add(new AnimationTrack(dot < 0 ? "" : line[..dot], value, curve));
        }
        return new AnimationTracks([.. read]);
    }
}
