using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Runemarch.Server.Web;

/// <summary>
/// Takes callers in only while few enough are inside; the others wait in the system's line. Kestrel would take thousands at once, to turn
/// them away one by one, and meanwhile no file could be opened.
/// </summary>
internal sealed class PatientListeners(IConnectionListenerFactory transport, int mostInside) : IConnectionListenerFactory
{
    private static readonly TimeSpan pause = TimeSpan.FromMilliseconds(10);

    public async ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken cancellationToken = default) =>
        new Listener(await transport.BindAsync(endpoint, cancellationToken).ConfigureAwait(false), mostInside);

    private sealed class Listener(IConnectionListener door, int mostInside) : IConnectionListener
    {
        private int _inside;

        public EndPoint EndPoint => door.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken cancellationToken = default)
        {
            while (_inside >= mostInside)
                await Task.Delay(pause, cancellationToken).ConfigureAwait(false);
            var caller = await door.AcceptAsync(cancellationToken).ConfigureAwait(false);
            if (caller is null)
                return null;
            Interlocked.Increment(ref _inside);
            caller.ConnectionClosed.UnsafeRegister(_ => Interlocked.Decrement(ref _inside), null);
            return caller;
        }

        public ValueTask UnbindAsync(CancellationToken cancellationToken = default) => door.UnbindAsync(cancellationToken);

        public ValueTask DisposeAsync() => door.DisposeAsync();
    }
}
