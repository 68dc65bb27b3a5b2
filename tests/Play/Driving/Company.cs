using Runemarch.Client.Data;
using Runemarch.Server;
using Runemarch.Server.Goods;
using Runemarch.Server.Mail;
using Runemarch.Server.People;
using Runemarch.Server.Social;

namespace Runemarch.Tests.Play;

/// <summary>Other players and their mail, put on the server for screens that list them.</summary>
public static class Company
{
    private static readonly string[] names = ["Wilhelmina_Thistledown", "月下獨行的旅人", "[ff0000]Red", "Mo", "风中追风", "Bartholomew", "Ivy", "小籠包"];

    /// <summary>Players who aren't connected, each with a name, a face and a score of their own.</summary>
    public static List<Player> Strangers(Realm realm, int count) => [.. Enumerable.Range(0, count).Select(number =>
    {
        var player = realm.People.FindKnown($"stranger{number}") ?? realm.People.FindOrMake($"stranger{number}");
        var state = player.State;
        var heroes = realm.Rules.Heroes.ToArray();
        var score = Math.Max(520, 2980 - 170 * number);
        state.Name = number < names.Length ? names[number] : $"Walker{number}";
        state.ShownSkin = SkinDataPacket.Instance.GetHeroSkin(heroes[number % heroes.Length], 0)!.id;
        state.TwoOnTwo = new Ladder { Score = score, SeasonHigh = score + 15, LifeHigh = score + 15 };
        state.Ranked = new MatchCounts { Wins = score / 9, HeroKills = score / 2, MinionKills = score * 4 };
        foreach (var (place, hero) in heroes.Skip(number % 5).Take(4).Index())
            state.HeroWins[hero] = score / (20 + 9 * place);
        return player;
    })];

    public static void GiveFriends(Realm realm, Player player, int friends, int askers = 0)
    {
        player.State.MoreFriendPlaces += friends;
        foreach (var (number, other) in Strangers(realm, friends + askers).Index())
        {
            if (number >= askers)
                FriendDesk.Befriend(player, other);
            else if (player.State.Askers.Add(other.Id))
                player.Send(PeoplePushes.Relations(player, other));
        }
    }

    /// <summary>Each brings that much money, and lasts as many days as its number, from 1.</summary>
    public static void GiveMails(Realm realm, Player player, int count, int money = 10)
    {
        for (var number = 1; number <= count; number++)
            realm.Mail.Send(player, new Letter { Title = $"Letter {number}", Reward = Reward.Money(money), Ends = realm.Agenda.Seconds + number * Agenda.SecondsOfDay });
    }
}
