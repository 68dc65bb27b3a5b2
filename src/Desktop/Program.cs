using Runemarch.Client;
using Runemarch.Client.Boot;
using Runemarch.Client.DevTools;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Desktop;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Server;
using Runemarch.Server.Web;

if (args is ["--help"])
{
    Console.WriteLine(Switches.Usage);
    return 0;
}
Switches switches;
try
{
    switches = Switches.Read(args);
}
catch (FormatException wrong)
{
    Console.Error.WriteLine($"{wrong.Message}\n\n{Switches.Usage}");
    return 2;
}
if (Surroundings.Obstacle() is { } obstacle)
{
    Console.Error.WriteLine(obstacle);
    return 1;
}

using var complained = new LogWriter(Console.Error);
Log.Output = line => complained.Write(line.ToString());
var content = ContentFolder.Find();
using var home = new HomeFolder(switches.Data);
var isAtHome = switches.Server is null && (switches.Scene == GameStart.FirstScene || SceneTest.NeedsServer(switches.Scene));
var homeOptions = new ServerOptions { ContentFolder = content, IsGuest = true, HasPracticeStore = true, AllowsTypedLogin = switches.IsDeveloper, IsEverybodyGameMaster = switches.IsDeveloper };
// The server has until the first picture is over; the pictures are unpacked while the window opens.
var starting = isAtHome ? home.StartServerAside(homeOptions) : Task.CompletedTask;
var folder = home.Folder;
var assets = new Assets();
var unpacking = Task.Run(() =>
{
    assets.Open(content);
    return switches.Scene == GameStart.FirstScene ? new EarlyPictures(assets) : null;
});
_ = Task.Run(SystemFonts.Find);
using var window = new Window(Product.Name, folder) { PicturePath = switches.Picture, PictureAfter = switches.After };
var early = unpacking.GetAwaiter().GetResult();
early?.HandTo(window);
if (switches.Scene != GameStart.FirstScene)
    starting.Wait();

// At home there is no secret, so nobody is asked to unlock a keyring.
using var keyring = switches.Server is null ? null : new Keyring(Product.Name, Path.GetFullPath(switches.Data));
using var notices = DesktopNotices.Find();
using var host = new Host { Assets = assets, Device = window.Device, Credentials = keyring ?? (ICredentialStore)new CredentialsInMemory() };
host.Clock.UtcAtStart = DateTime.UtcNow;
host.Clock.TimeZone = TimeZoneInfo.Local;
host.Clock.TicksAtStart = Environment.TickCount64;
host.Chance.Seed(DateTime.UtcNow.Ticks);
using (host.Enter())
{
    VynGlobal.Instance.IsDeveloper = switches.IsDeveloper;
    if (notices is not null)
        Sdk<INotificationSdk>.Current = notices;
}
var door = switches.Server is { } address ? new ServiceDoor(address) : isAtHome ? HomeDoor.DoorOf(() => home.Server!) : null;
var troubles = TroublesOf(host.Preferences);
GameStart.Begin(host, content, switches.Scene, door, troubles);
if (host.Scenes.Source(switches.Scene) is null)
    return 2;
if (host.Assets.Load<Texture>("gui/textures/icon") is { } icon)
    window.SetIcon(icon);
window.IsLoading = () => Ask(static () => GameStart.IsLoading);
window.MayRest = () => Ask(static () => GameStart.IsInLobby);
if (early is not null)
    window.WorkAhead = new WorkAhead(host, window).DoNext;
window.Run(host);
GC.KeepAlive(early);
return troubles.Result.Any(static trouble => trouble.IsFinal) || (switches.Picture.Length > 0 && !window.HasSavedPicture) ? 1 : 0;

bool Ask(Func<bool> question)
{
    using var scope = host.Enter();
    return question();
}

async Task<IReadOnlyList<StartTrouble>> TroublesOf(Preferences settings)
{
    await starting;
    home.Check(settings);
    return home.Troubles;
}
