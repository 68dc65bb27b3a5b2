using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>A walk through one room of the real game, with a picture of each screen. "ShopTour" is asked for as "shop".</summary>
internal abstract class Tour
{
    private const int SheetUpright = 8;
    private const int SheetWide = 4;

    private readonly List<string> pictures = [];
    private Photographer photographer = null!;
    private Func<HeadlessDevice> makeDevice = null!;

    public static IEnumerable<Tour> All => typeof(Tour).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(Tour)) && !type.IsAbstract)
        .Select(static type => (Tour)Activator.CreateInstance(type)!)
        .OrderBy(static tour => tour.Name, StringComparer.Ordinal);

    public string Name => GetType().Name[..^nameof(Tour).Length].ToLowerInvariant();

    /// <summary>Walks, and puts the pictures side by side. False when the way was blocked.</summary>
    public bool Take(Photographer by, Func<HeadlessDevice> device)
    {
        (photographer, makeDevice) = (by, device);
        try
        {
            Walk();
            return true;
        }
        catch (InvalidOperationException exception)
        {
            Console.Error.WriteLine($"The tour \"{Name}\" ends after {pictures.LastOrDefault() ?? "no picture"}: {exception.Message}");
            return false;
        }
        finally
        {
            SaveSheets();
        }
    }

    protected abstract void Walk();

    /// <summary>A machine with the language and the window that were asked for.</summary>
    protected HeadlessDevice Device() => makeDevice();

    protected void Picture(GameRun run, string name)
    {
        pictures.Add($"{Name}_{name}");
        photographer.Snap(run, pictures[^1]);
    }

    private void SaveSheets()
    {
        var isWide = photographer.IsWide;
        var number = 0;
        foreach (var sheet in pictures.Chunk(isWide ? SheetWide : SheetUpright))
            photographer.SaveSheet($"sheet_{Name}_{++number}", sheet, isWide ? 2 : 4, isWide ? 900 : 450);
    }
}
