/*
 * Turns random draws into mouse and key input for a wander. Targets asks Reach for each collider
 * that a press would hit at this moment, Choose picks one of them by weight, and ActAtRandom
 * decides what is done to it. Click counts its presses by name, and those counts lower the weight
 * of the same name next time. The draws come from the one shared chance, so another draw, or
 * another order of them, sends a given seed a different way.
 */
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

// Mouse and keys. What was pressed seldom is pressed rather, so that a wander gets far.
public sealed partial class Wanderer
{
    /// <summary>Where a thing is tried, in parts of its box: what covers the middle may leave a rim.</summary>
    private static readonly Vector2[] spots = [new(0.5f, 0.5f), new(0.15f, 0.85f), new(0.85f, 0.15f), new(0.5f, 0.04f)];

    private readonly Dictionary<string, int> presses = [];

    /// <param name="Name">With its panel's.</param>
    private sealed record Target(string Name, Vector2 Place);

    /// <summary>
    /// Each read draws a new point, so whoever needs the same one twice must keep it.
    /// </summary>
    private Vector2 Anywhere => game.Pixels(chance.Next(-360, 360), chance.Next(-640, 640));

    private void ActAtRandom()
    {
        // With a text field in use, three times in four something is typed; otherwise the usual
        // acts follow, which may leave the field.
        if (game.Host.Input.IsWriting && chance.Next(4) > 0)
        {
            Write();
            return;
        }
        if (turn is not null && chance.Next(3) == 0 && Approach())
            return;
        // Choose gives null when nothing is in reach, and then the act falls on a random point.
        var target = Choose(Targets(), presses) ?? new Target("nothing", Anywhere);
        // Out of 100: 72 clicks, 4 double clicks, 3 holds, 9 drags, 2 turns of the wheel, 5 clicks
        // anywhere and 5 keys.
        switch (chance.Next(100))
        {
            case < 72:
                Click(target);
                break;
            case < 76:
                Click(target);
                Click(target);
                break;
            case < 79:
                Note($"hold {target.Name}");
                game.Click(target.Place, held: 0.8);
                break;
            case < 88:
                Drag(target, chance.Next(2) == 0 ? Anywhere : Choose(Targets(), presses)?.Place ?? Anywhere);
                break;
            case < 90:
                Note($"wheel over {target.Name}");
                game.Host.Input.PointerMoved(Input.LeftButton, target.Place.X, target.Place.Y);
                // A frame passes with the pointer in its new place before the wheel turns.
                game.Step();
                game.Host.Input.Scrolled(chance.Next(-9, 6));
                break;
            case < 95:
                var place = Anywhere;
                // The point is part of the name, so this click doesn't count against the thing
                // that happens to lie there.
                Click(new Target($"{place} {game.In(() => game.Host.Input.HitTest(place))?.Name}", place));
                break;
            default:
                Press(keys[chance.Next(keys.Length)]);
                break;
        }
    }

    private void Click(Target target)
    {
        Note($"click {target.Name}");
        // Counted once a call, even if the hasty click up to three times.
        presses[target.Name] = presses.GetValueOrDefault(target.Name) + 1;
        // The hasty don't wait for what a press brings.
        for (var times = IsHasty ? chance.Next(1, 4) : 1; times > 0; times--)
            game.Click(target.Place);
    }

    private void Drag(Target from, Vector2 to)
    {
        Note($"drag {from.Name} to {to}");
        game.Drag(from.Place, to, steps: chance.Next(2, 14));
    }

    private void Press(Key key)
    {
        Note($"key {key}");
        game.Press(key);
    }

    private void Write()
    {
        var word = words[chance.Next(words.Length)];
        // Only the note is cut to 20 characters; the whole word is typed.
        Note($"type {word[..Math.Min(word.Length, 20)]}");
        game.Type(word);
        if (chance.Next(3) > 0)
            Press(Key.Return);
    }

    /// <summary>Cells of one name share their chance.</summary>
    private Target? Choose(IEnumerable<Target> targets, Dictionary<string, int> counts)
    {
        var kindsOfTarget = targets.GroupBy(static target => target.Name).ToList();
        // Never pressed weighs 1, pressed three times 1/8, eight times 1/27: seldom chosen, but
        // never ruled out.
        double Weight(string name) => 1 / Math.Pow(1 + counts.GetValueOrDefault(name), 1.5);
        var left = chance.NextDouble() * kindsOfTarget.Sum(kind => Weight(kind.Key));
        // Each kind takes its weight off the draw until nothing is left. With weights 1 and 0.125,
        // a draw of 0.7 ends at the first kind, and one of 1.08 leaves 0.08 and ends at the
        // second. Without targets the result is null.
        var chosen = kindsOfTarget.Find(kind => (left -= Weight(kind.Key)) <= 0);
        return chosen?.ElementAt(chance.Next(chosen.Count()));
    }

    /// <summary>All that a press would reach now.</summary>
    private List<Target> Targets() => game.In(() =>
        game.Host.Roots.SelectMany(static root => root.GetAllBelow<Collider>()).Select(Reach).OfType<Target>().ToList());

    /// <summary>
    /// Null when the thing is switched off, has no camera, or is covered at each of the spots. The
    /// name is panel, space, thing, and both approaches and WaysOut rely on that form.
    /// </summary>
    private Target? Reach(Collider collider)
    {
        var thing = collider.Object;
        if (!collider.IsActiveAndEnabled || game.Host.Drawing.CameraOf(thing.Layer) is not { } camera)
            return null;
        var box = collider.LocalBox;
        foreach (var spot in spots)
        {
            // The box holds left, bottom, right and top in X, Y, Z and W: for (-50, -20, 50, 20)
            // the spot (0.15, 0.85) lies at (-35, 14).
            var local = new Vector3(float.Lerp(box.X, box.Z, spot.X), float.Lerp(box.Y, box.W, spot.Y), 0);
            var place = camera.WorldToScreen(Vector3.Transform(local, thing.ToWorld)).AsVector2();
            if (game.Host.Input.HitTest(place) == thing)
                return new Target($"{thing.GetAbove<PanelBase>()?.Name} {thing.Name}", place);
        }
        return null;
    }
}
