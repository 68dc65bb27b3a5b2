namespace Runemarch.Client.Net;

/// <summary>What the stages add to a match. The stage manager is installed in <see cref="ManagerMatch.Roster"/>.</summary>
public interface IMatchRoster
{
    /// <summary>The hero that the stage forces on a slot; false when the player's own stays.</summary>
    bool TryGetDefaultHero(int stageID, int slot, out int heroID, out int skinIndex);

    /// <summary>Skins and ladder score of the stage's own opponents; false for an unknown stage.</summary>
    bool TryGetBosses(int stageID, out IReadOnlyList<int> skins, out int score);

    /// <summary>Players for the computer's heroes; their teams follow from the team mode.</summary>
    IReadOnlyList<MatchPlayer> FillAIPlayer(int fightType, IReadOnlyList<int> skins, int score, int teamMode);
}
