using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

/// <summary>Who teaches: in battles that are lessons from end to end, and in between when a stage's script asks for it.</summary>
public interface IBattleLessons
{
    /// <summary>Places the units of a lesson.</summary>
    IEnumerator loadTutorialHero();

    /// <summary>Equips the player's hero.</summary>
    IEnumerator SetTutorialHero();

    /// <summary>Leads through the whole battle, in place of the turn machine.</summary>
    IEnumerator TutorialControl();

    /// <summary>One tutorial in the middle of any battle.</summary>
    IEnumerator Play(int tutorialID);
}

public static class BattleLessons
{
    private static readonly WorldValue<IBattleLessons?> instance = new();

    /// <summary>Without a teacher every battle is an ordinary one.</summary>
    public static IBattleLessons? Instance
    {
        get => instance.Value;
        set => instance.Value = value;
    }
}
