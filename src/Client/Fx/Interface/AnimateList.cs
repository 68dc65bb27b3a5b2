/*
 * Animates a list of elements that belong to numbered groups, where an element may open a second
 * group below itself. The first use through Ready, or the start at the latest, joins the listed
 * elements with those made from FlyIn components and initialises them. Plain show and hide calls
 * then act on the elements directly. The requests that combine showing or hiding with expanding or
 * folding are dropped while something moves; otherwise they become tasks on the panel's worker,
 * which hold the locked flag through their waits.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Groups of objects that fly in and out, expand and fold. An element's number is its place in the list.</summary>
public sealed partial class AnimateList : Component
{
    public delegate void AnimateCallbackFunc();

    private const int AllGroups = 0;
    private const float LookAgainSeconds = 0.1f;

    public bool immediateShowOnStart;

    /// <summary>Those with a <see cref="FlyIn"/> below the list come after these.</summary>
    public Element[] elements = [];

    /// <summary>
    /// Called before anything moves when coExpandOrFold opens an element; coShowAndExpand does not
    /// call it.
    /// </summary>
    public Action? onExpand;
    public Action? onFold;

    /// <summary>
    /// Up from the first step of a request to its last, so it also covers waits in which no element
    /// plays.
    /// </summary>
    private bool locked;
    private bool isReady;
    private PyxCoroutine? _coWorker;

    /// <summary>
    /// Made on first use from a PanelBase above; without one this throws.
    /// </summary>
    public PyxCoroutine CoroutineWorker => _coWorker ??= Object.GetAbove<PanelBase>()!.CreateWorker();

    /// <summary>Something is on its way: no time to switch groups.</summary>
    public bool Locked => locked || IsAnyElementPlaying();

    /// <summary>A screen may call before the list's first frame, whose start would undo what it asked for.</summary>
    private Element[] Ready
    {
        get
        {
            if (!isReady)
                Prepare();
            return elements;
        }
    }

    /// <summary>The names from below the root down to the object.</summary>
    public static string GetTransformPath(SceneObject? root, SceneObject? obj)
    {
        // A stack turns the climb from object to root around: C below B below the root gives
        // "B/C". The root itself gives an empty text, and a root that is not above the object lets
        // the climb run to the top.
        var names = new Stack<string>();
        for (var at = obj; at is not null && at != root; at = at.Parent)
            names.Push(at.Name);
        return string.Join('/', names);
    }

    /// <summary>Names on the way that no child has are passed over.</summary>
    public static SceneObject? GetObjectFromTransformPath(SceneObject root, string transformPath)
    {
        SceneObject? found = null;
        foreach (var name in transformPath.Split('/'))
        {
            // Of children with the same name the last one counts. With X missing, "A/X/B" looks
            // for B below A; but if the last name is missing the result is null, whatever was
            // found before it.
            found = root.Children.LastOrDefault(child => child.Name == name);
            root = found ?? root;
        }
        return found;
    }

    public bool IsAnyElementPlaying() => Array.Exists(elements, static element => element.IsPlaying);

    public bool IsAnyElementExpanded() => Array.Exists(elements, static element => element.Expanded);

    public int GetIndex(Element element) => Array.IndexOf(Ready, element);

    public List<int> GetGroupIndices() => [.. Ready.Select(static element => element.group).Distinct()];

    public List<Element> GetGroupElements(int groupId) => [.. Ready.Where(element => element.group == groupId)];

    /// <summary>The others of its group.</summary>
    public List<Element> GetGroupElements(Element element) => GetGroupElements(element.group).FindAll(other => other != element);

    /// <summary>
    /// An element whose two group numbers are equal opens nothing. Without this test it would count
    /// among its own sub-elements, and folding it would hide it and its whole group.
    /// </summary>
    public List<Element> GetSubElements(Element element) => element.subGroup == element.group ? [] : GetGroupElements(element.subGroup);

    public Element? GetElement(SceneObject? trans) => Array.Find(Ready, element => element.trans == trans);

    /// <summary>
    /// A number outside the list gives null, which Request ignores.
    /// </summary>
    public Element? GetElement(int id) => Ready.ElementAtOrDefault(id);

    public float GetShowDelayDuration(IEnumerable<Element> es) => Longest(es, static element => element.ShowDelayDuration);

    /// <summary>Until the last of them sets out.</summary>
    public float GetShowDuration(IEnumerable<Element> es) => GetShowDelayDuration(es);

    public void ShowAndExpandElement(int id, AnimateCallbackFunc? callBack = null) => Request(GetElement(id), coShowAndExpand, callBack);

    public void HideAndFoldElement(int id, AnimateCallbackFunc? callBack = null) => Request(GetElement(id), coFoldAndHide, callBack);

    /// <param name="groupId">0 for all.</param>
    public void HideAndFoldGroup(int groupId, AnimateCallbackFunc? callBack = null) =>
        Request(Array.FindAll(Ready, element => IsIn(element, groupId)), coFoldAndHideAll, callBack);

    public void ExpandFoldElement(SceneObject? elementTransform, AnimateCallbackFunc? callBack = null) => Request(GetElement(elementTransform), coExpandOrFold, callBack);

    public void ExpandFoldElementBySceneObject(SceneObject? elementGO, AnimateCallbackFunc? callBack = null) => ExpandFoldElement(elementGO, callBack);

    public void ExpandFoldElementById(int elementIndex, AnimateCallbackFunc? callBack = null) => Request(GetElement(elementIndex), coExpandOrFold, callBack);

    /// <summary>
    /// Leaves every element folded, the shown ones too, and neither asks for Locked nor waits for
    /// the worker.
    /// </summary>
    public void ShowGroupOnly(int groupId)
    {
        foreach (var element in Ready)
            Put(element, element.group == groupId, false);
    }

    /// <summary>
    /// Chooses by the group an element opens, not by the one it belongs to: with 3 it shows the
    /// elements whose subGroup is 3.
    /// </summary>
    public void ShowSubGroupOnly(int SubGroupId)
    {
        foreach (var element in Ready)
            Put(element, element.subGroup == SubGroupId, false);
    }

    public void ShowGroup(int groupId)
    {
        foreach (var element in Ready)
        {
            if (element.group == groupId)
                Put(element, true, false);
        }
    }

    /// <param name="groupId">0 for all.</param>
    public void HideGroup(int groupId)
    {
        foreach (var element in Ready)
        {
            if (IsIn(element, groupId))
                Put(element, false, false);
        }
    }

    public void HideAllImmediate(bool fold)
    {
        foreach (var element in Ready)
        {
            if (fold)
                element.Fold(true);
            element.Hide(true);
        }
    }

    /// <summary>At once as it was at its start.</summary>
    public void Init()
    {
        foreach (var element in Ready)
            Put(element, element.showOnStart, true);
    }

    /// <summary>
    /// Reading Ready is what prepares the list; if a call came earlier, this changes nothing.
    /// </summary>
    protected override void OnStart() => _ = Ready;

    private static bool IsIn(Element element, int groupId) => groupId == AllGroups || element.group == groupId;

    /// <summary>
    /// The added 0 is the answer for an empty row, where Max alone would throw.
    /// </summary>
    private static float Longest<T>(IEnumerable<T> things, Func<T, float> seconds) => things.Select(seconds).Append(0).Max();

    private static float TimeToShow(IEnumerable<Element> es) => Longest(es, static element => element.ShowDuration);

    private static void Put(Element element, bool isShown, bool immediate)
    {
        if (isShown)
            element.Show(immediate);
        else
            element.Hide(immediate);
        element.Fold(immediate);
    }

    private static void ShowAll(List<Element> es) => es.ForEach(static element => element.Show(false));

    private static void HideAll(List<Element> es) => es.ForEach(static element => element.Hide(false));

    private void Prepare()
    {
        // Must come first: GetGroupElements below reads Ready, which would otherwise call this
        // method again without end.
        isReady = true;
        // The fliers go to the end, so the numbers of the listed elements stay valid. A flier with
        // another AnimateList nearer above it is left to that one.
        elements = [.. elements, .. Object.GetAllBelow<FlyIn>(true).Where(flier => flier.Object.GetAbove<AnimateList>() == this).Select(static flier => flier.ToElement())];
        foreach (var element in elements)
            element.Init();
        // Each element gets the longest delay of its group: 0, 0.1 and 0.3 all become 0.3. Values
        // already raised do not change the maximum for those that follow.
        foreach (var element in elements)
            element.ShowDelayDuration = GetShowDelayDuration(GetGroupElements(element.group));
        foreach (var element in elements.Where(static element => element.showOnStart))
            element.Show(immediateShowOnStart);
    }

    /// <summary>
    /// Callers look up the subject through Ready, so the list is prepared before Locked is read. A
    /// refused request drops its callback too.
    /// </summary>
    private void Request<T>(T? subject, Func<T, IEnumerator> task, AnimateCallbackFunc? callBack) where T : class
    {
        if (Locked || subject is null)
            return;
        CoroutineWorker.AddOrderedTask(coLocked(task(subject)));
        // A separate task, so the locked flag is down again when the callback runs.
        if (callBack is not null)
            CoroutineWorker.AddOrderedTask(TweenForCoroutine.WaitAndDo(0, callBack.Invoke));
    }

    private IEnumerator coLocked(IEnumerator task)
    {
        locked = true;
        yield return task;
        locked = false;
    }

    private IEnumerator coShowAndExpand(Element element)
    {
        element.Show(false);
        yield return new PyxWaitForSeconds(element.ShowDuration);
        element.Expand(false);
        var below = GetSubElements(element);
        ShowAll(below);
        // The element and those below it move together, so the longer time counts: 0.3 to expand
        // and 0.5 to show wait 0.5.
        yield return new PyxWaitForSeconds(Math.Max(element.ExpandDuration, TimeToShow(below)));
    }

    private IEnumerator coFoldAndHide(Element element)
    {
        // The call starts the folding at once and only its result is waited for.
        yield return new PyxWaitForSeconds(FoldWithAllBelow(element));
        element.Hide(false);
        yield return new PyxWaitForSeconds(element.ShowDuration);
    }

    private IEnumerator coFoldAndHideAll(Element[] group)
    {
        // Longest calls FoldWithAllBelow once for each expanded element, so they all fold together
        // and the slowest sets the wait. Only then is the whole group hidden.
        yield return new PyxWaitForSeconds(Longest(Array.FindAll(group, static element => element.Expanded), FoldWithAllBelow));
        HideAll([.. group]);
        yield return new PyxWaitForSeconds(TimeToShow(group));
    }

    /// <summary>Gives the seconds that it takes.</summary>
    private float FoldWithAllBelow(Element element)
    {
        element.Fold(false);
        var below = GetSubElements(element);
        HideAll(below);
        return Math.Max(element.ExpandDuration, TimeToShow(below));
    }

    private IEnumerator coExpandOrFold(Element element)
    {
        // Whether to open or close is decided when the task runs, not when it was asked for.
        var (others, below) = (GetGroupElements(element), GetSubElements(element));
        if (element.Expanded)
        {
            onFold?.Invoke();
            HideAll(below);
            element.Fold(false);
            yield return new PyxWaitForSeconds(element.ExpandDuration);
            ShowAll(others);
        }
        else
        {
            onExpand?.Invoke();
            HideAll(others);
            // Halves let the movements overlap: with a longest delay of 0.4 the element expands
            // after 0.2, and with 0.6 to expand, those below set out 0.3 later.
            yield return new PyxWaitForSeconds(GetShowDuration(others) / 2);
            element.Expand(false);
            yield return new PyxWaitForSeconds(element.ExpandDuration / 2);
            ShowAll(below);
        }
        // The waits above end before the last movements do, so the task, and with it the lock,
        // lasts until the whole list is still.
        while (IsAnyElementPlaying())
            yield return new PyxWaitForSeconds(LookAgainSeconds);
    }
}
