using System.Text.Json;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>What a build says of itself: its number, where patches lie, and what it is known by at other people's services.</summary>
public sealed record PyxConfigAsset(string patchServerUrl = "", int buildNumber = 0, int appPhase = 0)
{
    public const string CONFIG_RESOURCE_PATH = "asset/conf/setup";
    public const string CONFIG_PATCH_PATH = CONFIG_RESOURCE_PATH;

    /// <summary>Goes to the binder with every request to bind an account.</summary>
    public string bindToken { get; init; } = "kp8mode";

    public string storePublicKey { get; init; } = "";

    /// <summary>Where a player gets a newer version; the program's identifier is appended.</summary>
    public string storePageUrl { get; init; } = "";

    public string attributionKey { get; init; } = "";

    public string crashReportProject { get; init; } = Product.Name;

    public string facebookKey { get; init; } = "";

    public string facebookLoginUrl { get; init; } = "";

    public string facebookTestLoginUrl { get; init; } = "";

    public string hallAppId { get; init; } = "";

    /// <summary>Scheme and host of the game hall's pages.</summary>
    public string hallPageUrl { get; init; } = "";

    /// <summary>The page about its membership.</summary>
    public string hallInfoUrl { get; init; } = "";

    public static PyxConfigAsset? Read(ReadOnlySpan<byte> json) => JsonSerializer.Deserialize<PyxConfigAsset>(json);

    /// <summary>Takes over what lies in the program. Without it the address stays empty and the number 0.</summary>
    public static void PlayerSetupResource()
    {
        if (Host.Current.Assets.Load<byte[]>(CONFIG_RESOURCE_PATH) is { } json)
            Read(json)?.SetupResource();
    }

    /// <summary>Loads the set-up as the last patch has it. What the program says of itself stays: a patch changes none of it.</summary>
    public static void PlayerSetupPatch() => PyxAssetManager.Instance.LoadObject<byte[]>(CONFIG_PATCH_PATH);

    public void SetupResource()
    {
        var global = VynGlobal.Instance;
        (global.Setup, global.patchServerUrl, global.buildNumber) = (this, patchServerUrl, buildNumber);
    }
}
