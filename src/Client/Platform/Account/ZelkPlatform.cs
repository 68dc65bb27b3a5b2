using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The maker's own account service.</summary>
public sealed class ZelkPlatform : SdkPlatform<ZelkPlatform>
{
    public const string ZELK_PLATFORM_TEST_MSG = "0";
    public const string ZELK_PLATFORM_MSG_SUCCESS = "1";
    public const string ZELK_PLATFORM_MSG_ERROR = "2";
    public const string ZELK_PLATFORM_MSG_NET_ERROR = "3";
    public const string ZELK_PLATFORM_MSG_BIND_SUCCESS = "4";
    public const string ZELK_PLATFORM_MSG_MODIFY_SUCCESS = "5";
    public const string ZELK_PLATFORM_MSG_PASSWORD_HAD_BEEN_MODIFIED = "6";
    public const string ZELK_PLATFORM_MSG_ADD_PROTOCOL = "9";
    public const string ZELK_PLATFORM_MSG_CLEAR_USERINFO = "10";
    public const string ZELK_PLATFORM_MSG_VOICE_UPLOAD_SUCCESS = "11";
    public const string ZELK_PLATFORM_MSG_VOICE_PLAY_COMPLETE = "12";
    public const string ZELK_PLATFORM_MSG_VOICE_PLAY_ERROR = "13";
    public const string ZELK_PLATFORM_MSG_LOGIN_VIEW_CLOSE = "14";
    public const string ZELK_PLATFORM_MSG_USER_CANCEL_VOICE_PERMISSION = "15";
    public const string ZELK_PLATFORM_MSG_VOICE_PERMISSION_DENY = "16";
    public const string ZELK_PLATFORM_MSG_IMAGE_PERSONAL_UPLOAD_RESULT = "17";
    public const string ZELK_PLATFORM_MSG_IMAGE_MESSAGE_UPLOAD_RESULT = "18";

    public dMsgProcess? doMsgProcessDelegateSuccess;
    public dMsgProcess? doMsgProcessDelegateError;
    public dMsgProcess? doMsgProcessDelegateTest;
    public dMsgProcess? doMsgProcessDelegateNetError;
    public dMsgProcess? doMsgProcessDelegateBindSuccess;
    public dMsgProcess? doMsgProcessDelegateModifySuccess;
    public dMsgProcess? doMsgProcessDelegatePasswordHadBeenModified;
    public dMsgProcess? doMsgProcessDelegateClearUserInfo;
    public dMsgProcess? doMsgProcessVoiceUploadSuccess;
    public dMsgProcess? doMsgProcessVoicePlayComplete;
    public dMsgProcess? doMsgProcessVoicePlayError;
    public dMsgProcess? doMsgProcessGetPYXWebURL;
    public dMsgProcess? doMsgProcessLoginViewClose;
    public dMsgProcess? doMsgProcessUserCancelVoicePermission;
    public dMsgProcess? doMsgProcessVoicePermissionDeny;
    public dMsgProcess? doMsgProcessImagePersonalUploadSuccess;
    public dMsgProcess? doMsgProcessImagePersonalUploadFail;
    public dMsgProcess? doMsgProcessImageMessageUploadSuccess;
    public dMsgProcess? doMsgProcessImageMessageUploadFail;

    public ZelkPlatform()
    {
        Messages[ZELK_PLATFORM_TEST_MSG] = args => Raise(doMsgProcessDelegateTest, args);
        Messages[ZELK_PLATFORM_MSG_SUCCESS] = args => Raise(doMsgProcessDelegateSuccess, args);
        Messages[ZELK_PLATFORM_MSG_ERROR] = args => Raise(doMsgProcessDelegateError, args);
        Messages[ZELK_PLATFORM_MSG_NET_ERROR] = args => Raise(doMsgProcessDelegateNetError, args);
        Messages[ZELK_PLATFORM_MSG_BIND_SUCCESS] = args => Raise(doMsgProcessDelegateBindSuccess, args);
        Messages[ZELK_PLATFORM_MSG_MODIFY_SUCCESS] = args => Raise(doMsgProcessDelegateModifySuccess, args);
        Messages[ZELK_PLATFORM_MSG_PASSWORD_HAD_BEEN_MODIFIED] = args => Raise(doMsgProcessDelegatePasswordHadBeenModified, args);
        Messages[ZELK_PLATFORM_MSG_ADD_PROTOCOL] = MsgProcessAdditionalProtocol;
        Messages[ZELK_PLATFORM_MSG_CLEAR_USERINFO] = args => Raise(doMsgProcessDelegateClearUserInfo, args);
        Messages[ZELK_PLATFORM_MSG_VOICE_UPLOAD_SUCCESS] = args => Raise(doMsgProcessVoiceUploadSuccess, args);
        Messages[ZELK_PLATFORM_MSG_VOICE_PLAY_COMPLETE] = args => Raise(doMsgProcessVoicePlayComplete, args);
        Messages[ZELK_PLATFORM_MSG_VOICE_PLAY_ERROR] = args => Raise(doMsgProcessVoicePlayError, args);
        Messages[ZELK_PLATFORM_MSG_LOGIN_VIEW_CLOSE] = args => Raise(doMsgProcessLoginViewClose, args);
        Messages[ZELK_PLATFORM_MSG_USER_CANCEL_VOICE_PERMISSION] = args => Raise(doMsgProcessUserCancelVoicePermission, args);
        Messages[ZELK_PLATFORM_MSG_VOICE_PERMISSION_DENY] = args => Raise(doMsgProcessVoicePermissionDeny, args);
        Messages[ZELK_PLATFORM_MSG_IMAGE_PERSONAL_UPLOAD_RESULT] = MsgProcessImagePersonalUploadResult;
        Messages[ZELK_PLATFORM_MSG_IMAGE_MESSAGE_UPLOAD_RESULT] = MsgProcessImageMessageUploadResult;
    }

    private static IAccountSdk Account => Sdk<IAccountSdk>.Current;

    private static IMediaSdk Media => Sdk<IMediaSdk>.Current;

    public override void DoMessageProcess(string msg, string[] args)
    {
        Log.Info("DoMessageProcess, {0}", msg);
        base.DoMessageProcess(msg, args);
    }

    public void ModifyPassword(string pass, string newpass, string confirmnewpass) => Account.ModifyZelkPassword(pass, newpass, confirmnewpass);

    public void OpenLoginAccountPanel() => Account.OpenLoginAccountPanel();

    public void OpenModifyPasswordPanel() => Account.OpenModifyPasswordPanel();

    public void UseSystemData(bool enable) => Account.UseSystemData(enable);

    public void WebBillingTest_SendTradeData() => Account.WebBillingTest_SendTradeData();

    public void AdditionalZelkProtocol(int addition_cmd, string[] args) => Account.AdditionalZelkProtocol(addition_cmd, args);

    public void AdditionalGameProtocol(int addition_cmd, string[] args) => Account.AdditionalGameProtocol(addition_cmd, args);

    public void AdditionalApiProtocol(int addition_cmd, string[] args) => Account.AdditionalApiProtocol(addition_cmd, args);

    public void SetValue_SystemSetting(string key, string value) => Account.SetValue_SystemSetting(key, value);

    public string GetValue_SystemSetting(string key) => Account.GetValue_SystemSetting(key);

    public void RecordStart_SyncLock(int? sec = null) => Media.RecordStart_SyncLock(sec);

    public void RecordStop_SyncLock() => Media.RecordStop_SyncLock();

    public void RecordCancel_SyncLock() => Media.RecordCancel_SyncLock();

    public void DownloadAndPlayFile(string downloadKey) => Media.DownloadAndPlayFile(downloadKey);

    public void AdjustVolumeShowUI() => Media.AdjustVolumeShowUI();

    public void CloseVolumeUI() => Log.Info("CloseVolumeUI, IOS Only.");

    public int GetMAXVolume() => Media.GetMAXVolume();

    public int GetVolume() => Media.GetVolume();

    public void SetVolume(int v) => Media.SetVolume(v);

    public void SetVoiceVolume(int v) => Media.SetVoiceVolume(v);

    public void UploadHeadIcon(string serverID, string characterID, byte[] imageData) => Media.UploadPersonalImage("HeadIcon", serverID, characterID, imageData);

    public void UploadRecentImage(string serverID, string characterID, byte[] imageData) => Media.UploadPersonalImage("RecentImage", serverID, characterID, imageData);

    public void UploadMessageImage(byte[] largeImage, byte[] smallImage) => Media.UploadMessageImage(largeImage, smallImage);

    private static void MsgProcessAdditionalProtocol(string[] args)
    {
        const string member = "reply";
        if (JsonMembers.Parse(TextAt(args, 0)) is not { } answer || answer[member]?.GetValueKind() != System.Text.Json.JsonValueKind.Number)
            throw new FormatException("it names no reply");
        ZelkAdditionalProtocols.ReplyDispatcher((int)answer.Number(member), args);
    }

    private void MsgProcessImagePersonalUploadResult(string[] args)
    {
        if (NumberAt(args, 0) == 1)
            Raise(doMsgProcessImagePersonalUploadSuccess, [TextAt(args, 1)]);
        else
            Raise(doMsgProcessImagePersonalUploadFail, args);
    }

    private void MsgProcessImageMessageUploadResult(string[] args)
    {
        if (NumberAt(args, 0) == 1)
            Raise(doMsgProcessImageMessageUploadSuccess, [TextAt(args, 1), TextAt(args, 2)]);
        else
            Raise(doMsgProcessImageMessageUploadFail, args);
    }
}
