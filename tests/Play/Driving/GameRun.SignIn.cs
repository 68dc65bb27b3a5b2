using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

// The way in. It is the player's own, but for the first picture and the film.
public sealed partial class GameRun
{
    private const double Patience = 60;

    private ServiceDoor? door;
    private bool keepsFolder;

    /// <summary>The program as it is started, at its first picture. The device's folder stays when the run ends.</summary>
    /// <param name="prepare">Runs in the game's world before it begins.</param>
    public static GameRun Launch(HeadlessDevice device, ServiceDoor door, Action<Host>? prepare = null, params StartTrouble[] troubles)
    {
        var run = new GameRun(device) { door = door, keepsFolder = true };
        run.In(() => prepare?.Invoke(run.Host));
        GameStart.Begin(run.Host, ContentFolder.Find(), door: door, met: Task.FromResult<IReadOnlyList<StartTrouble>>(troubles));
        return run;
    }

    /// <summary>The program is closed and started again on the same folder, at its first picture. The server runs on.</summary>
    /// <param name="isKilled">Nothing that an orderly end writes counts.</param>
    /// <param name="prepare">Runs in the game's world before it begins.</param>
    /// <param name="firstScene">Where it begins instead.</param>
    public GameRun StartAnew(bool isKilled = false, Action? prepare = null, string firstScene = GameStart.FirstScene)
    {
        var files = isKilled ? FilesOf(device.DataFolder) : [];
        Close();
        foreach (var (file, bytes) in files)
            File.WriteAllBytes(file, bytes);
        var next = new GameRun(device) { door = door, testServer = testServer, isServerShared = isServerShared };
        (keepsFolder, isServerShared) = (true, true);
        next.Host.Drawing.IsWanted = Host.Drawing.IsWanted;
        next.In(() => prepare?.Invoke());
        GameStart.Begin(next.Host, ContentFolder.Find(), firstScene, door);
        return next;
    }

    /// <summary>The same player, signed in by number and password where nothing of theirs is stored.</summary>
    public GameRun OnAnotherMachine()
    {
        var (id, password) = In(static () => (DeskAccounts.Instance.PlayerID, DeskAccounts.Instance.OneClickPassword));
        return new GameRun(Server, getIn: () => DeskAccounts.Instance.LoginByPlayerIDWithPassword(id, password));
    }

    /// <summary>For one who came to a shared server: the game is closed, and started again on the same machine.</summary>
    public GameRun Reopen()
    {
        keepsFolder = true;
        Dispose();
        var again = new GameRun(new HeadlessDevice { Width = device.Width, Height = device.Height, DataFolder = device.DataFolder }, Server) { door = door };
        GameStart.Begin(again.Host, ContentFolder.Find(), GameStart.InitScene, door!);
        again.SignIn();
        return again;
    }

    /// <summary>Steps until something of this name is shown, and whatever brings it in has come to rest.</summary>
    public void Await(string name)
    {
        const double coming = 0.3;
        Expect(() => Host.FindObject(name) is not null && !SceneController.Instance.isLoading, $"{name} doesn't come.");
        Wait(coming);
    }

    /// <summary>After a logout: waits for the title screen, presses Start, and ends in the lobby.</summary>
    public void SignIn()
    {
        AwaitTitle();
        Click("btnGameStart");
        AwaitLobby();
    }

    /// <summary>A player who has no name yet takes one by chance.</summary>
    public void AwaitLobby()
    {
        Expect(() => IsInLobby() || IsAskedForName(), "The player doesn't get in.");
        for (var tries = 0; In(IsAskedForName) && tries < 10; tries++)
        {
            Await("_reNamePageBtnAuto");
            Click("_reNamePageBtnAuto");
            Click("_reNamePageBtnCheck");
            WaitUntil(static () => !IsAskedForName(), 1);
        }
        Expect(IsInLobby, "The lobby doesn't open.");
        WaitForLobby();
    }

    /// <summary>The window is closed. What it wrote stays for <see cref="StartAnew"/>.</summary>
    public void Close()
    {
        Host.Dispose();
        link.AwaitHangUp();
    }

    private static Dictionary<string, byte[]> FilesOf(string folder) =>
        Directory.GetFiles(folder, "*", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllBytes);

    private static bool IsInLobby() =>
        SceneGlobal.LoginState == eLoginState.Map_Ok && !SceneController.Instance.isLoading && PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.sLogin, 0);

    private static bool IsAskedForName() => PanelManager.Instance.PanelIsActive("Panel_Rename");

    /// <summary>A second player makes an account of its own, where a person would choose from the list.</summary>
    /// <param name="getIn">At the title screen, instead.</param>
    private void SignUp(ServiceDoor at, Action? getIn = null)
    {
        door = at;
        In(static () => ClientPrefs.IntroAnim = true);
        GameStart.Begin(Host, ContentFolder.Find(), GameStart.InitScene, door);
        AwaitTitle();
        In(getIn ?? (static () => DeskAccounts.Instance.CreateAccount("")));
        AwaitLobby();
    }

    private void AwaitTitle() => Expect(
        static () => SceneGlobal.LoginState == eLoginState.Title_Ok && PanelManager.Instance.PanelIsActive("Panel_login"),
        "The title screen doesn't come.");

    private void Expect(Func<bool> holds, string otherwise)
    {
        if (!WaitUntil(holds, Patience))
            throw new InvalidOperationException($"{otherwise}\n{Read()}");
    }
}
