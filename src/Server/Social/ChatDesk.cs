using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Social;

/// <summary>Passes on what players write to their friends, and word of their rare finds. Nothing of it is kept.</summary>
public sealed class ChatDesk
{
    private const int MostBytes = 128;
    private const double ThinkingSeconds = 2;

    /// <summary>As many as a chat holds. After a cut all that was written meanwhile comes at once.</summary>
    private const int MostLines = 30;
    private const double SecondsOfLines = 6;

    /// <summary>Made-up people don't know a player's language.</summary>
    private static readonly string[] nods = ["🙂", "👍", "😄", "⚔?", "🍺", "👋"];

    private readonly Realm _realm;

    public ChatDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnTell(Protocol.CMD_CHAT_CROSS_PASS, Write);
        realm.Commands.OnTell(Protocol.CMD_PLAYER_NOTICE, Boast);
    }

    private static bool HasFound(PlayerState state, int kind, int id) => kind switch
    {
        PlayerNotice.NOTICE_TYPE_HERO_UNIQUE_WEAPON or PlayerNotice.NOTICE_TYPE_UNIQUE_WEAPON =>
            state.Weapons.ContainsKey(id) && ItemRules.WeaponOf(id) is { } weapon && ItemRules.IsUnique(weapon),
        PlayerNotice.NOTICE_TYPE_UNIQUE_RUNE => state.Runes.ContainsKey(id) && GameData.Instance.GetRunesData(id) is { Rarity: GameDef.RUNE_RARITY_UNIQUE },
        _ => false,
    };

    private void Write(Session from, FlashAsyncResponse body)
    {
        body.ReadUInt8();
        var (type, friendId, text) = (body.ReadUInt16(), body.ReadUInt32(), Typed.Clean(body.ReadString(), MostBytes));
        var player = from.Player!;
        if (type != Protocol.PASS_TYPE_FRIEND_CHAT || text.Length == 0 || !from.MayDo("line to a friend", MostLines, SecondsOfLines) || !_realm.Rules.IsAllowed(text))
            return;
        if (!player.Glance.Friends.Contains(friendId) || _realm.People.Find(friendId) is not { } friend || !(friend.IsOnline || friend.IsMadeUp))
            return;
        player.Send(PeoplePushes.Pass(player, type).U32(friend.Id).I64(_realm.Agenda.Seconds).Text(text));
        Deliver(player, friend, text);
        if (friend.IsMadeUp)
            _realm.Agenda.In(ThinkingSeconds, () => Deliver(friend, player, nods[_realm.Chance.Next(nods.Length)]));
    }

    private void Deliver(Player from, Player to, string text) =>
        to.Send(PeoplePushes.Pass(from, Protocol.PASS_TYPE_FRIEND_CHAT).I64(_realm.Agenda.Seconds).Text(text));

    private void Boast(Session from, FlashAsyncResponse body)
    {
        var (kind, id) = (body.ReadInt32(), body.ReadInt32());
        var player = from.Player!;
        if (!HasFound(player.Glance, kind, id) || !from.MayDo("finds"))
            return;
        foreach (var friend in _realm.Desk<FriendDesk>().PresentFriendsOf(player))
            friend.Send(PeoplePushes.Pass(player, Protocol.PASS_TYPE_PLAYER_NOTICE).U8(kind).I32(id));
    }
}
