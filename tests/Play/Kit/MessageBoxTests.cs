using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class MessageBoxTests : IDisposable
{
    private readonly GameRun game = new(firstScene: "gallery");

    public void Dispose() => game.Dispose();

    [Fact]
    public void Questions_are_asked_one_after_another_and_tasks_read_the_answers()
    {
        var answers = new List<string>();
        game.In(() =>
        {
            var tasks = SceneGlobal.Instance.CoroutineWorker;
            tasks.AddParalleledTask(Ask(SceneGlobal.RequestMsgbox_YesNo("First?")));
            tasks.AddParalleledTask(Ask(SceneGlobal.RequestMsgbox_InputPage("Name", "", 8, "Corin")));
            tasks.AddParalleledTask(Ask(SceneGlobal.RequestMsgbox_PayMoneyOrDiamond("", "", 1, 2)));
            tasks.AddParalleledTask(Ask(SceneGlobal.RequestMsgbox_Warning("Passes by itself", 1)));
        });

        Answer("_yesnoPageBtnNo");
        Assert.False(game.In(static () => SceneGlobal.Instance.isMsgboxEmpty()));
        Answer("_inputPageBtnCheck");
        Answer("_payMoneyOrDiamondDiamondBtn");
        Assert.True(game.WaitUntil(static () => SceneGlobal.Instance.isMsgboxEmpty()));
        game.Step();

        Assert.Equal(["No ", "Yes Corin", "GoldBuy ", "Close "], answers);
        Assert.False(game.Shows(PanelName));

        IEnumerator Ask(PYXKelmMsgbox box)
        {
            yield return box;
            answers.Add($"{box.ack} {box.arg}");
        }
    }

    [Fact]
    public void The_first_box_fades_in_like_all_others()
    {
        game.In(static () => SceneGlobal.RequestMsgbox_Confirm("Hello."));
        Assert.True(game.WaitUntil(() => game.Shows(PanelName)));
        Assert.InRange(game.In(static () => PanelManager.Instance.GetPanel(PanelName)!.Get<UiPanel>()!.Alpha), 0, 0.5f);
    }

    [Fact]
    public void What_is_said_again_and_again_is_closed_with_one_press()
    {
        game.In(static () => Array.ForEach(["Away.", "Away.", "Back.", "Away."], static text => SceneGlobal.SayOnce(text)));
        Answer("_conformPageBtnYes");
        Assert.True(game.WaitUntil(() => game.Shows("_conformPageBtnYes") && game.Text("_conformPageTitle") == "Back."));
        game.In(static () => SceneGlobal.SayOnce("Away."));
        Answer("_conformPageBtnYes");
        Answer("_conformPageBtnYes");
        Assert.True(game.WaitUntil(static () => SceneGlobal.Instance.isMsgboxEmpty()));
    }

    [Fact]
    public void Who_signs_out_leaves_no_question_to_the_next_player_but_reads_why()
    {
        var (question, purchase, text) = game.In(static () =>
            (SceneGlobal.RequestMsgbox_YesNo("Break it?"), SceneGlobal.RequestMsgbox_BuyEnergy(), SceneGlobal.RequestMsgbox_Confirm("The server rests.")));
        Assert.True(game.WaitUntil(() => game.Shows("_yesnoPage")));
        game.In(static () => SceneGlobal.Instance.OnLogout());
        Assert.Equal((true, true, false), (question.isDone, purchase.isDone, text.isDone));
        Assert.DoesNotContain(MsgboxAck.Yes, new[] { question.ack, purchase.ack });

        Assert.True(game.WaitUntil(() => game.Shows("_conformPageBtnYes")));
        Assert.Equal(("The server rests.", false), (game.Text("_conformPageTitle"), game.Shows("_yesnoPage")));
        Answer("_conformPageBtnYes");
        Assert.True(game.WaitUntil(static () => SceneGlobal.Instance.isMsgboxEmpty()));
    }

    [Theory]
    [InlineData(MsgboxAck.No, MsgboxType.YesNo)]
    [InlineData(MsgboxAck.No, MsgboxType.Friend)]
    [InlineData(MsgboxAck.Close, MsgboxType.Exp)]
    public void Without_its_panel_a_question_is_still_answered(MsgboxAck expected, MsgboxType kind)
    {
        game.Step();
        game.Host.Assets.BuiltIn = null;

        var box = game.In(() => kind switch
        {
            MsgboxType.YesNo => SceneGlobal.RequestMsgbox_YesNo("?"),
            MsgboxType.Friend => SceneGlobal.RequestMsgbox_Friend(),
            _ => SceneGlobal.RequestMsgbox_Exp(),
        });

        Assert.True(game.WaitUntil(() => box.isDone));
        Assert.Equal(expected, box.ack);
    }

    [Theory]
    [InlineData("_conformPageClose")]
    [InlineData("_conformPageBtnYes")]
    public void Who_comes_too_late_for_a_text_that_went_by_itself_presses_nothing_below(string button)
    {
        using var lobby = new GameRun();
        var isOutdated = false;
        lobby.In(() => _ = button == "_conformPageClose" ? SceneGlobal.RequestMsgbox_Warning("Wait.", 1) : SceneGlobal.RequestMsgbox_Confirm("Away.", isOutdated: () => isOutdated));
        Assert.True(lobby.WaitUntil(() => lobby.Shows(button)));
        lobby.Wait(0.5);
        var place = lobby.PlaceOf(button);
        isOutdated = true;
        Assert.True(lobby.WaitUntil(static () => SceneGlobal.Instance.isMsgboxEmpty()));
        Assert.Null(Press(lobby, place));
        lobby.Wait(1);
        Assert.NotNull(Press(lobby, place));
    }

    [Fact]
    public void A_friend_box_without_a_friend_is_refused()
    {
        var box = game.In(static () => SceneGlobal.RequestMsgbox_Friend());

        Assert.True(game.WaitUntil(() => box.isDone));
        Assert.Equal(MsgboxAck.No, box.ack);
    }

    [Fact]
    public void An_on_screen_keyboard_lifts_the_text_that_is_written()
    {
        var device = (HeadlessDevice)game.Host.Device;
        game.In(static () => SceneGlobal.RequestMsgbox_InputPage("Name", ""));
        Assert.True(game.WaitUntil(() => game.Shows("_inputPage")));

        foreach (var (keyboard, height) in new[] { (500, 95 + 250), (0, 0) })
        {
            device.KeyboardHeight = keyboard;
            game.Wait(0.6);
            Assert.Equal(height, game.Find("_inputPage").LocalPosition.Y);
        }
    }

    [Fact]
    public void A_result_code_shows_its_text()
    {
        game.In(() => SceneGlobal.ShowServernGameNote(MsgboxCase.ACK_TYPE_NO_ENERGY));

        Assert.True(game.WaitUntil(() => game.Shows("_conformPageTitle")));
        Assert.Equal(game.In(() => Client.Data.GameData.GetCommonString(42)), game.Text("_conformPageTitle"));
    }

    private const string PanelName = "Panel_Msgbox";

    private void Answer(string button)
    {
        Assert.True(game.WaitUntil(() => game.Shows(button)));
        game.Wait(0.3);
        game.Click(button);
    }

    private static SceneObject? Press(GameRun game, Vector2 place)
    {
        game.Host.Input.PointerDown(Input.LeftButton, place.X, place.Y);
        game.Step();
        var pressed = game.Host.Input.CurrentTouch.Pressed;
        game.Host.Input.PointerUp(Input.LeftButton, place.X, place.Y);
        game.Step();
        return pressed;
    }
}
