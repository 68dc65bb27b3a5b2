namespace Runemarch.Engine;

/// <summary>A file that can't be read may still be mended by somebody: it is never overwritten.</summary>
public static class DamagedFile
{
    /// <summary>Gives it a name that nothing has yet, and tells which; null when it can't be moved.</summary>
    /// <param name="companions">Endings of files that belong to it.</param>
    public static string? PutAside(string file, params string[] companions)
    {
        var aside = Enumerable.Range(1, int.MaxValue).Select(number => $"{file}.damaged-{number}").First(static name => !Path.Exists(name));
        try
        {
            File.Move(file, aside);
            foreach (var ending in companions.Where(ending => File.Exists(file + ending)))
                File.Move(file + ending, aside + ending);
            return aside;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
