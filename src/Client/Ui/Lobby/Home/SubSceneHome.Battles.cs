/*
 * Sends the player into a stage or asks the server for a match. coRequestPVPMatch locks the
 * carousel, sets up the fight, asks the player if there is a question, and hands the request to
 * coAskForMatch on the scene's tasks. A refusal, a missing answer or an error code ends in
 * DropMatchRequest, which undoes the lock and the return flag. On success both stay and the stage
 * ID is stored.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

// Off to a stage, or to a match.
public sealed partial class SubSceneHome
{
    private static ManagerMatch Match => ManagerMatch.Instance;

    public static void ClearLastStageID() => StageManager.Instance.lastCompleteStage = 0;

    /// <summary>
    /// Ends without a request if the stage ID is below 1 or the player is not free.
    /// </summary>
    public static IEnumerator coRequestBattle(int stageID, int fightType, int[] heroList, int[] skinIndexList)
    {
        if (stageID >= 1 && LobbyWays.IsFree())
            yield return StageManager.Instance.coRequestEnterStage(stageID, heroList, skinIndexList, fightType, isReBattle: false);
    }

    /// <summary>Asks for a match; hero 0 is any of the player's own. The carousel stays locked once the server has agreed.</summary>
    public static IEnumerator coRequestPVPMatch(int heroID, int skinIndex, int fightType)
    {
        // Locked before anything is awaited, so the hero cannot change while the question or the
        // request is open.
        LobbyHeroScroller.isLockHero = true;
        if (!LobbyWays.IsFree() || NetManager.Instance.IsBlocking)
        {
            Log.Warn("already in battle.");
            LobbyHeroScroller.isLockHero = false;
            yield break;
        }
        Match.InitFightInfo();
        Match.FightType = fightType;
        // Read after the new fight type is set, so that it judges this match and not the one
        // before.
        if (Match.isPVPMode && !Match.isChallengeMode())
            LobbyState.Instance.BackToPvpLobby = true;

        // Hero 0 is drawn only later, in MatchRequest, so there is no hero to ask about yet. No
        // question means going straight on.
        if (heroID != 0 && ShortPages.Question(heroID, fightType) is { } question)
        {
            yield return question;
            if (question.ack != MsgboxAck.Yes)
            {
                DropMatchRequest();
                yield break;
            }
        }
        // On the scene's tasks: the search hides the page that asked, and the page's own stand still before they have read the answer.
        yield return new PyxWaitForCoroutine(SceneLobby.Current!.CoroutineWorker.AddParalleledTask(coAskForMatch(MatchRequest(heroID, skinIndex, fightType))));
    }

    /// <summary>
    /// The order and widths of the four writes are the message's layout and must match the server.
    /// For hero 0, a draw of hero 7 wearing skin 2 sends the fight type, 7, 2 and 1.
    /// </summary>
    private static FlashAsyncRequest MatchRequest(int heroID, int skinIndex, int fightType)
    {
        var isRandom = heroID == 0;
        if (isRandom)
        {
            heroID = ManagerHero.Instance.GetRandomHero();
            skinIndex = ManagerHero.Instance.GetItem(heroID)?.UseSkinIndex ?? 0;
        }
        var request = new FlashAsyncRequest(Protocol.CMD_BATTLE_MATCH);
        request.WriteUInt8(fightType);
        request.WriteUInt16(heroID);
        request.WriteUInt8(skinIndex);
        request.WriteUInt8(isRandom ? 1 : 0);
        return request;
    }

    private static IEnumerator coAskForMatch(FlashAsyncRequest request)
    {
        const int noAnswer = 40;
        yield return request;
        // No response means no answer came. Otherwise the first byte is the result: 0 is agreement
        // and the stage ID follows, so the byte must be read first; other values are shown as a
        // message.
        if (request.response is not { } reply)
        {
            DropMatchRequest();
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, noAnswer));
            Log.Error("進入失敗");
        }
        else if (reply.ReadUInt8() is not 0 and var ack)
        {
            DropMatchRequest();
            yield return MsgboxCase.Instance.coShowMsgBoxAck(ack);
        }
        else
        {
            GameGlobal.Instance.StageID = reply.ReadInt32();
        }
    }

    private static void DropMatchRequest() => LobbyState.Instance.BackToPvpLobby = LobbyHeroScroller.isLockHero = false;
}
