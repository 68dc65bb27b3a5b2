using Runemarch.Client.Boot;
using Runemarch.Engine;
using Runemarch.Server.Web;

namespace Runemarch.Tests.Play;

// What only developers meet.
public sealed partial class GameRun
{
    /// <summary>The program as it is started in one of the test screens.</summary>
    public static GameRun AtTestScreen(string scene, TestServer server, HeadlessDevice? device = null)
    {
        var run = new GameRun(device ?? new HeadlessDevice()) { door = HomeDoor.DoorOf(() => server.Game) };
        GameStart.Begin(run.Host, ContentFolder.Find(), scene, run.door);
        run.Await("formView");
        return run;
    }

    /// <summary>Scrolls a test screen until that row is in the middle, and clicks it.</summary>
    public void ClickRow(string name)
    {
        const float middle = 500;
        In(() =>
        {
            var view = Find("formView");
            view.Get<ScrollView>()!.StopSpring();
            view.Get<ScrollView>()!.MoveRelative(new(0, Math.Max(0, -Find(name).LocalPosition.Y - middle) - view.LocalPosition.Y));
        });
        Step();
        Click(name);
        // Beside a strange server the game goes by real time, and a busy machine answers late.
        do
            Wait(0.5);
        while (In(() => door is { IsAsked: true }));
        Wait(0.1);
    }

    /// <summary>Writes into the field that has the keys, over what stood there.</summary>
    public void Overwrite(string text)
    {
        In(() => Host.Input.Selected!.Get<TextInput>()!.Text = "");
        Type(text);
    }

    /// <summary>The key that stands for it, and the pause in which no other counts.</summary>
    public void Shake()
    {
        Press(Key.BackQuote);
        Wait(0.7);
    }
}
