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
    [InlineData(false, 2, "3,2", "12/207")]
    [InlineData(true, 2, "3,2", "")]
    // On the hero itself a single tap casts.
    [InlineData(false, 0, "2,2", "")]
    // Out of the skill's reach, though a strike may get there.
    [InlineData(false, 0, "3,2", "12/209")]
    [InlineData(false, 0, "5,7", "12/238")]
    // In reach, but empty, or taken by a unit that the skill isn't for.
    [InlineData(false, 2, "1,2", "12/131")]
    [InlineData(false, 2, "2,3", "12/248")]
    public void A_tap_that_does_nothing_yet_says_why(bool isFast, int shape, string taps, string hints)
    {
        var spy = new Spy();
        BattleScreens.Instance = spy;
        GameGlobal.Instance.UseFastSkill = isFast;
        var hero = PlaceHero(new SkillGameData { UseRange = shape, Distance = 2, Target = TARGET_TYPE.MINION | TARGET_TYPE.HERO }, true);
        battle.Place(battle.Monster(), 3, 2, 2);
        battle.Place(battle.Monster(TARGET_TYPE.TOWER), 2, 3, 2);
        Aim(hero, taps);
        Assert.Equal(hints, string.Join(' ', spy.Told));
    }

    [Theory]
    [InlineData("2,3", "12/246")]
    // Too far for a strike, too.
    [InlineData("2,4", "12/248")]
    public void Who_aims_a_skill_that_fits_nobody_is_told_how_to_strike(string foe, string hint)
    {
        var spy = new Spy();
        BattleScreens.Instance = spy;
        var hero = PlaceHero(new SkillGameData { UseRange = 2, MiniDistance = 1, Distance = 2, Target = TARGET_TYPE.HERO }, true);
        battle.Place(battle.Monster(), Cells.Parse(foe).x, Cells.Parse(foe).y, 2);
        Aim(hero, foe);
        Assert.Equal(hint, Assert.Single(spy.Told));
    }

    [Fact]
    public void Who_taps_the_hero_with_a_skill_for_others_reads_so()
    {
        var spy = new Spy();
        BattleScreens.Instance = spy;
        Aim(PlaceHero(new SkillGameData { UseRange = 2, MiniDistance = 1, Distance = 2, Target = TARGET_TYPE.HERO }, true), "2,2");
        Assert.Equal("12/248", Assert.Single(spy.Told));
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

    [Theory]
    [InlineData("2,3", "12/251")]
    // A foe in reach of a strike, which the aimed dash would run past.
    [InlineData("3,2", "12/246")]
    public void Who_taps_where_a_dash_has_to_be_drawn_is_told_again(string tap, string hint)
    {
        var spy = new Spy();
        BattleScreens.Instance = spy;
        var hero = PlaceHero(new SkillGameData { SkillLogic = 611, UseRange = 2, Distance = 5, Type = SkillGameData.FLAG_DISPLACE | SkillGameData.FLAG_CANPASSENEMY, Target = TARGET_TYPE.SPACE, SkillParam1 = 2, Tip = "Draw it" }, true);
        battle.Place(battle.Monster(), 3, 2, 2);
        Aim(hero, tap);
        Assert.Equal(("Draw it", hint), (Assert.Single(spy.Reminders), string.Join(' ', spy.Told)));
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(4, false)]
    public void A_dash_on_the_spot_is_cast_only_where_it_strikes(int foe, bool isCast)
    {
        var spy = new Spy();
        BattleScreens.Instance = spy;
        var hero = PlaceHero(new SkillGameData { SkillLogic = 611, UseRange = 2, Distance = 5, Type = SkillGameData.FLAG_DISPLACE, Target = TARGET_TYPE.SPACE, FireRange = 1, AffectTeam = 2, AffectTarget = TARGET_TYPE.MINION, SkillParam1 = 2, Tip = "Draw it" }, true);
        battle.Place(battle.Monster(), foe, 2, 2);
        (hero.GetOwnSkill(1)!.lastCasterPos, hero.GetOwnSkill(1)!.lastTargetPos) = (new(2, 2), new(3, 2));
        Aim(hero, "2,2 2,2");
        Assert.Equal((isCast, !isCast), (NetBattleQueue.Instance.isSending, spy.Reminders.Contains("Draw it")));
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

    private CharObject PlaceHero(SkillGameData skill, bool strikes = false)
    {
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.Skill = [battle.Skill(skill).id];
        if (strikes)
            row.AttackSkill = battle.Skill(new SkillGameData { UseRange = 2, MiniDistance = 1, Distance = 1, Type = SkillGameData.FLAG_NORMALATTACK }).id;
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
