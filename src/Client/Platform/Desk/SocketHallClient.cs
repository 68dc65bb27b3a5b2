/*
 * Speaks the PC hall's block protocol over a Unix socket and reports to the game through a table
 * of native function pointers. ClientConnect opens the socket and starts coListen, which gathers
 * blocks frame by frame and hands on each whole one. The socket field ties them together: a
 * listener runs only while the field still holds its own socket, so disconnecting or connecting
 * anew ends it.
 */
using System.Buffers.Binary;
using System.Collections;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Runemarch.Client.Platform;

/// <summary>
/// Stands in for the PC hall's libraries: the same blocks, over the local socket that the connection's name is the path of.
/// It has one message object, and calls back between two frames.
/// </summary>
public sealed class SocketHallClient : IHallClientSdk
{
    /// <summary>
    /// There is one object, so the methods take a handle but never look at which one it is.
    /// </summary>
    private const nint TheObject = 1;
    private const int PatienceMilliseconds = 1000;

    private Socket? socket;
    private nint handlers;

    /// <summary>
    /// The order is the order of slots in the handler's table, which Find turns into an offset:
    /// Message is 3, so 24 bytes in where a pointer has 8. Moving a member would call the wrong
    /// function.
    /// </summary>
    private enum Callback
    {
        Connected,
        Failed,
        Destroyed,
        Message,
    }

    public nint CreateClientProcMsgObject() => TheObject;

    public void ReleaseClientProcMsgObject(nint handle)
    {
        ClientDisconnect(handle);
        handlers = 0;
    }

    public bool ClientInitialize(nint handle) => Socket.OSSupportsUnixDomainSockets;

    public bool ClientConnect(nint handle, string connectionName)
    {
        ClientDisconnect(handle);
        socket = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified) { SendTimeout = PatienceMilliseconds };
        try
        {
            socket.Connect(new UnixDomainSocketEndPoint(connectionName));
        }
        catch (Exception failure) when (failure is SocketException or ArgumentException)
        {
            // Clears the socket before the callback, so a handler that asks already finds the
            // connection gone. A name that can't be a socket path throws ArgumentException, has no
            // socket error of its own and is reported as InvalidArgument.
            ClientDisconnect(handle);
            Find<IHallClientSdk.FailureCallback>(Callback.Failed)?.Invoke(handlers, handle, (uint)((failure as SocketException)?.SocketErrorCode ?? SocketError.InvalidArgument));
            return false;
        }
        PYXQQGame.Instance.StartRoutine(coListen(socket));
        Find<IHallClientSdk.ConnectionCallback>(Callback.Connected)?.Invoke(handlers, handle);
        return true;
    }

    public void ClientDisconnect(nint handle)
    {
        socket?.Dispose();
        socket = null;
    }

    public bool ClientIsConnected(nint handle) => socket is not null;

    public uint ClientSendMessage(nint handle, int length, nint block)
    {
        var bytes = new byte[length];
        Marshal.Copy(block, bytes, 0, length);
        // Stays as it is when there is no socket, because the call below is then skipped.
        // Otherwise Send overwrites it, with 0 for success.
        var error = SocketError.NotConnected;
        socket?.Send(bytes, SocketFlags.None, out error);
        return (uint)error;
    }

    public void ClientAddEventHandler(nint handle, nint handlers) => this.handlers = handlers;

    public void ClientRemoveEventHandler(nint handle, nint handlers) => this.handlers = 0;

    /// <summary>
    /// Follows two pointers: the handler object begins with the address of its table, and the table
    /// holds the functions. Without a handler it gives null, and the callers' ?. drops the call.
    /// </summary>
    private T? Find<T>(Callback callback) where T : Delegate =>
        handlers == 0 ? null : Marshal.GetDelegateForFunctionPointer<T>(Marshal.ReadIntPtr(Marshal.ReadIntPtr(handlers), (int)callback * nint.Size));

    /// <summary>A head that promises more than a message can hold ends the connection.</summary>
    private IEnumerator coListen(Socket own)
    {
        // Pinned because handlers get its address, which the garbage collector mustn't change. The
        // next message is written over the same block, so a handler has to take what it needs
        // before it returns.
        var block = GC.AllocateArray<byte>(QQGameDefine.HeadLength + QQGameDefine.MAX_PROCMSG_DATABUF_LEN, pinned: true);
        for (var filled = 0; socket == own;)
        {
            // The bytes wanted so far: the head alone until that is filled, then the head and the
            // length that it gives at byte 4. A length of 20 makes it HeadLength + 20. Reckoned as
            // a long, so a huge length can't wrap round to a small one.
            var whole = QQGameDefine.HeadLength + (filled < QQGameDefine.HeadLength ? 0L : BinaryPrimitives.ReadUInt32LittleEndian(block.AsSpan(sizeof(int))));
            if (filled == whole)
            {
                Find<IHallClientSdk.MessageCallback>(Callback.Message)?.Invoke(handlers, TheObject, filled, Marshal.UnsafeAddrOfPinnedArrayElement(block, 0));
                filled = 0;
                // Hands on at most one message a frame. The loop then compares the sockets again
                // before it touches this one, which the handler may have closed.
                yield return null;
            }
            else if (whole <= block.Length && !own.Poll(0, SelectMode.SelectRead))
            {
                yield return null;
            }
            else if (whole <= block.Length && own.Receive(block, filled, (int)whole - filled, SocketFlags.None, out _) is > 0 and var count)
            {
                // No pause here: further pieces that have already arrived are read in the same
                // frame.
                filled += count;
            }
            else
            {
                // Comes here for a block too long, a failed read, or a read of 0 bytes, which is
                // how a closed connection shows: Poll reports that as readable too. Clearing the
                // field also ends the loop.
                ClientDisconnect(TheObject);
                Find<IHallClientSdk.ConnectionCallback>(Callback.Destroyed)?.Invoke(handlers, TheObject);
            }
        }
    }
}
