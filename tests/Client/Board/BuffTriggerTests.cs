/*
 * Checks when a buff casts the skill of its row, which is seen in the usedTimes of the owner's
 * skill slot. The main test is driven by a table: each row names a trigger and a series of
 * happenings, which Happen turns into calls on units while Count adds up the casts after each. Two
 * further tests cover whose turn counts for a neutral trap, and how cooldown limits casts from
 * turns and from moves.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class BuffTriggerTests
{
    private const int OtherSkill = 120;

    // The row's argument, what happens to the owner, and how often the buff casts its skill.
    public static TheoryData<int, int, string, int> Moments => new()
    {
        { BUFF_TRIGGER.INSTANT, 0, "", 1 },
        { BUFF_TRIGGER.INSTANT, 0, "apply", 2 },
        { BUFF_TRIGGER.EVERYMOVE, 0, "pass step", 2 },
        { BUFF_TRIGGER.MY_TURN_START, 0, "start1 start2", 1 },
        { BUFF_TRIGGER.ENEMY_TURN_START, 0, "start1 start2 start2", 2 },
        { BUFF_TRIGGER.ANY_TURN_START, 0, "start1 start2", 2 },
        { BUFF_TRIGGER.MY_TURN_END, 0, "end1 end2", 1 },
        { BUFF_TRIGGER.ENEMY_TURN_END, 0, "end2 end1 end2", 2 },
        { BUFF_TRIGGER.ANY_TURN_END, 0, "end1 end2", 2 },
        { BUFF_TRIGGER.NORMAL_ATTACK, 0, "attack cast", 1 },
        { BUFF_TRIGGER.ON_ATTACKED, 0, "hurt", 1 },
        { BUFF_TRIGGER.SELF_DIE, 0, "die", 1 },
        { BUFF_TRIGGER.TARGET_DIE, 0, "killByAttack killBySkill", 2 },
        { BUFF_TRIGGER.KILL_BY_ATTACK, 0, "killByAttack killBySkill", 1 },
        { BUFF_TRIGGER.KILL_BY_SKILL, 0, "killByAttack killBySkill", 1 },
        { BUFF_TRIGGER.KILL_BY_SKILL, 7, "killBySkill", 0 },
        { BUFF_TRIGGER.USE_SKILL, 0, "use120 use121 use5", 3 },
        { BUFF_TRIGGER.USE_SKILL, OtherSkill, "use120 use121 use5", 2 },
        { BUFF_TRIGGER.AFTER_DAMAGE, 0, "cast miss", 1 },
        { BUFF_TRIGGER.WHEN_BUFF_DIE, 0, "remove", 1 },
        { BUFF_TRIGGER.MY_REBORN_TURN, 0, "reborn1 reborn2", 1 },
        { BUFF_TRIGGER.SELF_DIE_BEFORE, 0, "die", 1 },
        { BUFF_TRIGGER.ON_ALLY_KILL, 0, "allyKills enemyKills", 1 },
        { BUFF_TRIGGER.ON_ENEMY_KILL, 0, "allyKills enemyKills", 1 },
        { BUFF_TRIGGER.CONVER_PROPERTY, 0, "start1 end1 cast", 0 },
    };

    [Theory]
    [MemberData(nameof(Moments))]
    public void A_buff_casts_its_skill_at_its_moment(int trigger, int argument, string happenings, int casts)
    {
        using var battle = new TestBattle();
        battle.Skill(new SkillGameData { id = OtherSkill });
        // Skill 121 refers to 120 through refID, so a trigger that waits for 120 answers both. Of
        // "use120 use121 use5" that makes 2 casts.
        battle.Skill(new SkillGameData { id = 121, refID = OtherSkill });
        var skill = battle.Skill(new SkillGameData { Target = TARGET_TYPE.MINION });
        var buff = battle.Buff(new BuffGameData { TriggerTime = trigger, TriggerArg = argument, TriggerSkill = skill.id, TrigSkillCaster = 1 });
        // With 1000 hit points the units survive the hits of 1, and only "die" with its 9999
        // kills.
        var minion = battle.Monster(hp: 1000);
        var (unit, friend, foe) = (battle.Place(minion, 2, 2), battle.Place(minion, 0, 0), battle.Place(minion, 5, 7, 2));
        var casted = 0;
        unit.AddBuff(buff.id, unit);
        // Counted once before anything happens, because an INSTANT buff casts as soon as it is
        // added.
        Count();
        foreach (var happening in happenings.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            Happen(happening);
            Count();
        }
        Assert.Equal(casts, casted);

        // Clears the counter after reading it, so no cast is added twice and uses from one
        // happening can't stand in the way of the next. The slot is read before RunToEnd lets the
        // queued work finish, so whatever that work casts shows up in the following count.
        void Count()
        {
            var slot = unit.GetSkillState(skill.id)!;
            casted += slot.usedTimes;
            slot.ClearUsedTimes();
            battle.RunToEnd();
        }

        // One hit point, so a hit of 9 surely kills. The same cell serves again since the one
        // before is dead by then.
        CharObject Prey(int team) => battle.Place(battle.Monster(hp: 1), 5, 0, team);

        void Happen(string what)
        {
            switch (what)
            {
                case "apply":
                    unit.AddBuff(buff.id, unit); break;
                case "pass":
                    unit.SetPassPos(new MapVector(2, 3), false); break;
                case "step":
                    unit.SetPos(new MapVector(2, 4)); break;
                case "start1" or "start2":
                    // The last character is the team's number: "start2" gives 2.
                    unit.OnTeamStartTurn(what[^1] - '0'); break;
                case "end1" or "end2":
                    unit.OnTeamEndTurn(what[^1] - '0'); break;
                case "reborn1" or "reborn2":
                    unit.OnRebornTurn(what[^1] - '0'); break;
                case "attack":
                    DamageTests.Hit(unit, foe, 1, AttackType.Attack); break;
                case "cast":
                    DamageTests.Hit(unit, foe, 1); break;
                case "miss":
                    // A hit of 0 damage still goes through the whole path, but mustn't count for
                    // AFTER_DAMAGE.
                    DamageTests.Hit(unit, foe, 0); break;
                case "hurt":
                    DamageTests.Hit(foe, unit, 1); break;
                case "die":
                    DamageTests.Hit(foe, unit, 9999); break;
                case "killByAttack":
                    // An AttackExt counts as an attack when it kills, whereas the default kind of
                    // Hit counts as a skill.
                    DamageTests.Hit(unit, Prey(2), 9, AttackType.AttackExt); break;
                case "killBySkill":
                    DamageTests.Hit(unit, Prey(2), 9); break;
                case "use120" or "use121" or "use5":
                    // Everything after "use" is the ID of the skill, so "use121" gives 121.
                    unit.OnUseSkill(int.Parse(what[3..])); break;
                case "remove":
                    unit.RemoveBuff(buff.id, 1); break;
                case "allyKills":
                    DamageTests.Hit(friend, Prey(2), 9); break;
                case "enemyKills":
                    DamageTests.Hit(foe, Prey(1), 9); break;
                default:
                    // A misspelt happening fails loudly; otherwise a row that expects 0 casts
                    // would pass without testing anything.
                    throw new ArgumentException(what);
            }
        }
    }

    [Theory]
    // A neutral trap that a unit of team 1 has given its buff, at the start of each team's turn.
    [InlineData(BUFF_TRIGGER.MY_TURN_START, 1, 0)]
    [InlineData(BUFF_TRIGGER.MY_TURN_START, 2, 1)]
    [InlineData(BUFF_TRIGGER.ENEMY_TURN_START, 1, 1)]
    public void A_trap_counts_its_makers_foes_as_its_own(int trigger, int team, int casts)
    {
        using var battle = new TestBattle();
        var skill = battle.Skill(new SkillGameData());
        var buff = battle.Buff(new BuffGameData { TriggerTime = trigger, TriggerSkill = skill.id });
        var maker = battle.Place(battle.Monster(), 0, 0);
        // The trap has no team, so the sides are taken from the maker in team 1: the start of team
        // 2 is "my turn" for the trap, and that of team 1 the enemy's.
        var trap = battle.Place(battle.Monster(TARGET_TYPE.TRAP, flag: MonsterGameData.FLAG_NO_TEAM), 3, 3);
        trap.AddBuff(buff.id, maker);
        trap.OnTeamStartTurn(team);
        Assert.Equal(casts, (int)trap.GetSkillState(skill.id)!.usedTimes);
    }

    [Fact]
    public void A_skill_that_cools_down_waits_except_after_a_move()
    {
        using var battle = new TestBattle();
        // Both buffs cast the same skill, so they share one slot with a single use and a cooldown
        // of 3.
        var skill = battle.Skill(new SkillGameData { MaxUse = 1, ColdDown = 3, Target = TARGET_TYPE.SPACE | TARGET_TYPE.MINION });
        var turn = battle.Buff(new BuffGameData { TriggerTime = BUFF_TRIGGER.ANY_TURN_START, TriggerSkill = skill.id, TrigSkillCaster = 1 });
        var move = battle.Buff(new BuffGameData { TriggerTime = BUFF_TRIGGER.MOVEEND, TriggerSkill = skill.id, TrigSkillCaster = 1 });
        var unit = battle.Place(battle.Monster(), 0, 0);
        unit.AddBuff(turn.id, unit);
        unit.AddBuff(move.id, unit);
        // The second start of a turn finds the skill cooling down and casts nothing, so usedTimes
        // stays at 1.
        unit.OnTurnStart();
        unit.OnTurnStart();
        var slot = unit.GetSkillState(skill.id)!;
        Assert.Equal(1, (int)slot.usedTimes);
        // Each move casts in spite of the cooldown, and 1 + 2 makes 3.
        unit.SetPos(new MapVector(0, 1));
        unit.SetPos(new MapVector(0, 2));
        Assert.Equal(3, (int)slot.usedTimes);
    }
}
