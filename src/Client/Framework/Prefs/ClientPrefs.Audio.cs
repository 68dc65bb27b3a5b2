namespace Runemarch.Client.Framework;

public static partial class ClientPrefs
{
    private const string _VOLUME_BGM = "VolumeSettingBgm";
    private const string _VOLUME_SFX = "VolumeSettingSfx";
    private const string _VOLUME_VOICE = "VolumeSettingVoice";
    private const string _VOLUME_MAIN = "VolumeSettingMain";

    public static float VolumeBgm
    {
        get => GetVolume(_VOLUME_BGM);
        set => Store.Set(_VOLUME_BGM, value);
    }

    public static float VolumeSfx
    {
        get => GetVolume(_VOLUME_SFX);
        set => Store.Set(_VOLUME_SFX, value);
    }

    public static float VolumeVoice
    {
        get => GetVolume(_VOLUME_VOICE);
        set => Store.Set(_VOLUME_VOICE, value);
    }

    public static float VolumeMain
    {
        get => GetVolume(_VOLUME_MAIN);
        set => Store.Set(_VOLUME_MAIN, value);
    }

    /// <summary>Gives the stored volumes to the channels. The voice follows the sound effects.</summary>
    public static void ApplyAudioVolume()
    {
        var audio = AudioManager.Instance;
        audio.SetVolume(AudioSourceType.Bgm, VolumeBgm);
        audio.SetVolume(AudioSourceType.Sfx, VolumeSfx);
        audio.SetVolume(AudioSourceType.Voice, VolumeSfx);
    }

    private static float GetVolume(string key) => Store.Has(key) ? Store.GetFloat(key) : 1;
}
