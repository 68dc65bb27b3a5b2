using Runemarch.Server.People;

namespace Runemarch.Server;

/// <summary>What desks can listen to. Unless said otherwise each listener is a step of its own: one that fails stops no other.</summary>
public sealed class RealmEvents(Realm realm)
{
    /// <summary>All desks are open and the made-up people are there; nobody has connected yet.</summary>
    public event Action? Started;

    /// <summary>The server ends in good order, and nobody is connected any more.</summary>
    public event Action? Ending;

    /// <summary>A day has begun while the server runs, before the players hear of it.</summary>
    public event Action? Midnight;

    /// <summary>A midnight under a date that has held for a day. Only now does what is too old go: a date that has jumped ages nothing.</summary>
    public event Action? Cleaning;

    public event Action<Session>? Connected;

    public event Action<Session>? Closed;

    /// <summary>A new account has its first possessions, and no name yet. Within the step that made it.</summary>
    public event Action<Player>? Created;

    /// <summary>
    /// The player's first moment of a day, however many have passed: before <see cref="Entered"/>, or at midnight.
    /// <see cref="PlayerState.Today"/> is fresh.
    /// </summary>
    public Occasion NewDay { get; } = new(realm);

    /// <summary>After every login and reconnect, behind clock, gates, balances and items.</summary>
    public Occasion Entered { get; } = new(realm);

    /// <summary>The heroes have gone out too: the lobby opens.</summary>
    public event Action<Player>? Ready;

    /// <summary>The client stands in the lobby: told at each login there, and whenever it comes back from a battle.</summary>
    public event Action<Player>? CameHome;

    /// <summary>A player's connection is gone, perhaps before the client had entered its map.</summary>
    public event Action<Player>? Left;

    /// <summary>What others see of a player has changed: name, picture, lent weapon, invitations, activity.</summary>
    public event Action<Player>? ProfileChanged;

    public void RaiseProfileChanged(Player player) => Raise(ProfileChanged, player);

    public void RaiseCameHome(Player player) => Raise(CameHome, player);

    internal void RaiseStarted() => Raise(Started);

    internal void RaiseEnding() => Raise(Ending);

    internal void RaiseMidnight() => Raise(Midnight);

    internal void RaiseCleaning() => Raise(Cleaning);

    internal void RaiseConnected(Session session) => Raise(Connected, session);

    internal void RaiseClosed(Session session)
    {
        Raise(Closed, session);
        // A link that got no further than the login, and was followed by another one, hasn't been anywhere.
        if (session.Player is { } player && (session.IsInside || !player.IsOnline))
            Raise(Left, player);
    }

    internal void RaiseCreated(Player player) => Created?.Invoke(player);

    internal void RaiseReady(Player player) => Raise(Ready, player);

    private void Raise(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            realm.Then(listener);
    }

    private void Raise<T>(Action<T>? listeners, T subject)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            realm.Then(() => listener(subject));
    }
}

/// <summary>
/// Something that many features follow. First each changes what is its own, and then each tells the player how it stands: so no desk
/// has to know which others come before it.
/// </summary>
public sealed class Occasion(Realm realm)
{
    public event Action<Player>? Change;

    /// <summary>Only of players who are there to hear it. Nothing that another feature tells may change here.</summary>
    public event Action<Player>? Tell;

    internal void Raise(Player player)
    {
        foreach (var change in Delegate.EnumerateInvocationList(Change))
            realm.Then(() => change(player));
        TellAgain(player);
    }

    /// <summary>Nothing has changed but what the player believes.</summary>
    internal void TellAgain(Player player)
    {
        foreach (var tell in Delegate.EnumerateInvocationList(Tell))
        {
            realm.Then(() =>
            {
                if (player.Session is { IsInside: true })
                    tell(player);
            });
        }
    }
}
