using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

// Why the script ended the battle. Nothing is decided by it: it is what the players read.
public sealed partial class BattleEventManager
{
    private const int LastRegularTurn = 20;

    private readonly int[] _heroFalls = new int[3];

    /// <summary>The unit that is dying while the script looks at it.</summary>
    private CharObject? _fallen;

    /// <summary>None before the script has decided.</summary>
    public BattleEnd? End { get; private set; }

    /// <summary>How often a hero of the team has fallen.</summary>
    public int GetHeroFalls(int team) => _heroFalls[team];

    private void NoteFall(CharObject unit)
    {
        _fallen = unit;
        if (unit.isHero())
            _heroFalls[unit.ownTeamID]++;
    }

    private BattleEnd Explain(int winner, bool isByTowers)
    {
        var loser = winner == 0 ? 0 : 3 - winner;
        return new BattleEnd(loser == 0 ? EndReason.Draw : ReasonFor(loser, isByTowers), loser, _currSubTurn, _fallen);
    }

    private EndReason ReasonFor(int loser, bool isByTowers)
    {
        var left = TowersOf(loser).Towers;
        if (BattleGlobal.Instance.GetBattleTeam(loser) is { HasGivenUp: true })
            return EndReason.GaveUp;
        if (_fallen is not { } fallen)
            return ReasonOfTurn(left, TowersOf(3 - loser).Towers, isByTowers);
        if (fallen.isHero())
            return EndReason.HeroFellWithoutTowers;
        if (Array.IndexOf(TowerTags(loser), fallen.chessTag) < 0)
            return EndReason.LeaderFell;
        if (left > 0)
            return _currSubTurn > LastRegularTurn ? EndReason.NextTowerFell : EndReason.TowerFell;
        // What goes in a hero's place goes unhurt.
        return fallen.isTower() && fallen.hpBase < 1 ? EndReason.LastTowerFell
            : _heroFalls[loser] == 2 ? EndReason.HeroFellTwice
            : EndReason.HeroCostLastTower;
    }

    private static EndReason ReasonOfTurn(int losersTowers, int winnersTowers, bool isByTowers) =>
        losersTowers < winnersTowers ? losersTowers == 0 ? EndReason.CouldNotTake : EndReason.FewerTowers
        : isByTowers ? EndReason.WeakerTowers
        : EndReason.OutOfTime;
}
