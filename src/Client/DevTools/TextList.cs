using Runemarch.Engine;

namespace Runemarch.Client.DevTools;

/// <summary>The last lines of a text that keeps coming. It scrolls to each new one, and costs nothing while it is hidden.</summary>
public sealed class TextList : Component
{
    public Label text = null!;
    public int mostLines = 100;

    private readonly Queue<string> lines = [];
    private bool isBehind;

    public void Add(string line)
    {
        lines.Enqueue(line);
        if (lines.Count > mostLines)
            lines.Dequeue();
        isBehind = true;
    }

    protected override void OnLateFrame()
    {
        if (!isBehind)
            return;
        isBehind = false;
        text.Text = string.Join('\n', lines);
        // The label hangs by its foot, at the foot of the view.
        var view = Get<ScrollView>()!;
        view.StopSpring();
        view.MoveRelative(new(0, -Object.LocalPosition.Y));
        view.AreBoundsComputed = false;
    }
}
