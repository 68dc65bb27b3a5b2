/*
 * Lets players register, bind, sign in and change or replace a password by e-mail address. On
 * filters the requests of all five paths and lowers the address, which is the record's key.
 * Register and Forget then have a word mailed; Enter tries what was shown and leaves the change to
 * Admit, which alone confirms an address and ties a new account to it. Passwords are hashed and
 * compared outside the realm's calls, so the record may change meanwhile, and Admit compares the
 * stored hash again before it changes anything.
 */
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Runemarch.Client;
using Runemarch.Client.Platform;
using Runemarch.Server.Accounts;
using Runemarch.Server.Storage;
using Runemarch.Server.Web;
using Code = Runemarch.Client.Platform.MobileMailPlatformCode;

namespace Runemarch.Server.Editions;

/// <summary>An e-mail address and its password, as a way into an account.</summary>
public sealed class EmailAccount : Thing
{
    public string Address { get; set; } = "";

    /// <summary>0 until an address that was bound to no account is confirmed.</summary>
    public uint Player { get; set; }

    public bool IsConfirmed { get; set; }

    /// <summary>It was asked for again before it was confirmed, perhaps by a stranger: then nobody's password counts, only the mailed word.</summary>
    public bool IsContested { get; set; }

    public PasswordHash? Password { get; set; }

    /// <summary>What was mailed last: signing in with it confirms the address, or makes it the new password.</summary>
    public Ticket? Mailed { get; set; }

    protected internal override string? ShelfKey => Address;

    /// <summary>
    /// Until it is confirmed, a record stands under owner 0, so a binding that is only asked for
    /// doesn't count as the account's address.
    /// </summary>
    protected internal override long ShelfOwner => IsConfirmed ? Player : 0;

    /// <summary>
    /// Cleaning removes what scores below the present second: a confirmed record stays, a pending
    /// one lasts as long as its word, and one whose mail failed scores 0 and goes at the next
    /// cleaning.
    /// </summary>
    protected internal override long ShelfScore => IsConfirmed ? long.MaxValue : Mailed?.Until ?? 0;
}

/// <summary>Accounts by e-mail address. Nothing changes before the mail has been read: a stranger who asks can lock nobody out.</summary>
public sealed class EmailDesk
{
    private const int LongestAddress = 64;
    private const int MailedLength = 16;
    /// <summary>
    /// Register and Forget draw on the same allowance, counted by where the call comes from.
    /// </summary>
    private const int MailsAnHour = 10;
    /// <summary>
    /// Without i, l, o, 0 and 1, which are easily misread. The word comes back in the password
    /// field, so letters and length must also satisfy FormatChecker.IsPassword.
    /// </summary>
    private const string MailedLetters = "abcdefghjkmnpqrstuvwxyz23456789";

    private readonly Realm _realm;
    private readonly Shelf<EmailAccount> _addresses;
    private readonly Allowance _mails;

    public EmailDesk(Realm realm)
    {
        _realm = realm;
        _addresses = new Shelf<EmailAccount>(realm.Ledger, "email");
        _mails = new Allowance(TimeSpan.FromHours(1), realm.Options.Time);
        On(DeskMailAccounts.CreatePath, ["password"], (call, address) => Register(call, address, session: null));
        On(DeskMailAccounts.BindPath, ["password"], (call, address) => Register(call, address, call["session"]));
        On(DeskMailAccounts.SignInPath, ["password"], (call, address) => Enter(call, address, newPassword: null));
        On(DeskMailAccounts.PasswordPath, ["password", "new"], (call, address) => Enter(call, address, call["new"]));
        On(DeskMailAccounts.ForgotPath, [], Forget);
        // The event comes only at a midnight when the clock hasn't jumped for a day, so a wrong
        // date doesn't sweep away pending addresses.
        realm.Events.Cleaning += () => _addresses.RemoveBelow(Now);
    }

    private long Now => _realm.Agenda.Seconds;

    private AccountDesk Accounts => _realm.Desk<AccountDesk>();

    private PasswordDesk Passwords => _realm.Desk<PasswordDesk>();

    private static JsonObject Say(string code) => new() { ["code"] = code };

    private static bool IsAddress(string text) => text.Length <= LongestAddress && !text.Any(char.IsControl) && FormatChecker.IsEmail(text);

    private void On(string path, string[] passwords, Func<WebCall, string, Task<JsonObject>> handler) => _realm.Web.OnPost(path, call =>
        !IsAddress(call["address"]) ? Task.FromResult(Say(Code.WrongAccountFormat))
        : !passwords.All(field => FormatChecker.IsPassword(call[field])) ? Task.FromResult(Say(Code.WrongPasswordFormat))
        : handler(call, call["address"].ToLowerInvariant()));

    /// <param name="session">Of the account that the address shall open; null for a new one.</param>
    private async Task<JsonObject> Register(WebCall call, string address, string? session)
    {
        // Taken before the password is hashed, so that a caller over the limit costs no hashing.
        if (!_mails.TryTake(Limit.Of(call.From, MailsAnHour)))
            return Say(Code.AccountLock);
        var password = await Passwords.Hash(call["password"]).ConfigureAwait(false);
        return await _realm.Call(() =>
        {
            var owner = session is null ? null : Accounts.OwnerOfSession(session);
            // A session that opens no account is refused here; otherwise it would pass for a
            // request for a new account.
            if (session is not null && owner is null)
                return Say(Code.WrongsrcType);
            var account = _addresses.FindByKey(address);
            // Only confirmed addresses stand in the way. A pending record is taken over below,
            // with the player, password and word of the latest request.
            if (account is { IsConfirmed: true } || (owner is not null && _addresses.CountOfOwner(owner.Id) > 0))
                return Say(Code.AccountExist);
            // This must come before the next line: it marks only a record that was already there,
            // while one added now stays uncontested.
            account?.IsContested = true;
            account ??= _addresses.Add(new EmailAccount { Address = address });
            (account.Player, account.Password, account.Mailed) = (owner?.Id ?? 0, password, null);
            var opened = owner is null ? "a new account" : $"the account {owner.AccountNumber}";
            return Mail(account, $"If this address shall open {opened}, sign in "
                + (account.IsContested ? "with this word, which is then your password" : "once with this word in the place of your password"));
        }).ConfigureAwait(false);
    }

    private Task<JsonObject> Forget(WebCall call, string address) => !_mails.TryTake(Limit.Of(call.From, MailsAnHour))
        ? Task.FromResult(Say(Code.AccountLock))
        : _realm.Call(() => _addresses.FindByKey(address) is { IsConfirmed: true } account
            ? Mail(account, "Sign in with this word, and it is your new password")
            : Say(Code.NotAccountExist));

    private JsonObject Mail(EmailAccount account, string advice)
    {
        var word = RandomNumberGenerator.GetString(MailedLetters, MailedLength);
        // The ticket is set only once the message is written. After a failure Register leaves no
        // word at all, and Forget leaves the earlier one in force.
        if (_realm.Desk<OutboxFolder>().Send(account.Address, $"This is {Product.Name}. {advice}. It is good for a day: {word}") is not { } file)
            return Say(Code.SendMailFail);
        // Replaces the ticket of an earlier mail, so only the last word counts.
        account.Mailed = Ticket.Of(word, Now + Agenda.SecondsOfDay);
        return new JsonObject { ["code"] = Code.Success, ["file"] = file };
    }

    /// <param name="newPassword">Takes the place of the one that was shown.</param>
    private async Task<JsonObject> Enter(WebCall call, string address, string? newPassword)
    {
        var shown = call["password"];
        // Attempts are counted before the address is looked up, so unknown addresses use them up
        // too.
        if (!Passwords.TryAttempt(call, address))
            return Say(Code.AccountLock);
        // All four values are read in one call and so belong together. Without a record the
        // default leaves the password null, which the next check answers.
        var (stored, isMailed, isConfirmed, isContested) = await _realm.Call(() => _addresses.FindByKey(address) is { } account
            ? (account.Password, account.Mailed?.Fits(shown, Now) == true, account.IsConfirmed, account.IsContested)
            : default).ConfigureAwait(false);
        if (stored is null)
            return Say(Code.NotAccountExist);
        // The mailed word is tried first, and when it fits, the slow comparison is skipped.
        if (!isMailed && !await Passwords.Slowly(() => stored.Fits(shown)).ConfigureAwait(false))
            return Say(Code.WrongPassword);
        Passwords.Forgive(call, address);
        // The right password alone doesn't confirm an address; only the mailed word shows that the
        // mail was read.
        if (!isMailed && !isConfirmed)
            return Say(Code.WrongCheckkey);
        // A new password always wins. Otherwise the mailed word becomes the password if the
        // address was confirmed (it was forgotten) or contested; after a first, uncontested
        // registration this is null, and the registered password stays.
        var chosen = newPassword ?? (isMailed && (isConfirmed || isContested) ? shown : null);
        var next = chosen is null ? null : await Passwords.Hash(chosen).ConfigureAwait(false);
        return await _realm.Call(() => Admit(address, stored, next)).ConfigureAwait(false);
    }

    private JsonObject Admit(string address, PasswordHash tried, PasswordHash? next)
    {
        // It may have been changed while it was tried.
        if (_addresses.FindByKey(address) is not { } account || !account.Password!.Hash.SequenceEqual(tried.Hash))
            return Say(Code.WrongPassword);
        // Player 0 means that the address was registered without a session: its account is made
        // only now, when the word has come back.
        var isNew = account.Player == 0;
        // The account may have got another address while this mail was on its way.
        if (!isNew && !account.IsConfirmed && _addresses.CountOfOwner(account.Player) > 0)
            return Say(Code.AccountExist);
        var player = isNew ? Accounts.Find(Accounts.Create(null).PlayerID)! : _realm.People.Find(account.Player)!;
        (account.Player, account.IsConfirmed, account.IsContested, account.Password, account.Mailed) = (player.Id, true, false, next ?? tried, null);
        // Whoever knew the old password may hold the code of an earlier login.
        if (next is not null)
            _realm.People.IssueCode(player, AccountDesk.NewSecret());
        var reply = PasswordDesk.Accept(Accounts.Grant(player));
        (reply["code"], reply["new"]) = (Code.Success, isNew);
        return reply;
    }
}
