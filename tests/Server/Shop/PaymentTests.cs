using Runemarch.Client.Net;
using Runemarch.Server.Shop;

namespace Runemarch.Tests.Server;

public sealed class PaymentTests : Customer
{
    private const int Pouch = 2;
    private const int InPouch = 22;
    private const int AtFirst = 5_000;

    public enum Step
    {
        Created,
        Awaited,
        Ordered,
        Settled,
    }

    public static MatrixTheoryData<Step, bool> Breaks => new(Enum.GetValues<Step>(), [false, true]);

    private long Credited => State.Gold - AtFirst;

    [Fact]
    public void Gold_comes_for_an_order_alone_and_before_the_answer()
    {
        var trade = Create();
        var awaited = Await(trade);
        LookAgain(trade);
        Assert.Equal((null, 0), (Ada.AnswerTo(awaited), Credited));

        Order();
        LookAgain(trade);
        LookAgain(trade);
        Assert.Equal([111, awaited], Ada.HeardIds.Where(id => id == 111 || id == awaited));
        var answer = Ada.AnswerTo(awaited)!;
        Assert.Equal((0, trade, true, Pouch), (answer.ReadUInt8(), answer.ReadString(), answer.ReadString().Length > 0, answer.ReadInt32()));
        Assert.Equal((InPouch, 20), (Credited, State.BoughtGold));
    }

    /// <summary>The client then sends its open request again, and goes on.</summary>
    [Theory]
    [MemberData(nameof(Breaks))]
    public void A_payment_that_loses_its_link_or_its_server_is_credited_once(Step after, bool isKilled)
    {
        var trade = Create();
        if (after >= Step.Awaited)
            Await(trade);
        if (after >= Step.Ordered)
            Order();
        if (after >= Step.Settled)
            LookAgain(trade);

        if (isKilled)
            Home.Kill();
        else
            Ada.Drop();
        Ada = Home.Enter("ada");

        if (after == Step.Created)
            Assert.Equal(trade, Create());
        var awaited = Await(trade);
        if (after < Step.Ordered)
        {
            Order();
            LookAgain(trade);
        }
        Assert.Equal(Ack.Done, Ada.AnswerTo(awaited)!.ReadUInt8());
        LookAgain("");
        Assert.Equal((InPouch, 0), (Credited, State.Orders.Count));
    }

    [Fact]
    public void A_late_order_finds_its_request_refused_and_is_credited_all_the_same()
    {
        var trade = Create();
        var awaited = Await(trade);
        Home.Sleep(TimeSpan.FromSeconds(181));
        Assert.Equal((Ack.NotNow, 0L), ((int)Ada.AnswerTo(awaited)!.ReadUInt8(), Credited));
        Order();
        LookAgain(trade);
        LookAgain("");
        Assert.Equal(InPouch, Credited);
    }

    [Fact]
    public void Cancelled_payments_leave_nothing_waiting_and_the_gift_comes_with_the_first_that_is_paid()
    {
        var letters = Home.Realm.Mail.WaitingFor(Ada.Player).Count;
        var cancelled = Enumerable.Range(0, 12).Select(round => Await(Create(1 + round % 3))).ToList();
        for (var round = 0; round < 2; round++)
        {
            Home.Sleep(TimeSpan.FromDays(round));
            var trade = Create();
            var awaited = Await(trade);
            Order();
            LookAgain(trade);
            Assert.Equal(Ack.Done, Ada.AnswerTo(awaited)!.ReadUInt8());
        }
        Assert.All(cancelled, request => Assert.Equal(Ack.NotNow, Ada.AnswerTo(request)!.ReadUInt8()));
        Assert.Equal((2 * InPouch, letters + 1), (Credited, Home.Realm.Mail.WaitingFor(Ada.Player).Count));
    }

    [Fact]
    public void Each_product_can_be_taken_once_a_day()
    {
        Assert.Equal([true, false, true, false], new[] { Pouch, Pouch, Pouch + 1, Pouch + 1 }.Select(Take));
        Home.Sleep(TimeSpan.FromDays(1));
        Assert.Equal([true, false], new[] { Pouch, Pouch }.Select(Take));

        bool Take(int product) => Home.Realm.Desk<StoreDesk>().TakeOrder(Ada.Player, product);
    }

    [Fact]
    public void Unknown_products_and_the_trades_of_others_are_refused()
    {
        var trade = Create();
        Ada = Home.Enter("bob");
        AssertRefused(Ack.BadData, () => Ada.Ask(Protocol.CMD_SETTLED_PAYMENT, request => request.Text(trade)));
        AssertRefused(Ack.BadData, () => Ada.Ask(Protocol.CMD_CREATE_PAYMENT, static request => request.U16(ushort.MaxValue)));
        Assert.False(Home.Realm.Desk<StoreDesk>().TakeOrder(Ada.Player, -1));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_server_for_others_opens_its_store_only_when_asked_to(bool isAsked)
    {
        using var open = new TestRealm(options => options with { ContentFolder = Home.Realm.Options.ContentFolder, HasPracticeStore = isAsked });
        var bob = open.Enter("bob");
        Assert.Equal(isAsked ? Ack.Done : Ack.NotNow, bob.Ask(Protocol.CMD_CREATE_PAYMENT, static request => request.U16(Pouch)).ReadUInt8());
        Assert.Equal(isAsked, open.Realm.Desk<StoreDesk>().TakeOrder(bob.Player, Pouch));
    }

    private string Create(int product = Pouch)
    {
        var answer = Ada.Ask(Protocol.CMD_CREATE_PAYMENT, request => request.U16(product).U8(0).Text("anything").I32(-1));
        Assert.Equal(Ack.Done, answer.ReadUInt8());
        return answer.ReadString();
    }

    private ushort Await(string trade) => Ada.Request(Protocol.CMD_SETTLED_PAYMENT, request => request.Text(trade));

    private void LookAgain(string trade) => Ada.Tell(Protocol.CMD_UPDATE_ZELK_PAYMENT, message => message.Text(trade));

    private void Order()
    {
        Assert.True(Home.Realm.Desk<StoreDesk>().TakeOrder(Ada.Player, Pouch));
        Home.Step();
    }
}
