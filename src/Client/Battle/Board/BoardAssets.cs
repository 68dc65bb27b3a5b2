using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>Where the board gets its templates and materials by path. The start-up puts downloaded content in front of what the program brings.</summary>
public static class BoardAssets
{
    private static readonly WorldValue<Func<string, object?>?> downloaded = new();

    /// <summary>Downloaded content by path; none for what hasn't been downloaded.</summary>
    public static Func<string, object?>? Downloaded
    {
        get => downloaded.Value;
        set => downloaded.Value = value;
    }

    public static T? Load<T>(string path) where T : class =>
        path.Length == 0 || World.Current is not Host host ? null : Downloaded?.Invoke(path) as T ?? host.Assets.Load<T>(path);
}
