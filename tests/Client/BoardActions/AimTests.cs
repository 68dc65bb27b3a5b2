using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class AimTests : IDisposable
{
    private readonly TestBattle battle = new();

    public void Dispose() => battle.Dispose();

    [Theory]
    [InlineData(true, 2, "3,2", true)]
    [InlineData(false, 2, "3,2", false)]
    [InlineData(false, 2, "3,2 3,2", true)]
    [InlineData(false, 2, "3,2 2,3 3,2", false)]
    // Only the unit's own cell: the button is half of the order.
    [InlineData(true, 0, "", true)]
    [InlineData(false, 0, "2,2", true)]
    // Beside the range: aiming is over.
    [InlineData(false, 2, "3,2 5,7 3,2", false)]
    public void A_skill_leaves_at_the_first_or_at_the_second_tap(bool isFast, int shape, string taps, bool isSent)
    {
        GameGlobal.Instance.UseFastSkill = isFast;
        var hero = PlaceHero(new SkillGameData { UseRange = shape, Distance = 2, Target = TARGET_TYPE.MINION | TARGET_TYPE.HERO });
        battle.Place(battle.Monster(), 3, 2, 2);
        battle.Place(battle.Monster(), 2, 3, 2);
        Aim(hero, taps);
        Assert.Equal(isSent, NetBattleQueue.Instance.isSending);
        Assert.True(battle.Board.processor.isIdle);
    }

    [Theory]
    // The foe covers 3,2 to 4,3; the skill reaches two of these cells.
    [InlineData("4,2 4,2", "3,2")]
    [InlineData("4,3 4,3", "3,3")]
    // The second tap means what the first one has marked.
    [InlineData("3,3 4,2", "3,3")]
    public void A_large_foe_is_aimed_at_wherever_it_is_tapped(string taps, string aim)
    {
        GameGlobal.Instance.UseFastSkill = false;
        var hero = PlaceHero(new SkillGameData { UseRange = 4, MiniDistance = 1, Distance = 1, Target = TARGET_TYPE.MINION });
        battle.Place(battle.Monster(TARGET_TYPE.MINION, 1000, 2), 3, 2, 2);
        hero.isAIControl = true;
        Aim(hero, taps);
        battle.RunToEnd();
        Assert.Equal(Cells.Parse(aim), hero.GetOwnSkill(1)!.lastTargetPos);
    }

    [Theory]
    // In reach, but empty, or taken by a unit that the skill isn't for.
    [InlineData("1,2", "12/131 Strike a soldier")]
    [InlineData("2,3", "12/131 Strike a soldier")]
    [InlineData("3,2", "")]
    // Beside the range: aiming is over.
    [InlineData("5,7", "")]
    public void A_tap_in_a_skills_reach_at_nobody_it_can_take_says_so(string tap, string told)
    {
        var spy = new Spy();
        BattleScreens.Instance = spy;
        var hero = PlaceHero(new SkillGameData { UseRange = 2, Distance = 2, Target = TARGET_TYPE.MINION, Tip = "Strike a soldier" });
        battle.Place(battle.Monster(), 3, 2, 2);
        battle.Place(battle.Monster(TARGET_TYPE.TOWER), 2, 3, 2);
        Aim(hero, tap);
        Assert.Equal(told, string.Join(' ', spy.Told.Concat(spy.Reminders)));
    }

    [Theory]
    [InlineData(2, "3,2", "3,2")]
    // On the hero itself the button was the first half of the order.
    [InlineData(0, "", null)]
    public void A_chosen_target_waits_for_a_second_tap(int shape, string taps, string? awaited)
    {
        GameGlobal.Instance.UseFastSkill = false;
        var hero = PlaceHero(new SkillGameData { UseRange = shape, Distance = 2, Target = TARGET_TYPE.MINION | TARGET_TYPE.HERO });
        battle.Place(battle.Monster(), 3, 2, 2);
        Aim(hero, taps);
        Assert.Equal(awaited is null ? null : Cells.Parse(awaited), hero.AwaitedTap);
    }

    [Fact]
    public void The_next_step_is_aimed_from_where_the_first_one_leads()
    {
        var hit = battle.Skill(new SkillGameData { UseRange = 2, MiniDistance = 1, Distance = 1, Target = TARGET_TYPE.MINION, Type = SkillGameData.FLAG_AFTERMOVE });
        var hero = PlaceHero(new SkillGameData { UseRange = 2, Distance = 3, Type = SkillGameData.FLAG_MULTISTEPS_NEW, Target = TARGET_TYPE.SPACE, ShiftSkill = [hit.id] });
        battle.Place(battle.Monster(), 2, 6, 2);
        Aim(hero, "2,5");
        Assert.Equal((new MapVector(2, 5), hit.id), (hero.activeChessPos, hero.activeSkillState!.skillID));
        Assert.Equal("2,6", Cells.Text(hero.mapSkillRange));
        Aim(hero, "2,6 2,6", false);
        Assert.True(NetBattleQueue.Instance.isSending);
        Assert.Equal(hero.chessPosition, hero.activeChessPos);
    }

    [Theory]
    [InlineData("2,3 2,4", "2,4")]
    [InlineData("2,3 2,4 2,3", "2,3")]
    // One point of the unit's and two of the skill's; no jumps.
    [InlineData("2,3 2,4 2,5 2,6", "2,5")]
    [InlineData("2,3 2,5", "2,3")]
    public void A_dash_is_drawn_like_a_walk(string drag, string end)
    {
        var hero = PlaceHero(new SkillGameData { SkillLogic = 611, UseRange = 2, Distance = 5, Type = SkillGameData.FLAG_DISPLACE, Target = TARGET_TYPE.SPACE, SkillParam1 = 2, ShiftSkill = [battle.Skill(new SkillGameData()).id] });
        hero.isAIControl = true;
        hero.AddMoveSpeed(1 - hero.moveSpeed);
        Aim(hero, "");
        hero.OnDragStart(new(2, 2));
        foreach (var cell in drag.Split(' '))
            hero.OnDrag(Cells.Parse(cell));
        hero.OnDragEnd(Cells.Parse(drag[^3..]));
        hero.UpdateGrid();
        hero.OnClick(Cells.Parse(end));
        battle.RunToEnd();
        Assert.Equal(Cells.Parse(end), hero.chessPosition);
    }

    [Fact]
    public void A_shown_cast_waits_for_its_viewer()
    {
        var hero = PlaceHero(new SkillGameData { UseRange = 2, Distance = 2 });
        var slot = hero.GetOwnSkill(1)!;
        var show = new ShowSkillRangeAction(hero, slot);
        show.AddSkillAction(slot.GetAction(AttackType.Skill)!);
        show.AddPosList([new(3, 2)]);
        hero.AddExclusiveAction(show);
        Assert.Equal(31, battle.RunToEnd());
    }

    private CharObject PlaceHero(SkillGameData skill)
    {
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.Skill = [battle.Skill(skill).id];
        var hero = battle.PlaceHero(2, 2, row);
        battle.Scene.UpdateCurrentPlayer(hero);
        hero.StartFocusThis();
        return hero;
    }

    private static void Aim(CharObject hero, string taps, bool fromStart = true)
    {
        if (fromStart)
            hero.PreUseSkillByIndex(1);
        hero.UpdateGrid();
        foreach (var cell in taps.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            hero.OnClick(Cells.Parse(cell));
            hero.UpdateGrid();
        }
    }
}
