using System.Runtime.CompilerServices;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.Goods;
using Runemarch.Server.Mail;
using Runemarch.Server.People;

namespace Runemarch.Tests.Server;

/// <summary>The server's promise: a step happens whole or not at all, and is answered once.</summary>
public sealed class StepTests : IDisposable
{
    private const uint Trial = 4000;

    private readonly TestRealm home = new();

    private Realm Realm => home.Realm;

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData("refuses", 34)]
    [InlineData("fails", 1)]
    [InlineData("answers too much", 1)]
    public void A_handler_that_ends_badly_has_done_nothing(string how, int answer)
    {
        var away = home.Enter("away");
        away.Drop();
        var (ada, bob) = (home.Enter("ada"), home.Enter("bob"));
        var before = (ada.Stored(), away.Stored());
        var happened = new List<string>();
        var planned = Realm.Agenda.In(5, () => happened.Add("planned before"));
        Realm.Deeds.Done += (_, _) => happened.Add("deed");
        Realm.Commands.OnAsk(Trial, (from, _, question) =>
        {
            Realm.Purse.Pay(from.Player!, GameDef.REWARD_TYPE_MONEY, 100);
            Realm.Purse.Give(away.Player, Reward.Money(100));
            Realm.Mail.Send(bob.Player, new Letter());
            away.Player.State.Name = "Other";
            // A search makes the step write what it has so far.
            Assert.Same(away.Player, Realm.People.FindByName("other"));
            Realm.People.FindOrMake("new");
            bob.Player.Send(new FlashBaseRequest(Protocol.PRT_PING));
            planned.Cancel();
            Realm.Agenda.In(1, () => happened.Add("planned within"));
            Realm.Then(() => happened.Add("follow-up"));
            if (how == "answers too much")
                question.Reply(Question.Answer(0).Text(new string('x', FlashSocketImp.MaxPayload)));
            question.Reply(0);
            throw how == "refuses" ? new Refusal(34) : new InvalidOperationException("a test's own fault");
        });

        Assert.Equal(answer, ada.Ask(Trial).ReadUInt8());
        Assert.Empty(ada.Heard.Concat(bob.Heard));
        home.Pass(6);
        Assert.Equal(["planned before"], happened);
        Assert.Equal(before, (ada.Stored(), away.Stored()));
        home.Restart();
        Assert.Equal((500, 0), (Realm.People.FindByName("Naway")!.State.Money, Realm.Mail.Letters.Count));
        Assert.Null(Realm.People.FindKnown("new"));
    }

    [Fact]
    public void A_held_answer_comes_later_or_as_a_refusal_but_once()
    {
        var held = new List<Question>();
        Realm.Commands.OnAsk(Trial, (_, _, question) =>
        {
            question.Hold(180);
            held.Add(question);
        });
        var ada = home.Enter("ada");
        var requests = Enumerable.Range(0, 5).Select(_ => ada.Request(Trial)).ToArray();
        Assert.Equal([null, null, null, null, 1], Answers());
        held[0].Reply(0);
        home.Sleep(TimeSpan.FromSeconds(179));
        Assert.Equal([0, null, null, null, null], Answers());
        home.Sleep(TimeSpan.FromSeconds(2));
        held[1].Reply(0);
        home.Step();
        Assert.Equal([null, 1, 1, 1, null], Answers());

        int?[] Answers() => Array.ConvertAll(requests, request => (int?)ada.AnswerTo(request)?.ReadUInt8());
    }

    [Fact]
    public void A_desk_that_fails_at_a_login_keeps_nobody_out()
    {
        var isLaterDeskHeard = false;
        Realm.Events.Entered.Tell += static _ => throw new Refusal();
        Realm.Events.Entered.Tell += _ => isLaterDeskHeard = true;
        Assert.Contains(392, home.Arrive("ada").HeardIds);
        Assert.True(isLaterDeskHeard);
    }

    [Fact]
    public void A_round_that_the_disk_refuses_is_told_to_nobody_and_never_comes_back()
    {
        var (ada, bob) = (home.Enter("ada"), home.Enter("bob"));
        var player = ada.Player;
        Realm.Purse.Give(player, Reward.Money(140));
        Realm.Agenda.In(60, () => Realm.Purse.Give(player, Reward.Crafting(1)));
        Realm.Commands.OnAsk(Trial, (_, _, question) =>
        {
            Realm.Purse.Pay(player, GameDef.REWARD_TYPE_MONEY, 40);
            question.Reply(0);
            Realm.Then(() =>
            {
                home.Store.Value("PRAGMA max_page_count = 1");
                Realm.Mail.Send(player, new Letter { Title = new string('x', 100_000) });
            });
        });
        home.Step();
        ada.Clear();

        ada.Request(Trial);
        Assert.Equal((0, true, false), (ada.Heard.Count, ada.IsClosed, bob.IsClosed));
        home.Store.Value("PRAGMA max_page_count = 100000");
        Realm.Purse.Give(home.Enter("ada").Player, Reward.Money(1));
        home.Pass(61);
        home.Restart();
        Assert.Equal((641, 101), (Realm.People.Find(player.Id)!.State.Money, Realm.People.Find(player.Id)!.State.Crafting));
    }

    [Fact]
    public void Clients_are_served_in_turn_however_much_one_has_sent()
    {
        var served = new List<Player>();
        Realm.Commands.OnTell(Trial, (from, _) => served.Add(from.Player!));
        var (ada, bob) = (home.Enter("ada"), home.Enter("bob"));
        var message = BitConverter.GetBytes((ushort)Trial);
        for (var i = 0; i < 100; i++)
            Realm.Receive(ada.Player.Session!, message);
        bob.Send(message);
        Assert.Equal((101, 1), (served.Count, served.IndexOf(bob.Player)));
    }

    [Fact]
    public void A_client_that_reads_nothing_is_not_served_until_it_does()
    {
        var ada = home.Enter("ada");
        Realm.Commands.OnAsk(Trial, static (_, _, question) => question.Reply(Question.Answer(0).Text(new string('x', 60000))));
        ada.IsReading = false;
        for (var i = 0; i < 50; i++)
            ada.Request(Trial);
        Assert.Equal(2, ada.Heard.Count);
        ada.IsReading = true;
        ada.Request(Trial);
        Assert.Equal(51, ada.Heard.Count);
    }

    [Fact]
    public void A_connection_that_has_ended_takes_no_memory()
    {
        var gone = Enumerable.Range(0, 100).Select(_ => ComeAndGo()).ToList();
        home.Step();
        GC.Collect();
        Assert.InRange(gone.Count(static client => client.IsAlive), 0, 5);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference ComeAndGo()
        {
            var client = home.Connect();
            client.Drop();
            return new WeakReference(client);
        }
    }

    [Fact]
    public void Silent_strangers_make_room_for_the_next_one_and_never_push_a_player_out()
    {
        using var small = new TestRealm(static options => options with { MostStrangers = 3 });
        var ada = small.Enter("ada");
        var silent = Enumerable.Range(0, 5).Select(_ => small.Connect()).ToArray();
        var bob = small.Enter("bob");
        Assert.Equal([false, false, true, true, true, false, false], new[] { ada, bob }.Concat(silent).Select(static client => client.IsClosed));
    }
}
