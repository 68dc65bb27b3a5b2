using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>Every logout leads through here: the player reads why, and then all begins anew.</summary>
public sealed class SceneTemp : StartScene
{
    private const int BoundText = 53;
    private const int AuthFailText = 45;

    protected override void OnSceneStart() => Progress = 1;

    protected override void OnSceneSwitched()
    {
        if (paramValue is LoginReason { type: not LoginReasonType.None } reason)
            CoroutineWorker.AddOrderedTask(coShowReason(reason));
        CoroutineWorker.AddOrderedTask(coSwitchScene());
    }

    private static IEnumerator coShowReason(LoginReason reason)
    {
        Log.Warn("LoginReason=>{0}", reason);
        var text = reason.type switch
        {
            LoginReasonType.LoginBind => GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, BoundText),
            LoginReasonType.AuthFail => $"{GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, AuthFailText)}\n{reason.msg}",
            LoginReasonType.AccbinderError or LoginReasonType.LoginError => reason.msg,
            _ => null,
        };
        if (text is not null)
            yield return SceneGlobal.RequestMsgbox_Confirm(text);
    }

    private static IEnumerator coSwitchScene()
    {
        SceneController.Instance.SwitchScene("prelogin", null, showLoading: false);
        yield break;
    }
}
