using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>Talking with teammates; there is none on a machine without a microphone.</summary>
public interface IVoiceTalk
{
    bool IsTransmitting { get; }

    bool IsListening { get; }

    /// <summary>The player has allowed the microphone.</summary>
    bool HasAuthorized { get; }

    IEnumerator coRequestPermission();

    void CheckMicrophoneAvailable();

    void StopRecording();

    void ToggleTransmit();

    void ToggleListener();
}

public static class VoiceTalk
{
    private static readonly WorldValue<IVoiceTalk?> instance = new();

    public static IVoiceTalk? Instance
    {
        get => instance.Value;
        set => instance.Value = value;
    }
}
