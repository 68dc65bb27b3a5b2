using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Sends what the recorder hands out, and hands what arrives to the player on its object while that is wanted.</summary>
public sealed class VoxTalkNetworkProxy : Component
{
    private static readonly WorldValue<Action<VoxTalkPacketMessage>?> received = new();

    private VoxTalkPlayer? player;

    public static event Action<VoxTalkPacketMessage>? VoxTalkPacketReceived
    {
        add => received.Value += value;
        remove => received.Value -= value;
    }

    /// <summary>The teammate; the server knows who that is, too.</summary>
    public uint TargetPlayerID { get; set; }

    public static void OnClientPacketReceived(VoxTalkPacketMessage message) => received.Value?.Invoke(message);

    public void SwitchEventPacketReceived()
    {
        if (VoxTalkRecorder.Instance is not { IsListening: true })
            VoxTalkPacketReceived -= OnReceivePacket;
        else if (received.Value is null)
            VoxTalkPacketReceived += OnReceivePacket;
    }

    protected override void OnCreated()
    {
        VoxTalkRecorder.Instance!.NewSample += OnNewSample;
        player = Get<VoxTalkPlayer>();
    }

    protected override void OnDestroyed()
    {
        if (VoxTalkRecorder.Instance is { } recorder)
            recorder.NewSample -= OnNewSample;
        VoxTalkPacketReceived -= OnReceivePacket;
    }

    private void OnNewSample(VoxTalkPacket packet) => new VoxTalkPacketMessage { packet = packet }.Serialize();

    private void OnReceivePacket(VoxTalkPacketMessage message) => player?.OnPlayerNewSample(message.packet);
}
