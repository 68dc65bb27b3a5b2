/*
 * Drives a SceneGlobal inside a TestGame and watches what it does to the lobby scene and to
 * panels. The constructor registers a scene and three panels, builds the global scene from a
 * template, takes SceneGlobal.Instance and then enters the lobby. Each test makes requests through
 * that instance and steps the game, because their effects are looked for only after steps. Results
 * are read from the keys, calls and notes that the test scene and panels record.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Tests.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.State;

public sealed class SceneGlobalTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly SceneGlobal global;

    public SceneGlobalTests()
    {
        game.AddScene<KeyScene>("lobby");
        game.AddPanel<TestPanel>("Panel_loading_block");
        game.AddPanel<TestPanel>("Panel_Msgbox");
        game.AddPanel<NotePanel>("Panel_mission_note");
        var template = SceneObject.NewTemplate("global");
        var camera = SceneObject.NewTemplate("camera", template);
        camera.Add<Camera>();
        // Set answers null when the value was taken, so a wrong field name would stop the test
        // here.
        Assert.Null(TemplateValues.Set(template.Add<SceneGlobal>(), "_uiCamera", camera));
        template.Copy();
        // Read only after the copy was made, since the copy brings the live component.
        global = SceneGlobal.Instance;
        game.GoTo("lobby");
    }

    private static KeyScene Lobby => (KeyScene)SceneController.Instance.CurScene!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_most_important_key_reaches_the_scene_unless_something_stands_before_it()
    {
        // Both keys go down in one step and only Escape arrives; F12 then arrives in a press of
        // its own.
        Press(Key.A, Key.Escape);
        Press(Key.F12);
        Assert.Equal([Key.Escape, Key.F12], Lobby.Keys);

        global.ShowPanel("Panel_Msgbox");
        game.StepUntil(() => PanelManager.Instance.PanelIsActive("Panel_Msgbox"));
        Press(Key.Escape);
        // The count stays at 2: the Escape pressed under the open message box did not reach the
        // lobby.
        Assert.Equal(2, Lobby.Keys.Count);
    }

    [Fact]
    public void Requests_to_block_the_screen_take_effect_in_their_order()
    {
        game.StepUntil(() => PanelManager.Instance.PanelIsExist("Panel_loading_block"));
        global.ShowLoadingRabbit("wait");
        global.ShowLoadingRabbit("wait longer");
        global.HideLoadingRabbit();
        game.Step(10);

        var calls = PanelManager.Instance.GetPanel<TestPanel>("Panel_loading_block")!.Calls;
        // Two requests to show and one to hide leave a single show, followed by the hide.
        Assert.Equal(["awake", "show Runemarch.Client.Boot.LoadingBlockPram", "enable", "hide", "disable"], calls.Where(call => call != "dirty"));
    }

    [Fact]
    public void Notes_wait_as_long_as_a_screen_holds_them_back()
    {
        global.SetMissionNoteLock(true, eMissionNoteLock.LOTTERY);
        global.SetMissionNoteLock(true, eMissionNoteLock.SHOP);
        global.ShowMissionNote(new MissionNoteParam { nID = 1 });
        global.ShowMissionNote(new MissionNoteParam { nID = 2 });
        // Two reasons hold the notes back, so lifting SHOP alone must leave them waiting for
        // LOTTERY.
        global.SetMissionNoteLock(false, eMissionNoteLock.SHOP);
        game.Step(10);
        Assert.False(PanelManager.Instance.PanelIsExist("Panel_mission_note"));

        global.SetMissionNoteLock(false, eMissionNoteLock.LOTTERY);
        game.StepUntil(global.isMissionNoteEmpty);

        Assert.Equal([1, 2], PanelManager.Instance.GetPanel<NotePanel>("Panel_mission_note")!.Notes);
    }

    [Fact]
    public void The_global_scene_is_never_the_current_one_and_outlives_all()
    {
        game.GoTo("lobby");

        Assert.IsType<KeyScene>(SceneController.Instance.CurScene);
        Assert.True(global.IsAlive() && global.IsActive);
        Assert.Same(global, SceneGlobal.Instance);
    }

    private void Press(params Key[] keys)
    {
        foreach (var key in keys)
            game.Host.Input.KeyDown(key);
        // One step sees the keys down together, and the second sees them up, so the next press
        // starts afresh.
        game.Step();
        foreach (var key in keys)
            game.Host.Input.KeyUp(key);
        game.Step();
    }
}
