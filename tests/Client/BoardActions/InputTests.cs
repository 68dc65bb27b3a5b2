using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class InputTests : IDisposable
{
    private readonly TestBattle battle = new();
    private readonly MonsterGameData row;
    private readonly CharObject hero;

    public InputTests()
    {
        row = battle.Monster(TARGET_TYPE.HERO);
        row.AttackSkill = battle.Skill(new SkillGameData { UseRange = 2, MiniDistance = 1, Distance = 1, Type = SkillGameData.FLAG_NORMALATTACK }).id;
        hero = battle.PlaceHero(2, 2, row);
        battle.Scene.UpdateCurrentPlayer(hero);
        hero.StartFocusThis();
        hero.UpdateGrid();
    }

    public void Dispose() => battle.Dispose();

    [Theory]
    // s: drag start, d: drag step, e: drag end, t: tap. The path that is drawn afterwards.
    [InlineData("s2,2 d2,3 d2,4 d2,5", "2,2 2,3 2,4 2,5")]
    // Back one cell; a fourth step is planned anew as a shortest way.
    [InlineData("s2,2 d2,3 d2,4 d2,3", "2,2 2,3")]
    [InlineData("s2,2 d2,3 d3,3 d3,2 d4,2", "2,2 3,2 4,2")]
    [InlineData("s2,2 d2,3 d4,3", "2,2 3,2 4,2 4,3")]
    // Cells out of reach or off the path change nothing; a start beside the path drops it.
    [InlineData("s2,2 d2,3 d5,7", "2,2 2,3")]
    [InlineData("s2,2 d2,3 d2,4 s2,3", "2,2 2,3")]
    [InlineData("s2,2 d2,3 d2,4 s5,5", "")]
    [InlineData("s2,2 e2,2", "")]
    [InlineData("t2,4", "2,2 2,3 2,4")]
    [InlineData("t2,4 t3,2", "2,2 3,2")]
    [InlineData("t2,4 t5,7", "")]
    public void A_path_follows_the_finger(string input, string path)
    {
        Enter(input);
        Assert.Equal(path, Cells.Text(hero._pathRecord));
        Assert.Equal(new MapVector(2, 2), hero.chessPosition);
    }

    [Fact]
    public void A_path_can_cross_a_friend_and_not_end_on_one()
    {
        battle.Place(battle.Monster(), 2, 3);
        hero.MarkMoveRangeDirty();
        hero.UpdateGrid();
        Enter("s2,2 d2,3 d2,4");
        Assert.Equal("2,2 2,3 2,4", Cells.Text(hero._pathRecord));
        Enter("d2,3 e2,3");
        Assert.Empty(hero._pathRecord);
    }

    [Theory]
    // The way to a friend ends before it, and the second tap falls where the first one did.
    [InlineData("t2,4 t2,4", true)]
    [InlineData("t2,4 t2,3", true)]
    // By then another way is drawn.
    [InlineData("t2,4 s2,2 d3,2 t2,4", false)]
    [InlineData("t2,4 t3,2 t2,4", false)]
    public void Two_taps_on_a_friend_walk_to_it(string input, bool isSent)
    {
        battle.Place(battle.Monster(), 2, 4);
        hero.MarkMoveRangeDirty();
        hero.UpdateGrid();
        Enter(input);
        Assert.Equal(isSent, NetBattleQueue.Instance.isSending);
    }

    [Fact]
    public void A_way_whose_end_a_friend_has_taken_is_drawn_anew_and_shoves_nobody()
    {
        Enter("t2,4");
        battle.Place(battle.Monster(), 2, 4);
        hero.MarkRangesDirty();
        hero.UpdateGrid();
        Enter("t2,4");
        Assert.Equal(("2,2 2,3", false), (Cells.Text(hero._pathRecord), NetBattleQueue.Instance.isSending));
        Enter("t2,4");
        Assert.True(NetBattleQueue.Instance.isSending);
    }

    [Fact]
    public void A_path_that_no_longer_holds_is_dropped_at_the_next_repaint()
    {
        Enter("t2,4");
        battle.Place(battle.Monster(), 2, 3, 2);
        hero.MarkRangesDirty();
        hero.UpdateGrid();
        Assert.Empty(hero._pathRecord);
    }

    [Fact]
    public void A_second_tap_sends_the_move_and_nothing_moves_before_it_comes_back()
    {
        Enter("t2,4 t2,4");
        Assert.True(NetBattleQueue.Instance.isSending);
        battle.RunToEnd();
        Assert.Equal((new MapVector(2, 2), 0), (hero.chessPosition, hero._pathRecord.Count));

        battle.Scene.ReceiveMoveResponse(hero.objID, [new(2, 3), new(2, 4)]);
        Assert.Equal(0, hero.moveSpeed);
        battle.RunToEnd();
        Assert.Equal(new MapVector(2, 4), hero.chessPosition);
        battle.Scene.ReceiveMoveResponse(hero.objID, [new(2, 3)]);
        battle.RunToEnd();
        Assert.Equal(new MapVector(2, 4), hero.chessPosition);
    }

    [Fact]
    public void A_tap_on_an_enemy_in_reach_attacks_and_with_a_path_it_plans()
    {
        battle.Place(battle.Monster(), 2, 3, 2);
        hero.MarkMoveRangeDirty();
        hero.UpdateGrid();
        Enter("t2,3");
        Assert.True(NetBattleQueue.Instance.isSending);
        Enter("t3,2 t2,3");
        Assert.Empty(hero._pathRecord);
    }

    [Theory]
    [InlineData("t2,4", "12/206")]
    [InlineData("s2,2 d2,3 e2,3", "12/206")]
    // A foe beside the path's end is tapped, and the walk is gone.
    [InlineData("t2,4 t3,4", "12/206 12/252")]
    [InlineData("t2,4 t5,7", "12/206")]
    // In reach from where the hero stands, it is struck by one more tap.
    [InlineData("t2,4 t2,1", "12/206 12/209")]
    [InlineData("t3,4", "12/252")]
    // Who has confirmed a walk knows how.
    [InlineData("t2,4 t2,4 t3,2", "12/206")]
    public void A_walk_that_waits_for_its_second_tap_says_so(string input, string hints)
    {
        var spy = new Spy();
        BattleScreens.Instance = spy;
        battle.Place(battle.Monster(), 3, 4, 2);
        battle.Place(battle.Monster(), 2, 1, 2);
        hero.MarkMoveRangeDirty();
        hero.UpdateGrid();
        Enter(input);
        Assert.Equal(hints, string.Join(' ', spy.Told));
    }

    [Theory]
    [InlineData("3,2")]
    [InlineData("4,3")]
    public void A_tap_anywhere_on_a_large_foe_strikes_it(string cell)
    {
        battle.Place(battle.Monster(TARGET_TYPE.MINION, 1000, 2), 3, 2, 2);
        Enter($"t{cell}");
        Assert.True(NetBattleQueue.Instance.isSending);
    }

    [Fact]
    public void Who_has_struck_or_walked_reads_why_a_tap_does_nothing()
    {
        var spy = new Spy();
        BattleScreens.Instance = spy;
        battle.Place(battle.Monster(), 2, 3, 2);
        battle.Scene.ReceiveAttackResponse(hero.objID, new MapVector(2, 3));
        battle.RunToEnd();
        hero.UpdateGrid();
        Enter("t2,3 t5,7");
        battle.Place(battle.Monster(), 4, 4, 2);
        Enter("t4,4");
        hero.isActionMoved = true;
        hero.MarkMoveRangeDirty();
        hero.UpdateGrid();
        Enter("t3,2");
        BattleGlobal.Instance.SwitchToNextTeam();
        Enter("t2,3 t3,2");
        Assert.Equal(["12/240", "12/267"], spy.Told);
    }

    [Theory]
    [InlineData(BuffGameData.FLAG_NO_MOVE, "t2,4", "12/232")]
    [InlineData(BuffGameData.FLAG_NO_MOVE | BuffGameData.FLAG_NO_ATTACK, "t2,3", "12/250")]
    public void Who_is_held_reads_why_a_tap_leads_nowhere(int flags, string tap, string hint)
    {
        var spy = new Spy();
        BattleScreens.Instance = spy;
        battle.Place(battle.Monster(), 2, 3, 2);
        hero.AddBuff(battle.Buff(new BuffGameData { Flag = flags }).id, hero);
        hero.ForceUpdateCharAbility();
        hero.UpdateGrid();
        Enter(tap);
        Assert.Equal([hint], spy.Told);
    }

    private void Enter(string input)
    {
        foreach (var touch in input.Split(' '))
        {
            var cell = Cells.Parse(touch[1..]);
            switch (touch[0])
            {
                case 's':
                    hero.OnDragStart(cell); break;
                case 'd':
                    hero.OnDrag(cell); break;
                case 'e':
                    hero.OnDragEnd(cell); break;
                default:
                    hero.OnClick(cell); break;
            }
        }
    }
}
