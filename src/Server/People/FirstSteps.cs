namespace Runemarch.Server.People;

/// <summary>What a player begins with.</summary>
public static class FirstSteps
{
    private const int Money = 500;
    private const int Gold = 100;
    private const int Crafting = 100;

    public static PlayerState MakeState(long now) => new()
    {
        Created = now,
        Money = Money,
        FreeGold = Gold,
        Crafting = Crafting,
        Energy = EnergyRules.Maximum,
        EnergyAt = now,
    };
}
