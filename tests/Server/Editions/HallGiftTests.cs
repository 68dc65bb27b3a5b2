using Runemarch.Client.Net;
using Runemarch.Server.Editions;

namespace Runemarch.Tests.Server.Editions;

public sealed class HallGiftTests
{
    [Theory]
    [InlineData(3, 0, 0, Ack.Done, Ack.NotNow)]
    [InlineData(3, 1, 3, Ack.Done, Ack.Done)]
    [InlineData(3, 1, 7, Ack.BadData, Ack.BadData)]
    [InlineData(3, 2, 8, Ack.NotNow, Ack.NotNow)]
    [InlineData(3, 3, 9, Ack.Done, Ack.Done)]
    [InlineData(3, 4, 10, Ack.NotNow, Ack.NotNow)]
    [InlineData(3, 5, 11, Ack.Done, Ack.NotNow)]
    [InlineData(3, 5, 14, Ack.BadData, Ack.BadData)]
    [InlineData(3, 9, 15, Ack.BadData, Ack.BadData)]
    [InlineData(3, -1, -1, Ack.BadData, Ack.BadData)]
    [InlineData(0, 0, 0, Ack.NotNow, Ack.NotNow)]
    [InlineData(0, 3, 9, Ack.NotNow, Ack.NotNow)]
    public void A_yearly_member_of_the_second_grade_gets_what_is_due_and_no_more(int level, int slot, int index, int today, int tomorrow)
    {
        using var home = TestRealm.WithContent((_, player) =>
        {
            MembershipDesk.SetMembership(player, level, isYearly: true, isSuper: false);
            (player.State.TwoOnTwo.Score, player.State.TwoOnTwo.LifeHigh) = (PlayerRank.GetScore(45), PlayerRank.GetScore(85));
        });
        var member = home.Enter("a");

        Assert.Equal(today, Collect());
        var stored = member.Stored();
        Assert.NotEqual(Ack.Done, Collect());
        Assert.Equal(stored, member.Stored());
        home.Sleep(TimeSpan.FromDays(1));
        Assert.Equal(tomorrow, Collect());

        int Collect() => member.Ask(Protocol.CMD_QQBG, message => message.I32(slot).I32(index)).ReadUInt8();
    }
}
