/*
 * Tests the designers' tables and passes faults to the error callback with file and line, going on
 * after each fault. Run first collects the ids and loads every table into the game's own classes,
 * and only then looks at the rows, because a row may name one in a later table. CheckRow follows
 * the attributes on the row's fields; CheckBattle and CheckScreens come last.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Design;

/// <summary>
/// Reads every row as the game will, and says in one line a fault what is wrong where. This part holds for all tables;
/// the rules of the battle and of the shops and screens stand in files of their own.
/// </summary>
public sealed partial class DesignCheck(Dictionary<string, DesignTable> tables, Action<string, int, string> error)
{
    /// <summary>Ids that travel in 16 bits.</summary>
    private static readonly Type[] shortIds =
    [
        typeof(MonsterDataPacket), typeof(WeaponDataPacket), typeof(RunesDataPacket), typeof(StageDataPacket),
        typeof(ShopDataPacket), typeof(GashaponDataPacket), typeof(PayitemDataPacket), typeof(HeroDataPacket),
    ];

    /// <summary>
    /// Table and id of every row, filled by CheckIds and asked by Exists. It must be complete
    /// before the first Need, or references to later tables would count as missing.
    /// </summary>
    private readonly HashSet<(Type Table, int Id)> ids = [];

    public void Run()
    {
        using var world = new World().Enter();
        foreach (var table in tables.Values)
        {
            CheckIds(table);
            Load(table);
        }
        foreach (var table in tables.Values)
        {
            foreach (var row in table.Rows)
                CheckRow(table, row);
        }
        CheckBattle();
        CheckScreens();
    }

    /// <summary>A copy, since loading fills in what rows leave out.</summary>
    private static void Load(DesignTable table)
    {
        // The rows go through Write, as they do for the bundles, so the game's own reading is
        // tried as well. The checks of texts, icons and weapons ask the game data afterwards and
        // need this step first.
        var loaded = (IDesignDataSingleton)Activator.CreateInstance(table.Type)!;
        loaded.Read(table.Write("en"));
        loaded.Touch();
        loaded.Init();
    }

    private void CheckIds(DesignTable table)
    {
        foreach (var row in table.Rows)
        {
            var id = row.Data.id;
            // The table is part of the key, so two tables may use the same number. The first row
            // keeps the id; the second is reported.
            if (!ids.Add((table.Type, id)))
                Fault(row, $"The id {id} is taken by another row.");
            if (id > ushort.MaxValue && shortIds.Contains(table.Type))
                Fault(row, $"The id {id} is above {ushort.MaxValue}, the most that messages can carry.");
        }
    }

    private void CheckRow(DesignTable table, DesignRow row)
    {
        // The attributes on a field decide its checks, so a new column is covered here once it
        // carries one.
        foreach (var field in table.RowType.GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            if (field.GetCustomAttribute<DesignReferenceAttribute>() is { } reference)
            {
                foreach (var id in NumbersOf(row, field))
                    Need(row, field.Name, reference.Table, id);
            }
            if (field.GetCustomAttribute<DesignIconAttribute>() is { } icon)
            {
                foreach (var number in NumbersOf(row, field))
                    NeedIcon(row, field.Name, icon.Type, number);
            }
            if (field.GetCustomAttribute<DesignTextAttribute>() is { } text)
                CheckTexts(row, field, text);
        }
    }

    private void CheckTexts(DesignRow row, FieldInfo field, DesignTextAttribute rule)
    {
        if (!row.Texts.TryGetValue(field, out var texts))
        {
            // A skill with a refID above 0 may leave out even a required text.
            if (rule.IsRequired && !(row.Data is SkillGameData { refID: > 0 }))
                Fault(row, $"The text {field.Name} is missing.");
            return;
        }
        foreach (var text in texts)
        {
            // Each language open to players needs a text that isn't blank. The loop below goes
            // over the languages written in the file instead, so it also covers those that players
            // can't choose.
            foreach (var language in DesignSource.Languages)
            {
                if (string.IsNullOrWhiteSpace(text.ByLanguage.GetValueOrDefault(language)))
                    error(row.File, text.Line, $"{field.Name} is missing in the language \"{language}\".");
            }
            var known = PlaceholdersOf(text.In("en"));
            foreach (var (language, value) in text.ByLanguage)
            {
                var used = PlaceholdersOf(value);
                if (!GameLanguages.Codes.Contains(language) && language != "th")
                    error(row.File, text.Line, $"\"{language}\" is no language of the game: {string.Join(", ", GameLanguages.Codes)}, th.");
                foreach (Match link in Link().Matches(value))
                {
                    if (UiStringDataPacket.Instance.GetString(PanelUiDefine.TOOLTIP_LABEL, int.Parse(link.Groups[1].ValueSpan)) is null)
                        error(row.File, text.Line, $"{field.Name} links to the explanation {link.Groups[1].Value}, which isn't there.");
                }
                // Sets are compared, so order and repeats are free: "{0} {1}" and "{1} {0} {0}"
                // agree.
                if (!used.SetEquals(known))
                    error(row.File, text.Line, $"{field.Name} has other placeholders in \"{language}\" than in \"en\".");
            }
            // A skill's description gets as many values as the game finds for its abilities; other
            // texts have a fixed count on their attribute.
            var values = row.Data is SkillGameData skill && field.Name == nameof(SkillGameData.Description)
                ? GameData.Instance.FindSkillAbilityStr(skill.id, null).Count
                : rule.Values;
            // Placeholders count from 0: with 2 values {0} and {1} are filled and {2} is a fault.
            // Any has found a number by then, so Max doesn't meet an empty set.
            if (known.Any(number => number >= values))
                error(row.File, text.Line, $"{field.Name} gets {values} values, so {{{known.Max()}}} stays empty.");
        }
    }

    private static HashSet<int> PlaceholdersOf(string text) =>
        [.. Placeholder().Matches(text).Select(static match => int.Parse(match.Groups[1].ValueSpan))];

    /// <summary>
    /// A single number becomes a list of one. The field must hold an int or an int[]; a string
    /// would throw on the cast.
    /// </summary>
    private static IEnumerable<int> NumbersOf(DesignRow row, FieldInfo field) =>
        field.GetValue(row.Data) is int[] list ? list : [(int)field.GetValue(row.Data)!];

    private bool Exists(Type table, int id) => ids.Contains((table, id));

    /// <summary>
    /// An id of 0 or less names nothing and passes. Where a reference is a must, NeedSet asks for
    /// an id above 0 as well.
    /// </summary>
    private void Need(DesignRow row, string column, Type table, int id)
    {
        if (id > 0 && !Exists(table, id))
            Fault(row, $"{column} names {id}, which {table.Name} doesn't have.");
    }

    private void NeedSet(DesignRow row, string column, Type table, int id)
    {
        Rule(id > 0, row, $"{column} must name a row of {table.Name}.");
        Need(row, column, table, id);
    }

    private void NeedIcon(DesignRow row, string column, int type, int number)
    {
        if (number > 0 && GameData.Instance.GetIconDefine(type, number) is null)
            Fault(row, $"{column} names icon {number} of type {type}, which IconDefineDataPacket doesn't have.");
    }

    private void Fault(DesignRow row, string message) => error(row.File, row.Line, message);

    /// <summary>
    /// Callers build the message before the test, so building it mustn't throw even when the rule
    /// holds.
    /// </summary>
    private void Rule(bool holds, DesignRow row, string message)
    {
        if (!holds)
            Fault(row, message);
    }

    /// <summary>The rows of a table with their places. The data is the row as it was written, before anything was filled in.</summary>
    private IEnumerable<(DesignRow Row, T Data)> RowsOf<T>(Type table) where T : DesignDataItem =>
        tables[table.Name].Rows.Select(static row => (row, (T)row.Data));

    /// <summary>The rows as the game sees them, with what loading filled in.</summary>
    private IEnumerable<(DesignRow Row, T Data)> LoadedRowsOf<T>(IDesignDataSingleton table) where T : DesignDataItem =>
        tables[table.GetType().Name].Rows.Zip((IEnumerable<T>)table.GetType().GetField("DataList")!.GetValue(table)!);

    /// <summary>
    /// Finds 0 in {0} and 1 in {1:N0}, but passes over {{0}}, where doubled braces stand for plain
    /// ones.
    /// </summary>
    [GeneratedRegex(@"(?<!\{)\{(\d+)[^{}]*\}")]
    private static partial Regex Placeholder();

    /// <summary>A word with an explanation of its own.</summary>
    [GeneratedRegex(@"\[link=(\d+)\]")]
    private static partial Regex Link();
}
