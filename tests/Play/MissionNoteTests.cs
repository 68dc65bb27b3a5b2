using Runemarch.Client.Data;
using Runemarch.Client.State;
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
        Await("Achievement!");
        game.Wait(0.5);
        game.Click("btnClose");
        Await("Quest done");
        game.Wait(2.5);
        Assert.Equal("Quest done", game.Text("lbTitle"));
        game.Wait(1.5);
        Assert.False(game.Shows("Panel_mission_note"));
        Assert.True(game.In(static () => SceneGlobal.Instance.isMissionNoteEmpty()));
    }

    private static void Note(int type, int activity, int reward = 0, int id = 0) => SceneGlobal.Instance.ShowMissionNote(
        new MissionNoteParam { type = type, nID = activity, thenType = reward > 0 ? 4 : 0, thenV1 = reward, thenV2 = id, thenV3 = 1 });

    private void Await(string title) =>
        Assert.True(game.WaitUntil(() => game.Shows("lbTitle") && game.Text("lbTitle") == title, 3), $"{title} doesn't come.\n{game.Read()}");
}
