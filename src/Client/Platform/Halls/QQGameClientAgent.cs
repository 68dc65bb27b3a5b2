/*
 * Wraps the hall's native message object and turns its callbacks into C# actions. The constructor
 * creates the object and the delegates; Initialize, AddEventHandler and Connect follow, and then
 * messages can pass both ways. SendMessage packs a command and its data behind an eight-byte head,
 * and Receive takes such a block apart. The agent owns the message object and the handler block,
 * both native, until RemoveEventHandler and Dispose give them up.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Runemarch.Client.Platform;

/// <summary>The native calls of the PC hall, with the blocks of memory that they want. Without a message object each answers false.</summary>
public sealed class QQGameClientAgent : IDisposable
{
    public Action? onConnectSucc;
    public Action<uint>? onConnectFailed;
    public Action? onConnectionDestroyed;

    /// <summary>The command, the length of the data, the data.</summary>
    public Action<int, int, byte[]>? onReceiveMsg;

    private readonly IHallClientSdk library = Sdk<IHallClientSdk>.Current;

    // The native side holds only their addresses: here they stay alive.
    private readonly Delegate[] callbacks;
    private nint m_pProcMsgObj;
    private nint m_pEventObj;

    public QQGameClientAgent()
    {
        m_pProcMsgObj = library.CreateClientProcMsgObject();
        // The order is fixed by the native side: connected, failed, destroyed, message. Each
        // lambda reads its action when called, so the actions can be set after construction.
        callbacks =
        [
            new IHallClientSdk.ConnectionCallback((_, _) => onConnectSucc?.Invoke()),
            new IHallClientSdk.FailureCallback((_, _, code) => onConnectFailed?.Invoke(code)),
            new IHallClientSdk.ConnectionCallback((_, _) => onConnectionDestroyed?.Invoke()),
            new IHallClientSdk.MessageCallback((_, _, length, block) => Receive(length, block)),
        ];
    }

    private bool IsThere => m_pProcMsgObj != 0;

    public bool Initialize() => IsThere && library.ClientInitialize(m_pProcMsgObj);

    public bool Connect(string lpszConnectionName) => IsThere && library.ClientConnect(m_pProcMsgObj, lpszConnectionName);

    public bool IsConnected() => IsThere && library.ClientIsConnected(m_pProcMsgObj);

    /// <summary>
    /// The result says only that there was a message object, not that a connection was open.
    /// </summary>
    public bool Disconnect()
    {
        if (IsThere)
            library.ClientDisconnect(m_pProcMsgObj);
        return IsThere;
    }

    public bool SendMessage(int nCommandID, byte[]? abyData)
    {
        // Null data passes this test, as a comparison with null is false, and goes out as a bare
        // head of 8 bytes. 65536 bytes of data are still allowed, 65537 are refused.
        if (!IsThere || abyData?.Length > QQGameDefine.MAX_PROCMSG_DATABUF_LEN)
            return false;
        // Pinned so that the garbage collector can't move the array while native code reads it;
        // the finally frees it even if the call throws.
        var block = GCHandle.Alloc(new stProcMsgData(nCommandID, abyData ?? []).ToBlock(), GCHandleType.Pinned);
        try
        {
            return library.ClientSendMessage(m_pProcMsgObj, QQGameDefine.HeadLength + (abyData?.Length ?? 0), block.AddrOfPinnedObject()) == 0;
        }
        finally
        {
            block.Free();
        }
    }

    /// <summary>The block looks like a native object whose table of methods follows it.</summary>
    public bool AddEventHandler()
    {
        if (!IsThere || m_pEventObj != 0)
            return false;
        m_pEventObj = Marshal.AllocHGlobal((1 + callbacks.Length) * nint.Size);
        // The first word points to the second, where the four callbacks begin. With 8-byte
        // addresses the block is 40 bytes long, and its first word holds its own address plus 8.
        nint[] words = [m_pEventObj + nint.Size, .. callbacks.Select(Marshal.GetFunctionPointerForDelegate<Delegate>)];
        Marshal.Copy(words, 0, m_pEventObj, words.Length);
        library.ClientAddEventHandler(m_pProcMsgObj, m_pEventObj);
        return true;
    }

    public bool RemoveEventHandler()
    {
        if (!IsThere || m_pEventObj == 0)
            return false;
        // Unregisters before freeing, so that the native side doesn't keep the address of freed
        // memory.
        library.ClientRemoveEventHandler(m_pProcMsgObj, m_pEventObj);
        FreeHandlers();
        return true;
    }

    public void Dispose()
    {
        if (IsThere)
            library.ReleaseClientProcMsgObject(m_pProcMsgObj);
        // From here on IsThere is false and every call answers false. A second Dispose does
        // nothing, since freeing address 0 has no effect.
        m_pProcMsgObj = 0;
        FreeHandlers();
    }

    private void FreeHandlers()
    {
        Marshal.FreeHGlobal(m_pEventObj);
        m_pEventObj = 0;
    }

    private void Receive(int length, nint block)
    {
        // A block shorter than its head is ignored. A length of 11 gives 3 bytes of data, copied
        // into a managed array that the receiver may keep.
        if (length < QQGameDefine.HeadLength)
            return;
        var data = new byte[length - QQGameDefine.HeadLength];
        Marshal.Copy(block + QQGameDefine.HeadLength, data, 0, data.Length);
        onReceiveMsg?.Invoke(Marshal.ReadInt32(block), data.Length, data);
    }

    public readonly record struct stProcMsgData(int nCommandID, byte[] abyData)
    {
        public int nDataLen => abyData.Length;

        public byte[] ToBlock()
        {
            // Leaves 8 zero bytes for the head, then fills them: command 1 with 3 bytes of data
            // begins 01 00 00 00 03 00 00 00 and is 11 bytes long.
            byte[] block = [.. new byte[QQGameDefine.HeadLength], .. abyData];
            BinaryPrimitives.WriteInt32LittleEndian(block, nCommandID);
            BinaryPrimitives.WriteInt32LittleEndian(block.AsSpan(sizeof(int)), nDataLen);
            return block;
        }
    }
}
