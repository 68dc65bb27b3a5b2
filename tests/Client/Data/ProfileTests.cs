using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Data;

public class ProfileTests
{
    [Fact]
    public void Energy_rises_with_the_countdown_and_keeps_what_is_over()
    {
        using var player = new TestPlayer();
        var profile = PlayerGlobal.Instance;
        Assert.Equal(0, profile.GetEnergyPercent());
        (profile.MaxEnergy, profile.EnergyUpdateTime, profile.Energy) = (50, 300, 30);
        profile.FullEnergyTime.Start(250);
        Assert.Equal((49, "04:10"), (profile.Energy, profile.GetAddEnergyTime().ToString()));
        player.Wait(251);
        Assert.Equal((50, "00:00"), (profile.Energy, profile.GetAddEnergyTime().ToString()));
        profile.Energy = 120;
        Assert.Equal(120, profile.Energy);
    }

    [Fact]
    public void A_bind_token_that_never_came_can_be_asked_for_again()
    {
        using var player = new TestPlayer();
        var profile = PlayerGlobal.Instance;
        var first = profile.GetBindTokenRequest();
        Assert.Same(first, profile.GetBindTokenRequest());
        for (var i = 0; i < 10; i++)
            player.Wait(13);
        Assert.NotNull(first.Error);

        var second = profile.GetBindTokenRequest();
        Assert.Equal([(35, 0, 1), (35, 0, 1)], player.Commands);
        profile.OnReqGetBindToken(0, 4711);
        Assert.Equal((true, 4711ul, 4711ul), (second.IsDone, second.BindToken, profile.bindToken));
    }

    [Fact]
    public void Features_owe_their_tutorials_in_order()
    {
        using var player = new TestPlayer();
        var features = FunctionStateManager.Instance;
        Assert.Equal((false, true, false), (features.CheckFunctionState(8), features.CheckFunctionTutorial(8), features.CheckFunctionTutorialPlay()));
        TestPlayer.OpenFeatures(8, 14, 25);
        var played = new ServerBitArray();
        played.SetBit(8, true);
        features.SetFunctionTutData(played);

        Assert.True(features.CheckFunctionTutorialPlay());
        Assert.Equal(14, features.GetFunctionTutorial());
        features.SetFunctionTutorial(14);
        features.SetFunctionTutorial(14);
        Assert.True(features.CheckFunctionTutorialPlay());
        Assert.Equal(25, features.GetFunctionTutorial());
        Assert.Equal([(19, 2, 14)], player.Commands);
    }

    [Theory]
    [InlineData("""{"id":"7","arg0":"Bob"}""", 12, "Hello Bob")]
    [InlineData("""{"id":7,"arg0":17}""", 12, "Hello 17")]
    [InlineData("""{"id":"7","arg0":"a \"b\""}""", 12, "Hello a \"b\"")]
    [InlineData("""{"id":"9"}""", 7, """{"id":"9"}""")]
    [InlineData("""{"id": oops""", 7, """{"id": oops""")]
    [InlineData("", 7, "Hello ")]
    [InlineData("Plain", 12, "Plain")]
    public void A_mail_title_is_a_text_or_names_one(string title, uint from, string expected)
    {
        using var player = new TestPlayer();
        MailRewardDataPacket.Fill(new MailRewardDataGameData { id = 7, title = "Hello {0}" });
        Assert.Equal(expected, new SingleMail(1) { Title = title, From = from }.GetTitle());
    }
}
