using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Platform;
using Runemarch.Engine;
using Runemarch.Server.Web;
using Xunit;

namespace Runemarch.Tests.Play.Start;

public sealed class WebViewTests : IDisposable
{
    private const string Address = "http://pages.example";

    private readonly GameRun game = new(firstScene: "gallery");
    private readonly List<string> heard = [];

    public WebViewTests()
    {
        game.In(() =>
        {
            ServiceDoor.Current = new ServiceDoor(new Uri(Address)) { Way = new Pages() };
            PYXPlugin.Instance.OnError += (msg, _) => heard.Add(msg);
        });
        game.Step(3);
    }

    private List<string> Opened => ((HeadlessDevice)game.Host.Device).Opened;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_second_address_goes_into_the_same_view_which_closes_once()
    {
        Open("<p>first</p>", () => heard.Add("closed"));
        Open("<a href='close:'>second</a>", () => heard.Add("closed too"));
        Assert.DoesNotContain("first", game.Read());

        game.Click("btnLink");
        game.In(static () => PYXPlugin.Instance.DestroyWebView());

        Assert.Equal(["on WebView Close", "closed"], heard);
        Assert.False(game.Shows("btnLink"));
    }

    [Theory]
    [InlineData("browser://open?url=x&amp;url=https://far.example/a", "https://far.example/a")]
    [InlineData("browser://open?url=file:///etc/passwd", null)]
    [InlineData("browser://open", null)]
    [InlineData("outside:steam://run", null)]
    [InlineData("https://far.example/b", null)]
    public void Only_the_web_is_handed_to_the_browser_and_only_when_asked(string link, string? opened)
    {
        Open($"<a href='{link}'>go</a>");

        game.Click("btnLink");

        Assert.Equal(opened, Opened.SingleOrDefault());
        Assert.Empty(heard);
    }

    [Fact]
    public void A_page_from_elsewhere_is_not_fetched_but_offered()
    {
        Open("<p><a href='https://far.example/[b]'>a link that fills the line</a></p>");

        game.Click(game.In(() => GameRun.PlaceOf(game.Host, game.Find("content").Children[0])) - new Vector2(200, 0));
        Assert.Contains("https://far.example/[[b]", game.Read());
        game.Click("btnLink");

        Assert.Equal(["https://far.example/[b]"], Opened);
    }

    [Fact]
    public void A_long_page_scrolls_and_a_broken_one_says_so()
    {
        Open(string.Concat(Enumerable.Repeat("<p>line</p>", 60)) + "<a href='close:'>end</a>");
        var before = game.PlaceOf("btnLink");

        game.Drag(game.Pixels(0, -300), game.Pixels(0, 300));
        Assert.True(game.PlaceOf("btnLink").Y > before.Y + 400);

        Open("<p>never closed");
        Assert.Contains("can't be shown", game.Read());
    }

    [Fact]
    public void The_makers_pages_close_without_ending_a_login()
    {
        using var server = new TestServer();
        using var machine = new Machine();
        var title = machine.Start(HomeDoor.DoorOf(() => server.Game));
        title.Await("btnGameStart");

        title.In(static () => QuorvexPlatform.Instance.StartPYXWeb("", "1", "3", "", "", ""));
        title.Await("btnLink");
        title.Click("btnLink");
        title.Wait(1);

        Assert.Equal((false, eLoginState.Title_Ok), (title.Shows("btnClosePage"), title.In(static () => SceneGlobal.LoginState)));
    }

    private void Open(string body, PYXPlugin.cbWebViewClose? closed = null)
    {
        game.In(() => PYXPlugin.Instance.RunWebViewWithInsets($"{Address}/{Convert.ToHexString(System.Text.Encoding.UTF8.GetBytes(body))}", new WebViewInsets(100, 20, 100, 20), null, closed, false));
        Assert.True(SpinWait.SpinUntil(() => !game.In(static () => ServiceDoor.Current.IsAsked), TimeSpan.FromMinutes(10)));
        game.Wait(0.5);
    }

    /// <summary>The address holds the page.</summary>
    private sealed class Pages : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) => Task.FromResult(new HttpResponseMessage
        {
            Content = new StringContent($"<html><body>{System.Text.Encoding.UTF8.GetString(Convert.FromHexString(request.RequestUri!.AbsolutePath[1..]))}</body></html>"),
        });
    }
}
