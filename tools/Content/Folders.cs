/*
 * Finds the root of the project by climbing from a starting folder to the first one that holds
 * Runemarch.slnx.
 */
namespace Runemarch.Tools.Content;

public static class Folders
{
    /// <summary>The folder with the solution, from wherever the program was started.</summary>
    public static string Repository()
    {
        // The current folder goes first, so its project wins over the one the program lies in.
        foreach (var start in new[] { Directory.GetCurrentDirectory(), AppContext.BaseDirectory })
        {
            for (var at = new DirectoryInfo(start); at is not null; at = at.Parent)
            {
                if (File.Exists(Path.Combine(at.FullName, "Runemarch.slnx")))
                    return at.FullName;
            }
        }
        throw new InvalidOperationException("Start this inside the project: no Runemarch.slnx lies above the current folder.");
    }
}
