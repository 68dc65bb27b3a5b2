using Runemarch.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

public sealed class SceneTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly LoadingPanel loading = new();

    public SceneTests()
    {
        GameServices.Current = loading;
        game.AddScene<TestScene>("lobby");
        game.AddScene<SlowScene>("battle");
    }

    private static TestScene Current => (TestScene)SceneController.Instance.CurScene!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_switch_shows_its_progress_and_hands_over_the_value_at_the_end()
    {
        game.GoTo("lobby");
        SceneController.Instance.SwitchScene("battle", 7, showLoading: true);
        game.StepUntil(() => Current is SlowScene);

        var battle = Current;
        game.Step();
        battle.Progress = 0.5f;
        game.Step();
        Assert.Null(battle.paramValue);
        battle.Progress = 1;
        game.StepUntil(() => !SceneController.Instance.isLoading);

        Assert.Equal(["enabled", "switched 7"], battle.Calls);
        Assert.Equal(["battle", "in", "0.1", "0.55", "out", "gone"], loading.Calls.Distinct().Where(call => call != "0" && call != "0.09"));
        Assert.Null(SceneController.Instance.CurLoadingPanel);
    }

    [Fact]
    public void Switches_wait_for_each_other()
    {
        SceneController.Instance.SwitchScene("lobby", 1, showLoading: false);
        SceneController.Instance.SwitchScene("battle", 2, showLoading: false);

        game.StepUntil(() => Current is SlowScene);

        Current.Progress = 1;
        game.StepUntil(() => !SceneController.Instance.isLoading);
        Assert.Equal(["enabled", "switched 2"], Current.Calls);
    }

    [Theory]
    [InlineData("nowhere", "Load scene (nowhere) error.")]
    [InlineData("mask", "Load wrong scene (mask => somebody else).")]
    public void A_switch_that_fails_leaves_a_scene_that_can_be_used(string name, string expected)
    {
        game.AddScene<MaskedScene>("mask");
        game.GoTo("lobby");
        Current.Calls.Clear();
        SceneController.Instance.SwitchScene(name, 5, showLoading: true);
        game.StepUntil(() => !SceneController.Instance.isLoading);

        Assert.True(Current.TakesInput);
        Assert.DoesNotContain("switched 5", Current.Calls);
        Assert.Null(SceneController.Instance.CurLoadingPanel);
        Assert.Equal("gone", loading.Calls[^1]);
        Assert.Contains(game.Lines, line => line.EndsWith(expected));

        SceneController.Instance.SwitchScene("battle", null, showLoading: true);
        game.StepUntil(() => Current is SlowScene);
    }

    [Fact]
    public void Sub_scenes_change_places_and_lead_back_one_step()
    {
        game.GoTo("lobby");
        var home = Current.AddNewSubScene<HomeScene>();
        var shop = Current.AddNewSubScene<ShopScene>();
        Assert.False(home.IsActive);
        Assert.Equal("SubSceneshop", shop.Object.Name);
        Assert.Same(shop, Current.AddNewSubScene<ShopScene>());

        Current.SwitchSubScene("home", null, showLoading: false, setLast: true);
        game.Step();
        Current.SwitchSubScene("shop", "value", showLoading: false, setLast: true);
        game.Step(3);
        Assert.Equal((false, true, "value", "home"), (home.IsActive, shop.IsActive, shop.paramValue, shop.LastSubSceneName));
        Assert.Equal(["enabled"], shop.Calls);
        Assert.Equal(0.5f, Current.Progress);

        shop.Progress = 1;
        game.Step();
        Assert.Equal(["enabled", "switched value"], shop.Calls);

        Assert.True(Current.BackLastSubScene(true));
        game.Step();
        Assert.Equal(("home", ""), (Current.SubSceneName, shop.LastSubSceneName));
        Assert.False(Current.BackLastSubScene(true));

        Current.SwitchSubScene("cellar", null, showLoading: false, setLast: true);
        game.Step();
        Assert.Equal("home", Current.SubSceneName);
        Assert.Contains(game.Lines, static line => line.EndsWith("There is no sub-scene cellar."));
    }

    [Fact]
    public void A_sub_scene_that_is_shown_again_gets_ready_again()
    {
        game.GoTo("lobby");
        var shop = Current.AddNewSubScene<ShopScene>();
        Current.SwitchSubScene("shop", 1, showLoading: false, setLast: true);
        game.Step();
        shop.Progress = 1;
        game.Step();

        Current.SwitchSubScene("shop", 2, showLoading: false, setLast: true);
        game.Step();

        Assert.Equal((0f, ""), (shop.Progress, shop.LastSubSceneName));
        Assert.Equal(["enabled", "switched 1", "enabled"], shop.Calls);
    }

    [Fact]
    public void A_loading_panel_before_a_sub_scene_decides_when_it_is_over()
    {
        game.GoTo("lobby");
        var shop = Current.AddNewSubScene<ShopScene>();

        Current.SwitchSubScene("shop", null, showLoading: true, setLast: true);
        game.Step(5);
        shop.Progress = 0.5f;
        game.Step();
        Assert.False(Current.TakesInput);
        Assert.Equal(["shop", "in", "0", "0.5"], loading.Calls.Distinct());
        loading.IsRunDone = true;
        game.Step();
        Assert.Equal(("out", 1), (loading.Calls[^1], shop.Calls.Count));
        game.Step(5);

        Assert.Equal(["enabled", "switched "], shop.Calls);
        Assert.True(Current.TakesInput);
    }

    [Fact]
    public void While_a_scene_is_entered_its_sub_scenes_share_the_panel_of_that_switch()
    {
        var other = new LoadingPanel();
        SceneController.Instance.SwitchScene("battle", null, showLoading: true);
        game.StepUntil(() => SceneController.Instance.CurScene is SlowScene);
        Current.AddNewSubScene<ShopScene>();

        Current.SwitchSubSceneAndShowLoading("shop", other, gloablEffect: true);
        game.Step(3);

        Assert.Equal(("shop", 0), (Current.SubSceneName, other.Calls.Count));
        Assert.Equal(2, loading.Calls.Count(static call => call == "in"));
    }

    [Fact]
    public void Locks_are_counted_by_name()
    {
        game.GoTo("lobby");
        Current.Locks.Clear();

        Current.LockPanelEvent("a", true);
        Current.LockPanelEvent("a", true);
        Current.LockPanelEvent("b", true);
        Current.LockPanelEvent("a", false);
        Current.LockPanelEvent("never", false);
        Current.LockPanelEvent("b", false);
        Assert.False(Current.TakesInput);
        Current.LockPanelEvent("a", true);
        Current.UnlockPanelEvent("a");

        Assert.True(Current.TakesInput);
        Assert.Equal([true, true, true, false], Current.Locks);
    }

    [Fact]
    public void A_shaking_scene_comes_to_rest_before_it_shakes_again()
    {
        game.GoTo("lobby");
        Current.Shake(0.3f, 5);
        Current.Shake(9, 5);
        game.Step(3);
        var away = Current.UICamera!.Object.LocalPosition;
        game.Step(5);

        Assert.NotEqual(default, away);
        Assert.Equal(default, Current.UICamera.Object.LocalPosition);
    }

    [Fact]
    public void A_singleton_is_found_or_made_and_outlives_scenes()
    {
        var first = SceneController.Instance;
        game.GoTo("lobby");
        Assert.Same(first, SceneController.Instance);

        SceneController.Untouch();
        Assert.False(SceneController.IsTouched());
        Assert.Equal(nameof(SceneController), SceneController.Instance.Object.Name);
        Assert.NotSame(first, SceneController.Instance);
    }

    private sealed class LoadingPanel : ILoadingBehavior, IGameServices
    {
        public List<string> Calls { get; } = [];

        public bool IsRunDone { get; set; }

        private int flying;

        public ILoadingBehavior GetLoadingPanel(string sceneName)
        {
            LoadScene(sceneName);
            return this;
        }

        public void LoadScene(string SwitchSceneName) => Calls.Add(SwitchSceneName);

        public void UpdateProgressBar(float progress) => Calls.Add($"{progress:0.##}");

        public void DoFlyIn() => Calls.Add("in");

        public void DoFlyOut()
        {
            Calls.Add("out");
            flying = 3;
        }

        public bool WaitFlyedIn() => false;

        public bool WaitFlyedOut()
        {
            if (--flying > 0)
                return true;
            Calls.Add("gone");
            return false;
        }

        public bool RunDone() => IsRunDone;
    }
}
