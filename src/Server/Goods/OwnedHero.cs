namespace Runemarch.Server.Goods;

/// <summary>What a player has of a hero.</summary>
public sealed class OwnedHero
{
    public bool IsBought { get; set; }

    /// <summary>Where it can be played without being bought: 1 in matches, 2 on stages, 3 both.</summary>
    public byte FreeUse { get; set; }

    public int WeaponPages { get; set; } = 1;

    public int RunePages { get; set; } = 1;
}
