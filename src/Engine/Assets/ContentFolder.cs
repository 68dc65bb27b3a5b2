namespace Runemarch.Engine;

/// <summary>Where the built content lies: beside the program, or in the project's out folder above it.</summary>
public static class ContentFolder
{
    public static string Find()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        if (IsBuilt(beside))
            return beside;
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            var built = Path.Combine(at.FullName, "out", "content");
            if (IsBuilt(built))
                return built;
        }
        throw new FileNotFoundException("The game's content isn't built yet: start it with ./run, or build it with \"dotnet run --project tools/Content\".");
    }

    public static bool IsBuilt(string folder) => File.Exists(Path.Combine(folder, "built-in.bundle"));
}
