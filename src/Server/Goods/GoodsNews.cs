using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Goods;

/// <summary>What one giving or taking has changed, so that each kind of push goes out once.</summary>
internal sealed class GoodsNews
{
    public HashSet<int> Heroes { get; } = [];
    public HashSet<int> Weapons { get; } = [];
    public HashSet<int> Runes { get; } = [];
    public HashSet<int> Skills { get; } = [];

    public bool AreSkinsNew { get; set; }
    public bool IsVipNew { get; set; }
    public bool IsProfileNew { get; set; }
    public bool IsGoldNew { get; set; }

    public void TellThings(Player player)
    {
        var state = player.State;
        if (Runes.Count > 0)
            player.Send(GoodsPushes.Runes(state, Runes));
        if (Weapons.Count > 0)
            player.Send(GoodsPushes.Weapons(state, Weapons));
        if (Skills.Count > 0)
            player.Send(GoodsPushes.SummonSkills(Skills));
        if (Heroes.Count > 0 || AreSkinsNew)
            player.SendHeroes(Heroes);
        if (IsVipNew)
            player.Send(PlayerPushes.Features(state));
    }

    public void TellBalances(Player player, Realm realm)
    {
        if (IsProfileNew)
            player.Send(PlayerPushes.Profile(player.State, realm.Rules, realm.Agenda.Seconds));
        if (IsGoldNew)
            player.Send(GoodsPushes.Gold(player.State));
    }
}
