using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

/// <summary>What the player's records know of stages and time, for the reports at the end of a battle.</summary>
public interface IBattleOffice
{
    int GetStageTowerNum(int stageID) => 0;

    /// <summary>The result of a stage is on the screen.</summary>
    void OnBattleDone(int stageID)
    {
    }

    /// <summary>The battle comes on the screen or leaves it: notes and backgrounds make room.</summary>
    void OnBattleShown(bool isShown)
    {
    }

    /// <summary>A hero has set out with a weapon of that player.</summary>
    void OnWeaponBorrowed(uint lenderID)
    {
    }

    DateTime ServerTime => Time.UtcNow;
}

public static class BattleOffice
{
    private static readonly WorldValue<IBattleOffice> instance = new(static () => new Nobody());

    public static IBattleOffice Instance
    {
        get => instance.Value;
        set => instance.Value = value;
    }

    private sealed class Nobody : IBattleOffice;
}
