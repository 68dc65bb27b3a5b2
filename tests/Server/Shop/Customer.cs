using Runemarch.Client.Net;
using Runemarch.Server.People;

namespace Runemarch.Tests.Server;

/// <summary>A rich newcomer without quests at a server with the real tables, on a Thursday morning.</summary>
public abstract class Customer : IDisposable
{
    protected Customer() => Ada = Home.Enter("ada");

    private protected TestRealm Home { get; } = TestRealm.WithContent(static (_, player) =>
    {
        (player.State.Money, player.State.FreeGold, player.State.GuildId) = (50_000, 5_000, 1);
        player.State.Quests = Play.Seeds.WithoutQuests();
        player.State.Features.Add(Client.Data.FunctionStateManager.FUNCTION_TYPE_LOTTERY);
    });

    private protected TestClient Ada { get; set; }

    protected PlayerState State => Ada.Player.State;

    public void Dispose()
    {
        Home.Dispose();
        GC.SuppressFinalize(this);
    }

    protected FlashAsyncResponse Buy(uint command, int id, int currency, int count = 1) => Ada.Ask(command, request => request.U16(id).U16(count).U8(currency));

    /// <summary>The server is off for that long, or its clock set back; the player comes again.</summary>
    protected void ComeBackAfter(TimeSpan time)
    {
        Home.Restart(time);
        Ada = Home.Arrive("ada");
    }

    protected void AssertRefused(int code, Func<FlashAsyncResponse> request)
    {
        Home.Step();
        var before = Ada.Stored();
        Assert.Equal(code, request().ReadUInt8());
        Assert.Equal(before, Ada.Stored());
    }
}
