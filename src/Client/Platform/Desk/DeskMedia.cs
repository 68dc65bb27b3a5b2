/*
 * Shows the game one volume from 0 to 100 in place of its two stored ones, which are shares from 0
 * to 1, and refuses recordings, downloads and uploads. SetVolume stores both shares before it has
 * them applied; the voice goes straight to the AudioManager.
 */
using Runemarch.Client.Framework;

namespace Runemarch.Client.Platform;

/// <summary>The volumes are the game's own. No service here keeps recordings or pictures.</summary>
internal sealed class DeskMedia : IMediaSdk
{
    private const int Loudest = 100;
    private const string Failed = "0";

    public int GetMAXVolume() => Loudest;

    /// <summary>
    /// The louder of the two speaks for both: 0.3 and 0.75 give 75. Rounding brings a volume set
    /// below back as the same number.
    /// </summary>
    public int GetVolume() => (int)MathF.Round(MathF.Max(ClientPrefs.VolumeBgm, ClientPrefs.VolumeSfx) * Loudest);

    public void SetVolume(int v)
    {
        // Both get the same share, so a difference between music and effects is lost here.
        ClientPrefs.VolumeBgm = ClientPrefs.VolumeSfx = ShareOf(v);
        ClientPrefs.ApplyAudioVolume();
    }

    /// <summary>Until the game sets its volumes again: the voice has no setting of its own.</summary>
    public void SetVoiceVolume(int v) => AudioManager.Instance.SetVolume(AudioSourceType.Voice, ShareOf(v));

    public void AdjustVolumeShowUI() => DeskSdk.NotAvailable();

    public void RecordStart_SyncLock(int? sec) => DeskSdk.NotAvailable();

    public void RecordStop_SyncLock() => DeskSdk.NotAvailable();

    public void RecordCancel_SyncLock() => DeskSdk.NotAvailable();

    public void DownloadAndPlayFile(string downloadKey) => Refuse(ZelkPlatform.ZELK_PLATFORM_MSG_VOICE_PLAY_ERROR);

    public void UploadPersonalImage(string kind, string serverID, string characterID, byte[] imageData) => Refuse(ZelkPlatform.ZELK_PLATFORM_MSG_IMAGE_PERSONAL_UPLOAD_RESULT);

    public void UploadMessageImage(byte[] largeImage, byte[] smallImage) => Refuse(ZelkPlatform.ZELK_PLATFORM_MSG_IMAGE_MESSAGE_UPLOAD_RESULT);

    /// <summary>
    /// Clamps first, so 130 gives 1 and -5 gives 0. Without the cast, whole-number division would
    /// make 0 of everything below 100.
    /// </summary>
    private static float ShareOf(int volume) => Math.Clamp(volume, 0, Loudest) / (float)Loudest;

    private static void Refuse(string message) => DeskSdk.NotAvailable(Zelk.PLATFORM_ZELK_AGENT, message, Failed);
}
