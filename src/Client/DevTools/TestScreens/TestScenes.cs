namespace Runemarch.Client.DevTools;

/// <summary>The scenes of the test screens. Nothing in the game leads to them: the program is started there.</summary>
public static class TestScenes
{
    public const string Sdk = "test_sdk";
    public const string Hall = "test_hall";
    public const string Notifications = "test_notifications";

    /// <summary>Shown in the place of a token or a key.</summary>
    internal const string Hidden = "(hidden)";

    public static bool NeedsServer(string scene) => scene is Sdk or Hall;
}
