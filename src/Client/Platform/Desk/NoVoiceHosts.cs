namespace Runemarch.Client.Platform;

/// <summary>There are no hosts here: their list is empty, and nothing in it can be changed.</summary>
internal sealed class NoVoiceHosts : IVoiceHostSdk
{
    public void CheckHostInfo(string hostID) => SyncAllHostInfo();

    public void SyncAllHostInfo() => Zelk.Answer(Zelk.PLATFORM_REAL_TIME_VOICE_AGENT, RealTimeVoicePlatform.REAL_TIME_VOICE_PLATFORM_SYNC_ALL_HOST_INFO, "{}");

    public void CommitHostInfo(string hostID, string information) => Refuse(RealTimeVoicePlatform.REAL_TIME_VOICE_PLATFORM_COMMIT_INFO_RESULT);

    public void DeleteRecentImage(string downloadKey) => Refuse(RealTimeVoicePlatform.REAL_TIME_VOICE_PLATFORM_DELETE_RECENT_IMAGE_RESULT);

    private static void Refuse(string message) => DeskSdk.NotAvailable(Zelk.PLATFORM_REAL_TIME_VOICE_AGENT, message, "0");
}
