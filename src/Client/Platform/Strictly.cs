using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Runemarch.Client.Platform;

/// <summary>Reads JSON of which nothing may be missing. Objects and lists may also come as JSON inside a text.</summary>
/// <remarks>Each throws <see cref="FormatException"/>, with which a platform drops the answer.</remarks>
internal static class Strictly
{
    public static JsonObject Object(JsonNode? node) => Unwrap(node) as JsonObject ?? throw new FormatException("an object is missing");

    public static JsonArray Array(JsonNode? node) => Unwrap(node) as JsonArray ?? throw new FormatException("a list is missing");

    public static string Text(JsonNode? node) => node is JsonValue value ? value.ToString() : throw new FormatException("a text is missing");

    public static double Fraction(JsonNode? node) =>
        double.TryParse(Text(node), CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException("a number is missing");

    public static int Number(JsonNode? node) =>
        int.TryParse(Text(node), CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException("a whole number is missing");

    private static JsonNode? Unwrap(JsonNode? node)
    {
        try
        {
            return node?.GetValueKind() == JsonValueKind.String
                ? JsonNode.Parse(node.ToString(), documentOptions: new JsonDocumentOptions { AllowDuplicateProperties = false })
                : node;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
