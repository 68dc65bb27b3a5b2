using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Server.Goods;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class ServerTimeTests
{
    [Fact]
    public void A_running_game_gets_its_gifts_and_finds_them_again_after_the_server_was_off()
    {
        const int epicWeapon = 221;
        using var game = GameRun.Seeded(static (_, player) => player.State.Weapons.Remove(epicWeapon));
        var money = game.In(static () => PlayerGlobal.Instance.Money);
        game.Give(Reward.Money(140), new Reward(GameDef.REWARD_TYPE_WEAPON, epicWeapon, 1), new Reward(GameDef.REWARD_TYPE_HERO, 11, 1), new Reward(GameDef.REWARD_TYPE_SKIN, 21, 1));
        game.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, 50));
        Assert.Equal((money + 140, 10, 1, true, true), Seen());

        game.RestartServer(offFor: TimeSpan.FromHours(1));
        Assert.Equal((money + 140, 22, 1, true, true), Seen());
        game.PassServerTime(TimeSpan.FromDays(1));
        Assert.Equal(60, Seen().Energy);

        (int Money, int Energy, int Copies, bool Hero, bool Skin) Seen() => game.In(static () => (
            PlayerGlobal.Instance.Money, PlayerGlobal.Instance.Energy, ManagerWeapon.Instance.GetItem(epicWeapon)!.Count,
            ManagerHero.Instance.GetItem(11)!.isBought, ManagerHero.Instance.GetSkin(21)!.isBought));
    }
}
