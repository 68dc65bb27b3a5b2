using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>A screen with a switch for the microphone.</summary>
public interface ITalkSwitch
{
    /// <summary>Lets the switch show whether the player is heard.</summary>
    void SetMicToggle();
}

/// <summary>Listens to the microphone, cuts what it hears into packets, and hands them out while the player talks.</summary>
public sealed class VoxTalkRecorder : Component
{
    private const int UsualFrequency = 44100;
    private const int ChunksKept = 5;

    private static readonly WorldValue<VoxTalkRecorder?> _instance = new();
    private static readonly string[] panelsWithSwitch = ["Panel_battle_main", "Panel_hero_prepare"];

    [Saved] private Key toggleToTalkKey = Key.O;
    [Saved] private Key pushToTalkKey = Key.P;

    private readonly PyxCoroutineExecuter worker = new();
    private readonly VoxTalkCircularBuffer<float[]> previousSampleBuffer = new(ChunksKept);
    private ulong packetId;
    private int previousPosition;
    private int sampleIndex;
    private string? device;
    private Recording? clip;
    private bool transmitToggled;
    private bool wasToggleKeyReleased;
    private int devicesCount = -1;
    private int recordFrequency;
    private float[] sampleBuffer = [];

    public event Action? StartedRecording;

    public event Action<VoxTalkPacket>? NewSample;

    /// <summary>Null while there is nobody to talk to.</summary>
    public static VoxTalkRecorder? Instance => _instance.Value.OrNull();

    public static IReadOnlyList<string> AvailableDevices => Host.Current.Device.Microphones.Names;

    /// <summary>The object that sends what is said here and plays what others say.</summary>
    public SceneObject? proxyObject { get; set; }

    public uint NetworkId { get; set; }

    public Key PushToTalkKey { get => pushToTalkKey; set => pushToTalkKey = value; }

    public Key ToggleToTalkKey { get => toggleToTalkKey; set => toggleToTalkKey = value; }

    public bool IsTransmitting => transmitToggled || (Host.Current.Input is { IsWriting: false } input && input.IsHeld(pushToTalkKey));

    public bool IsRecording => clip is not null;

    public bool IsListening { get; private set; }

    /// <summary>There is a microphone, and it may be used.</summary>
    public bool HasAuthorized { get; private set; }

    public bool HasRequested { get; set; }

    public bool HasDefaultDevice => device is null;

    public bool HasSpecificDevice => device is not null;

    public Recording? audioClip => clip;

    /// <summary>One of the microphones by name, or null for the system's choice.</summary>
    public string? Device
    {
        set
        {
            if (value is null || AvailableDevices.Contains(value))
                device = value;
            else
                Log.Error("{0} is not a valid microphone device", value);
        }
    }

    private static bool IsAllowed => PYXZelkMgr.Instance.CheckPermission(PYXZelkMgr.eZelkUserAuthorization.Microphone);

    /// <summary>Opens the microphone if there is one that may be used; <see cref="HasAuthorized"/> tells.</summary>
    public void CheckMicrophoneAvailable()
    {
        HasRequested = true;
        devicesCount = AvailableDevices.Count;
        HasAuthorized = IsAllowed && devicesCount > 0;
        Device = HasAuthorized ? AvailableDevices[^1] : null;
        if (HasAuthorized && !IsRecording)
            HasAuthorized = StartRecording();
    }

    public bool StartRecording()
    {
        if (IsRecording)
        {
            Log.Error("Already recording");
            return false;
        }
        var settings = VoxTalkSettings.Instance;
        recordFrequency = Host.Current.Device.Microphones.HighestRate(device) is > 0 and var highest ? highest : UsualFrequency;
        if (!VoxTalkUtils.CanCompress || (clip = Recording.Start(device, recordFrequency)) is null)
            return false;
        sampleBuffer = new float[recordFrequency / (settings.Frequency / settings.SampleSize)];
        (previousPosition, sampleIndex) = (0, 0);
        StartedRecording?.Invoke();
        return true;
    }

    /// <summary>Closes the microphone.</summary>
    public void StopRecording()
    {
        clip?.Dispose();
        clip = null;
    }

    public void ToggleTransmit() => transmitToggled = !transmitToggled;

    public void StartTransmit() => transmitToggled = true;

    public void StopTransmit() => transmitToggled = false;

    public void ToggleListener()
    {
        if (proxyObject.OrNull() is not { } proxy)
            return;
        IsListening = !IsListening;
        proxy.Get<VoxTalkNetworkProxy>()!.SwitchEventPacketReceived();
    }

    protected override void OnEnabled()
    {
        if (Instance is { } other && other != this)
        {
            Log.Error("Only one instance of VoxTalkRecorder can exist");
            Object.Destroy();
            return;
        }
        _instance.Value = this;
        worker.AddParalleledTask(VoiceRecorderUpdate());
    }

    protected override void OnFrame()
    {
        // Only every second frame looks at the microphone, but a key comes up in any.
        wasToggleKeyReleased |= Host.Current.Input is { IsWriting: false } input && input.WentUp(toggleToTalkKey);
        worker.Update();
    }

    protected override void OnDisabled()
    {
        worker.Clear();
        StopRecording();
        if (_instance.Value == this)
            _instance.Value = null;
    }

    private static void RefreshUIToggle()
    {
        foreach (var name in panelsWithSwitch)
        {
            if (PanelManager.Instance.GetPanel(name) is { IsActiveAndEnabled: true } and ITalkSwitch panel)
                panel.SetMicToggle();
        }
    }

    /// <summary>Each sample is the nearest earlier one.</summary>
    private static void Resample(float[] src, float[] dst)
    {
        for (var i = 0; i < dst.Length; i++)
            dst[i] = src[src.Length == dst.Length ? i : (int)(1f / dst.Length * i * src.Length)];
    }

    private IEnumerator VoiceRecorderUpdate()
    {
        while (true)
        {
            // The system isn't asked about its microphones for a player who never talks.
            if (HasRequested || IsRecording)
                CheckMicrophoneDevicesState();
            if (HasAuthorized && clip is not null)
                Capture(clip);
            wasToggleKeyReleased = false;
            yield return null;
            yield return null;
        }
    }

    private void CheckMicrophoneDevicesState()
    {
        var devices = AvailableDevices;
        if (HasRequested)
            HasAuthorized = IsAllowed;
        if (devices.Count == devicesCount)
            return;
        devicesCount = devices.Count;
        Device = devices.Count > 0 ? devices[^1] : null;
        if (devices.Count > 0)
            return;
        StopRecording();
        transmitToggled = false;
        RefreshUIToggle();
    }

    private void Capture(Recording heard)
    {
        if (wasToggleKeyReleased)
        {
            ToggleTransmit();
            RefreshUIToggle();
        }
        var position = heard.Advance();
        if (position < previousPosition)
        {
            while (sampleIndex < recordFrequency)
                ReadSample(heard);
            sampleIndex = 0;
        }
        previousPosition = position;
        while (sampleIndex + sampleBuffer.Length <= position)
            ReadSample(heard);
    }

    private void ReadSample(Recording heard)
    {
        heard.Read(sampleBuffer, sampleIndex);
        sampleIndex += sampleBuffer.Length;
        var chunk = VoxTalkFloatPool.Instance.Get();
        Resample(sampleBuffer, chunk);
        if (IsTransmitting && NewSample is not null)
        {
            NewSample(VoxTalkUtils.Compress(chunk) with { NetworkId = NetworkId, PacketId = ++packetId });
            VoxTalkFloatPool.Instance.Return(chunk);
            return;
        }
        if (previousSampleBuffer.Count == ChunksKept)
            VoxTalkFloatPool.Instance.Return(previousSampleBuffer.Remove());
        previousSampleBuffer.Add(chunk);
    }
}
