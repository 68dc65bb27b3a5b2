using System.Text.Json;
using System.Text.Json.Nodes;

namespace Runemarch.Client.Platform;

/// <summary>Reads what a service answered: a member that is missing, or of another kind, is empty.</summary>
public static class JsonMembers
{
    /// <summary>Null for anything but one object.</summary>
    public static JsonObject? Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text, documentOptions: new JsonDocumentOptions { AllowDuplicateProperties = false }) as JsonObject;
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            // The second means half a letter in a name.
            return null;
        }
    }

    public static string Text(this JsonObject data, string key)
    {
        try
        {
            return data[key] is JsonValue value && value.TryGetValue(out string? text) ? text : "";
        }
        catch (InvalidOperationException)
        {
            // Half a letter is none.
            return "";
        }
    }

    /// <summary>Without its fraction.</summary>
    public static long Number(this JsonObject data, string key) =>
        data[key] is JsonValue value && value.GetValueKind() == JsonValueKind.Number
            ? (long)double.Parse(value.ToJsonString(), System.Globalization.CultureInfo.InvariantCulture)
            : 0;

    public static bool Flag(this JsonObject data, string key) => data[key]?.GetValueKind() == JsonValueKind.True;
}
