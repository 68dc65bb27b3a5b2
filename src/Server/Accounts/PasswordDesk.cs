using System.Text.Json.Nodes;
using Runemarch.Client.Platform;
using Runemarch.Server.Web;

namespace Runemarch.Server.Accounts;

/// <summary>Accounts for those who come over the network. Passwords are slow on purpose, so they are tried beside the game's thread.</summary>
public sealed class PasswordDesk
{
    private const int MostAtOnce = 2;

    private static readonly TimeSpan lockTime = TimeSpan.FromMinutes(10);

    private readonly Realm _realm;
    private readonly SemaphoreSlim _workers = new(MostAtOnce);
    private readonly Allowance _newAccounts;
    private readonly Allowance _wrongAttempts;

    public PasswordDesk(Realm realm)
    {
        _realm = realm;
        var time = realm.Options.Time;
        _newAccounts = new Allowance(TimeSpan.FromHours(1), time);
        _wrongAttempts = new Allowance(lockTime, time);
        realm.Web.OnPost(DeskAccounts.CreatePath, Create);
        realm.Web.OnPost(DeskAccounts.SignInPath, call => Enter(call, null));
        realm.Web.OnPost(DeskAccounts.PasswordPath, call => Enter(call, call["new"]));
    }

    private AccountDesk Accounts => _realm.Desk<AccountDesk>();

    private static JsonObject Refuse(AccountRefusal why) => new() { ["refusal"] = (int)why };

    internal static JsonObject Accept(AccountGrant grant) => new() { ["id"] = grant.PlayerID, ["token"] = grant.Token, ["session"] = grant.Session };

    /// <summary>Counted before it is tried: many attempts at once get no further than as many in a row.</summary>
    internal bool TryAttempt(WebCall call, string account) => _wrongAttempts.TryTake(LimitsOf(call, account));

    /// <summary>The attempt was right, so it doesn't count.</summary>
    internal void Forgive(WebCall call, string account) => _wrongAttempts.GiveBack(LimitsOf(call, account));

    /// <summary>Limits for wrong passwords. One address reaches its own long before the account's is reached, so a stranger's guesses don't lock the owner out.</summary>
    private static Limit[] LimitsOf(WebCall call, string account)
    {
        var caller = Limit.Of(call.From, 30);
        return [.. caller, new Limit($"{caller[0].Key} {account}", 5), new Limit($"account {account}", 100)];
    }

    private async Task<JsonObject> Create(WebCall call)
    {
        if (!FormatChecker.IsPassword(call["password"]))
            return Refuse(AccountRefusal.WrongForm);
        if (!_newAccounts.TryTake(Limit.Of(call.From, _realm.Options.NewAccountsAnHour)))
            return Refuse(AccountRefusal.TooManyAttempts);
        var hash = await Hash(call["password"]).ConfigureAwait(false);
        return await _realm.Call(() => Accept(Accounts.Create(hash))).ConfigureAwait(false);
    }

    /// <param name="newPassword">Takes the place of the one that was shown.</param>
    private async Task<JsonObject> Enter(WebCall call, string? newPassword)
    {
        var (number, password) = (call["id"], call["password"]);
        if (!FormatChecker.IsPlayerId(number) || !FormatChecker.IsPassword(password) || !FormatChecker.IsPassword(newPassword ?? password))
            return Refuse(AccountRefusal.WrongForm);
        if (!TryAttempt(call, number))
            return Refuse(AccountRefusal.TooManyAttempts);
        if (await _realm.Call(() => Accounts.Find(number) is { } player ? Accounts.KeysOf(player).Password : null).ConfigureAwait(false) is not { } stored)
            return Refuse(AccountRefusal.NoAccount);
        if (!await Slowly(() => stored.Fits(password)).ConfigureAwait(false))
            return Refuse(AccountRefusal.WrongPassword);
        Forgive(call, number);
        var next = newPassword is null ? null : await Hash(newPassword).ConfigureAwait(false);
        return await _realm.Call(() => Admit(number, stored, next)).ConfigureAwait(false);
    }

    private JsonObject Admit(string number, PasswordHash tried, PasswordHash? next)
    {
        var player = Accounts.Find(number)!;
        var keys = Accounts.KeysOf(player);
        // It may have been changed while it was tried.
        if (!keys.Password!.Hash.SequenceEqual(tried.Hash))
            return Refuse(AccountRefusal.WrongPassword);
        keys.Password = next ?? keys.Password;
        // Whoever knew the old password may hold the code of an earlier login. The connection that is open stays.
        if (next is not null)
            _realm.People.IssueCode(player, AccountDesk.NewSecret());
        return Accept(Accounts.Grant(player));
    }

    internal Task<PasswordHash> Hash(string password) => Slowly(() => PasswordHash.Of(password, _realm.Options.PasswordRounds));

    internal async Task<T> Slowly<T>(Func<T> work)
    {
        await _workers.WaitAsync().ConfigureAwait(false);
        try
        {
            return await Task.Run(work).ConfigureAwait(false);
        }
        finally
        {
            _workers.Release();
        }
    }
}
