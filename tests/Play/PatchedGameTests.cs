using Runemarch.Client.Boot;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;
using Runemarch.Tests.Content;
using Runemarch.Tools.Content;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class PatchedGameTests : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("patched").FullName;
    private readonly GameRun game = new();

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(root, true);
    }

    /// <summary>The patch speaks Chinese where the program spoke English. Its server fails once, and the game tries again by itself.</summary>
    [Fact]
    public void The_next_sign_in_brings_the_content_of_the_patch_server()
    {
        var design = Directory.CreateDirectory(Path.Combine(root, "bundles", "asset", "design")).FullName;
        File.Copy(Path.Combine(ContentFolder.Find(), "bundles", "asset", "design", "cn.bundle"), Path.Combine(design, "en.bundle"));
        new PatchFolder(Path.Combine(root, "web")).Add(Path.Combine(root, "bundles"));
        using var server = new PatchServer(Path.Combine(root, "web"));
        server.BreakOnly(2);
        var before = game.Text("lbMenuStage");

        game.In(() =>
        {
            VynGlobal.Instance.patchServerUrl = server.Address;
            GameGlobal.Instance.SwitchLogin();
        });
        Assert.True(game.WaitUntil(IsIn, 120), game.Read());
        game.WaitForLobby();

        Assert.NotEqual(before, game.Text("lbMenuStage"));
        Assert.Equal(5, server.Asked.Count);
    }

    private static bool IsIn() => SceneGlobal.LoginState == eLoginState.Map_Ok;

    [Fact]
    public void Without_a_patch_server_the_player_is_told_and_can_try_again()
    {
        game.In(static () =>
        {
            VynGlobal.Instance.patchServerUrl = "http://127.0.0.1:9";
            GameGlobal.Instance.SwitchLogin();
        });
        Assert.True(game.WaitUntil(() => game.Shows("btnAgain"), 60));
        var message = game.Text("lbMessage");

        game.In(static () => VynGlobal.Instance.patchServerUrl = "");
        game.Click("btnAgain");

        Assert.Equal("The download failed. Tap to try again.", message);
        Assert.True(game.WaitUntil(IsIn, 60));
    }
}
