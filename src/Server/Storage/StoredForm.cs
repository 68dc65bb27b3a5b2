using System.Buffers;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Runemarch.Server.Storage;

/// <summary>
/// Objects as the file holds them: JSON of every property that can be set, zeros too. One that the file lacks keeps its
/// initial value, so a feature adds its properties without a word to the store.
/// </summary>
public static class StoredForm
{
    private static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { LeaveOutComputed } },
    };

    private static readonly ThreadLocal<ArrayBufferWriter<byte>> room = new(static () => new ArrayBufferWriter<byte>());

    public static T Read<T>(ReadOnlySpan<byte> stored) => JsonSerializer.Deserialize<T>(stored, options) ?? throw new JsonException("Nothing is stored.");

    /// <summary>The stored form, when it is another one than before.</summary>
    public static byte[]? IfChanged<T>(T value, ReadOnlySpan<byte> before)
    {
        var buffer = room.Value!;
        buffer.ResetWrittenCount();
        using (var writer = new Utf8JsonWriter(buffer, new JsonWriterOptions { SkipValidation = true }))
            JsonSerializer.Serialize(writer, value, options);
        return buffer.WrittenSpan.SequenceEqual(before) ? null : buffer.WrittenSpan.ToArray();
    }

    private static void LeaveOutComputed(JsonTypeInfo type)
    {
        foreach (var property in type.Properties.Where(static property => property.Set is null).ToArray())
        {
            if (property.AttributeProvider is PropertyInfo { GetMethod: { } getter } && getter.IsDefined(typeof(CompilerGeneratedAttribute)))
                throw new InvalidOperationException($"{type.Type.Name}.{property.Name} needs a public setter, or it is lost when it is stored.");
            type.Properties.Remove(property);
        }
    }
}
