using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Sets voice chat up and ends it. Its objects belong to the scene, so the end of a battle ends it too.</summary>
public static class VoxTalkEvent
{
    /// <param name="isFriendChatting">Makes no difference.</param>
    public static void InitVoxTalk(bool isFriendChatting)
    {
        if (VoxTalkRecorder.Instance is null)
            Make("prefabs/VoxTalk_Recording").Get<VoxTalkRecorder>()!.NetworkId = PlayerGlobal.Instance.playerID;
    }

    /// <summary>Called again it only changes the teammate: a second sender would double every packet.</summary>
    public static void StartVoxTalk(uint targetPlayerID)
    {
        if (VoxTalkRecorder.Instance is not { } recorder)
            return;
        recorder.proxyObject = recorder.proxyObject.OrNull() ?? Make("prefabs/VoxTalk_Player");
        var proxy = recorder.proxyObject.Get<VoxTalkNetworkProxy>()!;
        proxy.TargetPlayerID = targetPlayerID;
        proxy.SwitchEventPacketReceived();
    }

    public static void StopVoxTalk()
    {
        if (VoxTalkRecorder.Instance is not { proxyObject: { } proxy } recorder)
            return;
        recorder.StopRecording();
        proxy.Destroy();
        recorder.proxyObject = null;
    }

    private static SceneObject Make(string template) => Host.Current.Assets.Load<SceneObject>(template)!.Copy();
}
