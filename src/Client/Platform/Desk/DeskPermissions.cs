/*
 * Answers permission checks: the microphone by the player's stored answer, other permissions by
 * whether the game's enum knows them. A request that needs the question runs coAsk first and
 * replies afterwards; others are answered at once. Both ways end in Answer, which checks the list
 * through CheckPermission.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.State;

namespace Runemarch.Client.Platform;

/// <summary>A desktop lets a program have its files. For the microphone the player is asked, once.</summary>
internal sealed class DeskPermissions : IPermissionSdk
{
    private const string AnswerKey = "Sdk_Microphone";

    private static string Microphone => PYXZelkMgr.GetPermissionName(PYXZelkMgr.eZelkUserAuthorization.Microphone);

    public bool CheckPermission(string permission) => permission == Microphone
        ? DeskSdk.Store.GetInt(AnswerKey) == 1
        : Enum.GetValues<PYXZelkMgr.eZelkUserAuthorization>().Any(known => PYXZelkMgr.GetPermissionName(known) == permission);

    public void RequestPermission(string permission) => RequestPermissions([permission]);

    public void RequestPermissions(string[] permissions)
    {
        // Asks whether an answer is stored, not which: a stored refusal also keeps the question
        // from coming again. Only OpenPermissionSetting asks regardless.
        if (permissions.Contains(Microphone) && !DeskSdk.Store.Has(AnswerKey))
            DeskSdk.Run(coAsk(() => Answer(permissions)));
        else
            Answer(permissions);
    }

    /// <summary>All that there is to set.</summary>
    public void OpenPermissionSetting() => DeskSdk.Run(coAsk(null));

    private static IEnumerator coAsk(Action? then)
    {
        var box = SceneGlobal.RequestMsgbox_Custom(SdkText.AskMicrophone.Read(), SdkText.Allow.Read(), SdkText.Refuse.Read());
        yield return box;
        // Who signed out under the question hasn't answered it.
        if (box.ack is MsgboxAck.Yes or MsgboxAck.No)
        {
            DeskSdk.Store.Set(AnswerKey, box.ack == MsgboxAck.Yes ? 1 : 0);
            DeskSdk.Store.Save();
        }
        // Runs after the answer is stored, since Answer reads it back from there. It also runs
        // when the box gave neither yes nor no, so the game still gets its reply.
        then?.Invoke();
    }

    /// <summary>
    /// One reply stands for the whole list: a single refused permission denies it all, and an empty
    /// list is confirmed.
    /// </summary>
    private void Answer(string[] permissions) => Zelk.Answer(
        Zelk.PERMISSIONMANARGER_AGENT,
        permissions.All(CheckPermission) ? PermissionManager.PERMISSION_MSG_ONCONFIRM : PermissionManager.PERMISSION_MSG_USRDENIED,
        permissions);
}
