using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class RegistryTests
{
    [Fact]
    public void Every_try_uses_up_an_id()
    {
        using var battle = new TestBattle();
        var good = battle.Monster();
        var odd = battle.Monster();
        odd.logicid = 5;
        Assert.Equal(1, battle.Board.CreateCharObj(good.id, MapVector.zero)!.objID);
        Assert.Null(battle.Board.CreateCharObj(9999, MapVector.zero));
        Assert.Null(battle.Board.CreateCharObj(odd.id, MapVector.zero));
        Assert.Equal(4, battle.Board.CreateCharObj(good.id, MapVector.zero)!.objID);
        Assert.Empty(battle.Board.ObjList);
    }

    [Fact]
    public void Units_wait_for_the_start_and_heroes_enter_the_players_first()
    {
        using var battle = new TestBattle(isShown: true);
        battle.Scene.curState = PhaseState.SetHero;
        var mate = new BattlePlayer(8, 0, "", 0);
        var foe = new BattlePlayer(9, 0, "", 0);
        battle.Battle.AddPlayer(mate, 1, false);
        battle.Battle.AddPlayer(foe, 2, false);
        var row = battle.Monster(TARGET_TYPE.HERO);
        var heroes = new[] { foe, mate, battle.Player }.Select(player => battle.Board.PreloadPlayerObject(row.id, MapVector.zero, player)!).ToList();
        var minion = battle.Board.PreloadComObject(battle.Monster().id, MapVector.one, 2)!;
        Assert.All(heroes, static hero => Assert.False(hero.isAIControl));

        battle.Scene.curState = PhaseState.Start;
        var order = new List<uint>();
        for (var frame = 0; frame < 9; frame++)
        {
            battle.Run();
            Assert.True(IsShown(minion));
            order.AddRange(heroes.Where(hero => IsShown(hero) && !order.Contains(hero.ownPlayerID)).Select(static hero => hero.ownPlayerID));
        }
        Assert.Equal([7u, 8u, 9u], order);
        Assert.Equal((100, 0, 3), (minion.hpBase, minion.moveSpeed, minion.moveMax));
        // Already on the board: it enters at once.
        Assert.True(IsShown(battle.Board.PreloadComObject(minion.dataID, MapVector.one, 2)!));

        static bool IsShown(CharObject unit) => unit.GetRoot()!.LocalPosition.X > -50;
    }

    [Fact]
    public void A_lost_players_hero_stays_with_the_computer()
    {
        using var battle = new TestBattle();
        battle.Player.SetLose();
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.aimode = 4;
        Assert.True(battle.Board.PreloadPlayerObject(row.id, MapVector.zero, battle.Player)!.isAIControl);
        battle.Player.ClearLose();
        Assert.False(battle.Board.PreloadPlayerObject(row.id, MapVector.zero, battle.Player)!.isAIControl);
    }

    [Fact]
    public void Lookups_answer_in_order_of_creation()
    {
        using var battle = new TestBattle();
        var ghost = battle.Place(battle.Monster(flag: MonsterGameData.FLAG_NO_COLLIDER), 1, 1);
        var large = battle.Place(battle.Monster(volume: 2), 0, 0);
        var dead = battle.Place(battle.Monster(), 1, 1, 2);
        dead.isDead = true;
        var hero = battle.PlaceHero(1, 1);
        var cell = new MapVector(1, 1);
        Assert.Equal([ghost, large, dead, hero], battle.Board.GetObjectsByPos(cell));
        Assert.Equal([ghost, large, hero], battle.Board.GetCharObjsByPos(cell));
        Assert.Equal([large, hero], battle.Board.GetColliderChar(cell));
        Assert.Equal([ghost, large, hero], battle.Board.GetObjectByTeam(1));
        Assert.Equal([hero], battle.Board.GetHeroByPID(7));
        Assert.Same(hero, battle.Board.FindNextPlayer(7, TARGET_TYPE.HERO));
        Assert.Null(battle.Board.FindNextPlayer(7, TARGET_TYPE.TOWER));
        Assert.Same(ghost, battle.Board.FindNextEnemy(7, TARGET_TYPE.MINION));
    }

    [Fact]
    public void A_removed_unit_leaves_in_that_frame_and_its_models_a_turn_later()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0);
        unit.SetRemoveTime(0);
        battle.Run();
        Assert.Empty(battle.Board.ObjList);
        Assert.False(unit.IsDestroyed());
        battle.Battle.SwitchToNextTeam();
        battle.Run();
        Assert.True(unit.IsDestroyed());

        var other = battle.Place(battle.Monster(), 0, 0);
        battle.Board.RemoveAll();
        Assert.Equal((0, true), (battle.Board.CharList.Count, other.IsDestroyed()));
    }

    [Fact]
    public void Patterns_of_the_board_are_found()
    {
        using var battle = new TestBattle();
        var actor = battle.Place(battle.Monster(), 2, 2);
        var foe = battle.Place(battle.Monster(TARGET_TYPE.TOWER, flag: MonsterGameData.FLAG_BOSS), 2, 3, 2);
        SpecialCaseDataPacket.Fill(
            Case(1, (0, 1, 2, 0, 0, 0)),
            Case(1, (0, 1, 3, TARGET_TYPE.TOWER, MonsterGameData.FLAG_BOSS, foe.dataID), (1, 0, 1, 0, 0, 0)),
            Case(2, (0, 1, 3, TARGET_TYPE.HERO, 0, 0)),
            Case(3));
        Assert.True(SpecialCase.CheckSpecialCase(actor, actor.chessPosition, 1));
        // One column on there is nobody, and at the edge the cell beside it is missing.
        Assert.False(SpecialCase.CheckSpecialCase(actor, new MapVector(3, 2), 1));
        Assert.False(SpecialCase.CheckSpecialCase(actor, actor.chessPosition, 2));
        Assert.True(SpecialCase.CheckSpecialCase(actor, new MapVector(5, 7), 3));
        Assert.False(SpecialCase.CheckSpecialCase(actor, actor.chessPosition, 4));

        static SpecialCaseGameData Case(int group, params (int X, int Y, int Team, int Kind, int Flag, int Value)[] places)
        {
            var row = new SpecialCaseGameData { group = group };
            for (var i = 0; i < places.Length; i++)
                (row.posx[i], row.posy[i], row.team[i], row.chartype[i], row.flag[i], row.value[i]) = places[i];
            return row;
        }
    }
}
