using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;
using Runemarch.Server.Web;
using Runemarch.Tests.Content;
using Runemarch.Tools.Content;
using Xunit;

namespace Runemarch.Tests.Play.Start;

/// <summary>The patch speaks Chinese where the program spoke English.</summary>
public sealed class PatchedGameTests : IDisposable
{
    private const string PatchedStart = "开始游戏";

    private readonly string root = Directory.CreateTempSubdirectory("patched").FullName;
    private readonly PatchServer patches;
    private readonly TestServer server;
    private readonly Machine machine;

    public PatchedGameTests()
    {
        var design = Directory.CreateDirectory(Path.Combine(root, "bundles", "asset", "design")).FullName;
        File.Copy(Path.Combine(ContentFolder.Find(), "bundles", "asset", "design", "cn.bundle"), Path.Combine(design, "en.bundle"));
        new PatchFolder(Path.Combine(root, "web")).Add(Path.Combine(root, "bundles"));
        patches = new PatchServer(Path.Combine(root, "web"));
        server = new TestServer(options => options with { PatchAddress = patches.Address });
        machine = new Machine { Equip = device => device.ExternalStorage = root };
    }

    public void Dispose()
    {
        machine.Dispose();
        server.Dispose();
        patches.Dispose();
        Directory.Delete(root, true);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void A_download_that_is_cut_is_tried_again_by_itself(int request)
    {
        patches.BreakOnly(request);
        var game = Start();

        game.Await("btnGameStart");

        Assert.Equal(PatchedStart, game.Text("btnGameStart"));
        Assert.Equal(5, patches.Asked.Count);
    }

    /// <summary>The power was cut soon after the patch had come: the file has its length, and nothing in it, or only its first bytes.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(PyxAssetManager.HeaderLength, 2)]
    public void A_file_that_has_lost_its_content_is_fetched_again(int kept, int starts)
    {
        Start().Await("btnGameStart");
        foreach (var file in Directory.GetFiles(Path.Combine(machine.Folder, "yqf")).Where(static file => !file.EndsWith(PyxAssetManager.PATCH_INDEX_FILE)))
            File.WriteAllBytes(file, [.. File.ReadAllBytes(file).Select((content, place) => place < kept ? content : (byte)0)]);
        for (; starts > 1; starts--)
            Start().Await("btnGameStart");
        var game = Start();

        game.Await("btnGameStart");

        Assert.Equal(PatchedStart, game.Text("btnGameStart"));
    }

    [Fact]
    public void A_list_that_fails_is_asked_for_once_and_the_player_reads_what_to_do()
    {
        patches.BreakOnly(1);
        var game = Start();

        game.Await("failure");
        game.Click("lbTip");
        game.Wait(2);

        Assert.Equal(("The download failed.", "Close the game and start it again later"), (game.Text("lbTip"), game.Text("lbWayOn")));
        Assert.Single(patches.Asked);
        Assert.False(game.Host.Device.KeepAwake);
    }

    [Fact]
    public void A_download_that_keeps_failing_is_tried_four_times_and_then_whenever_the_player_taps()
    {
        var bundle = Directory.GetFiles(Path.Combine(root, "web", "android", "1")).Single(static file => !file.Contains(PyxAssetManager.PATCH_INDEX_FILE));
        File.Move(bundle, bundle + ".away");
        var game = Start();
        Assert.True(game.WaitUntil(() => Lists() == 4 && game.Shows("failure"), 60));
        game.Wait(2);
        Assert.Equal((4, "Tap here to try again"), (Lists(), game.Text("lbWayOn")));

        File.Move(bundle + ".away", bundle);
        game.Click("lbWayOn");
        game.Await("btnGameStart");

        Assert.Equal(PatchedStart, game.Text("btnGameStart"));
    }

    [Fact]
    public void An_expansion_file_spares_the_download()
    {
        var folder = Directory.CreateDirectory(Path.Combine(root, "Android", "obb", Client.Product.BundleID)).FullName;
        using (var zip = System.IO.Compression.ZipFile.Open(Path.Combine(folder, "main.1.obb"), System.IO.Compression.ZipArchiveMode.Create))
        {
            foreach (var file in Directory.GetFiles(Path.Combine(root, "web", "android", "1")))
                System.IO.Compression.ZipFileExtensions.CreateEntryFromFile(zip, file, "assets/" + Path.GetFileNameWithoutExtension(file));
        }
        var game = Start();

        game.Await("btnGameStart");

        Assert.Equal(PatchedStart, game.Text("btnGameStart"));
        Assert.Single(patches.Asked);
    }

    /// <summary>Stages are listed once in a run: nothing may ask for them before the patch is there.</summary>
    [Fact]
    public void The_stages_are_those_of_the_patch()
    {
        var game = Start();

        game.Await("btnGameStart");

        game.In(static () => Assert.All(StageDataPacket.Instance.DataList, static row => Assert.NotNull(StageManager.Instance.GetItem(row.id))));
    }

    private int Lists() => patches.Asked.ToArray().Count(static path => path.Contains("update.txt"));

    private GameRun Start() => machine.Start(HomeDoor.DoorOf(() => server.Game));
}
