/*
 * Checks what follows once a unit falls: money and healing for the killer's side, tower tokens
 * that die for a hero, revival, souls, bodies and bought returns. Several tests call Dead directly
 * and so skip the damage rules. Dying and rising take battle steps, so those tests run the battle,
 * announce a turn with OnRebornTurn or OnTeamEndTurn, and run it again before they look.
 */
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class DeathTests
{
    /// <summary>
    /// One hero or three get the full killminionmoney of 30 each, two get 21 each, which is 70
    /// percent. A minion without a maker brings deathmoney, 11, while a creature counts like its
    /// hero. In the last row the prey is of the killer's own team and pays nothing.
    /// </summary>
    [Theory]
    // Heroes of the killer's team; who kills: a hero, its creature, a minion; what each hero gets.
    [InlineData(3, "hero", 30)]
    [InlineData(2, "hero", 21)]
    [InlineData(1, "hero", 30)]
    [InlineData(1, "creature", 30)]
    [InlineData(1, "minion", 11)]
    [InlineData(2, "friend", 0)]
    public void A_kill_pays_all_heroes_of_the_side(int heroes, string who, int expected)
    {
        using var battle = new TestBattle();
        var row = battle.Monster(TARGET_TYPE.HERO);
        var team = Enumerable.Range(0, heroes).Select(i => battle.PlaceHero(i, 0, row)).ToList();
        // "hero" and "friend" both take the last arm; they differ only in the team of the prey
        // below.
        var killer = who switch
        {
            "creature" => battle.Place(battle.Monster(), 5, 0, 1, team[0]),
            "minion" => battle.Place(battle.Monster(), 5, 0),
            _ => team[0],
        };
        var prey = battle.Monster();
        (prey.killminionmoney, prey.deathmoney) = (30, 11);
        var before = team.ConvertAll(static hero => hero.Money);
        battle.Place(prey, 5, 5, who == "friend" ? 1 : 2).Dead(killer, 0);
        Assert.All(team.Select((hero, i) => hero.Money - before[i]), gain => Assert.Equal(expected, gain));
    }

    /// <summary>
    /// Both start at 50, so whoever gets the 10 ends at 60. A tower passes the healing on to its
    /// maker; a minion keeps it although it has a maker too.
    /// </summary>
    [Theory]
    [InlineData(false, 60, 50)]
    [InlineData(true, 50, 60)]
    public void A_kill_heals_the_minion_or_whoever_made_the_killer(bool isTower, int killerHp, int makerHp)
    {
        using var battle = new TestBattle();
        var maker = battle.PlaceHero(0, 0);
        var killer = battle.Place(battle.Monster(isTower ? TARGET_TYPE.TOWER : TARGET_TYPE.MINION), 1, 0, 1, maker);
        (maker.hpBase, killer.hpBase) = (50, 50);
        var prey = battle.Monster();
        prey.killminionhprecover = 10;
        battle.Place(prey, 5, 5, 2).Dead(killer, 0);
        Assert.Equal((killerHp, makerHp), (killer.hpBase, maker.hpBase));
    }

    [Fact]
    public void The_bounty_of_a_hero_flies_from_where_it_fell()
    {
        using var battle = new TestBattle(isShown: true);
        var screens = new Purse();
        // Has to be in place before the death, which reports the coins without waiting for a
        // battle step.
        BattleScreens.Instance = screens;
        var killer = battle.PlaceHero(0, 0);
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.killminionmoney = 30;
        battle.Place(row, 4, 6, 2).Dead(killer, 0);
        Assert.Equal(Map.Instance.MapToWorldPoint(new MapVector(4, 6), 1), screens.From);
    }

    /// <summary>
    /// The tokens tagged 1001 fall together at the first death, the one tagged 1002 at the second,
    /// and each time the hero returns at the position registered for its own tag, 5. The third
    /// death finds no token, so the player has lost, though the hero stays in CharList.
    /// </summary>
    [Fact]
    public void Tokens_die_for_a_hero_until_none_is_left()
    {
        using var battle = new TestBattle();
        battle.Battle.EventManager!.AddTagPosition(5, new MapVector(3, 3), 0);
        var tower = battle.Monster(TARGET_TYPE.TOWER);
        var tokens = new[] { 1001, 1001, 1002 }.Select((tag, i) =>
        {
            var token = battle.Place(tower, i, 7);
            token.chessTag = tag;
            return token;
        }).ToList();
        var hero = battle.PlaceHero(0, 0);
        hero.chessTag = 5;

        hero.Dead(null, 0);
        Assert.Equal([true, true, false], tokens.Select(static token => token.isDead));
        Assert.Equal(new MapVector(-5, -5), hero.chessPosition);
        Return();
        hero.Dead(null, 0);
        Assert.True(tokens[2].isDead);
        Return();
        hero.Dead(null, 0);
        battle.Scene.OnRebornTurn(1);
        Assert.Equal((true, true), (hero.isDead, battle.Player.isLose()));
        Assert.Contains(hero, battle.Board.CharList);

        // Lets the dying finish, then shows that the turn of team 2 doesn't revive the hero and
        // that of team 1 does, with full health.
        void Return()
        {
            battle.RunToEnd();
            battle.Scene.OnRebornTurn(2);
            Assert.True(hero.isDead);
            battle.Scene.OnRebornTurn(1);
            battle.Run();
            Assert.Equal((false, new MapVector(3, 3), 100), (hero.isDead, hero.chessPosition, hero.hpBase));
        }
    }

    /// <summary>Towers shoot when a turn begins, and heroes rise in it.</summary>
    [Fact]
    public void Who_falls_slowed_rises_with_all_its_steps()
    {
        using var battle = new TestBattle();
        battle.Battle.EventManager!.AddTagPosition(5, new MapVector(3, 3), 0);
        // The token that pays for the revival; without one the hero would stay dead.
        battle.Place(battle.Monster(TARGET_TYPE.TOWER), 0, 7).chessTag = 1001;
        var hero = battle.PlaceHero(0, 0);
        hero.chessTag = 5;
        hero.AddBuff(battle.Buff(new BuffGameData { Speed = -2 }).id, hero);
        hero.ForceUpdateCharAbility();
        // Refills the steps from the slowed maximum: both values are 1 now, against 3 without the
        // state.
        hero.DoResetCharTurnAbility(true);
        Assert.Equal((1, 3), (hero.moveSpeed, hero.moveMax + 2));
        hero.Dead(null, 0);
        battle.RunToEnd();
        battle.Scene.OnRebornTurn(1);
        battle.Run();
        Assert.Equal((false, 3), (hero.isDead, hero.moveSpeed));
    }

    /// <summary>
    /// The unit has 0 health but is a soul and not dead, so the second hit still returns 500 and no
    /// kill is recorded. A unit that is really dead returns 0.
    /// </summary>
    [Fact]
    public void With_a_state_that_holds_it_a_unit_stays_as_a_soul()
    {
        using var battle = new TestBattle();
        var bound = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_REBORN });
        var unit = battle.Place(battle.Monster(), 0, 0);
        var attacker = battle.PlaceHero(0, 1);
        // Moves the hero to team 2, which makes it an enemy of the unit.
        attacker.SetBattlePlayer(battle.Battle.GetBattleTeam(2)!.teamAI);
        unit.AddBuff(bound.id, unit);
        battle.Run();
        Assert.Equal(500, DamageTests.Hit(attacker, unit, 500));
        Assert.Equal(500, DamageTests.Hit(attacker, unit, 500));
        Assert.Equal((false, true, 0, 0), (unit.isDead, unit.isSoul, unit.hpBase, attacker.Record.GetRecordData(RecordType.KillMinion)));
    }

    /// <summary>
    /// Turn ends of both teams count, here 1, 2, 1, 2. The body is still there before the fourth
    /// and is gone after the step that follows it.
    /// </summary>
    [Fact]
    public void A_body_stays_for_four_team_turns()
    {
        using var battle = new TestBattle();
        var body = battle.Monster(TARGET_TYPE.DEADBODY);
        var row = battle.Monster();
        row.deadbody = body.id;
        battle.Place(row, 2, 2).Dead(null, 0);
        battle.RunToEnd();
        battle.Run();
        Assert.Equal(body.id, Assert.Single(battle.Board.CharList).dataID);
        for (var turn = 0; turn < 4; turn++)
        {
            battle.Run();
            Assert.Single(battle.Board.CharList);
            battle.Scene.OnTeamEndTurn(1 + turn % 2);
        }
        battle.Run();
        Assert.Empty(battle.Board.CharList);
    }

    /// <summary>
    /// With -1 no tokens are placed at all, and a revival can be bought. Of two placed, both living
    /// rules the purchase out, and one fallen allows it.
    /// </summary>
    [Theory]
    // Living tower tokens of two; whether the stage sells revivals; whether the player steers the hero.
    [InlineData(-1, true, true, true)]
    [InlineData(-1, true, false, false)]
    [InlineData(-1, false, true, false)]
    [InlineData(2, true, true, false)]
    [InlineData(1, true, true, true)]
    public void A_lost_hero_can_be_bought_back(int towers, bool isSold, bool isSteered, bool expected)
    {
        using var battle = new TestBattle();
        battle.Stage.flag = isSold ? StageGameData.FLAG_CAN_PAY_REBORN : 0;
        var hero = battle.PlaceHero(0, 0);
        hero.isAIControl = !isSteered;
        for (var i = 0; i < 2 && towers >= 0; i++)
        {
            var tower = battle.Place(battle.Monster(TARGET_TYPE.TOWER), i, 7);
            tower.chessTag = 1001 + i;
            tower.isDead = i >= towers;
        }
        Assert.Equal(expected, hero.IsValidPayReborn());
    }

    private sealed class Purse : IBattleScreens
    {
        /// <summary>
        /// Stays zero until coins fly, and the expected point has a height of 1, so a missing
        /// animation fails the test.
        /// </summary>
        public Vector3 From { get; private set; }

        public void PlayCoinFlyAnimation(CharObject unit, Vector3 worldPosition, int amount, int moneyBefore, int moneyAfter) =>
            From = worldPosition;
    }
}
