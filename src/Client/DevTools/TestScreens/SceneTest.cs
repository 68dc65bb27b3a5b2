using Runemarch.Client.Boot;

namespace Runemarch.Client.DevTools;

/// <summary>The scene of a test screen. Nothing in the game leads to one: the program is started there.</summary>
public sealed class SceneTest : StartScene
{
    public const string Sdk = "test_sdk";
    public const string Hall = "test_hall";
    public const string Notifications = "test_notifications";

    /// <summary>Shown in the place of a token or a key.</summary>
    internal const string Hidden = "(hidden)";

    public static bool NeedsServer(string scene) => scene is Sdk or Hall;

    /// <summary>The screen beside it does all the work.</summary>
    protected override void OnSceneStart()
    {
    }
}
