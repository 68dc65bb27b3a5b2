using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class TurnTests : IDisposable
{
    private readonly TestBattle battle = new();

    public void Dispose() => battle.Dispose();

    [Fact]
    public void Cooldowns_count_every_teams_turn()
    {
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.Skill[0] = battle.Skill(new SkillGameData { ColdDown = 2 }).id;
        var hero = battle.PlaceHero(0, 0, row);
        var slot = hero.GetHeroSkill(0)!;

        hero.OnTeamStartTurn(1);
        slot.DeductSkillCost();
        var usable = new List<bool>();
        for (var team = 1; team <= 3; team++)
        {
            hero.OnTeamEndTurn(team % 2 == 1 ? 1 : 2);
            hero.OnTeamStartTurn(team % 2 == 1 ? 2 : 1);
            usable.Add(slot.CanUseSkill());
        }
        Assert.Equal([false, true, true], usable);
    }

    [Fact]
    public void Mana_income_and_moves_come_with_the_own_turn_and_go_with_it()
    {
        (battle.Stage.mana, battle.Stage.inc_mana, battle.Stage.max_mana) = (7, 2, 10);
        var row = battle.Monster(TARGET_TYPE.HERO);
        (row.income, row.LifeRecover) = (5, 30);
        var hero = battle.PlaceHero(0, 0, row);
        var money = hero.Money;
        hero.hpBase = 50;

        hero.OnTeamStartTurn(2);
        Assert.Equal((money, 7), (hero.Money, hero.maxMana));
        hero.OnTeamStartTurn(1);
        hero.OnTeamEndTurn(1);
        hero.OnTeamStartTurn(1);
        Assert.Equal((money + 10, 10, 10, 3, 1), (hero.Money, hero.maxMana, hero.Mana, hero.moveSpeed, hero.GetAttackTime()));

        hero.OnTeamEndTurn(2);
        Assert.Equal((3, 80), (hero.moveSpeed, hero.hpBase));
        hero.OnTeamEndTurn(1);
        Assert.Equal((0, 0, 100), (hero.moveSpeed, hero.GetAttackTime(), hero.hpBase));
    }

    [Fact]
    public void Towers_are_ready_for_every_team_and_the_dead_are_not_healed()
    {
        var tower = battle.Place(battle.Monster(TARGET_TYPE.TOWER), 0, 0);
        tower.isActionAttacked = true;
        tower.OnTeamStartTurn(2);
        Assert.False(tower.isActionAttacked);

        var row = battle.Monster();
        row.LifeRecover = 30;
        var minion = battle.Place(row, 3, 3);
        minion.hpBase = 0;
        minion.isDead = true;
        minion.OnTeamEndTurn(1);
        Assert.Equal(0, minion.hpBase);
    }

    [Fact]
    public void A_changed_skill_turns_back_at_the_next_own_turn()
    {
        var other = battle.Skill(new SkillGameData()).id;
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.Skill[0] = battle.Skill(new SkillGameData { ChangeSkill = [other] }).id;
        var hero = battle.PlaceHero(0, 0, row);

        hero.ChangeOwnSkill(1, 0, true, true);
        hero.ForceUpdateCharAbility();
        Assert.Equal(other, hero.GetHeroSkill(0)!.skillID);
        hero.OnTeamStartTurn(2);
        Assert.Equal(other, hero.GetHeroSkill(0)!.skillID);
        hero.OnTeamStartTurn(1);
        Assert.Equal(row.Skill[0], hero.GetHeroSkill(0)!.skillID);
    }

    [Theory]
    // Sight range of the unit that comes, its distance, whether the hidden one is found at the step, and at the turn's end.
    [InlineData(2, 2, true, true)]
    [InlineData(2, 3, false, false)]
    [InlineData(-1, 1, false, false)]
    public void Whoever_comes_near_finds_the_hidden(int sight, int distance, bool atStep, bool atEnd)
    {
        var veil = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_INVISIBLE });
        var hidden = battle.Place(battle.Monster(), 0, 0, 2);
        var row = battle.Monster();
        row.SightRange = sight;
        var seeker = battle.Place(row, 5, 7);
        Hide();
        seeker.SetPos(new MapVector(distance, 1));
        Assert.Equal(atStep, !hidden.IsMagicInvisible());

        Hide();
        hidden.OnTeamEndTurn(1);
        Assert.Equal(atEnd, !hidden.IsMagicInvisible());

        void Hide()
        {
            hidden.AddBuff(veil.id, hidden);
            hidden.ForceUpdateCharAbility();
        }
    }
}
