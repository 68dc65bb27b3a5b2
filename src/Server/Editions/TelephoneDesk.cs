/*
 * Binds one telephone to each player by a code, and checks it again later. Each path goes through
 * On, which has TelephoneOf bring the record up to date, runs one step and answers with the state
 * after it. SendCode writes a code to the outbox, and Check compares it, for binding and for the
 * later check alike. Wrong and expired codes both go to Fail, which locks the telephone after too
 * many.
 */
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Runemarch.Client;
using Runemarch.Client.Platform;
using Runemarch.Server.Accounts;
using Runemarch.Server.People;
using Runemarch.Server.Storage;
using Runemarch.Server.Web;

namespace Runemarch.Server.Editions;

/// <summary>A player's telephone, and how its check stands. The times are seconds since 1970.</summary>
public sealed class Telephone : Thing
{
    public uint Player { get; set; }

    /// <summary>Where the last code went.</summary>
    public string Number { get; set; } = "";

    public bool IsBound { get; set; }

    /// <summary>
    /// Null when no code is out: it was used, ran out or was dropped by the lock.
    /// </summary>
    public Ticket? Code { get; set; }

    /// <summary>
    /// Goes back to 0 after a right code or once a lock is over; AllFailures keeps counting.
    /// </summary>
    public int Failures { get; set; }

    public int AllFailures { get; set; }

    public long LockedUntil { get; set; }

    public long NextPass { get; set; }

    /// <summary>
    /// An unbound number has no key, so asking for a code reserves nothing, and FindByKey finds
    /// only bound ones.
    /// </summary>
    protected internal override string? ShelfKey => IsBound ? Number : null;

    protected internal override long ShelfOwner => Player;
}

/// <summary>Binds a telephone number to an account by a code, and later checks it again. Only on a server that was started for it.</summary>
public sealed class TelephoneDesk
{
    public const long CodeSeconds = 5 * 60;
    public const long LockSeconds = 10 * 60;

    /// <summary>
    /// After a right code, this many seconds pass before the next check may begin.
    /// </summary>
    private const long PassPause = 10 * 60;
    private const int CodeLength = 6;

    private readonly Realm _realm;
    private readonly Shelf<Telephone> _telephones;

    public TelephoneDesk(Realm realm)
    {
        _realm = realm;
        _telephones = new Shelf<Telephone>(realm.Ledger, "telephone");
        // Without the option no path is registered, and the desk answers nothing.
        if (!realm.Options.ChecksTelephones)
            return;
        On(DeskTelephone.StatusPath, static (_, _, _) => TelephoneResult.Done);
        On(DeskTelephone.BindCodePath, SendBindCode);
        On(DeskTelephone.PassCodePath, (telephone, _, reply) => MayPass(telephone) ? SendCode(telephone, telephone.Number, reply) : TelephoneResult.NotNow);
        On(DeskTelephone.BindPath, (telephone, call, _) => telephone.IsBound ? TelephoneResult.NotNow : Check(telephone, call["code"]));
        On(DeskTelephone.PassPath, (telephone, call, _) => MayPass(telephone) ? Check(telephone, call["code"]) : TelephoneResult.NotNow);
    }

    private long Now => _realm.Agenda.Seconds;

    /// <summary>Every answer also says how things stand.</summary>
    private void On(string path, Func<Telephone, WebCall, JsonObject, TelephoneResult> step) => _realm.Web.OnAccount(path, (player, call) =>
    {
        // The step runs before the fields are filled in, so the answer already shows what it
        // changed.
        var (telephone, reply) = (TelephoneOf(player), new JsonObject());
        reply["result"] = (int)step(telephone, call, reply);
        (reply["bound"], reply["failures"], reply["history"]) = (telephone.IsBound ? 1 : 0, telephone.Failures, telephone.AllFailures);
        (reply["lock"], reply["expiry"], reply["pass"]) = (Until(telephone.LockedUntil), Until(telephone.Code?.Until ?? 0), Until(telephone.NextPass));
        return reply;
    });

    private long Until(long time) => Math.Max(0, time - Now);

    private Telephone TelephoneOf(Player player)
    {
        var telephone = _telephones.OfOwner(player.Id).FirstOrDefault() ?? _telephones.Add(new Telephone { Player = player.Id });
        // An unused code counts as a failure from the moment it ran out. If that brings the lock,
        // and the code ended at 1000 but is noticed at 1700, the lock ended at 1600 and the next
        // check clears the failures at once.
        if (telephone.Code is { } code && code.Until <= Now)
        {
            telephone.Code = null;
            Fail(telephone, code.Until);
        }
        if (telephone.Failures >= TelephoneVerifyPlatform.MAX_FAIL_COUNT && telephone.LockedUntil <= Now)
            telephone.Failures = 0;
        return telephone;
    }

    private bool MayPass(Telephone telephone) => telephone.IsBound && telephone.NextPass <= Now;

    /// <summary>
    /// A number that nobody holds falls back to the asker, and so does not count as taken.
    /// </summary>
    private bool IsTaken(string number, Telephone asker) => (_telephones.FindByKey(number)?.Player ?? asker.Player) != asker.Player;

    private TelephoneResult SendBindCode(Telephone telephone, WebCall call, JsonObject reply)
    {
        var number = call["number"];
        // IsNumber alone isn't relied on: the number must also consist of ASCII digits.
        if (telephone.IsBound || !TelephoneVerifyPlatform.IsNumber(number) || !number.All(char.IsAsciiDigit))
            return TelephoneResult.NotNow;
        return IsTaken(number, telephone) ? TelephoneResult.NumberTaken : SendCode(telephone, number, reply);
    }

    private TelephoneResult SendCode(Telephone telephone, string number, JsonObject reply)
    {
        if (telephone.LockedUntil > Now)
            return TelephoneResult.Locked;
        var code = RandomNumberGenerator.GetString("0123456789", CodeLength);
        // While a code is out no second one is sent; the first must be used, run out or be
        // dropped. Number and code are stored only when the message was written.
        if (telephone.Code is not null || _realm.Desk<OutboxFolder>().Send(number, $"Your {Product.Name} code is good for five minutes: {code}") is not { } file)
            return TelephoneResult.NotNow;
        (telephone.Number, telephone.Code, reply["file"]) = (number, Ticket.Of(code, Now + CodeSeconds), file);
        return TelephoneResult.Done;
    }

    private TelephoneResult Check(Telephone telephone, string code)
    {
        // Without a code out, the answer is wrong but no failure is counted. After a wrong try the
        // code stays good until Fail drops it.
        if (telephone.Code?.Fits(code, Now) != true)
        {
            if (telephone.Code is not null)
                Fail(telephone, Now);
            return telephone.LockedUntil > Now ? TelephoneResult.Locked : TelephoneResult.WrongCode;
        }
        // Cleared before the number is looked at, so the code is spent even when the number turns
        // out to be taken.
        telephone.Code = null;
        // Somebody else may have bound it while the code was on its way.
        if (IsTaken(telephone.Number, telephone))
            return TelephoneResult.NumberTaken;
        (telephone.IsBound, telephone.Failures, telephone.NextPass) = (true, 0, Now + PassPause);
        return TelephoneResult.Done;
    }

    private static void Fail(Telephone telephone, long at)
    {
        telephone.AllFailures++;
        if (++telephone.Failures >= TelephoneVerifyPlatform.MAX_FAIL_COUNT)
            (telephone.Code, telephone.LockedUntil) = (null, at + LockSeconds);
    }
}
