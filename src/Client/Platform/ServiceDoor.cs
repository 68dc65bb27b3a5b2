using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>An account of this machine's own server.</summary>
/// <param name="Name">Empty until the player has chosen one.</param>
public sealed record HomeAccount(string PlayerID, string Name, int Level);

/// <param name="Token">Opens the binder, once.</param>
/// <param name="Session">Proves the account in further calls.</param>
public sealed record AccountGrant(string PlayerID, string Token, string Session, bool IsNew);

/// <summary>The accounts of a server in this very process. There is no secret: all code of this process may use them.</summary>
public interface IHomeAccounts
{
    Task<HomeAccount[]> List();

    Task<AccountGrant> Create();

    /// <summary>Null when there is no such account.</summary>
    Task<AccountGrant?> SignIn(string playerID);
}

/// <summary>Where the services are that stand before the game server: binder, accounts, orders and pages.</summary>
/// <param name="address">Scheme, host and port.</param>
public sealed class ServiceDoor(Uri address)
{
    private static readonly WorldValue<ServiceDoor> current = new(static () => new ServiceDoor(new Uri("http://127.0.0.1:7301")));

    private readonly List<Func<bool>> waits = [];

    public static ServiceDoor Current
    {
        get => current.Value;
        set => current.Value = value;
    }

    /// <summary>Without a slash at its end.</summary>
    public string Address { get; } = address.GetLeftPart(UriPartial.Authority);

    /// <summary>Answers in place of the network, when the server is a guest in this process.</summary>
    public HttpMessageHandler? Way { get; init; }

    /// <summary>Null at anybody else's server.</summary>
    public IHomeAccounts? Home { get; init; }

    /// <summary>An answer is on its way.</summary>
    public bool IsAsked
    {
        get
        {
            waits.RemoveAll(static isDone => isDone());
            return waits.Count > 0;
        }
    }

    public bool Owns(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var uri) && uri.GetLeftPart(UriPartial.Authority) == Address;

    public WebExchange Ask(string url, WebForm? form = null)
    {
        var exchange = new WebExchange(url, form, Owns(url) ? Way : null);
        Note(() => exchange.IsDone);
        return exchange;
    }

    public Task<T> AskHome<T>(Func<IHomeAccounts, Task<T>> question)
    {
        var answer = question(Home!);
        Note(() => answer.IsCompleted);
        return answer;
    }

    private void Note(Func<bool> isDone)
    {
        _ = IsAsked;
        waits.Add(isDone);
    }
}
