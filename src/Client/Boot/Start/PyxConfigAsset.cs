using System.Text.Json;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>What a build says of itself: its number, and where it asks for patches.</summary>
public sealed record PyxConfigAsset(string patchServerUrl, int buildNumber, int appPhase)
{
    public const string CONFIG_RESOURCE_PATH = "asset/conf/setup";

    public static PyxConfigAsset? Read(ReadOnlySpan<byte> json) => JsonSerializer.Deserialize<PyxConfigAsset>(json);

    /// <summary>Takes over what lies in the program. Without it the address stays empty and the number 0.</summary>
    public static void PlayerSetupResource()
    {
        if (Host.Current.Assets.Load<byte[]>(CONFIG_RESOURCE_PATH) is { } json)
            Read(json)?.SetupResource();
    }

    public void SetupResource()
    {
        VynGlobal.Instance.patchServerUrl = patchServerUrl;
        VynGlobal.Instance.buildNumber = buildNumber;
    }
}
