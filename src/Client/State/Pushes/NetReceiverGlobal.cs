/*
 * Sets up the handlers for the server's messages and holds the readers that they share. OnInit
 * runs the init methods, each of which registers its own handlers by message type. Messages made
 * of parts go through ReadParts; value updates and passes are sent on a second time, through three
 * tables that are searched by a key inside the message. Handlers write into the managers and then
 * call Mark for the panels concerned.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

/// <summary>
/// Takes every message that the server sends by itself, writes it into the player's records, and marks the panels that
/// show them.
/// </summary>
public sealed partial class NetReceiverGlobal : NetReceiverBase
{
    public delegate void Up1CallbackFunc(uint objectID, int val);

    public delegate void Up2CallbackFunc(uint objectID, int val1, int val2);

    /// <summary>
    /// Gets the message itself and reads what follows the type, whereas the two delegates above get
    /// numbers that are already read.
    /// </summary>
    public delegate void PassCallbackFunc(uint playerID, FlashResponseBase prt);

    private HandlerTable<Up1CallbackFunc> _receiveUp1Function = null!;
    private HandlerTable<Up2CallbackFunc> _receiveUp2Function = null!;
    private HandlerTable<PassCallbackFunc> _receivePassFunction = null!;

    public override void OnInit()
    {
        initLogin();
        initItems();
        initShop();
        initEditions();
        initProgress();
        initPrizes();
        initQuests();
        initMatch();
        initNotes();
        initETC();
        initFightPass();
        initPeople();
        initGuild();
    }

    public void SetNetUp1CallbackFunc(uint recvType, Up1CallbackFunc cbFun) => _receiveUp1Function.Add(recvType, cbFun);

    public void SetNetUp2CallbackFunc(uint recvType, Up2CallbackFunc cbFun) => _receiveUp2Function.Add(recvType, cbFun);

    public void SetNetPassCallbackFunc(uint recvType, PassCallbackFunc cbFun) => _receivePassFunction.Add(recvType, cbFun);

    private void initETC()
    {
        // The tables exist only from here on, so whatever registers in them has to run later than
        // this in OnInit. Running it again starts them empty.
        _receiveUp1Function = new HandlerTable<Up1CallbackFunc>();
        _receiveUp2Function = new HandlerTable<Up2CallbackFunc>();
        _receivePassFunction = new HandlerTable<PassCallbackFunc>();
        SetNetCallbackFunc(Protocol.PRT_UPDATEDATA, ProcessUpdateData);
        SetNetCallbackFunc(Protocol.PRT_UPDATEDATA2, ProcessUpdateData2);
        // Both messages share one table, so a handler registered for a type serves either.
        SetNetCallbackFunc(Protocol.PRT_CROSS_PASS, ProcessPassInfo);
        SetNetCallbackFunc(Protocol.PRT_MAP_PASS, ProcessPassInfo);
        initPasses();
        initValues();
    }

    private void initFightPass() => SetNetCallbackFunc(Protocol.PRT_FIGHT_PASS, ProcessFightPass);

    private void ProcessUpdateData(FlashResponseBase prt)
    {
        var objectID = prt.ReadC_DWORD();
        for (int left = prt.ReadC_BYTE(); left > 0 && prt.Left > 0; left--)
        {
            var key = prt.ReadC_BYTE();
            // Read before the handler is looked up, so that a key without a handler is skipped and
            // the next pair still starts in the right place.
            var value = prt.ReadC_Int();
            _receiveUp1Function.Find(key)?.Invoke(objectID, value);
        }
    }

    private void ProcessUpdateData2(FlashResponseBase prt)
    {
        var objectID = prt.ReadC_DWORD();
        for (int left = prt.ReadC_BYTE(); left > 0 && prt.Left > 0; left--)
        {
            var key = prt.ReadC_BYTE();
            var first = prt.ReadC_Int();
            var second = prt.ReadC_Int();
            _receiveUp2Function.Find(key)?.Invoke(objectID, first, second);
        }
    }

    private void ProcessPassInfo(FlashResponseBase prt)
    {
        var playerID = prt.ReadC_DWORD();
        var type = prt.ReadC_WORD();
        _receivePassFunction.Find(type)?.Invoke(playerID, prt);
    }

    /// <summary>
    /// Reads nothing itself: the message goes to the battle queue as it came.
    /// </summary>
    private static void ProcessFightPass(FlashResponseBase prt) => NetBattleQueue.Instance.AddRecvQueue(prt);

    /// <summary>Reads a message of parts. What the message doesn't hold any more isn't read, whatever its count says.</summary>
    private static void ReadParts(FlashResponseBase prt, Action<int, bool> read)
    {
        // The first number isn't used, but it has to be read to reach the count.
        prt.ReadC_Int();
        for (var left = prt.ReadC_Int(); left > 0 && prt.Left > 0; left--)
        {
            var kind = prt.ReadC_Int();
            var isRemoved = prt.ReadC_BYTE() != 0;
            // The callback has to read all that belongs to its part and no more, for the next kind
            // is read from where it stops.
            read(kind, isRemoved);
        }
    }

    /// <summary>Of a player or a guild.</summary>
    private static string ReadName(FlashResponseBase prt) => MadeUpNames.Read(ReadText(prt));

    /// <summary>
    /// The length stands before the text and is read first, being the argument. A null string
    /// becomes an empty one.
    /// </summary>
    private static string ReadText(FlashResponseBase prt) => prt.ReadC_String(prt.ReadC_StringLen()) ?? "";

    private static void Mark(params ReadOnlySpan<string> panels)
    {
        foreach (var panel in panels)
            PanelManager.Instance.MarkPanelDirty(panel);
    }
}
