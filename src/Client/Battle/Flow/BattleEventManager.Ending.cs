using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

// Why the script ended the battle. Nothing is decided by it: it is what the players read.
public sealed partial class BattleEventManager
{
    private const int LastRegularTurn = 20;

    /// <summary>By team, in the order of their falls; a hero who fell twice is there twice.</summary>
    private readonly List<CharObject>[] _fallenHeroes = [[], [], []];

    /// <summary>The unit that is dying while the script looks at it.</summary>
    private CharObject? _fallen;

    /// <summary>None before the script has decided.</summary>
    public BattleEnd? End { get; private set; }

    private void NoteFall(CharObject unit)
    {
        _fallen = unit;
        if (unit.isHero())
            _fallenHeroes[unit.ownTeamID].Add(unit);
    }

    private BattleEnd Explain(int winner, bool isByTowers)
    {
        var loser = winner == 0 ? 0 : 3 - winner;
        return new BattleEnd(loser == 0 ? EndReason.Draw : ReasonFor(loser, isByTowers), loser, _currSubTurn, _fallen);
    }

    private EndReason ReasonFor(int loser, bool isByTowers)
    {
        var team = BattleGlobal.Instance.GetBattleTeam(loser)!;
        if (team.HasGivenUp)
            return EndReason.GaveUp;
        var left = TowersOf(loser).Towers;
        if (_fallen is not { } fallen)
        {
            return left + team.Record.GetRecordData(RecordType.LoseTower) == 0 ? EndReason.CouldNotTake
                : left < TowersOf(3 - loser).Towers ? EndReason.FewerTowers
                : isByTowers ? EndReason.WeakerTowers
                : EndReason.OutOfTime;
        }
        if (fallen.isHero())
            return EndReason.HeroFellWithoutTowers;
        if (Array.IndexOf(TowerTags(loser), fallen.chessTag) < 0)
            return EndReason.LeaderFell;
        if (left > 0)
            return _currSubTurn > LastRegularTurn ? EndReason.NextTowerFell : EndReason.TowerFell;
        // A tower that is lost for a fallen hero still has all its life.
        return fallen.isTower() && fallen.hpBase < 1 ? EndReason.LastTowerFell
            : _fallenHeroes[loser] is [var first, var second] && first == second ? EndReason.HeroFellTwice
            : EndReason.HeroCostLastTower;
    }
}
