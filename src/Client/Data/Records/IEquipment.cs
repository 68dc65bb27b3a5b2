namespace Runemarch.Client.Data;

/// <summary>A weapon or a rune, as far as listing, crafting and breaking are the same for both.</summary>
public interface IEquipment
{
    int ID { get; }

    /// <summary>Copies that the player has.</summary>
    int Count { get; }

    /// <summary>Crafting material that a copy costs.</summary>
    int Fusion { get; }

    /// <summary>Crafting material that a broken copy yields.</summary>
    int Division { get; }

    /// <summary>Its rarity and its stats, as the bits that filters test.</summary>
    int AbilityBits { get; }

    /// <summary>Chosen to be broken.</summary>
    bool IsSelected { get; set; }

    bool IsMatch(IEnumerable<string> matches);
}
