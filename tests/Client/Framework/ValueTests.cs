using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

public sealed class ValueTests : IDisposable
{
    private readonly World.Scope scope = new World().Enter();

    public void Dispose() => scope.Dispose();

    [Fact]
    public void Masked_values_read_as_plain_ones_under_any_key()
    {
        for (var battle = 0; battle < 20; battle++)
        {
            ProtectUtils.SetEncryptKey();
            PtInt32 number = int.MaxValue;
            PtUInt8 small = 255;
            PtBool yes = true, no = false;

            number++;
            small++;

            Assert.Equal((int.MinValue, 0), ((int)number, (byte)small));
            Assert.True(yes && !no && !yes.Equals(no));
            Assert.True(number.Equals((object)int.MinValue));
            Assert.False(new PtInt32(5).Equals((object)(byte)5));
            Assert.Equal("5", new PtInt32(5).ToString());
        }
    }

    [Fact]
    public void A_masked_value_is_worth_nothing_under_the_next_key()
    {
        PtInt32 number = 7;

        ProtectUtils.SetEncryptKey();

        Assert.NotEqual(7, (int)number);
    }

    [Fact]
    public void Flag_sets_travel_as_little_endian_words()
    {
        var flags = new ServerBitArray();
        flags.SetBit(40, true);

        Assert.Equal([0, 0, 0, 0, 0, 1, 0, 0], flags.GetData());
        Assert.Equal((40, 1, false), (flags.GetFirstBitIndex(), flags.GetBitCount(), flags.isEmpty()));
        flags.SetBit(40, false);
        Assert.Equal((-1, 2, true), (flags.GetFirstBitIndex(), flags.GetRawDataNum(), flags.isEmpty()));

        flags.SetRawDataValue(2, 9);
        flags.SetData([2, 0, 0, 0, 7, 7]);
        Assert.True(flags.GetBit(1) && flags.GetBit(64) && !flags.GetBit(32) && !flags.GetBit(-1) && !flags.GetBit(1000));
    }

    [Fact]
    public void Flag_sets_are_compared_over_the_longer_one()
    {
        ServerBitArray few = new(), many = new();
        few.SetBit(1, true);
        many.SetBit(1, true);
        many.SetBit(33, true);

        Assert.Equal([0, 0, 0, 0, 2, 0, 0, 0], many.CompareTo(few).GetData());
        Assert.Equal([0, 0, 0, 0, 2, 0, 0, 0], few.XOR(many).GetData());
        Assert.True(few.CompareTo(many).isEmpty());
    }

    [Fact]
    public void The_generator_draws_the_known_numbers_and_none_for_an_empty_range()
    {
        var random = new PyxRandom(1);

        Assert.Equal((41, 18467, 6334), (random.Next(), random.Next(), random.Next()));
        Assert.Equal((0, 7, 26500), (random.Next(0), random.Next(7, 7), random.Next()));
        Assert.Equal(new PyxRandom(0).Next(), new PyxRandom(int.MinValue).Next());
    }

    [Theory]
    [InlineData(90_000, 0, "01:00:00")]
    [InlineData(3_725, 99, "01:02:05")]
    [InlineData(86_399, 1, "23:59:59")]
    [InlineData(172_800, 1, "2 days")]
    [InlineData(360_000, 2, "100:00")]
    [InlineData(90, 3, "90")]
    [InlineData(6_000, 4, "100:00")]
    [InlineData(0, 5, "1")]
    [InlineData(86_400, 5, "2")]
    public void Times_have_six_forms(int seconds, uint form, string expected)
    {
        UiStringSource.GetStrings = static group => group == 0 ? [null, null, null, null, null, null, null, null, " days"] : null;

        Assert.Equal(expected, PYXTimeCost.GetTimeString(seconds, form));
    }

    [Fact]
    public void A_countdown_runs_on_the_real_clock_and_ends_when_somebody_looks()
    {
        var countdown = new PYXTimeCost();
        Assert.True(countdown.IsEnd() && countdown.IsTimeUp());

        countdown.Start(90.7f);
        World.Current.Clock.Scale = 0;
        Assert.Equal("01:30", countdown.GetTimeString(4));
        World.Current.Clock.Advance(91);

        Assert.False(countdown.IsEnd());
        Assert.Equal(0, countdown.GetLifeSeconds());
        Assert.True(countdown.IsEnd());
    }

    [Fact]
    public void Texts_pass_through_their_encodings()
    {
        Assert.Equal(("-_8A", "AA"), (Base64Kit.trimmed_encode([0xFB, 0xFF, 0]), Base64Kit.trimmed_encode([0])));
        Assert.Equal([0], Base64Kit.trimmed_decode("AA")!);
        Assert.Null(Base64Kit.trimmed_decode("?"));
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", SimpleMd5.Convert(""));
        Assert.Equal("\"\\t\\u00E9\\'\x7F\"", PyxUtils.EncodeJsString("\té'\x7F"));
        Assert.Equal("é \\uD83D \\u12 x", PyxUtils.ConvertHexStringToUnicode("\\u00e9 \\uD83D \\u12 x"));
        foreach (var text in new[] { "", "a", "four", "a longer text, with 龍" })
        {
            Assert.Equal(text, Xxtea.Decrypt(Xxtea.Encrypt(text, "key"), "key"));
            Assert.Equal(text, QuHash.decrypt(QuHash.encrypt(text, "key"), "key"));
            Assert.Equal("", QuHash.decrypt(QuHash.encrypt(text, "key"), "other"));
        }
    }
}
