using Runemarch.Client.Data;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A rich member of a guild who lacks most skills, in the lobby.</summary>
public abstract class AtTheFair : IDisposable
{
    protected const int Rich = 5_000;

    protected AtTheFair()
    {
        Game = GameRun.Seeded(static (realm, player) =>
        {
            (player.State.Money, player.State.FreeGold) = (50_000, Rich);
            var guilds = realm.Desk<GuildDesk>();
            guilds.Admit(guilds.Found(realm.People.MadeUp.First(static one => one.Glance.GuildId == 0), "Fairgoers"), player);
            player.State.SummonSkills.RemoveWhere(static skill => skill is 18 or 20 or 21);
        });
        Ada = new Shopper(Game);
        Game.WaitForLobby();
    }

    protected GameRun Game { get; }

    protected Shopper Ada { get; }

    protected int Money => Game.In(static () => PlayerGlobal.Instance.Money);

    public void Dispose()
    {
        Game.Dispose();
        GC.SuppressFinalize(this);
    }

    protected T Stored<T>(Func<PlayerState, T> read) => Game.OnServer((_, player) => read(player.State));

    protected void AssertFree()
    {
        Game.Wait(0.5);
        Assert.True(Ada.IsFree, Game.Read());
        Assert.True(Game.In(static () => PlayerGlobal.Instance.isUpdateMoney));
    }
}
