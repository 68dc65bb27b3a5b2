using System.Globalization;
using Runemarch.Client;
using Runemarch.Client.Boot;
using Runemarch.Desktop;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Server;

var arguments = new Queue<string>(args);
var (picture, after) = ("", 0.0);
while (arguments.TryDequeue(out var argument))
{
    switch (argument)
    {
        case "--picture" when arguments.TryDequeue(out var file):
            picture = Path.GetFullPath(file);
            break;
        case "--after" when arguments.TryDequeue(out var text) && double.TryParse(text, CultureInfo.InvariantCulture, out after):
            break;
        default:
            Console.Error.WriteLine($"\"{argument}\" is unknown or misses its value. The game takes: --picture FILE --after SECONDS");
            return 2;
    }
}

if (Surroundings.Obstacle() is { } obstacle)
{
    Console.Error.WriteLine(obstacle);
    return 1;
}

var data = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), Product.Name);
Directory.CreateDirectory(data);
using var window = new Window(Product.Name, data) { PicturePath = picture, PictureAfter = after };
using var keyring = new Keyring(Product.Name);
using var host = new Host { Device = window.Device, Credentials = keyring };
host.Clock.UtcAtStart = DateTime.UtcNow;
host.Clock.TimeZone = TimeZoneInfo.Local;
host.Clock.TicksAtStart = Environment.TickCount64;
host.Chance.Seed(DateTime.UtcNow.Ticks);
using var server = GameServer.Start(new ServerOptions { DataFile = Path.Combine(data, "players.db"), ContentFolder = ContentFolder.Find() });
GameStart.Begin(host, ContentFolder.Find(), door: HomeDoor.DoorOf(server));
if (host.Assets.Load<Texture>("gui/textures/icon") is { } icon)
    window.SetIcon(icon);
window.Run(host);
return 0;
