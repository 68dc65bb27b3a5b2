using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class ThreatTests : IDisposable
{
    private const int LINES = 2;
    private const int DISC = 9;

    private readonly TestBattle battle = new();

    public void Dispose() => battle.Dispose();

    [Fact]
    public void A_unit_threatens_what_it_reaches_standing_and_after_a_move()
    {
        var attack = Skill(10, LINES, 1);
        var row = battle.Monster();
        (row.AttackSkill, row.Speed) = (attack.id, 1);
        var unit = battle.Place(row, 0, 0);
        unit.CacuAttackTable();

        Assert.Equal("0,1=10 1,0=10", Text(unit.AttackTableNoMove));
        // From 0,0, from 0,1 and from 1,0. Areas of one skill don't add up.
        Assert.Equal("0,0=10 0,1=10 0,2=10 1,0=10 1,1=10 2,0=10", Text(unit.AttackTable));

        // Without attacks left only the next turn's count.
        unit.isActionAttacked = true;
        unit.CacuAttackTable();
        Assert.Equal("", Text(unit.AttackTableNoMove));
        Assert.Contains("1,1=10", Text(unit.AttackTable));
    }

    [Fact]
    public void Hero_skills_count_by_the_share_that_the_mana_pays_for()
    {
        // Twice 3 mana and once 5: 11 for a full round, of which 4 are there.
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.Speed = 0;
        row.Skill[0] = Skill(100, LINES, 1, mana: 3, uses: 2).id;
        row.Skill[1] = Skill(1000, DISC, 1, mana: 5, uses: 1).id;
        battle.Stage.mana = 4;
        battle.Stage.inc_mana = 0;
        var hero = battle.PlaceHero(2, 2, row);
        hero.OnTeamStartTurn(1);
        hero.SetMana(2);
        hero.CacuAttackTable();

        Assert.Equal(4, hero.maxMana);
        Assert.Equal((int)(100 * (4 / 11.0)) + (int)(1000 * (4 / 11.0)), hero.AttackTable[2, 3]);
        Assert.Equal((int)(100 * (2 / 11.0)) + (int)(1000 * (2 / 11.0)), hero.AttackTableNoMove[2, 3]);
        Assert.Equal((int)(1000 * (4 / 11.0)), hero.AttackTable[3, 3]);
    }

    [Fact]
    public void Towers_count_three_times_after_the_cut_and_teams_add_up()
    {
        var tower = battle.Monster(TARGET_TYPE.TOWER);
        (tower.AttackSkill, tower.Speed) = (Skill(7, LINES, 1).id, 0);
        var units = new[] { battle.Place(tower, 2, 2), battle.Place(tower, 2, 4) };
        var scratch = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];
        units[0].ai_AddSkillList(battle.Board.CharList[0].GetAttackSkill()!.skillData!, new(0, 0), scratch, 0.5);
        units[0].CacuAttackTable();

        Assert.Equal("0,1=9 1,0=9", Text(scratch));
        var team = battle.Battle.GetBattleTeam(1)!;
        Assert.Equal((42, 21, 42), (team.AttackTable[2, 3], team.AttackTable[1, 2], team.AttackTower[2, 3]));
    }

    [Fact]
    public void A_fallen_hero_threatens_from_where_it_rises_until_no_tower_is_left()
    {
        // Computers felled a hero and then waited beside the place where it came back.
        foreach (var place in new MapVector[] { new(1, 0), new(4, 0) })
            battle.Battle.EventManager!.AddTagPosition(5, place, 1);
        battle.Place(battle.Monster(TARGET_TYPE.TOWER), 0, 7).chessTag = 1001;
        var row = battle.Monster(TARGET_TYPE.HERO);
        (row.AttackSkill, row.Speed) = (Skill(10, LINES, 1).id, 0);
        var hero = battle.PlaceHero(2, 5, row);
        hero.chessTag = 5;
        var threat = battle.Battle.GetBattleTeam(1)!.AttackTable;
        hero.CacuAttackTable();
        Assert.Equal("1,5=10 2,4=10 2,6=10 3,5=10", Text(threat));

        // It may rise on either place.
        hero.Dead(null, 0);
        Assert.Equal("0,0=10 1,1=10 2,0=10 3,0=10 4,1=10 5,0=10", Text(threat));
        battle.RunToEnd();
        battle.Scene.OnRebornTurn(1);
        battle.Run();
        Assert.Equal(hero.chessPosition.x == 1 ? "0,0=10 1,1=10 2,0=10" : "3,0=10 4,1=10 5,0=10", Text(threat));

        hero.Dead(null, 0);
        Assert.Equal("", Text(threat));
    }

    [Fact]
    public void Known_ranges_are_those_that_the_skill_gives_itself()
    {
        // Every shape from every cell, for small and large units, against a cast that is worked out on the spot.
        for (var volume = 1; volume <= 2; volume++)
        {
            var unit = battle.Place(battle.Monster(volume: volume), 1, 1);
            for (var shape = 0; shape <= 13; shape++)
            {
                var row = Skill(1, shape == 5 || shape == 11 || shape == 13 ? LINES : shape, 2);
                (row.FireRange, row.DamageDistance) = (shape, 2);
                var table = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];
                unit.ai_AddSkillList(row, new(3, 4), table, 1);
                Array.Clear(table);
                unit.ai_AddSkillList(row, new(3, 4), table, 1);

                var action = new Skill_0000(unit);
                action.SetSkillData(row);
                var expected = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];
                foreach (var target in action.GetAttackRange(new(3, 4)))
                {
                    foreach (var cell in action.GetSkillFireRange(new(3, 4), target.position))
                        expected[cell.position.x, cell.position.y] = 1;
                }
                Assert.Equal(Text(expected), Text(table));
            }
        }
    }

    [Theory]
    [InlineData(611)]
    [InlineData(732)]
    [InlineData(733)]
    [InlineData(736)]
    public void A_threat_is_the_same_whatever_a_person_aims_at(int logic)
    {
        // Only one client knows of the aim, and computers decide by these maps on all of them.
        var row = Skill(1, LINES, 1);
        (row.SkillLogic, row.FireRange, row.DamageDistance) = (logic, LINES, 1);
        var hero = battle.PlaceHero(2, 2, battle.Monster(TARGET_TYPE.HERO));
        var threat = FindThreat();
        Assert.NotEqual("", threat);
        hero._activeSkillPosList.Add([new(5, 5)]);
        Assert.Equal(threat, FindThreat());

        string FindThreat()
        {
            var table = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];
            hero.ai_AddSkillList(row, hero.chessPosition, table, 1);
            return Text(table);
        }
    }

    private SkillGameData Skill(int damage, int shape, int distance, int mana = 0, int uses = 0) => battle.Skill(new SkillGameData
    {
        VAttackDamage = damage,
        UseRange = shape,
        MiniDistance = 1,
        Distance = distance,
        FireRange = 1,
        NeedMp = mana,
        MaxUse = uses,
        Target = TARGET_TYPE.MINION | TARGET_TYPE.HERO,
        AffectTarget = TARGET_TYPE.MINION | TARGET_TYPE.HERO,
    });

    private static string Text(int[,] table)
    {
        var cells = new List<string>();
        for (var x = 0; x < MapVector.MAP_WIDTH; x++)
        {
            for (var y = 0; y < MapVector.MAP_HEIGHT; y++)
            {
                if (table[x, y] != 0)
                    cells.Add($"{x},{y}={table[x, y]}");
            }
        }
        return string.Join(" ", cells);
    }
}
