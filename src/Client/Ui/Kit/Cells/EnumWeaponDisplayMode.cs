namespace Runemarch.Client.Ui.Kit;

public enum EnumWeaponDisplayMode
{
    Normal = 0,
    Enabled = 1,
    Disabled = 2,
    /// <summary>One of several to choose from: a click selects it, a long press shows its details.</summary>
    Choice = 3,
}

/// <summary>The same for runes.</summary>
public enum EnumRuneDisplayMode
{
    Normal = 0,
    Enabled = 1,
    Disabled = 2,
    Choice = 3,
}
