using System.Text.Json;

namespace Runemarch.Client.Framework;

/// <summary>One bundle as an index lists it.</summary>
/// <param name="Name">Its path without "asset/".</param>
/// <param name="Storage">Name of its file.</param>
/// <param name="Size">Bytes that the server holds; 0 for a bundle that is gone.</param>
public sealed record PyxBundleEntry(string Name, string Storage, int Flag, int Size);

/// <summary>The bundles that last changed in one patch.</summary>
public sealed record PyxBundleVersion(int Version, PyxBundleEntry[] Assets);

/// <summary>The index of all bundles, the newest patch first.</summary>
public sealed record PyxBundleData(PyxBundleVersion[] Bundles)
{
    /// <summary>Name of the index in its bundle.</summary>
    public const string AssetName = "version";

    public int Newest => Bundles.Length == 0 ? 0 : Bundles[0].Version;

    public static PyxBundleData? Read(byte[]? json)
    {
        try
        {
            return json is null ? null : JsonSerializer.Deserialize<PyxBundleData>(json) is { } data && data.IsWhole() ? data : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public byte[] ToBytes() => JsonSerializer.SerializeToUtf8Bytes(this);

    private bool IsWhole() => Bundles?.All(static version =>
        version?.Assets?.All(static entry => entry is { Name: not null, Storage: not null, Size: >= 0 and <= int.MaxValue - PyxAssetManager.HeaderLength }) == true) == true;
}
