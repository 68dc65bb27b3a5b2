using Runemarch.Client.Battle.Flow;

namespace Runemarch.Tests.Play;

/// <summary>What the battle looked like behind each sync point, by sync turn.</summary>
public sealed class StateLog
{
    private const int TheEnd = 0xFFFF;

    private readonly SortedDictionary<int, string> _states = [];

    public PhaseState Phase { get; private set; }

    public int Count => _states.Count;

    public int LastTurn => _states.Keys.LastOrDefault();

    /// <summary>The same for two logs of one battle.</summary>
    public ulong Digest => BattleState.Digest(string.Join('\n', _states.Select(static entry => $"{entry.Key} {entry.Value}")));

    /// <summary>Called after every frame.</summary>
    public void Note(SceneBattle scene)
    {
        if (Phase == scene.CurBattleState)
            return;
        Phase = scene.CurBattleState;
        // The first phases after a sync point, before anything moves in them.
        if (Phase is PhaseState.HeroBeforeTurn or PhaseState.TowerAfter or PhaseState.GameResult)
            _states[BattleGlobal.Instance.CurSyncTurnNumber] = BattleState.Describe(scene);
    }

    /// <summary>Where another log parts from this one; empty when both tell of the same battle.</summary>
    /// <param name="mayEnd">The other has given up: it may stop earlier, and leaves from where it stands, not from where others heard of it.</param>
    public string FindDifference(StateLog other, bool mayEnd = false)
    {
        foreach (var (turn, state) in _states)
        {
            if (mayEnd && turn == TheEnd)
                return "";
            if (!other._states.TryGetValue(turn, out var same))
                return mayEnd ? "" : $"one never came to {Name(turn)} but to {string.Join(' ', other._states.Keys.TakeLast(4).Select(Name))}";
            if (same != state)
                return $"they differ at {Name(turn)}:\n{BattleState.Difference(state, same)}";
        }
        return _states.Count == 0 ? "nothing was played" : "";
    }

    private static string Name(int turn) => turn == TheEnd ? "the end" : $"{turn / 8}.{turn % 8}";
}
