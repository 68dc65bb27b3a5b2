/*
 * Checks that preferences come back from their file with value and kind, and that neither a killed
 * program nor a damaged file spoils them. Each test works in its own temporary folder, deleted in
 * Dispose, and reads results through a second Preferences on the same path, so that it sees what
 * is on disk and not what the first holds in memory.
 */
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Storage;

public sealed class PreferencesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("preferences").FullName;

    /// <summary>
    /// The folder "deep" doesn't exist at first, so saving has to create it. Within this class the
    /// name hides System.IO.File, which is why that one is written out in full below.
    /// </summary>
    private string File => Path.Combine(folder, "deep", "preferences.json");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Values_come_back_with_their_kind()
    {
        var first = new Preferences(File);
        first.Set("whole", int.MinValue);
        first.Set("number", 1f);
        first.Set("text", "a \"quote\", ü and 龍");
        first.Set("gone", 1);
        first.Delete("gone");
        first.Save();

        var second = new Preferences(File);

        Assert.Equal(int.MinValue, second.GetInt("whole"));
        Assert.Equal(1f, second.GetFloat("number"));
        Assert.Equal("a \"quote\", ü and 龍", second.GetText("text"));
        Assert.False(second.Has("gone"));
        // Nothing is converted between kinds: a text read as a number, a whole number read as a
        // float and a deleted key all give the default.
        Assert.Equal((0, 0f, ""), (second.GetInt("text"), second.GetFloat("whole"), second.GetText("gone")));
    }

    [Fact]
    public void What_was_chosen_a_moment_ago_outlives_a_killed_program()
    {
        var host = new Host { Device = new HeadlessDevice { DataFolder = folder } };
        host.Preferences.Set("key", 1);
        // Two seconds of frames, with neither Save nor Dispose called: the host has to write the
        // change by itself.
        for (var frame = 0; frame < 60; frame++)
            host.Step(1 / 30.0);
        // The writing may still be under way in the background, so the file is read only when the
        // errands are done.
        SpinWait.SpinUntil(() => host.Errands.AreDone);

        Assert.Equal(1, new Preferences(Path.Combine(folder, "preferences.json")).GetInt("key"));
    }

    /// <summary>Whoever looks at the file at any moment, as a program does that starts after a kill, finds one whole state.</summary>
    [Fact]
    public async Task The_file_is_whole_at_every_moment()
    {
        var writer = new Preferences(File);
        writer.Set("first", 1);
        writer.Set("second", 1);
        // Saved once before the reading starts, so that a reader never meets a missing file, which
        // would look like a broken one.
        writer.Save();
        var writing = Task.Run(() =>
        {
            for (var i = 2; i <= 100; i++)
            {
                writer.Set("first", i);
                // The long padding is set between the two numbers, so that a file caught half
                // written would likely lack one of them or not parse.
                writer.Set("padding", new string('x', 50_000));
                writer.Set("second", i);
                writer.Save();
            }
        }, TestContext.Current.CancellationToken);

        while (!writing.IsCompleted)
        {
            var reader = new Preferences(File);
            Assert.Equal(reader.GetInt("first"), reader.GetInt("second"));
            // An unreadable file would give 0 for both numbers and pass the comparison above, so 0
            // is ruled out as well.
            Assert.NotEqual(0, reader.GetInt("first"));
        }
        // Brings up an exception from the writing task, which would otherwise go unnoticed.
        await writing;
    }

    /// <summary>
    /// Covers an empty file, JSON cut short, a root that isn't an object, a number above
    /// int.MaxValue (2147483647) and a value of an unsupported kind. Each must still allow setting
    /// and saving.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{\"half\": ")]
    [InlineData("[1]")]
    [InlineData("{\"big\": 99999999999}")]
    [InlineData("{\"empty\": []}")]
    public void A_damaged_file_starts_anew(string content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(File)!);
        System.IO.File.WriteAllText(File, content);

        var preferences = new Preferences(File);
        preferences.Set("key", 1);
        preferences.Save();

        Assert.Equal(1, new Preferences(File).GetInt("key"));
    }
}
