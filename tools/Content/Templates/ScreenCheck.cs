using System.Numerics;
using System.Text.RegularExpressions;
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Templates;

/// <summary>What a player would stumble over: a thing to press that something else always covers, and a price beside the wrong coin.</summary>
internal sealed partial class ScreenCheck
{
    private const string Silver = "money";
    private const string Gold = "gold";

    /// <summary>Of battles. They are no currency of the camp.</summary>
    private const string BattleCoin = "coin";

    /// <summary>Where a thing is tried, in parts of its box.</summary>
    private static readonly float[] spots = [0.1f, 0.3f, 0.5f, 0.7f, 0.9f];

    private readonly Action<TemplateNode, string> report;
    private readonly HashSet<string> said = [];
    private readonly List<(SceneObject Thing, TemplateNode Node)> all = [];

    /// <summary>The objects that some component knows, with the component and its field.</summary>
    private readonly ILookup<SceneObject, (TemplateComponent Component, string Field)> known;

    /// <param name="report">Takes an element and what is wrong with it.</param>
    public ScreenCheck(TemplateData data, SceneObject root, Action<TemplateNode, string> report)
    {
        // Nine cells of a row have one fault.
        this.report = (node, message) =>
        {
            if (said.Add(message))
                report(node, message);
        };
        List(root, data.Root);
        known = (from entry in all from component in entry.Node.Components from field in component.Fields where field.Target >= 0 select (component, field))
            .ToLookup(entry => all[entry.field.Target].Thing, static entry => (entry.component, entry.field.Path));
    }

    public void Run()
    {
        var grounds = all.Select(static entry => entry.Thing.Get<Collider>()).OfType<Collider>().Where(collider => collider.Enabled && IsGround(collider.Object)).ToList();
        foreach (var (thing, node) in all)
        {
            if (thing.Get<Collider>() is { Enabled: true } collider && !IsGround(thing) && Cover(collider, grounds) is { } cover)
                report(node, $"{PathOf(thing)} can't be pressed: {PathOf(cover)} lies over it");
            foreach (var (component, field) in known[thing])
            {
                if (CurrencyOf(component, field) is { } currency && CoinBeside(thing) is { } coin && coin != BattleCoin && coin != currency)
                    report(node, $"{PathOf(thing)} is a price in {currency}, and shows the coin of {coin}");
            }
        }
    }

    /// <summary>"Gold" means silver where there is a diamond beside it.</summary>
    private static string? CurrencyOf(TemplateComponent component, string field)
    {
        if (CurrencyWord().Matches(field) is not { Count: > 0 } words)
            return null;
        return words[^1].Value.ToUpperInvariant() switch
        {
            "MONEY" => Silver,
            "GOLD" when ComponentTypes.Find(component.Type)!.GetFields().Any(static other => DiamondWord().IsMatch(other.Name)) => Silver,
            _ => Gold,
        };
    }

    /// <summary>The nearest coin among those of the smallest group that has any.</summary>
    private static string? CoinBeside(SceneObject price)
    {
        for (var (group, steps) = (price, 0); group is not null && steps < 3; (group, steps) = (group.Parent, steps + 1))
        {
            var coins = group.GetAllBelow<Sprite>(true).FindAll(static sprite => sprite.SpriteName is Silver or Gold or BattleCoin);
            if (coins.MinBy(coin => Vector3.Distance(coin.Object.Position, price.Position)) is { } nearest)
                return nearest.SpriteName;
        }
        return null;
    }

    private static bool IsBelow(SceneObject thing, SceneObject above)
    {
        for (var at = thing; at is not null; at = at.Parent)
        {
            if (at == above)
                return true;
        }
        return false;
    }

    /// <summary>Nothing has to be shown first but what the other stands in.</summary>
    private static bool IsShownWith(SceneObject thing, SceneObject other)
    {
        for (var at = thing; at is not null && !IsBelow(other, at); at = at.Parent)
        {
            if (!at.Active)
                return false;
        }
        return true;
    }

    private static string PathOf(SceneObject thing) => thing.Parent is { } above ? $"{above.Name}/{thing.Name}" : thing.Name;

    private static bool Holds(Collider collider, Vector3 place)
    {
        var (box, at) = (collider.LocalBox, collider.Object.ToLocalPoint(place));
        return at.X >= box.X && at.X <= box.Z && at.Y >= box.Y && at.Y <= box.W && collider.Object.GetAbove<UiPanel>()?.IsVisible(place) != false;
    }

    /// <summary>Papers and curtains take touches only so that none reaches what lies beneath. All else sounds, switches or belongs to a cell.</summary>
    private static bool IsGround(SceneObject thing) => thing.Components.All(static component => component is Widget or Collider or UiPanel);

    /// <summary>Null when the thing can be reached anywhere. Of other buttons nobody knows yet where the game will put them.</summary>
    private static SceneObject? Cover(Collider pressed, List<Collider> grounds)
    {
        var above = grounds.FindAll(ground => IsShownWith(ground.Object, pressed.Object) && Input.LiesOver(ground.Object, pressed.Object));
        if (above.Count == 0)
            return null;
        var (box, cover) = (pressed.LocalBox, default(Collider));
        foreach (var (x, y) in from x in spots from y in spots select (x, y))
        {
            var place = Vector3.Transform(new Vector3(float.Lerp(box.X, box.Z, x), float.Lerp(box.Y, box.W, y), 0), pressed.Object.ToWorld);
            cover = above.Find(other => Holds(other, place));
            if (cover is null)
                return null;
        }
        return cover?.Object;
    }

    private void List(SceneObject thing, TemplateNode node)
    {
        all.Add((thing, node));
        foreach (var (child, source) in thing.Children.Zip(node.Children))
            List(child, source);
    }

    [GeneratedRegex("money|gold|diamond|diamon|daimond", RegexOptions.IgnoreCase)]
    private static partial Regex CurrencyWord();

    [GeneratedRegex("diamon|daimon", RegexOptions.IgnoreCase)]
    private static partial Regex DiamondWord();
}
