using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Tests.Client.Framework;

/// <summary>One run through scenes, panels, clicks and music, and what happened in which frame.</summary>
internal sealed class Tour : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> trace = [];
    private int noted;

    public Tour()
    {
        game.AddScene<TestScene>("lobby");
        game.AddScene<TestScene>("battle");
        game.AddPanel<TestPopup>("Panel_popup", 10);
        game.AddPanel<TestPanel>("Panel_page", 5, 6);
        game.AddSound("march", 1.5);
        game.AddSound("battle", 0.7);
    }

    /// <summary>Gets every frame: a window draws it.</summary>
    public Action<Engine.Drawing.Frame>? Shown
    {
        get => game.Shown;
        set => game.Shown = value;
    }

    public Host Host => game.Host;

    public IReadOnlyList<string> Run()
    {
        SceneController.Instance.SwitchScene("lobby", "from the start", showLoading: false);
        Watch(6);
        var lobby = (TestScene)SceneController.Instance.CurScene!;
        var (home, shop) = (lobby.AddNewSubScene<HomeScene>(), lobby.AddNewSubScene<ShopScene>());
        lobby.SwitchSubScene("home", 1, showLoading: false, setLast: true);
        lobby.ShowPanel("Panel_page", "first");
        lobby.ShowPanel("Panel_popup");
        AudioManager.Instance.PlayBgm("march");
        Watch(10, lobby, home, shop);

        lobby.SwitchSubScene("shop", 2, showLoading: false, setLast: true);
        Watch(3, lobby, home, shop);
        shop.Progress = 1;
        var popup = PanelManager.Instance.GetPanel<TestPopup>("Panel_popup")!;
        popup.ClosePanelAnimation(popup.posCurve, popup.scaleCurve);
        Watch(10, lobby, home, shop);
        lobby.BackLastSubScene(false);
        AudioManager.Instance.PlayBgm("battle");
        Watch(50, lobby, home, shop);

        SceneController.Instance.SwitchScene("battle", "from the lobby", showLoading: false);
        Watch(10);
        return trace;
    }

    public void Dispose() => game.Dispose();

    private void Watch(int frames, params TestScene[] scenes)
    {
        for (var i = 0; i < frames; i++)
        {
            game.Step();
            var page = PanelManager.Instance.GetPanel<TestPanel>("Panel_page");
            var popup = PanelManager.Instance.GetPanel("Panel_popup");
            var calls = scenes.Sum(static scene => scene.Calls.Count) + (page?.Calls.Count ?? 0);
            var place = popup?.Object.LocalPosition.Y ?? 0;
            trace.Add($"{++noted} {SceneController.Instance.CurScene?.SceneName} {SceneController.Instance.CurScene?.SubSceneName} {calls} {popup?.IsActive} {place:R} {AudioManager.Instance.CoroutineWorker.isIdle}");
        }
    }
}
