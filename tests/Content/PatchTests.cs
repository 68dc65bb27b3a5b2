using System.Diagnostics;
using System.Text;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Tools.Content;
using Xunit;

namespace Runemarch.Tests.Content;

/// <summary>Content goes from a build through a web server into the cache of a running game.</summary>
public sealed class PatchTests : IDisposable
{
    private const int Requests = 4;

    private readonly string root = Directory.CreateTempSubdirectory("patch").FullName;
    private readonly PatchServer server;
    private string data;

    public PatchTests()
    {
        server = new PatchServer(Path.Combine(root, "web"));
        data = Path.Combine(root, "data");
    }

    public static TheoryData<int> Steps => [.. Enumerable.Range(0, Requests + 1)];

    public void Dispose()
    {
        server.Dispose();
        Directory.Delete(root, true);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_patch_brings_what_is_new_and_takes_what_is_gone(bool namesLength)
    {
        server.NamesLength = namesLength;
        Publish(("a", "one"), ("b", "two"), ("c", "three"));
        Assert.Equal(("one two three", 4, 4), Update());
        server.Asked.Clear();
        Assert.Equal(("one two three", 1, 1), Update());
        Assert.Empty(server.Asked);

        Assert.Equal(1, Publish(("a", "one"), ("b", "two"), ("c", "three")));
        Assert.Equal(2, Publish(("a", "ONE"), ("b", "two")));
        Assert.Equal(("ONE two -", 2, 2), Update());

        Assert.Equal(2, server.Asked.Count);
        Assert.Equal(3, Directory.GetFiles(Cache).Length);
    }

    /// <summary>Old and new files are of the same length, so nothing but the order of steps keeps them apart.</summary>
    [Fact]
    public void A_file_that_ends_too_early_is_no_file_even_when_its_length_was_never_named()
    {
        Publish(("a", "one"), ("b", "two"), ("c", "three"));
        (server.NamesLength, var whole) = (false, Requests - 1);
        server.BreakAfter(whole);

        var (_, files, done) = Update();

        // The broken one takes along whatever is still on its way.
        Assert.Equal(Requests, files);
        Assert.InRange(done, 1, whole);
        Assert.Equal(done, Directory.GetFiles(Cache).Length);
    }

    [Theory]
    [MemberData(nameof(Steps))]
    public void A_patch_that_was_cut_off_ends_with_the_new_content(int answers)
    {
        Publish(("a", "old"), ("b", "old"), ("c", "old"));
        Update();
        Publish(("a", "new"), ("b", "new"), ("c", "new"));

        server.BreakAfter(answers);
        var (_, files, done) = Update();
        Assert.Equal(answers >= Requests, files == done);
        Assert.DoesNotContain(Directory.GetFiles(Cache), static file => file.EndsWith(".half", StringComparison.Ordinal));
        server.BreakAfter(int.MaxValue);

        Assert.Equal("new new new", Update().Texts);
    }

    [Theory]
    [MemberData(nameof(Steps))]
    public void A_game_that_was_killed_meanwhile_ends_with_the_new_content(int answers)
    {
        Publish(("a", "old"), ("b", "old"), ("c", "old"));
        Update();
        Publish(("a", "new"), ("b", "new"), ("c", "new"));
        server.Asked.Clear();

        server.BreakAfter(answers, hangs: true);
        var frames = 0;
        Update(killed: () => server.Asked.Count > Math.Min(answers, Requests - 1) && frames++ > 20);
        server.BreakAfter(int.MaxValue);

        Assert.Equal("new new new", Update().Texts);
        Assert.Equal(4, Directory.GetFiles(Cache).Length);
    }

    [Theory]
    [InlineData("""{"Bundles":[null]}""")]
    [InlineData("""{"Bundles":[{"Version":2}]}""")]
    [InlineData("""{"Bundles":[{"Version":2,"Assets":[{"Name":"a","Size":1}]}]}""")]
    [InlineData("""{"Bundles":[{"Version":2,"Assets":[{"Name":"a","Storage":"a","Size":2147483647}]}]}""")]
    public void An_index_with_holes_is_none(string json) => Assert.Null(PyxBundleData.Read(System.Text.Encoding.UTF8.GetBytes(json)));

    [Fact]
    public void Names_that_lead_elsewhere_are_refused()
    {
        var index = new PyxBundleData([new PyxBundleVersion(1, [new("../../out", "a", 0, 5), new("b", "../b", 0, 5), new("c", "/c", 0, 5)])]);
        Directory.CreateDirectory(Path.Combine(root, "web", "android", "1"));
        File.WriteAllBytes(Path.Combine(root, "web", "android", "1", PyxAssetManager.PATCH_INDEX_FILE + ".bin"), Bundle.Write([("version", AssetKinds.Bytes, index.ToBytes())]));

        Assert.Equal(("- - -", 1, 1), Update(1));
        Assert.Single(server.Asked);
    }

    [Fact]
    public void A_large_download_that_costs_money_waits_for_the_player()
    {
        const int large = PyxAssetManager.FORCE_DOWNLOAD_SIZE;
        var index = new PyxBundleData([new PyxBundleVersion(1, [new("a", "a", 0, large)])]);
        Directory.CreateDirectory(Path.Combine(root, "web", "android", "1"));
        File.WriteAllBytes(Path.Combine(root, "web", "android", "1", PyxAssetManager.PATCH_INDEX_FILE + ".bin"), Bundle.Write([("version", AssetKinds.Bytes, index.ToBytes())]));
        var frames = 0;

        Update(1, isMetered: true, killed: () => PyxAssetManager.Instance.bytesDownloading == large && frames++ > 5);

        Assert.Single(server.Asked);
    }

    private string Cache => Path.Combine(data, "yqf");

    private int Publish(params (string Name, string Text)[] texts)
    {
        var bundles = Path.Combine(root, "bundles");
        if (Directory.Exists(bundles))
            Directory.Delete(bundles, true);
        Directory.CreateDirectory(Path.Combine(bundles, "asset"));
        foreach (var (name, text) in texts)
            File.WriteAllBytes(Path.Combine(bundles, "asset", name + ".bundle"), Bundle.Write([(name, AssetKinds.Bytes, Encoding.UTF8.GetBytes(text))]));
        return new PatchFolder(Path.Combine(root, "web")).Add(bundles);
    }

    /// <summary>One run of the game: what a, b and c hold afterwards, and how many files of how many came.</summary>
    private (string Texts, int Files, int Done) Update(int patch = 0, bool isMetered = false, Func<bool>? killed = null)
    {
        if (patch == 0)
            patch = Directory.GetDirectories(Path.Combine(root, "web", "android")).Length;
        using var host = new Host { Device = new HeadlessDevice { DataFolder = data, IsMetered = isMetered } };
        using var scope = host.Enter();
        var assets = PyxAssetManager.Instance;
        var worker = new PyxCoroutineExecuter();
        worker.AddOrderedTask(assets.CheckAndDownloadObjects(server.Address + "android/", patch));
        for (var i = 0; i < 10_000 && !worker.isIdle; i++)
        {
            worker.Update();
            if (killed?.Invoke() == true)
            {
                // The disk as it is now: the end of this run may not tidy up.
                using var copying = Process.Start("cp", ["-r", data, data += "-killed"]);
                copying.WaitForExit();
                return default;
            }
            host.Step(0.01);
            Thread.Sleep(1);
        }
        Assert.True(worker.isIdle);
        var texts = new[] { "a", "b", "c" }.Select(name => assets.LoadObject<byte[]>("asset/" + name) is { } text ? Encoding.UTF8.GetString(text) : "-");
        return (string.Join(' ', texts), assets.filesDownloading, assets.filesDownloaded);
    }
}
