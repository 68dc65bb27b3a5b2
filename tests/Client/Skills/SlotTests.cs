using Xunit;

namespace Runemarch.Tests.Client.Skills;

public class SlotTests
{
    [Theory]
    // u: used, s: a team's turn starts, e: one ends. The answer: can it be used now, after each of them?
    [InlineData(0, 1, "ues", "yny")]
    [InlineData(0, 2, "ueses", "ynnny")]
    [InlineData(1, 0, "ues", "nyy")]
    [InlineData(2, 0, "uue", "yny")]
    [InlineData(1, 3, "ueseses", "nnnnnny")]
    public void Cooldowns_run_in_team_turns(int maxUse, int coldDown, string events, string usable)
    {
        using var field = new CastField();
        var slot = field.Learn(field.Skill(row => (row.MaxUse, row.ColdDown) = (maxUse, coldDown)));
        var seen = "";
        foreach (var happens in events)
        {
            if (happens == 'u')
                slot.DeductSkillCost();
            else if (happens == 's')
                slot.OnTurnStart();
            else
                slot.OnTurnEnd();
            seen += slot.CanUseSkill() ? 'y' : 'n';
        }
        Assert.Equal(usable, seen);
    }

    [Theory]
    [InlineData(0, true, true)]
    [InlineData(1, true, false)]
    [InlineData(2, false, true)]
    public void Some_skills_wait_for_the_right_team(int release, bool inOwnTurn, bool inTheirs)
    {
        using var field = new CastField();
        var row = field.Skill(row => row.Release = release);
        var slot = field.Learn(row);
        Assert.Equal(inOwnTurn, slot.CanUseSkill());
        field.Battle.Battle.SwitchToNextTeam();
        Assert.Equal(inTheirs, slot.CanUseSkill());
        // A slot outside the hero's six never waits.
        Assert.True(field.Caster.GetSkillState(row.id)!.CanUseSkill());
    }

    [Fact]
    public void A_skill_turns_into_the_next_one_and_back()
    {
        using var field = new CastField();
        var last = field.Skill();
        var second = field.Skill(row => row.ChangeSkill = [last.id]);
        var first = field.Skill(row => (row.ChangeSkill, row.ColdDown, row.MaxUse) = ([second.id, last.id], 5, 1));
        var target = CastField.At(field.Enemy("2,4"));
        var slot = field.Learn(first);
        var seen = new List<int>();
        for (var i = 0; i < 3; i++)
        {
            field.Cast(slot.skillData!, target);
            field.Caster.ForceUpdateCharAbility();
            seen.Add(slot.skillID);
        }
        Assert.Equal([second.id, last.id, first.id], seen);
    }
}
