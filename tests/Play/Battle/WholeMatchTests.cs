using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Battle;
using Runemarch.Engine;
using Runemarch.Server.Messages;
using Runemarch.Server.Social;
using Runemarch.Tests.Players;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>Two players, each with the whole game, fight each other through the server.</summary>
public sealed class WholeMatchTests : IDisposable
{
    private const int LongestMatch = 60 * 60 * 30;

    private readonly TestServer server = new();
    private readonly Cable cable;
    private readonly GameRun[] games;

    public WholeMatchTests()
    {
        cable = new Cable(server.Game.EndPoint);
        games = [new GameRun(server, cable.Port), new GameRun(server)];
    }

    public void Dispose()
    {
        foreach (var game in games)
            game.Dispose();
        cable.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Friends_fight_one_battle_to_its_end_although_a_link_breaks()
    {
        BeginBattle();

        // Each hero brings a weapon that somebody lent, and both games know it.
        var lent = Array.ConvertAll(games, static game => game.In(static () =>
            SceneBattle.Instance.chessFactory.CharList.Where(static unit => unit.isHero()).Select(static unit => unit.rentWeapon.weaponID).ToArray()));
        Assert.Equal(lent[0], lent[1]);
        Assert.All(lent[0], static weapon => Assert.True(weapon > 0));

        var logs = Array.ConvertAll(games, static _ => new StateLog());
        var hands = games.Select(static (game, seed) => new ScriptedHand(game.In(static () => SceneBattle.Instance), seed)).ToArray();
        var links = cable.Connections;
        for (var frame = 0; !Array.TrueForAll(games, static game => game.Shows("Panel_battle_sub")); frame++)
        {
            Assert.True(frame < LongestMatch, $"The match stands still.\n{games[0].Read()}");
            for (var i = 0; i < games.Length; i++)
            {
                games[i].Step();
                games[i].In(() =>
                {
                    hands[i].Act();
                    logs[i].Note(SceneBattle.Instance);
                });
            }
            if (cable.Connections == links && games[0].In(static () => BattleGlobal.Instance.CurSubTurnNumber) == 5)
                cable.Cut();
        }
        Assert.Equal("", logs[0].FindDifference(logs[1]));
        Assert.True(cable.Connections > links);
        Until(static game => game.Shows("btnNext"));
        Assert.All(games, static game =>
            Assert.Equal(game.In(static () => SceneBattle.Instance.CurBattleResult != BattleGlobal.Instance.MyPlayerTeamID), game.Shows("objYouLose")));
    }

    [Fact]
    public void What_one_player_says_both_read_and_only_teammates_see_where_it_points()
    {
        BeginBattle();
        Until(static game => game.Shows("btnOpenChatMsg"));
        games[0].Press(Key.F3);
        Until(static game => Says(game, "Well played!"));

        games[0].Wait(2);
        games[0].Click("btnOpenChatMsg");
        games[0].Wait(0.3);
        games[0].Click("btnSwithChatMsg");
        games[0].Click("lbPingMsg");
        games[0].Click(games[0].Pixels(0, 0));
        Until(game => game == games[1] || Says(game, "Attack here!"));
        games[1].Wait(1);
        Assert.False(Says(games[1], "Attack here!"));
    }

    private static bool Says(GameRun game, string text) => game.In(() => PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName)!.ChatList
        .Any(bubble => bubble.charObj is not null && bubble.lbMsgBubbleText.Text == text));

    [Fact]
    public void Who_comes_back_is_told_of_the_turn_that_can_be_played_and_of_none_that_is_over()
    {
        BeginBattle();
        Until(static game => game.In(static () => SceneBattle.Instance.curState == PhaseState.Hero));
        var other = Array.Find(games, static game => game.In(static () => BattleGlobal.Instance.IsMyTurn))!;
        var away = Array.Find(games, game => game != other)!;
        away.LoseLink();
        other.Click("UIBtnTurn");
        for (var frame = 0; frame < 60 * 60 && other.In(static () => BattleGlobal.Instance.CurSubTurnNumber) < 3; frame++)
            other.Step();

        var missed = 0;
        Until(game =>
        {
            if (game == other)
                return true;
            var (turn, closed, isTold) = game.In(static () =>
            {
                var battle = PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName)!;
                return (BattleGlobal.Instance.CurSubTurnNumber, BattleGlobal.Instance.MyPlayer!.closedTurn, battle.turnEffect.Active);
            });
            if (turn == closed && turn == 2)
            {
                missed++;
                Assert.False(isTold);
            }
            return turn == 4 && isTold;
        });
        Assert.True(missed > 0);
    }

    private void BeginBattle()
    {
        Meet(games[0], games[1]);
        Until(static game => game.Shows("Btn_start"));
        foreach (var game in games)
            game.Click("Btn_start");
        Until(static game => game.In(static () => SceneBattle.Instance is { isGamePlaying: true }));
    }

    /// <summary>By invitation, as the pages of the lobby will ask for it.</summary>
    private void Meet(GameRun host, GameRun guest)
    {
        const int fightType = ManagerMatch.FIGHT_FRIEND_1V1;
        foreach (var game in games)
            game.In(static () => ManagerMatch.Instance.FightType = fightType);
        var guestID = guest.In(static () => PlayerGlobal.Instance.playerID);
        host.OnServer((realm, player) => FriendDesk.Befriend(player, realm.People.Find(guestID)!));
        Ask(host, Protocol.CMD_BATTLE_FRIEND, request => request.U8(fightType).U32(guestID));
        Until(game => game == host || game.In(static () => ManagerMatch.Instance.IsGetInvite()));
        var invite = guest.In(static () => ManagerMatch.Instance.DeQueueInvite()!);
        Ask(guest, Protocol.CMD_BATTLE_REPLY, request => request.U8(invite.FightType).I32(invite.StageID).U32(invite.PlayerID));
        foreach (var game in games)
            Ask(game, Protocol.CMD_LOCK_HERO, static request => request.U16(2).U8(0));
    }

    private void Until(Func<GameRun, bool> holds)
    {
        const int longest = 3000;
        for (var frame = 0; !Array.TrueForAll(games, game => holds(game)); frame++)
        {
            Assert.True(frame < longest, $"{games[0].Read()}\n\n{games[1].Read()}");
            foreach (var game in games)
                game.Step();
        }
    }

    private void Ask(GameRun game, uint command, Action<FlashAsyncRequest> write)
    {
        var request = game.In(() =>
        {
            var made = new FlashAsyncRequest(command);
            write(made);
            NetManager.Instance.SendAsync(made);
            return made;
        });
        Until(_ => request.isDone);
        Assert.Equal(0, request.response!.ReadUInt8());
    }
}
