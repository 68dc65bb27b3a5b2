/*
 * Decides what a tap on a stage's chest does: ask the server for the reward, or only show what is
 * inside. The request runs on the page's own worker with mission notes held back, and marks the
 * page dirty once a reply has come.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The chest beside a stage: taken once when the stage is won, and looked into at any other time.</summary>
internal static class SpecialRewards
{
    private static readonly string[] refusals =
        ["StageData is null", "This stage is not open", "This stage is not finish", "This stage's special reward is already collect"];

    private static StageManager Stages => StageManager.Instance;

    public static void TakeOrShow(int stageID, PanelBase page, NoteLock notes)
    {
        // An unknown stage, or one with reward type 0, has no chest to answer for.
        if (Stages.GetItem(stageID) is not { SpecialRewardType: not 0 } stage)
            return;
        if (!Stages.IsStageFinish(stageID) || Stages.IsSpecialCollect(stageID))
            Prizes.Show(stage.SpecialRewardType, stage.SpecialRewardID, stage.SpecialRewardNum);
        else if (Stages.IsStageOpen(stageID))
            _ = page.CoroutineWorker + coSpecialReward(stageID, page, notes);
        else
            Log.Error("Error : can't collect special reward({0})", stageID);
    }

    private static IEnumerator coSpecialReward(int stageID, PanelBase page, NoteLock notes)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_STAGE_SPECIAL_REWARD);
        request.WriteInt32(stageID);
        yield return notes.coWhileWaiting(request);
        if (request.response is not { } reply)
            yield break;
        // The reply's byte counts refusals from 1: 1 is the first text, 4 the last. 0 gives index
        // -1, which finds nothing, so no warning is logged.
        if (refusals.ElementAtOrDefault(reply.ReadUInt8() - 1) is { } refusal)
            Log.Warn(refusal);
        // Also reached after a refusal, so the page is drawn anew either way.
        page.MarkUIDirty();
    }
}
