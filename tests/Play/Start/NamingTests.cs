using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Login;
using Runemarch.Server.Web;
using Runemarch.Tests.Players;
using Xunit;

namespace Runemarch.Tests.Play.Start;

public sealed class NamingTests
{
    private const string Input = "_reNamePagelbName";
    private const string Confirm = "_reNamePageBtnCheck";
    private const string Tip = "_reNamePagelbTip";

    [Fact]
    public void A_newcomer_reads_why_a_name_is_no_good_and_cannot_get_around_it_though_the_link_is_cut()
    {
        using var server = new TestServer(GameRun.Newcomer);
        using var cable = new Cable(server.Game.EndPoint);
        using var machine = new Machine();
        server.Call(static realm => realm.People.FindOrMake("somebody").State.Name = "Taken");
        var game = machine.Start(HomeDoor.DoorOf(() => server.Game, cable.Port));
        game.Await("btnGameStart");
        game.In(static () => DeskAccounts.Instance.CreateAccount(""));
        game.Await(Confirm);
        var word = game.In(static () => StrFilterDataPacket.Instance.DataList.First(static row => row is { type: 3, text.Length: > 2 }).text);

        Assert.False(game.Shows("_reNameBtnBack"));
        (string Name, string Why)[] refused =
        [
            ("two words", "characters that can't be used"),
            ("wide\u3000gap", "characters that can't be used"),
            (word.Insert(1, "😀"), "a word that can't be used"),
            ("[Bold]", "characters that can't be used"),
            ("TAKEN", "in use"),
        ];
        foreach (var (name, why) in refused)
        {
            game.Fill(Input, name);
            game.Click(Confirm);
            Assert.True(game.WaitUntil(() => game.Text(Tip).Contains(why), 3), $"{name}: {game.Text(Tip)}");
        }
        game.Fill(Input, "😀");
        game.Click(Confirm);
        Assert.Equal("TAKEN", game.In(static () => PanelRename.RenameInfo!.arg));

        cable.Cut();
        Assert.True(game.WaitUntil(() => cable.Connections == 2 && Client.Boot.SceneGlobal.LoginState == Client.Boot.eLoginState.Scene, 60));
        game.Fill(Input, "Twenty😀LettersAndSomeMore");
        game.Click(Confirm);
        game.WaitForLobby();

        Assert.StartsWith("TwentyLettersAndSo", game.In(static () => PlayerGlobal.Instance.Name));
        Assert.False(game.Shows(Confirm));
    }

    [Fact]
    public void A_newcomers_name_that_goes_out_on_a_dead_link_is_told_again_on_the_next()
    {
        using var server = new TestServer(GameRun.Newcomer, waitsForClient: true);
        using var machine = new Machine();
        var game = machine.Start(HomeDoor.DoorOf(() => server.Game));
        game.Await("btnGameStart");
        game.In(static () => DeskAccounts.Instance.CreateAccount(""));
        game.Await(Confirm);
        game.Fill(Input, "Adelheid");
        game.MuteLink();
        game.Click(Confirm);
        game.WaitForLobby();
        Assert.NotNull(server.Call(static realm => realm.People.FindByName("Adelheid")));
    }

    [Theory]
    [InlineData(Confirm, MsgboxAck.Yes, "Adelheid")]
    [InlineData("_reNameBtnBack", MsgboxAck.No, "Ada")]
    public void Another_name_is_taken_or_given_up(string button, MsgboxAck ack, string name)
    {
        using var game = GameRun.Seeded(static (realm, player) => realm.Purse.Give(player, new Server.Goods.Reward(GameDef.REWARD_TYPE_GOLD, 0, 5000)));
        var question = new RenamePram { name = "Ada" };
        game.In(() => SceneController.Instance.CurScene!.ShowPanel("Panel_Rename", question));
        game.Await(Confirm);

        game.Fill(Input, "Adelheid");
        game.Click(button);
        game.HearServer();

        Assert.Equal((true, ack, name, false), (question.isDone, question.ack, game.In(static () => PlayerGlobal.Instance.Name), game.Shows(Confirm)));
    }

    [Fact]
    public void A_face_that_is_tapped_is_the_players_and_leads_back_to_the_settings()
    {
        using var game = GameRun.Seeded(static (realm, player) =>
            realm.Purse.Give(player, [.. realm.Rules.Heroes.Take(3).Select(static hero => new Server.Goods.Reward(GameDef.REWARD_TYPE_HERO, hero, 1))]));
        game.Open("head_icon");
        var cell = game.In(() => game.Find("scvICONList").GetAllBelow<PyxEventListener>()[1]);

        game.Click(game.In(() => GameRun.PlaceOf(game.Host, cell.Object)));
        game.Wait(1);

        Assert.Equal((cell.parameter, "config"), game.In(static () => ((object)PlayerGlobal.Instance.myShowSkin, SceneController.Instance.CurScene!.SubSceneName)));
    }
}
