using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The page on which a player chooses a name.</summary>
public interface IRenamePanel
{
    /// <param name="result">0 when the name was taken.</param>
    void onRenameCallback(int result);
}

// Single values, and what the server has to say to the player or to the log.
public sealed partial class NetReceiverGlobal
{
    private const int MostNoteTexts = 4;

    /// <summary>They say that somebody's link is cut, and for how long the others wait.</summary>
    private static readonly int[] aboutAbsence = [7, 8, 12, 13, 15];

    private void initNotes()
    {
        SetNetCallbackFunc(Protocol.PRT_SERVER_NOTICE, OnServerNotice);
        SetNetCallbackFunc(Protocol.PRT_NOTE, OnNote);
        SetNetCallbackFunc(Protocol.PRT_GAME_NOTE, static prt => SceneGlobal.ShowServernGameNote(prt.ReadC_WORD()));
        SetNetCallbackFunc(Protocol.PRT_MISSION_NOTE, OnMissionNote);
        SetNetCallbackFunc(Protocol.PRT_WARNING_MSG_BY_ID, OnWarning);
    }

    private void initValues()
    {
        // These change nothing here: the flags come with the profile, and a mail goes when it is taken.
        foreach (var key in new[] { Protocol.PRO_DEF_FLAG, Protocol.PRO_DEF_DEL_MAIL })
            SetNetUp1CallbackFunc(key, static (_, _) => { });
        SetNetUp1CallbackFunc(Protocol.PRO_DEF_CHANGE_NAME, static (_, result) => PanelManager.Instance.GetPanel<IRenamePanel>("Panel_Rename")?.onRenameCallback(result));
        SetNetUp1CallbackFunc(Protocol.PRO_DEF_API, onAPI);
        SetNetUp1CallbackFunc(Protocol.PRO_DEF_GET_MAIL_REWARD_FAIL, onMailRewardFail);
        SetNetUp1CallbackFunc(Protocol.PRO_DEF_RANK_RESULT, static (_, grade) => PlayerGlobal.Instance.Rank_Result = grade);
        SetNetUp2CallbackFunc(Protocol.UD2_TYPE_EXP, static (_, exp, _) =>
        {
            PlayerGlobal.Instance.exp = (ulong)exp;
            Mark("Panel_frame");
        });
        SetNetUp2CallbackFunc(Protocol.UD2_TYPE_RANK_RESULT, static (_, grade, bonus) =>
            (PlayerGlobal.Instance.Rank_Result, PlayerGlobal.Instance.Rank_Bonus_Result) = (grade, bonus));
    }

    private static void onAPI(uint objectID, int what)
    {
        const int lessonsDone = 1;
        if (what == lessonsDone)
            PYXAppsFlyerMgr.Instance.OnAppsFlyerTraceEvent(what);
    }

    private static void onMailRewardFail(uint objectID, int reason)
    {
        const int failed = 3;
        Log.Warn("Get Mail Reward Fail : {0}", reason);
        SceneGlobal.RequestMsgbox_Warning(GameData.GetUIString(PanelUiDefine.PANEL_MAIL, failed), -1);
        Mark("Panel_mail");
    }

    private static void OnServerNotice(FlashResponseBase prt)
    {
        const int lineByNumber = 0;
        const int line = 1;
        const int box = 2;
        switch (prt.ReadC_BYTE())
        {
            case lineByNumber:
                ManagerNotice.Instance.AddServerNotice(GameData.GetUIString(PanelUiDefine.NOTICE_TYPE_SERVER, prt.ReadC_WORD()));
                break;
            case line:
                ManagerNotice.Instance.AddServerNotice(ReadText(prt));
                break;
            case box:
                int number = prt.ReadC_WORD();
                SceneGlobal.SayOnce(GameData.GetUIString(PanelUiDefine.NOTICE_TYPE_SERVER, number), Array.IndexOf(aboutAbsence, number) < 0 ? null : EndOfWait());
                break;
        }
    }

    /// <summary>Whose link is cut may come back or stay away, and meanwhile others may decide the match.</summary>
    private static Func<bool> EndOfWait()
    {
        var (state, news) = (ManagerMatch.Instance.MapState, ManagerMatch.Instance.PresenceNews);
        return () => ManagerMatch.Instance.MapState != state || ManagerMatch.Instance.PresenceNews != news || SceneBattle.Instance is { isGameResult: true };
    }

    /// <summary>For the log alone.</summary>
    private static void OnNote(FlashResponseBase prt)
    {
        const int warning = 1;
        const int error = 2;
        int id = prt.ReadC_WORD();
        int level = prt.ReadC_BYTE();
        var texts = new string[MostNoteTexts];
        Array.Fill(texts, "");
        int count = prt.ReadC_BYTE();
        for (var i = 0; i < Math.Min(count, MostNoteTexts); i++)
            texts[i] = ReadText(prt);
        var message = id != 0 ? GameData.GetCommonString(id, texts[0], texts[1], texts[2]) : texts[0];
        if (level == error)
            Log.Error("{0}", message);
        else if (level == warning)
            Log.Warn("{0}", message);
        else
            Log.Info("{0}", message);
    }

    private static void OnMissionNote(FlashResponseBase prt)
    {
        const int withNext = 6;
        prt.ReadC_WORD();
        var note = new MissionNoteParam { type = prt.ReadC_BYTE(), nID = prt.ReadC_Int() };
        if (note.type == withNext)
        {
            (note.thenType, note.thenV1, note.thenV2, note.thenV3) = ReadFour();
            (note.then2Type, note.then2V1, note.then2V2, note.then2V3) = ReadFour();
            (note.then3Type, note.then3V1, note.then3V2, note.then3V3) = ReadFour();
        }
        SceneGlobal.Instance.ShowMissionNote(note);

        (int, int, int, int) ReadFour() => (prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int());
    }

    private static void OnWarning(FlashResponseBase prt)
    {
        int code = prt.ReadC_WORD();
        Log.Warn("[ServerWarning] {0}", code);
        SceneGlobal.ShowServernWarning(code);
    }
}
