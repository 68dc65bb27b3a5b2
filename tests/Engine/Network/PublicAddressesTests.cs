/*
 * Checks which IP addresses count as public, and that a WebPicture built from an unsuitable
 * address finishes without a texture.
 */
using System.Net;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Network;

public sealed class PublicAddressesTests
{
    [Theory]
    [InlineData("93.184.216.34", true)]
    [InlineData("2606:2800:220:1::1", true)]
    [InlineData("127.0.0.1", false)]
    [InlineData("10.1.2.3", false)]
    [InlineData("172.31.0.1", false)]
    [InlineData("172.32.0.1", true)]
    [InlineData("192.168.0.1", false)]
    [InlineData("169.254.169.254", false)]
    [InlineData("0.0.0.0", false)]
    [InlineData("255.255.255.255", false)]
    [InlineData("::1", false)]
    [InlineData("::ffff:10.0.0.1", false)]
    [InlineData("fe80::1", false)]
    [InlineData("fd00::1", false)]
    [InlineData("64:ff9b::a00:1", false)]
    [InlineData("2002:a00:1::", false)]
    public void Hold_what_lies_in_the_open_network(string address, bool expected) =>
        Assert.Equal(expected, PublicAddresses.Holds(IPAddress.Parse(address)));

    [Theory]
    [InlineData("")]
    [InlineData("http://example.com/a.png")]
    [InlineData("file:///etc/hostname")]
    [InlineData("https://127.0.0.1/a.png")]
    [InlineData("https://localhost/a.png")]
    public void Pictures_from_elsewhere_are_none(string address)
    {
        var picture = new WebPicture(address);

        // The long limit matters only when the picture never finishes; otherwise the wait ends as
        // soon as IsDone is true.
        Assert.True(SpinWait.SpinUntil(() => picture.IsDone, TimeSpan.FromMinutes(10)));
        Assert.Null(picture.Texture);
    }
}
