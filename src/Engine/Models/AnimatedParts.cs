/*
 * Ties the tracks of clips to scene objects and writes their values at a given time. Bind looks up
 * each track's object, keeps one Part for it and returns tracks that point to parts by index;
 * these indices count only for the instance that bound them. Show sets each pose back to its rest
 * values, lays the tracks over it and then writes the result. Rest values are read when an object
 * is first bound, so it must stand in its unanimated pose by then.
 */
using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>The parts below an animator that any of its clips moves, with the values that their template gave them.</summary>
internal sealed class AnimatedParts(SceneObject root)
{
    /// <summary>
    /// Only grows: bound tracks hold positions in this list, so removing or reordering parts would
    /// send them to the wrong object.
    /// </summary>
    private readonly List<Part> parts = [];

    /// <summary>
    /// One flag covers a whole property: a clip that moves only X also writes the rest values of Y
    /// and Z.
    /// </summary>
    [Flags]
    private enum Moves
    {
        None = 0,
        Place = 1,
        Turn = 2,
        Scale = 4,
        Color = 8,
        Shown = 16,
    }

    public Track[] Bind(AnimationTracks tracks)
    {
        var bound = new List<Track>();
        foreach (var track in tracks.List)
        {
            if (Find(track.Part) is not { } thing)
            {
                Log.Warn("{0} has no part {1} for its clips", root.Name, track.Part);
                continue;
            }
            // Compared by object, not name, because a name and a path can lead to the same one.
            // Two parts for it would overwrite each other in Apply.
            var index = parts.FindIndex(part => part.Object == thing);
            if (index < 0)
            {
                index = parts.Count;
                parts.Add(new Part(thing));
            }
            // Gathered over all bound clips, so a clip without a turn still puts back the turn
            // that another clip left.
            parts[index].Moves |= MovesOf(track.Value);
            bound.Add(new Track(index, track.Value, track.Curve));
        }
        return [.. bound];
    }

    /// <summary>Puts all parts where these tracks have them at a time.</summary>
    public void Show(Track[] tracks, float time)
    {
        foreach (var part in parts)
            part.Now = part.Rest;
        // When two tracks set the same value, the later one wins. Shown is stepped, as a blend
        // between 0 and 1 would switch at the wrong time.
        foreach (var track in tracks)
            parts[track.Part].Now.Set(track.Value, track.Value == AnimatedValue.Shown ? LastKey(track.Curve, time) : track.Curve.Evaluate(time));
        foreach (var part in parts)
            part.Apply();
    }

    /// <summary>
    /// Without tracks each pose stays at rest, and Apply writes just that.
    /// </summary>
    public void Restore() => Show([], 0);

    /// <summary>
    /// Needs at least one key. With keys at 0, 0.5 and 1, time 0.7 gives the second; a time before
    /// the first key gives the first.
    /// </summary>
    private static float LastKey(Curve curve, float time)
    {
        var last = 0;
        while (last + 1 < curve.Keys.Count && curve.Keys[last + 1].Time <= time)
            last++;
        return curve.Keys[last].Value;
    }

    private SceneObject? Find(string part) =>
        part.Length == 0 ? root : part.Contains('/') ? root.FindPath(part) : root.Find(part);

    /// <summary>
    /// Relies on the order of AnimatedValue: TurnY is 4, above Z at 2 and within Turn at 5. A new
    /// value must go inside its group, here and in Pose.Set.
    /// </summary>
    private static Moves MovesOf(AnimatedValue value) => value switch
    {
        <= AnimatedValue.Z => Moves.Place,
        <= AnimatedValue.Turn => Moves.Turn,
        <= AnimatedValue.Scale => Moves.Scale,
        <= AnimatedValue.Alpha => Moves.Color,
        _ => Moves.Shown,
    };

    internal readonly record struct Track(int Part, AnimatedValue Value, Curve Curve);

    private struct Pose
    {
        public Vector3 Place;
        public Vector3 Turn;
        public Vector3 Scale;
        public Vector4 Color;
        public float Shown;

        public void Set(AnimatedValue value, float to)
        {
            switch (value)
            {
                case <= AnimatedValue.Z:
                    Place[(int)value] = to;
                    break;
                case <= AnimatedValue.Turn:
                    // Turn is 5 and TurnX 3, so a plain turn lands on index 2, the Z axis.
                    Turn[value - AnimatedValue.TurnX] = to;
                    break;
                case <= AnimatedValue.ScaleZ:
                    Scale[value - AnimatedValue.ScaleX] = to;
                    break;
                case AnimatedValue.Scale:
                    Scale = new Vector3(to);
                    break;
                case <= AnimatedValue.Alpha:
                    Color[value - AnimatedValue.Red] = to;
                    break;
                default:
                    Shown = to;
                    break;
            }
        }
    }

    private sealed class Part
    {
        public readonly Pose Rest;
        public Pose Now;
        public Moves Moves;

        private readonly IColored? colored;

        public Part(SceneObject thing)
        {
            Object = thing;
            colored = thing.Get<IColored>();
            var color = colored?.Color ?? Engine.Color.White;
            Rest = new Pose
            {
                Place = thing.LocalPosition,
                Turn = thing.LocalEuler,
                Scale = thing.LocalScale,
                Color = new Vector4(color.R, color.G, color.B, color.A),
                Shown = thing.Active ? 1 : 0,
            };
        }

        public SceneObject Object { get; }

        /// <summary>Writes only what some clip moves: the rest of the part belongs to others.</summary>
        public void Apply()
        {
            // Destroyed objects keep their entry, so the other indices still hold.
            if (Object.IsDestroyed)
                return;
            if ((Moves & Moves.Place) != 0)
                Object.LocalPosition = Now.Place;
            if ((Moves & Moves.Turn) != 0)
                Object.LocalEuler = Now.Turn;
            if ((Moves & Moves.Scale) != 0)
                Object.LocalScale = Now.Scale;
            if ((Moves & Moves.Color) != 0 && colored is not null)
                colored.Color = new Color(Now.Color.X, Now.Color.Y, Now.Color.Z, Now.Color.W);
            if ((Moves & Moves.Shown) != 0)
                Object.Active = Now.Shown >= 0.5f;
        }
    }
}
