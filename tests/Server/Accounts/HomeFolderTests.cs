using Runemarch.Client.Boot;
using Runemarch.Engine;
using Runemarch.Server;

namespace Runemarch.Tests.Server;

public sealed class HomeFolderTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("runemarch-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("players.db", SystemText.PlayersDamaged)]
    [InlineData("preferences.json", SystemText.SettingsDamaged)]
    public void A_damaged_file_is_put_aside_beside_earlier_ones_and_the_game_goes_on(string name, SystemText text)
    {
        var file = Path.Combine(_folder, name);
        foreach (var round in new[] { 1, 2 })
        {
            File.WriteAllText(file, $"{{\"cut\": {round}, and so on, far beyond what a header holds");
            using var home = Open(_folder);

            Assert.Equal([new StartTrouble(text, $"{file}.damaged-{round}")], home.Troubles);
            Assert.NotNull(home.Server);
        }

        Assert.StartsWith("{\"cut\": 1,", File.ReadAllText(file + ".damaged-1"));
        using var mended = Open(_folder);
        Assert.Empty(mended.Troubles);
    }

    [Fact]
    public void Whoever_has_lost_both_files_isnt_told_that_the_progress_is_safe()
    {
        File.WriteAllText(Path.Combine(_folder, "players.db"), "cut, far before what a header holds ends, and so on and on");
        File.WriteAllText(Path.Combine(_folder, "preferences.json"), "{\"cut\": ");

        using var home = Open(_folder);

        Assert.Equal([SystemText.PlayersDamaged, SystemText.SettingsDamagedToo], home.Troubles.Select(static trouble => trouble.Text));
    }

    [Fact]
    public void A_second_window_on_the_folder_touches_nothing_and_may_come_once_the_first_is_gone()
    {
        using (Open(_folder))
        {
            using var second = Open(_folder);

            Assert.Equal((SystemText.FolderInUse, true, "", null), (second.Troubles.Single().Text, second.Troubles[0].IsFinal, second.Folder, second.Server));
        }

        using var later = Open(_folder);
        Assert.Empty(later.Troubles);
    }

    [Fact]
    public void Where_nothing_can_be_written_the_game_goes_on_and_leaves_nothing_behind()
    {
        var file = Path.Combine(_folder, "file");
        File.WriteAllText(file, "");
        string spare;

        using (var home = Open(Path.Combine(file, "folder")))
        {
            spare = home.Folder;
            Assert.Equal((SystemText.NothingIsKept, false), (home.Troubles.Single().Text, home.Troubles[0].IsFinal));
            Assert.NotNull(home.Server);
        }

        Assert.False(Directory.Exists(spare));
    }

    private static HomeFolder Open(string folder)
    {
        var home = new HomeFolder(folder);
        home.StartServer(new ServerOptions());
        using var host = new Host { Device = new HeadlessDevice { DataFolder = home.Folder } };
        using var scope = host.Enter();
        home.Check(host.Preferences);
        host.Preferences.Set("started", 1);
        return home;
    }
}
