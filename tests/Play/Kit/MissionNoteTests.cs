using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Messages;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class MissionNoteTests : IDisposable
{
    private const int QuestDone = 9, Achievement = 6, Unknown = 12345;

    private readonly GameRun game = new(firstScene: "gallery");

    public void Dispose() => game.Dispose();

    [Fact]
    public void Notes_come_one_after_another_and_go_by_themselves_or_with_a_touch()
    {
        game.Step(2);
        game.In(static () =>
        {
            SceneGlobal.Instance.SetMissionNoteLock(true, eMissionNoteLock.SHOP);
            Note(QuestDone, Unknown);
            // There are no pages here that could introduce the hero; the next note comes all the same.
            Note(Achievement, 51, GameDef.REWARD_TYPE_HERO, 3);
            Note(QuestDone, 52);
        });
        game.Wait(1);
        Assert.False(game.Shows("Panel_mission_note"));

        game.In(static () => SceneGlobal.Instance.SetMissionNoteLock(false, eMissionNoteLock.SHOP));
        Await("Well done!");
        Assert.Equal("Sent to your mail", game.Text("lbGet"));
        game.Wait(0.5);
        game.Click("btnClose");
        Await("Quest done");
        game.Wait(2.5);
        Assert.Equal("Quest done", game.Text("lbTitle"));
        game.Wait(1.5);
        Assert.False(game.Shows("Panel_mission_note"));
        Assert.True(game.In(static () => SceneGlobal.Instance.isMissionNoteEmpty()));
    }

    [Fact]
    public void A_note_that_still_waits_goes_with_its_player()
    {
        game.Step(2);
        game.In(static () =>
        {
            SceneGlobal.Instance.SetMissionNoteLock(true, eMissionNoteLock.BATTLE);
            Note(Achievement, 51, GameDef.REWARD_TYPE_HERO, 3);
            SceneGlobal.Instance.OnLogout();
            SceneGlobal.Instance.SetMissionNoteLock(false, eMissionNoteLock.BATTLE);
        });
        game.Wait(1);
        Assert.False(game.Shows("Panel_mission_note"));
        Assert.Equal((true, 0), game.In(static () => (SceneGlobal.Instance.isMissionNoteEmpty(), ManagerReward.Instance.GetRewardCount(0))));
    }

    /// <summary>As the server sends it.</summary>
    private static void Note(int type, int activity, int reward = 0, int id = 0)
    {
        var message = new FlashBaseRequest(Protocol.PRT_MISSION_NOTE).U16(0).U8(type).I32(activity);
        if (type == Achievement)
        {
            message.I32(4).I32(reward).I32(id).I32(1);
            for (var i = 0; i < 8; i++)
                message.I32(0);
        }
        var prt = new FlashResponseBase(message.GetBuffer(out var length), length);
        new NetReceiverGlobal().OnSvrNetEvent(prt.prt, prt);
    }

    private void Await(string title) =>
        Assert.True(game.WaitUntil(() => game.Shows("lbTitle") && game.Text("lbTitle") == title, 3), $"{title} doesn't come.\n{game.Read()}");
}
