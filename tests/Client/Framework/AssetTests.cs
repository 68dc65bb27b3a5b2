/*
 * Checks how the asset manager loads, shares and releases bundles, and how the atlas loader and
 * the sound effects use it. Every test works in a temporary folder that the constructor gives to
 * the game as its data folder. AddBundle writes a real file there and registers it as downloaded.
 * Loads finish only while the game is stepped, and releases depend on the host's clock, which the
 * tests advance by hand.
 */
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

public sealed class AssetTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("assets").FullName;
    private readonly TestGame game = new();

    public AssetTests() => game.Host.Device = new HeadlessDevice { DataFolder = folder };

    private static PyxAssetManager Assets => PyxAssetManager.Instance;

    public void Dispose()
    {
        // The game ends first, so that it no longer works in the folder when that is deleted.
        game.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Bundles_load_two_at_a_time_and_once_for_all_who_ask()
    {
        var requests = new List<PyxAssetRequest>();
        for (var i = 0; i < 4; i++)
        {
            AddBundle($"asset/map/{i}", $"{i}");
            requests.Add(Assets.LoadObjectAsync<byte[]>($"asset/map/{i}")!);
        }
        Assert.Same(requests[0], Assets.LoadObjectAsync<byte[]>("asset/map/0"));
        // The load is still under way, and a direct call returns null instead of waiting for it.
        Assert.Null(Assets.LoadObject<byte[]>("asset/map/0"));

        // The last two files aren't looked at before the first two are read.
        var waiting = Path.Combine(Assets.AssetPath, "3");
        // While the file is away, a manager that opened it too early would find nothing, and the
        // last request would end without its asset.
        File.Move(waiting, waiting + "later");
        game.Step();
        Thread.Sleep(20);
        File.Move(waiting + "later", waiting);
        game.StepUntil(() => requests.TrueForAll(request => request.isDone), pause: true);

        Assert.Equal([3], requests[3].GetAsset<byte[]>("3")!);
        Assert.Null(requests[3].GetAsset<byte[]>("other"));
        Assert.Equal([0], Assets.LoadObject<byte[]>("asset/map/0")!);
    }

    [Fact]
    public void A_missing_or_foreign_file_is_no_asset_and_no_error()
    {
        AddBundle("asset/gone", "gone");
        AddBundle("asset/foreign", "foreign");
        File.Delete(Path.Combine(Assets.AssetPath, "gone"));
        File.WriteAllText(Path.Combine(Assets.AssetPath, "foreign"), "something else");
        // The file is really written, so the null below comes from its place outside the asset
        // folder, not from its absence.
        AddBundle("asset/outside", "../outside");

        Assert.All(["asset/gone", "asset/foreign", "asset/outside", "nowhere"], path => Assert.Null(Assets.LoadObject<byte[]>(path)));
        Assert.Null(Assets.LoadObjectAsync<byte[]>("Assets/source"));
        // Without its first letter the word matches both "Error" and "error".
        Assert.DoesNotContain(game.Lines, line => line.Contains("rror"));
    }

    [Fact]
    public void A_sweep_releases_what_nobody_has_used_for_its_time()
    {
        AddBundle("asset/short", "short");
        AddBundle("asset/once", "once", PyxAssetData.ReleaseAtOnce);
        game.AddSound("long", 1);
        Assets.PreloadObject<SoundClip>("long", 86400);
        var first = Assets.LoadObject<byte[]>("asset/short");
        Assets.LoadObject<byte[]>("asset/once");

        Assets.UnloadAssets();
        Assert.Same(first, Assets.LoadObject<byte[]>("asset/short"));
        // Each use starts the time anew: 2 * 299 = 598 seconds pass without a release, though 301
        // unused seconds are enough for one below.
        for (var i = 0; i < 2; i++)
        {
            game.Host.Clock.Advance(299);
            Assets.UnloadAssets();
            Assert.Same(first, Assets.LoadObject<byte[]>("asset/short"));
        }
        // Taken before the last sweep for comparison. Only 899 seconds pass in all, far below the
        // 86400 given at the preload.
        var sound = Assets.LoadObjectAsync<SoundClip>("long");
        game.Host.Clock.Advance(301);
        Assets.UnloadAssets();

        Assert.NotSame(first, Assets.LoadObject<byte[]>("asset/short"));
        Assert.Same(sound, Assets.LoadObjectAsync<SoundClip>("long"));
    }

    [Fact]
    public void A_bundle_holds_an_atlas_and_its_grey_twin()
    {
        AddBundle("asset/icons", "icons", 0, ("icons", AssetKinds.Atlas, TestGame.AtlasOf("sword")), ("icons_gray", AssetKinds.Atlas, TestGame.AtlasOf("sword")));
        var icon = new SceneObject("icon").Add<Sprite>();
        var loader = icon.Object.Add<PyxAtlasLoader>();

        // Grey comes first, so the second round also shows that the same loader changes back to
        // the plain atlas.
        foreach (var gray in new[] { true, false })
        {
            loader.SetSprite("asset/icons", "sword", snap: false, gray);
            game.StepUntil(() => !loader.Enabled, pause: true);
            Assert.Equal((gray ? "icons_gray" : "icons", "sword"), (icon.Atlas!.Name, icon.SpriteName));
        }
    }

    [Theory]
    [InlineData(0.7, 1)]
    [InlineData(0.8, 0)]
    public void An_effect_that_loads_too_long_is_dropped(double seconds, int played)
    {
        var output = new SoundRecorder();
        ((HeadlessDevice)game.Host.Device).Sound = output;
        AddBundle("asset/soundfx", "soundfx", 0, ("boom", AssetKinds.Sound, new SoundClip("boom", new float[100], 1, 1000).ToBytes()));

        AudioManager.Instance.PlaySfx("asset/soundfx");
        game.Host.Step(0);
        // This alone moves the game's time; the steps around it add 0. However long the file
        // really takes, the effect has waited 0.7 or 0.8 seconds, on either side of the limit.
        game.Host.Clock.Advance(seconds);
        // Asking again for a path gives the request already under way, so this watches the
        // effect's own load.
        for (var request = Assets.LoadObjectAsync<SoundClip>("asset/soundfx"); !request!.isDone; game.Host.Step(0))
            Thread.Sleep(1);
        // One more step lets the effect notice that its clip has arrived.
        game.Host.Step(0);

        Assert.Equal(played, output.Played.Count);
    }

    /// <summary>A downloaded bundle; without objects of its own it has one that is called like it.</summary>
    private static void AddBundle(string path, string storage, int flag = 0, params (string, string, byte[])[] objects)
    {
        // A name of one digit gives that digit as the content, so "3" holds the byte 3; longer
        // names hold 9.
        if (objects.Length == 0)
            objects = [(storage, AssetKinds.Bytes, [(byte)(storage.Length == 1 ? storage[0] - '0' : 9)])];
        // Without this header in front, the file would count as foreign and give no asset.
        byte[] file = [.. PyxAssetManager.BUNDLE_HEADER, .. Bundle.Write(objects)];
        File.WriteAllBytes(Path.Combine(Assets.AssetPath, storage), file);
        Assets.AddBundle(new PyxAssetData(path) { Storage = storage, Flag = flag, Size = file.Length, state = eAssetState.Downloaded });
    }
}
