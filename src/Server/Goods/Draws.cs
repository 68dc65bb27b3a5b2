using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Goods;

/// <summary>Chance by weights.</summary>
public static class Draws
{
    /// <summary>A place in the list, each as likely as its weight says.</summary>
    public static int Weighted(this Random chance, IReadOnlyList<int> weights)
    {
        var (place, left) = (0, chance.Next(weights.Sum()));
        while (left >= weights[place])
            left -= weights[place++];
        return place;
    }

    /// <summary>One item of a drop by its rates, with all that is left to chance decided. Nothing is given.</summary>
    public static Reward DrawFrom(this Realm realm, int drop, PlayerState state)
    {
        var row = GameData.Instance.GetDropData(drop) ?? throw new ArgumentException($"There is no drop {drop}.", nameof(drop));
        var item = realm.Chance.Weighted(row.itemrate);
        return realm.Purse.Draw(new Reward(row.itemtype[item], row.itemid[item], row.itemcount[item]), state);
    }

    /// <summary>A reward as the games of chance answer with it.</summary>
    public static T Prize<T>(this T message, IReadOnlyList<Reward> given) where T : FlashBaseRequest
    {
        Refusal.If(given.Count == 0, Ack.RewardFailed);
        foreach (var field in (ReadOnlySpan<int>)[given[0].Type, given[0].Id, given.Sum(static one => one.Count), given.Sum(static one => one.InsteadCount)])
            message.WriteInt32(field);
        return message;
    }
}
