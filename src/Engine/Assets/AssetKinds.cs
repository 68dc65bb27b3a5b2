using System.Collections.Concurrent;

namespace Runemarch.Engine;

/// <summary>How the bytes of a bundle become objects: a maker for each kind. Rooms add theirs once, at program start.</summary>
public static class AssetKinds
{
    public const string Bytes = "bytes";
    public const string Template = "template";
    public const string Picture = "picture";
    public const string Atlas = "atlas";
    /// <summary>The gray twin of an atlas; its bytes are the name of that one in the same bundle.</summary>
    public const string GrayAtlas = "gray atlas";
    public const string Sound = "sound";
    public const string Table = "table";

    private static readonly ConcurrentDictionary<string, Func<string, ReadOnlyMemory<byte>, object?>> makers = new()
    {
        [Bytes] = static (_, data) => data.ToArray(),
        [Picture] = static (name, data) => Pictures.Read(name, data),
        [Atlas] = static (name, data) => Engine.Atlas.Read(name, data, false),
        [GrayAtlas] = static (name, data) => Engine.Atlas.Read(name, data, true),
        [Template] = static (name, data) => TemplateReader.Read(name, data),
        [Sound] = static (name, data) => SoundClip.Read(name, data),
    };

    public static void Register(string kind, Func<string, ReadOnlyMemory<byte>, object?> maker) => makers[kind] = maker;

    public static object? Make(string kind, string name, ReadOnlyMemory<byte> data)
    {
        if (makers.TryGetValue(kind, out var maker))
            return maker(name, data);
        Log.Error("{0}: nobody makes objects of the kind {1}", name, kind);
        return null;
    }
}
