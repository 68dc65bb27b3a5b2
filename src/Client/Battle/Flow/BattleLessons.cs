using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

/// <summary>Lessons that a stage's script begins. Without a teacher a stage runs without them.</summary>
public interface IBattleLessons
{
    void Begin(int tutorialID);
}

public static class BattleLessons
{
    private static readonly WorldValue<IBattleLessons?> instance = new();

    public static IBattleLessons? Instance
    {
        get => instance.Value;
        set => instance.Value = value;
    }
}
