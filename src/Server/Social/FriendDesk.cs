using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Guilds;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Social;

/// <summary>Who is whose friend, who has asked to be, and whom a player might like to meet.</summary>
public sealed class FriendDesk
{
    public const int MostAskers = 50;

    /// <summary>With all its friends a player's state stays small, and so does the work of a login.</summary>
    public const int MostPlaces = 500;

    public const int PlacesOfPurchase = 10;

    private const int IsSelf = 25;
    private const int NoSuchPlayer = 26;
    private const int TheirsIsFull = 27;
    private const int OwnIsFull = 28;
    private const int FriendsAlready = 29;

    /// <summary>The lobby keeps asking until it has so many weapons to offer.</summary>
    private const int MadeUpSuggested = 12;
    private const int PlayersSuggested = 6;
    private const int FirstFriends = 3;
    private const int InOneMessage = 100;

    /// <summary>The notice in the lobby that a request was accepted, for the player who sent it.</summary>
    private const int HasAcceptedNote = 20;

    private readonly Realm _realm;

    public FriendDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_FRIEND, Deal);
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD1, Protocol.CSIMP_CMD_FRIEND_RECOMMEND, (from, _) => Suggest(from));
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_FRIEND_RECOMMEND, (from, _, question) =>
        {
            Suggest(from);
            question.Reply(Ack.Done);
        });
        realm.Events.Created += GiveCompany;
        realm.Events.Entered.Tell += ListRelations;
        realm.Events.NewDay.Tell += ListRelations;
        realm.Events.Entered.Tell += TellFriends;
        realm.Events.Left += TellFriends;
        realm.Events.ProfileChanged += TellFriends;
        realm.Deeds.Done += (player, deed) =>
        {
            if (deed.Kind == DeedKind.WeaponBorrowed)
                List(player, player.Glance.Today.Lenders.Intersect(player.Glance.Friends));
        };
    }

    /// <summary>Whom a player may talk to and invite: friends, the guild, and teammates.</summary>
    public static bool MayReach(Player from, Player to) =>
        from.Glance.Friends.Contains(to.Id) || GuildDesk.AreMates(from, to) || from.Battle?.TeammatesOf(from).Contains(to) == true;

    /// <summary>Whatever their lists have room for.</summary>
    public static void Befriend(Player one, Player other)
    {
        foreach (var (player, friend) in new[] { (one, other), (other, one) }.Where(static pair => !pair.Item1.IsMadeUp))
        {
            player.State.Askers.Remove(friend.Id);
            player.State.Friends.Add(friend.Id);
            player.Send(PeoplePushes.Relations(player, friend));
        }
    }

    /// <summary>Those who are connected.</summary>
    public IEnumerable<Player> PresentFriendsOf(Player player) => player.Glance.Friends.Select(_realm.People.FindOnline).OfType<Player>();

    private static bool HasRoom(Player player) => player.IsMadeUp || player.Glance.Friends.Count < player.Glance.FriendPlaces;

    private void Deal(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        Refusal.Unless(from.IsInside && from.MayDo("friends", 10), Ack.NotNow);
        switch (body.ReadUInt8())
        {
            case FRIEND_ACK.INVITE_ID:
                Ask(player, Stranger(player, _realm.People.Find(body.ReadUInt32())));
                break;
            case FRIEND_ACK.REMOVE:
                Part(player, _realm.People.Find(body.ReadUInt32()) ?? throw new Refusal(NoSuchPlayer));
                break;
            case FRIEND_ACK.INVITE_NAME:
                question.Reply(PeoplePushes.Found(Stranger(player, Search(body.ReadString().Trim()))));
                return;
            case FRIEND_ACK.ADD_MAX_FRIEND_NUM:
                BuyPlaces(player);
                break;
            default:
                throw new Refusal(Ack.BadData);
        }
        question.Reply(Ack.Done);
    }

    private static Player Stranger(Player to, Player? other)
    {
        Refusal.If(other is not { HasName: true }, NoSuchPlayer);
        Refusal.If(other == to, IsSelf);
        Refusal.If(to.Glance.Friends.Contains(other.Id), FriendsAlready);
        return other;
    }

    /// <summary>By the number that the settings show, or by name: nobody passes for another one by a name that is that one's number.</summary>
    private Player? Search(string text) => text.Length == 0 ? null
        : (long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? _realm.People.FindByNumber(number) : null)
        ?? _realm.People.FindByName(text)
        ?? _realm.People.FindByName(MadeUpNames.Sign(MadeUpNames.WithoutMark(text)));

    private void Ask(Player player, Player other)
    {
        Refusal.Unless(HasRoom(player), OwnIsFull);
        Refusal.Unless(HasRoom(other), TheirsIsFull);
        if (other.IsMadeUp || player.State.Askers.Contains(other.Id))
        {
            Befriend(player, other);
            if (!other.IsMadeUp)
                other.Send(PlayerPushes.Notice(HasAcceptedNote));
            _realm.Deeds.Report(player, DeedKind.FriendMade, (int)other.Id);
            _realm.Deeds.Report(other, DeedKind.FriendMade, (int)player.Id, count: other.IsMadeUp ? 0 : 1);
        }
        else if (other.State.Askers.Add(player.Id))
        {
            Refusal.If(other.State.Askers.Count > MostAskers, TheirsIsFull);
            other.Send(PeoplePushes.Relations(other, player));
        }
    }

    private static void Part(Player player, Player other)
    {
        player.State.Askers.Remove(other.Id);
        player.State.Friends.Remove(other.Id);
        player.Send(PeoplePushes.Relations(player, other));
        // Told only if it changes something for the other player.
        if (other.State.Friends.Remove(player.Id) | other.State.Askers.Remove(player.Id))
            other.Send(PeoplePushes.Relations(other, player));
    }

    private void BuyPlaces(Player player)
    {
        Refusal.If(player.State.FriendPlaces + PlacesOfPurchase > MostPlaces, OwnIsFull);
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, _realm.Rules.GetPrice(UseNumGameData.USE_NUM_TYPE_FRIEND_GOLD, 0));
        _realm.Purse.Give(player, new Reward(GameDef.REWARD_TYPE_FRIEND_MAX, 0, PlacesOfPurchase));
    }

    /// <summary>Strangers who are here now, then made-up people; of those first who still lend today.</summary>
    private void Suggest(Session to)
    {
        var player = to.Player!;
        if (!to.IsInside || !to.MayDo("suggestions", 3))
            return;
        var present = Shuffled(_realm.Online).Where(other => other != player && other.HasName && IsNew(other)).Take(PlayersSuggested);
        var madeUp = Shuffled(_realm.People.MadeUp).Where(IsNew).OrderByDescending(other => PeoplePushes.Lends(other, player)).Take(MadeUpSuggested);
        foreach (var other in present.Concat(madeUp))
            to.Send(PeoplePushes.Suggested(player, other));

        bool IsNew(Player other) => !player.Glance.Friends.Contains(other.Id) && !player.Glance.Askers.Contains(other.Id) && !other.Glance.Askers.Contains(player.Id);
    }

    private Player[] Shuffled(IEnumerable<Player> players)
    {
        Player[] all = [.. players];
        _realm.Chance.Shuffle(all);
        return all;
    }

    /// <summary>Nobody begins alone.</summary>
    private void GiveCompany(Player newcomer)
    {
        foreach (var friend in _realm.People.MadeUp.TakeLast(FirstFriends))
            newcomer.State.Friends.Add(friend.Id);
    }

    private void ListRelations(Player player) => List(player, player.Glance.Friends.Concat(player.Glance.Askers));

    private void List(Player to, IEnumerable<uint> ids)
    {
        if (to.Session is not { IsInside: true })
            return;
        foreach (var some in ids.Select(_realm.People.Find).OfType<Player>().Chunk(InOneMessage))
            to.Send(PeoplePushes.Relations(to, some));
    }

    public void TellFriends(Player player)
    {
        foreach (var friend in PresentFriendsOf(player))
            friend.Send(PeoplePushes.Relations(friend, player));
    }
}
