using Runemarch.Client.Net;

namespace Runemarch.Tests.Server;

public class LoginTests
{
    [Fact]
    public void A_new_player_takes_a_name_and_gets_every_block_in_its_order()
    {
        using var home = new TestRealm();
        var client = home.Connect();
        client.EnterMap();
        Assert.Empty(client.Heard);
        client.LogIn("10001");
        var self = client.Take(Protocol.PRT_SELF);
        self.ReadInt32();
        Assert.Equal(1u << 28, self.ReadUInt32());
        Assert.Equal(1000u, self.ReadUInt32());

        // No name, no map: the client waits for the player here.
        client.EnterMap();
        Assert.Equal(1, client.Ask(57, message => message.U8(3).U16(2).U8(0).U8(0)).ReadUInt8());
        client.Tell(342, message => message.WriteString("two words"));
        Assert.Equal([1], client.HeardIds);
        client.Clear();
        client.Tell(342, message => message.WriteString("Ada"));
        Assert.Equal([33, 1], client.HeardIds);
        client.Clear();

        client.EnterMap();
        Assert.Equal([392, 371, 366, 505, 506, 507], client.HeardIds.Take(6));
        Assert.Superset(new HashSet<int> { 489, 76, 111, 484 }, client.HeardIds.ToHashSet());
        Assert.DoesNotContain(118, client.HeardIds);
        client.Clear();
        var stored = client.Ask(91, message => message.WriteUInt16(0));
        Assert.Equal(0, stored.ReadUInt16());
        Assert.Equal(118, client.HeardIds.First());
        home.Pass(10);
        Assert.Single(client.HeardIds, 118);
    }

    [Fact]
    public void The_self_push_has_the_agreed_bytes()
    {
        using var home = new TestRealm();
        home.Enter("10001").Drop();
        var client = home.Connect();
        client.LogIn("10001");
        var bytes = Assert.Single(client.Heard);
        bytes.AsSpan(14, 8).Clear();
        Assert.Equal("2100 00000000 00000000 E8030000 0000000000000000 0600 0500 4E3130303031 3130303031".Replace(" ", ""), Convert.ToHexString(bytes));
    }

    [Fact]
    public void A_client_that_came_back_gets_its_heroes_without_asking()
    {
        using var home = new TestRealm();
        var client = home.Arrive("a");
        home.Pass(2);
        Assert.DoesNotContain(118, client.HeardIds);
        home.Pass(2);
        Assert.Single(client.HeardIds, 118);
    }

    [Fact]
    public void Sign_in_codes_open_the_door_until_a_newer_one_is_issued()
    {
        using var home = new TestRealm(options => options with { AllowsTypedLogin = false });
        home.Realm.People.IssueCode(home.Realm.People.FindOrMake("a"), "new");
        foreach (var (account, kind, code) in new[] { ("a", 3, "old"), ("a", 3, ""), ("b", 3, "new"), ("a", 1, "TryLogin"), ("", 3, "new") })
        {
            var refused = home.Connect();
            refused.LogIn(account, kind, code);
            var reason = refused.Take(Protocol.PRT_REQUIRE);
            Assert.Equal((1, 2), (reason.ReadUInt16(), reason.ReadInt32()));
            Assert.True(refused.IsClosed);
        }
        var client = home.Connect();
        client.LogIn("a", 3, "new");
        client.Take(Protocol.PRT_SELF);
    }

    [Fact]
    public void A_code_from_before_does_not_open_a_server_that_is_closed_for_repairs()
    {
        using var home = new TestRealm(options => options with { IsInMaintenance = true });
        home.Realm.People.IssueCode(home.Realm.People.FindOrMake("a"), "code");
        var client = home.Connect();

        client.LogIn("a", 3, "code");

        var reason = client.Take(Protocol.PRT_REQUIRE);
        Assert.Equal((1, 8, true), (reason.ReadUInt16(), reason.ReadInt32(), client.IsClosed));
    }

    [Fact]
    public void The_second_login_of_an_account_ends_the_first()
    {
        using var home = new TestRealm();
        var first = home.Enter("a");
        var second = home.Enter("a");
        var reason = first.Take(Protocol.PRT_REQUIRE);
        Assert.Equal((1, 12), (reason.ReadUInt16(), reason.ReadInt32()));
        Assert.True(first.IsClosed);
        Assert.True(second.Player.IsOnline);
        first.Drop();
        Assert.True(second.Player.IsOnline);
    }

    [Fact]
    public void A_silent_stranger_is_sent_away_but_a_player_may_think_about_the_name()
    {
        using var home = new TestRealm();
        var stranger = home.Connect();
        var newcomer = home.Connect();
        newcomer.LogIn("a");
        home.Pass(600);
        Assert.True(stranger.IsClosed);
        Assert.False(newcomer.IsClosed);
    }

    [Fact]
    public void Preferences_come_back_and_too_large_ones_are_left_out()
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        client.Tell(91, message => Entries(message.U16(0), (300, new byte[16384]), (301, new byte[16385]), (-1, [1])));
        client.Tell(91, message => message.U16(0).U16(9).U8(7));
        var stored = client.Ask(91, message => Entries(message, (5, [1, 2]), (6, new byte[1025])));
        Assert.Equal(2, stored.ReadUInt16());
        Assert.Equal((5, 2), (stored.ReadInt32(), stored.ReadUInt16()));
        stored.ReadUInt16();
        Assert.Equal((300, 16384), (stored.ReadInt32(), stored.ReadUInt16()));

        for (var hero = 400; hero < 410; hero++)
            client.Tell(91, message => Entries(message.U16(0), (hero, new byte[16000])));
        var all = client.Ask(91, message => message.WriteUInt16(0));
        Assert.True(all.Whole.Length <= FlashSocketImp.MaxPayload);
    }

    private static void Entries(FlashBaseRequest message, params (int Number, byte[] Value)[] entries)
    {
        message.WriteUInt16(entries.Length);
        foreach (var (number, value) in entries)
        {
            message.WriteInt32(number);
            message.WriteUInt16(value.Length);
            message.Write(value);
        }
    }
}
