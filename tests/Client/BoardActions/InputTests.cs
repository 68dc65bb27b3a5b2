using Runemarch.Client.Battle.Board;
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

    [Fact]
    public void A_way_whose_end_a_friend_has_taken_is_drawn_anew_and_shoves_nobody()
    {
        Enter("t2,4");
        battle.Place(battle.Monster(), 2, 4);
        hero.MarkRangesDirty();
        hero.UpdateGrid();
        Enter("t2,4");
        Assert.Equal(("2,2 2,3", false), (Cells.Text(hero._pathRecord), NetBattleQueue.Instance.isSending));
        Enter("t2,3");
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

    [Fact]
    public void With_a_path_drawn_a_tap_on_an_enemy_leads_towards_it()
    {
        battle.Place(battle.Monster(), 2, 4, 2);
        hero.AddBuff(battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_CAN_PASS_ENEMY }).id, hero);
        hero.ForceUpdateCharAbility();
        hero.MarkMoveRangeDirty();
        hero.UpdateGrid();
        Enter("t3,2 t2,4");
        Assert.Equal("2,2 2,3", Cells.Text(hero._pathRecord));
    }

    [Fact]
    public void A_drawn_way_waits_for_a_tap_where_it_ends()
    {
        Enter("t2,4");
        Assert.Equal(new MapVector(2, 4), hero.AwaitedTap);
        Enter("t2,4");
        Assert.Null(hero.AwaitedTap);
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
