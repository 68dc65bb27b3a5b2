using CsCheck;
using MemoryPack;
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
            // Nothing is of this type, so it looks at all of them.
            Assert.Null(Bundle.Read("changed", bytes)?.First<BundleTests>());
        });
    }

    /// <summary>Nothing catches a stack that is full: it would end the program.</summary>
    [Fact]
    public void A_template_that_goes_down_without_end_is_a_damaged_one()
    {
        const int depth = 100_000;
        var whole = MemoryPackSerializer.Serialize(new TemplateData());
        var leaf = MemoryPackSerializer.Serialize(new TemplateNode());
        var at = whole.AsSpan().IndexOf(leaf);
        // A node ends with the count of its children, the children, and its line.
        byte[] link = [.. leaf[..^8], 1, 0, 0, 0];
        byte[] endless = [.. whole[..at], .. Enumerable.Repeat(link, depth).SelectMany(static part => part), .. leaf, .. new byte[4 * depth], .. whole[(at + leaf.Length)..]];
        Assert.Null(Bundle.Read("x", Bundle.Write([("a", AssetKinds.Template, endless)]))!.Load("a"));
    }
}
