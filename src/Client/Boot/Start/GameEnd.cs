using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>The ways out of the game.</summary>
public static class GameEnd
{
    private const int MatchIsLostText = 256;

    private static readonly WorldValue<PYXKelmMsgbox?> question = new();

    private static bool IsInMatch =>
        ManagerMatch.Instance.isMultiPlayer && !SceneBattle.isNotMainPlayer && SceneBattle.Instance is { isGamePlaying: true };

    /// <summary>Whether the window may go at once. Who would lose a match by it is asked first; who closes it again means it.</summary>
    public static bool MayClose()
    {
        if (!IsInMatch || question.Value is { isDone: false })
            return true;
        question.Value = SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, MatchIsLostText));
        SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(coQuitOnYes(question.Value));
        return false;
    }

    public static IEnumerator coQuitOnYes(PYXKelmMsgbox question)
    {
        yield return question;
        if (question.ack == MsgboxAck.Yes)
            Host.Current.Quit();
    }
}
