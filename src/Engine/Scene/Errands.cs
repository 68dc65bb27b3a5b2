namespace Runemarch.Engine;

/// <summary>Short work on other threads that frames look in on. A host that steps faster than real time waits for it between frames.</summary>
public sealed class Errands
{
    private readonly List<Task> running = [];

    public bool AreDone => running.TrueForAll(static task => task.IsCompleted);

    public void Note(Task task)
    {
        running.RemoveAll(static other => other.IsCompleted);
        running.Add(task);
    }
}
