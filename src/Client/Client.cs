namespace Runemarch.Client;

/// <summary>What the game calls itself.</summary>
public static partial class Product
{
    public const string Name = "Runemarch";

    public const string BundleID = "com.quorvex.runemarch";

    /// <summary>Patches are made for one version of the program.</summary>
    public const string Version = "1.0";

    /// <summary>The same in two programs that play battles alike, but for tables that a patch may bring.</summary>
    public const string VersionOfRules = $"{Version}-{Rules}";

    /// <summary>The same in two programs that play battles alike: only they may meet. The build makes it from the rules.</summary>
    public const string VersionOfBattles = $"{VersionOfRules}-{Tables}";
}
