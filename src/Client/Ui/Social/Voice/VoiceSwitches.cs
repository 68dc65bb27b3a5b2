using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;

namespace Runemarch.Client.Ui.Social;

/// <summary>What the switches for talking and listening do, before a battle and in it. Without a teammate: nothing.</summary>
public static class VoiceSwitches
{
    private const int NoMicrophoneText = 201;
    private const int ShownSeconds = 3;

    public static bool IsTalking => VoxTalkRecorder.Instance is { IsTransmitting: true };

    public static bool IsListening => VoxTalkRecorder.Instance is { IsListening: true };

    /// <summary>Closes the microphone at once, or opens it when that is allowed; the screen's switch shows what came of it.</summary>
    public static IEnumerator coSwitchTalk(ITalkSwitch screen)
    {
        if (VoxTalkRecorder.Instance is not { } recorder)
            yield break;
        if (recorder.IsTransmitting)
        {
            recorder.StopRecording();
            recorder.StopTransmit();
        }
        else
        {
            yield return coVoxTalkMicrophoneRequest(recorder);
        }
        screen.SetMicToggle();
    }

    /// <summary>The server passes voices on only to those who have asked for them.</summary>
    public static IEnumerator coVoxTalkListen()
    {
        if (VoxTalkRecorder.Instance is not { } recorder || NetManager.Instance.IsBlocking)
            yield break;
        var request = new FlashAsyncRequest(Protocol.CMD_VOXTALK_LISTEN);
        request.WriteUInt8(recorder.IsListening ? 0 : 1);
        yield return request;
        if (request.response?.ReadUInt8() == 0)
            recorder.ToggleListener();
    }

    private static IEnumerator coVoxTalkMicrophoneRequest(VoxTalkRecorder recorder)
    {
        yield return PYXZelkMgr.Instance.coRequestPermission(PYXZelkMgr.eZelkUserAuthorization.Microphone);
        var wasToldWhy = recorder.HasRequested;
        recorder.CheckMicrophoneAvailable();
        if (recorder.HasAuthorized)
            recorder.StartTransmit();
        // The question comes once, and a no would be for ever.
        else if (wasToldWhy && !PYXZelkMgr.Instance.CheckPermission(PYXZelkMgr.eZelkUserAuthorization.Microphone))
            PermissionManager.Instance.OpenPermissionSetting();
        else
            SceneGlobal.RequestMsgbox_Warning(GameData.GetUIString(PanelUiDefine.PANEL_CHAT, NoMicrophoneText), ShownSeconds);
    }
}
