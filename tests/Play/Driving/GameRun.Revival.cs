using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Net;

namespace Runemarch.Tests.Play;

public sealed partial class GameRun
{
    /// <summary>Enters the first adventure and strikes the player's hero down: the offer of a revival comes next.</summary>
    public CharObject LetHeroFall()
    {
        const int firstAdventure = 4011;
        EnterStage(firstAdventure, ManagerMatch.FIGHT_HERO_ADVENTURE, hero: 1);
        WaitUntil(() => Shows("Btn_start"), 60);
        Wait(1);
        Click("Btn_start");
        if (!WaitUntil(MousePlayer.MayAct, 60))
            throw new InvalidOperationException($"The battle doesn't begin.\n{Read()}");
        var hero = In(static () => SceneBattle.Instance.CurrentPlayer!);

        // As long as both towers stand, one of them dies in the hero's place.
        Strike(static unit => unit.isTower() && unit.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID));
        Wait(3);
        Strike(unit => unit == hero);
        return hero;
    }

    private void Strike(Func<CharObject, bool> target) => In(() =>
    {
        var units = SceneBattle.Instance.chessFactory.CharList;
        var victim = units.First(target);
        var attacker = units.First(unit => !unit.IsInTeam(victim));
        return attacker.DealDamage(victim, new DamageGroup(attacker) { trueDamage = 100_000 });
    });
}
