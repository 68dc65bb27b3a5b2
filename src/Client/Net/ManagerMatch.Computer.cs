using Runemarch.Engine;

namespace Runemarch.Client.Net;

// The computer's players of a match.
public sealed partial class ManagerMatch
{
    private const int WholeListMode = 3;
    private const int BossesOtherwise = 2;

    private static readonly WorldValue<IMatchRoster?> _roster = new();

    /// <summary>Outlives the session, which ends with every logout.</summary>
    public static IMatchRoster? Roster
    {
        get => _roster.Value;
        set => _roster.Value = value;
    }

    /// <summary>Adds the computer's players of the present set-up; all clients make the same ones from the seed.</summary>
    public void AddComputerPlayers()
    {
        if (AIid == 0)
            AddBosses(TeamMode == WholeListMode, TeamMode);
        else if (Roster?.TryGetBosses(GameGlobal.Instance.StageID, out _, out _) == true)
            PlayerList.AddRange(Roster.FillAIPlayer(FightType, DrawOpponents(), AIscore, TeamMode));
    }

    /// <summary>Adds the stage's own opponents.</summary>
    public void AddBosses(bool wholeList, int teamMode)
    {
        if (Roster?.TryGetBosses(GameGlobal.Instance.StageID, out var skins, out var score) != true)
            return;
        if (!wholeList && skins.Count > BossesOtherwise)
            skins = [.. skins.Take(BossesOtherwise)];
        PlayerList.AddRange(Roster.FillAIPlayer(FightType, skins, score, teamMode));
    }

    private IReadOnlyList<int> DrawOpponents() => [];
}
