namespace Runemarch.Client;

/// <summary>What the game calls itself.</summary>
public static class Product
{
    public const string Name = "Runemarch";

    public const string BundleID = "com.quorvex.runemarch";

    /// <summary>Patches are made for one version of the program.</summary>
    public const string Version = "1.0";
}
