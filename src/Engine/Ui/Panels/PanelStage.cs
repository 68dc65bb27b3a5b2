namespace Runemarch.Engine;

/// <summary>All groups of widgets of a host, in the order in which they are drawn.</summary>
internal sealed class PanelStage
{
    private const int FirstQueue = 3000;

    private static readonly WorldValue<PanelStage> current = new(static () => new PanelStage());

    private readonly List<UiPanel> panels = [];
    private readonly List<Widget> strays = [];
    private int preparedFrame;
    private int hierarchyVersion = -1;
    private bool orderChanged = true;

    public static PanelStage Current => current.Value;

    public IReadOnlyList<UiPanel> Panels
    {
        get
        {
            Sort();
            return panels;
        }
    }

    public void Add(UiPanel panel)
    {
        panels.Add(panel);
        orderChanged = true;
    }

    public void Remove(UiPanel panel)
    {
        panels.Remove(panel);
        orderChanged = true;
    }

    /// <summary>A widget woke up outside every group. Most are on their way into one, so this is looked at when they are drawn.</summary>
    public void AddStray(Widget widget) => strays.Add(widget);

    public void OrderChanged() => orderChanged = true;

    /// <summary>Once a frame, when the first group is drawn: geometry and numbers of all.</summary>
    public void Prepare()
    {
        var host = Host.Current;
        if (preparedFrame == host.Clock.Frame)
            return;
        preparedFrame = host.Clock.Frame;
        for (var i = 0; i < strays.Count; i++)
            UiPanel.AddAbove(strays[i]);
        strays.Clear();
        if (hierarchyVersion != host.Drawing.HierarchyVersion)
        {
            hierarchyVersion = host.Drawing.HierarchyVersion;
            orderChanged = true;
            foreach (var panel in panels)
                panel.ForgetAbove();
            foreach (var panel in panels)
                panel.Collect();
        }
        Sort();
        Refresh(host);
        // Glyphs that found no room: all texts are drawn once more, into an empty atlas.
        if (GlyphAtlas.Current.MakeRoom())
            Refresh(host);
    }

    private void Refresh(Host host)
    {
        var glyphs = GlyphAtlas.Current.Version ^ host.Screen.Height << 16 ^ Fonts.Version << 8;
        var queue = FirstQueue;
        // By number: who hears of new geometry may open another panel.
        for (var i = 0; i < panels.Count; i++)
        {
            panels[i].Refresh(glyphs);
            panels[i].FirstQueue = queue;
            queue += panels[i].BatchCount;
        }
    }

    private void Sort()
    {
        if (!orderChanged)
            return;
        orderChanged = false;
        for (var i = 1; i < panels.Count; i++)
        {
            for (var at = i; at > 0 && Compare(panels[at - 1], panels[at]) > 0; at--)
                (panels[at - 1], panels[at]) = (panels[at], panels[at - 1]);
        }
    }

    public static int Compare(UiPanel a, UiPanel b) =>
        a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : HierarchyOrder.Compare(a.Object, b.Object);
}

/// <summary>Which of two objects comes first, walking the tree from the top.</summary>
internal static class HierarchyOrder
{
    public static int Compare(SceneObject a, SceneObject b)
    {
        var (deepA, deepB) = (Deepness(a), Deepness(b));
        var (upA, upB) = (a, b);
        for (; deepA > deepB; deepA--)
            upA = upA.Parent!;
        for (; deepB > Deepness(upA); deepB--)
            upB = upB.Parent!;
        if (upA == upB)
            return Deepness(a).CompareTo(Deepness(b));
        while (upA.Parent != upB.Parent)
        {
            upA = upA.Parent!;
            upB = upB.Parent!;
        }
        return upA.SiblingIndex.CompareTo(upB.SiblingIndex);
    }

    private static int Deepness(SceneObject thing)
    {
        var deep = 0;
        for (var at = thing.Parent; at is not null; at = at.Parent)
            deep++;
        return deep;
    }
}
