/*
 * Holds the components that one hook has to call. Add and Remove keep only those whose hooks meet
 * the list's flags, and Run calls them by index. Hooks may add or remove members in mid-run, so a
 * leaver's slot is then blanked rather than closed, and swept out when the run ends.
 */
namespace Runemarch.Engine;

/// <summary>The components that run one hook, in the order in which they were enabled. What joins during a run still runs in it.</summary>
internal sealed class HookList(HookSet hooks, Action<Component> run)
{
    private readonly List<Component?> members = [];
    private int gaps;
    private bool running;

    public void Add(Component component)
    {
        if ((component.Hooks & hooks) != 0)
            members.Add(component);
    }

    public void Remove(Component component)
    {
        if ((component.Hooks & hooks) == 0)
            return;
        var at = members.LastIndexOf(component);
        if (at < 0)
            return;
        // Closing a slot in mid-run would shift the later members and make the loop skip one.
        // Outside a run, blanking saves moving a long tail: of 100 members, slot 50 is blanked and
        // slot 90 removed.
        if (running || members.Count - at > 32)
        {
            members[at] = null;
            gaps++;
        }
        else
        {
            members.RemoveAt(at);
        }
    }

    public void Run()
    {
        running = true;
        for (var i = 0; i < members.Count; i++)
        {
            var component = members[i];
            if (component is null || component.IsDestroyed)
                continue;
            try
            {
                if ((component.State & HookState.Started) == 0)
                    Start(component);
                // OnStart may have disabled the component, which blanks this slot.
                if (members[i] == component)
                    run(component);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
        running = false;
        if (gaps > 0)
        {
            members.RemoveAll(static member => member is null);
            gaps = 0;
        }
    }

    private static void Start(Component component)
    {
        // Set before the call, so an OnStart that throws is not tried again.
        component.State |= HookState.Started;
        if ((component.Hooks & HookSet.Start) != 0)
            component.OnStart();
    }
}
