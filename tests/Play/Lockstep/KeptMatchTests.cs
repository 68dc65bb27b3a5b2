using Runemarch.Client;
using Runemarch.Tools.Content;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>
/// A match of the last release, and how its units stood at every sync point. Who plays it otherwise today may not meet that release: the version
/// must differ, too. It does so by itself as long as <c>src/Client/Rules.targets</c> names all that decides a battle.
/// </summary>
public sealed class KeptMatchTests
{
    private static readonly string replay = Path.Combine(Folders.Repository(), "tests/Play/Lockstep/KeptMatch.replay");
    private static readonly string outcome = Path.ChangeExtension(replay, ".txt");

    [Fact]
    public void The_same_version_plays_the_same_match()
    {
        var (kept, today) = (File.ReadAllLines(outcome), PlayAgain());
        if (kept[0] == Product.VersionOfBattles)
            Assert.Equal(kept[1], today);
    }

    /// <summary>For each release, when its rules and tables are done.</summary>
    [Fact(Explicit = true)]
    public void Keep_a_match_of_this_version()
    {
        using var match = new LockstepMatch(MatchPlan.AgainstComputer(seed: 1, stage: 106));
        Assert.True(match.Play());
        File.WriteAllBytes(replay, match.Clients[0].Replay!);
        File.WriteAllLines(outcome, [Product.VersionOfBattles, PlayAgain()]);
    }

    private static string PlayAgain()
    {
        var states = ReplayRun.Play(File.ReadAllBytes(replay), speed: 1);
        Assert.NotEqual(0, states.Count);
        return $"{states.Digest}";
    }
}
