/*
 * Builds a column of text entries from a template and marks one of them as chosen. SetItems
 * destroys the entries of the last call, makes new ones and starts their slide from the right. It
 * shows the first as chosen without running its action. A click on an entry runs its action and
 * then Choose, which repaints the whole column and sends the indicator to that row.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A list of words that slides in; a touch on one chooses it.</summary>
public sealed class SelectMenuHandler : Component
{
    public readonly record struct Item(string text, Action? action);

    private const int Step = 95;
    private const int FromRight = 190;
    private const int IndicatorFromRight = 284;
    private const float Chosen = 1.1f;
    private const float SlideTime = 0.25f;

    private static readonly Color dim = new(0.3f, 0.3f, 0.3f);

    /// <summary>A text with a sprite below it.</summary>
    public SceneObject template = null!;
    public SceneObject indicator = null!;
    public SceneObject background = null!;

    private SceneObject[] itemObjs = [];

    public void SetItems(Item[] _items)
    {
        foreach (var old in itemObjs)
            old.Destroy();
        itemObjs = Array.ConvertAll(_items, Make);
        for (var i = 0; i < itemObjs.Length; i++)
        {
            var entry = itemObjs[i];
            entry.Get<Label>()!.Color = i == 0 ? Color.White : Color.Gray;
            entry.LocalScale = new Vector3(i == 0 ? Chosen : 1);
            entry.LocalPosition = new Vector3(FromRight, -Step * i, 0);
            // Only X moves, so the row set above stays. Entries follow one another by 0.05
            // seconds; the third starts after 0.3.
            entry.MoveLocalTo(0, 0, SlideTime).SetEase(Ease.OutCubic).SetDelay(0.2f + 0.05f * i);
        }
        background.LocalScale = new Vector3(1, 0, 1);
        // The plate unfolds from no height and grows with the list: three entries give a scale of
        // 1.1.
        background.ScaleTo(new Vector3(1, itemObjs.Length * 0.2f + 0.5f, 1), 0.5f).SetEase(Ease.OutSine);
        indicator.LocalPosition = new Vector3(IndicatorFromRight, 0, 0);
        indicator.MoveLocalTo(0, 0, SlideTime).SetEase(Ease.OutCubic).SetDelay(0.2f);
    }

    private SceneObject Make(Item item)
    {
        var entry = template.Copy(Object);
        // The copy is switched on by itself, so the template can stay hidden.
        entry.Active = true;
        entry.Get<Label>()!.Text = item.text;
        // An entry without an action gets no click handler and so can't be chosen.
        if (item.action is { } act)
            UIEventListener.Get(entry).onClick = _ =>
            {
                act();
                Choose(entry);
            };
        return entry;
    }

    private void Choose(SceneObject chosen)
    {
        foreach (var entry in itemObjs)
        {
            var isChosen = entry == chosen;
            entry.LocalScale = new Vector3(isChosen ? Chosen : 1, isChosen ? Chosen : 1, 1);
            entry.Get<Label>()!.Color = isChosen ? Color.White : Color.Gray;
            if (entry.GetBelow<Sprite>(true) is { } mark)
                mark.Color = isChosen ? Color.White : dim;
        }
        // The row is right even while entries still slide in, as their Y doesn't change.
        indicator.MoveLocalTo(1, chosen.LocalPosition.Y, SlideTime).SetEase(Ease.OutCubic);
    }
}
