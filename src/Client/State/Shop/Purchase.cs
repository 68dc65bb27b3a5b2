using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The request by which one item or one pack is bought.</summary>
internal static class Purchase
{
    private const string Unfinished = "購買尚未完成";

    /// <summary>Only one request is on its way at a time.</summary>
    public static bool MayBegin()
    {
        if (NetManager.Instance.IsBlocking)
            Log.Warn(Unfinished);
        return !NetManager.Instance.IsBlocking;
    }

    /// <summary>Result: the reply, behind its result code; none when the purchase failed, which has been said by then.</summary>
    public static IEnumerator coRequest(uint command, int id, int priceType)
    {
        var request = new FlashAsyncRequest(command);
        request.WriteUInt16(id);
        request.WriteUInt16(1);
        request.WriteUInt8(priceType);
        NetManager.Instance.SendAsync(request);
        // Apart from the caller's task, which may stand still or be dropped with its screen.
        var hold = SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(coHoldNotes(request));
        while (!hold.isDone || !request.isDone)
            yield return null;

        if (request.response is not { } reply)
            Log.Warn(Unfinished);
        else if (reply.ReadUInt8() is not 0 and var ack)
            yield return MsgboxCase.Instance.coShowMsgBoxAck(ack);
        else
            yield return PyxCoroutine.Return(reply);
    }

    /// <summary>A byte of groups, and in each a byte of entries. What the message doesn't hold any more isn't read, whatever its counts say.</summary>
    public static List<List<T>> ReadGroups<T>(Func<int> left, Func<byte> readCount, Func<T> readEntry)
    {
        return ReadAll(() => ReadAll(readEntry));

        List<TItem> ReadAll<TItem>(Func<TItem> read) => [.. Enumerable.Range(0, readCount()).TakeWhile(_ => left() > 0).Select(_ => read())];
    }

    private static IEnumerator coHoldNotes(FlashAsyncRequest request)
    {
        SceneGlobal.Instance.SetMissionNoteLock(true, eMissionNoteLock.REWARD);
        yield return request;
        SceneGlobal.Instance.SetMissionNoteLock(false, eMissionNoteLock.REWARD);
    }
}
