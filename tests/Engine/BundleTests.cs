using CsCheck;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine;

public sealed class BundleTests
{
    private static readonly byte[] good = Bundle.Write([("a", AssetKinds.Bytes, [1, 2, 3]), ("b/c", "unknown", [4]), ("d", AssetKinds.Sound, [5]), ("e", AssetKinds.GrayAtlas, "e"u8.ToArray())]);

    [Fact]
    public void Objects_come_back_by_name_and_a_bad_one_is_null()
    {
        var bundle = Bundle.Read("x", good)!;
        Assert.Equal([1, 2, 3], bundle.Load<byte[]>("a")!);
        Assert.Same(bundle.Load("a"), bundle.Load("a"));
        Assert.Null(bundle.Load("b/c"));
        Assert.Null(bundle.Load("d"));
        Assert.Null(bundle.Load("e"));
        Assert.Null(bundle.Load("none"));
    }

    [Fact]
    public void Damaged_bundles_are_refused_or_read_without_an_exception()
    {
        for (var length = 0; length < good.Length; length++)
            Assert.Null(Bundle.Read("cut", good.AsMemory(0, length)));
        Gen.Select(Gen.Int[0, good.Length - 1], Gen.Byte).Sample((at, value) =>
        {
            var bytes = (byte[])good.Clone();
            bytes[at] = value;
            foreach (var thing in Bundle.Read("changed", bytes)?.LoadAll() ?? [])
                GC.KeepAlive(thing);
        });
    }
}
