using Runemarch.Client;
using Runemarch.Tools.Content;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>
/// A match that an earlier program has played, with the version by which it met others. A program that plays it otherwise may not meet that
/// one: the version must have changed too, and does so by itself as long as the build's digest covers all that decides a battle.
/// </summary>
public sealed class KeptMatchTests
{
    private static readonly string replay = Path.Combine(Folders.Repository(), "tests/Play/Lockstep/KeptMatch.replay");
    private static readonly string outcome = Path.ChangeExtension(replay, ".txt");

    [Fact]
    public void Who_plays_a_match_otherwise_has_another_version()
    {
        var (kept, today) = (File.ReadAllLines(outcome), PlayAgain());
        Assert.True(today[1] == kept[1] || today[0] != kept[0], "What changed the rules is missing in src/Client/Rules.targets: add its folder there.");
    }

    /// <summary>For each release: it is the one whose players meet those of the next.</summary>
    [Fact(Explicit = true)]
    public void Keep_a_match_of_this_version()
    {
        using var match = new LockstepMatch(MatchPlan.AgainstComputer(seed: 1, stage: 106));
        Assert.True(match.Play());
        File.WriteAllBytes(replay, match.Clients[0].Replay!);
        File.WriteAllLines(outcome, PlayAgain());
    }

    private static string[] PlayAgain()
    {
        var states = ReplayRun.Play(File.ReadAllBytes(replay), speed: 1);
        Assert.NotEqual(0, states.Count);
        return [Product.VersionOfBattles, $"{states.Digest}"];
    }
}
