using Runemarch.Client.Battle.Board;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>A tutorial battle's teacher: what the player is to do now, and that it has been done.</summary>
public interface IBattleTutorial
{
    /// <summary>The skill button to press: 1 to 3 a hero's, 4 and 5 a summoner's; 0 for none.</summary>
    int skillBtnNum { get; }

    /// <summary>The end of the turn is asked for in red, once.</summary>
    bool isEndturnRed { get; set; }

    /// <summary>Ending the turn is the step.</summary>
    bool isEndturnClear { get; set; }

    /// <summary>Opening the store is the step.</summary>
    bool isBuyMode { get; }

    /// <summary>The player wants to close the store. False when it is to stay open.</summary>
    bool LeaveStore();

    void stepClear();

    /// <summary>The turn was ended when nobody asked for it.</summary>
    void isTutorialEndTurn();

    /// <summary>Whether this tap is wanted.</summary>
    bool TutorialBattleInput(MapVector point);

    void TutorialWalkConfirmed();
}

public static class BattleTutorial
{
    private static readonly WorldValue<IBattleTutorial?> current = new();

    public static IBattleTutorial? Current
    {
        get => current.Value;
        set => current.Value = value;
    }
}
