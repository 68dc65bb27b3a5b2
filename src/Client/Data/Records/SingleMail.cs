/*
 * Holds a mail's reward, sender number and time limit, and turns them into what a list of mails
 * shows. GetTitle does the most work: a title containing the quoted id key is parsed by
 * TryReadTitle, which yields a design row and its fill-ins, while for other titles From is the
 * row. Whenever parsing or the lookup fails, the raw title is shown.
 */
using System.Globalization;
using System.Text.Json;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>A mail with its reward. Its title is a text, or names a text of the design data and what to fill it with.</summary>
public sealed class SingleMail(int id)
{
    private const string TitleKey = "\"id\"";

    public int ID { get; } = id;
    public string Title { get; set; } = "";
    public int RewardType { get; set; }
    public uint RewardNo { get; set; }
    public uint RewardCount { get; set; }
    /// <summary>Server seconds since 1970; 0 not known.</summary>
    public uint SendDate { get; set; }
    public int DeadTime { get; set; }
    public uint From { get; set; }
    public PYXTimeCost timecost { get; set; } = new();

    /// <summary>
    /// A negative DeadTime has ended at once, 0 never ends, and a positive one ends when timecost
    /// runs out.
    /// </summary>
    public bool HasEnded => DeadTime < 0 || (DeadTime > 0 && timecost.IsTimeUp());

    public uint GetCount() => RewardCount;
    public int GetRewardType() => RewardType;
    public uint GetRewardNo() => RewardNo;
    public string GetFrom() => "";
    public int GetDeadTime() => (int)timecost.GetLifeSeconds();

    public string GetDate() =>
        SendDate == 0 ? "" : ServerClock.ToLocalTime(SendDate).ToString("d", CultureInfo.CurrentCulture);

    public string GetTitle()
    {
        var row = (int)From;
        // Starts as blanks, so a text with placeholders can be formatted even when the title
        // brings no arguments.
        var arguments = new string[] { "", "", "" };
        // The cheap search for the key spares plain titles the parsing. When it finds the key, the
        // row from the title replaces From.
        if (Title.Contains(TitleKey, StringComparison.Ordinal) && !TryReadTitle(arguments, out row))
            return Title;
        return GameData.Instance.GetMailRewardData(row) is { } text ? Log.Format(text.title, arguments) : Title;
    }

    /// <summary>A title that only looks like an object is shown as it stands.</summary>
    private bool TryReadTitle(string[] arguments, out int row)
    {
        row = 0;
        try
        {
            using var title = JsonDocument.Parse(Title);
            if (title.RootElement.ValueKind != JsonValueKind.Object)
                return false;
            // An id that is missing or no number leaves row at 0, and the lookup then decides.
            // {"id":"12","arg0":"5"} gives row 12 and the arguments "5", "" and "".
            _ = int.TryParse(TextOf(title.RootElement, "id"), NumberStyles.Integer, CultureInfo.InvariantCulture, out row);
            for (var i = 0; i < arguments.Length; i++)
                arguments[i] = TextOf(title.RootElement, "arg" + i);
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    /// <summary>
    /// A number and a string both come out as plain text, so 12 and "12" read alike.
    /// </summary>
    private static string TextOf(JsonElement title, string key) =>
        title.TryGetProperty(key, out var value) ? value.ToString() : "";
}
