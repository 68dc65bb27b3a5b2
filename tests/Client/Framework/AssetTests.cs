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
        Assert.Null(Assets.LoadObject<byte[]>("asset/map/0"));

        game.Step();
        Assert.False(requests[2].isDone || requests[3].isDone);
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
        Assets.AddBundle(new PyxAssetData("asset/outside") { Storage = "../outside", state = eAssetState.Downloaded });

        Assert.All(["asset/gone", "asset/foreign", "asset/outside", "nowhere"], path => Assert.Null(Assets.LoadObject<byte[]>(path)));
        Assert.Null(Assets.LoadObjectAsync<byte[]>("Assets/source"));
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
        game.Host.Clock.Advance(299);
        Assets.UnloadAssets();
        Assert.Same(first, Assets.LoadObject<byte[]>("asset/short"));
        var sound = Assets.LoadObjectAsync<SoundClip>("long");
        game.Host.Clock.Advance(301);
        Assets.UnloadAssets();

        Assert.NotSame(first, Assets.LoadObject<byte[]>("asset/short"));
        Assert.Same(sound, Assets.LoadObjectAsync<SoundClip>("long"));
    }

    /// <summary>A downloaded bundle with one object, called like the bundle.</summary>
    private static void AddBundle(string path, string storage, int flag = 0)
    {
        byte[] content = [(byte)(storage.Length == 1 ? storage[0] - '0' : 9)];
        byte[] file = [.. PyxAssetManager.BUNDLE_HEADER, .. Bundle.Write([(storage, AssetKinds.Bytes, content)])];
        File.WriteAllBytes(Path.Combine(Assets.AssetPath, storage), file);
        Assets.AddBundle(new PyxAssetData(path) { Storage = storage, Flag = flag, Size = file.Length, state = eAssetState.Downloaded });
    }
}
