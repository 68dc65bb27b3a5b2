using System.Globalization;
using System.Security.Cryptography;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Storage;

namespace Runemarch.Server.Accounts;

/// <summary>The accounts, and the tickets that are given out for them. An account is known by its number.</summary>
public sealed class AccountDesk
{
    private const int SecretLength = 32;
    private const int NumberLength = 12;
    private const int MostListed = 100;

    /// <summary>A new player reads and writes down the account's number before the token is used.</summary>
    private const long TokenSeconds = 30 * 60;
    private const long SessionSeconds = 30 * Agenda.SecondsOfDay;
    private const long BindSeconds = 10 * 60;

    private readonly Realm _realm;
    private readonly Shelf<AccountKeys> _keys;

    public AccountDesk(Realm realm)
    {
        _realm = realm;
        _keys = new Shelf<AccountKeys>(realm.Ledger, "account");
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD2, Protocol.CSIMP_CMD_BIND_ACC_CODE, GiveBindToken);
    }

    private long Now => _realm.Agenda.Seconds;

    public static string NewSecret() => RandomNumberGenerator.GetHexString(SecretLength);

    /// <summary>Also those from before there were accounts, who go by a number of the server's making.</summary>
    public Player? Find(string number)
    {
        if (!FormatChecker.IsPlayerId(number) || !long.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var value))
            return null;
        var player = _realm.People.FindKnown(number) ?? (value - Player.OwnNumbers is > 0 and < uint.MaxValue and var id ? _realm.People.Find((uint)id) : null);
        return player is { IsMadeUp: false } && player.AccountNumber == number ? player : null;
    }

    public Player? FindByBoundName(string name) => _keys.FindByKey(name) is { } keys ? _realm.People.Find(keys.Player) : null;

    public AccountKeys KeysOf(Player player) => _keys.OfOwner(player.Id).FirstOrDefault() ?? _keys.Add(new AccountKeys { Player = player.Id });

    /// <summary>Those without a password, the oldest first.</summary>
    public HomeAccount[] ListOpenAccounts() =>
    [
        .. _realm.People.First(MostListed)
            .Where(player => _keys.OfOwner(player.Id) is not [{ Password: not null }])
            .Select(player => new HomeAccount(player.AccountNumber, player.Name, _realm.Rules.GetLevel(player.Glance.Exp).Level)),
    ];

    public AccountGrant Create(PasswordHash? password)
    {
        string number;
        do
            number = RandomNumberGenerator.GetString("12345678", 1) + RandomNumberGenerator.GetString("0123456789", NumberLength - 1);
        while (Find(number) is not null);
        var player = _realm.People.FindOrMake(number);
        KeysOf(player).Password = password;
        return Grant(player) with { IsNew = true };
    }

    /// <summary>A new token and a new session; the earlier ones are over.</summary>
    public AccountGrant Grant(Player player)
    {
        var grant = new AccountGrant(player.AccountNumber, $"{player.Id}-{NewSecret()}", $"{player.Id}-{NewSecret()}", IsNew: false);
        var keys = KeysOf(player);
        keys.Token = Ticket.Of(grant.Token, Now + TokenSeconds);
        keys.Session = Ticket.Of(grant.Session, Now + SessionSeconds);
        return grant;
    }

    public Player? Redeem(string token)
    {
        if (OwnerOf(token, static keys => keys.Token) is not { } player)
            return null;
        KeysOf(player).Token = null;
        return player;
    }

    public Player? OwnerOfSession(string session) => OwnerOf(session, static keys => keys.Session);

    /// <summary>False unless the token is the one that this player was given last.</summary>
    public bool RedeemBindToken(Player player, string token)
    {
        if (_keys.OfOwner(player.Id) is not [{ BindToken: { } ticket } keys] || !ticket.Fits(token, Now))
            return false;
        keys.BindToken = null;
        return true;
    }

    /// <summary>A ticket's text begins with the id of its player.</summary>
    private Player? OwnerOf(string text, Func<AccountKeys, Ticket?> kind) =>
        uint.TryParse(text.Split('-')[0], CultureInfo.InvariantCulture, out var id) && _keys.OfOwner(id) is [var keys] && kind(keys)?.Fits(text, Now) == true
            ? _realm.People.Find(id)
            : null;

    private void GiveBindToken(Session from, FlashAsyncResponse body)
    {
        var token = BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(sizeof(ulong)));
        KeysOf(from.Player!).BindToken = Ticket.Of(token.ToString(CultureInfo.InvariantCulture), Now + BindSeconds);
        from.Send(new FlashBaseRequest(Protocol.PRT_REQ_BIND_ACC).U8(0).I64(unchecked((long)token)));
    }
}
