using System.Globalization;
using System.Net;
using System.Runtime.InteropServices;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Web;

var dataFile = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "runemarch", "server", "players.db");
var usage = $"""
    Runs the game server.

      --port N               port to listen on; 7300 unless told otherwise, 0 takes any free one
      --web-port N           port of sign-in and pages, for ./run --server; the one after --port unless told otherwise
      --data FILE            where the players are kept; {dataFile} unless told otherwise
      --content DIR          the game's built content; found beside the program unless told otherwise
      --address A            address to listen on; this machine only unless told otherwise
      --public-name HOST     where games find this machine; the name that they asked for unless told otherwise
      --patch URL            where games fetch patches; what the content's set-up says unless told otherwise
      --news PAGE            a page of content/pages that players see when they come in; can be given several times
      --maintenance          tells whoever signs in to come back later
      --developer            lets accounts in by their name alone; on this machine only
      --practice-store       the store gives its gold away to all
      --telephone-check      players may bind a telephone number; the codes are files in "outbox", beside the data
      --game-master ACCOUNT  that account may send text commands; can be given several times
    """;

// Nothing that is said here may keep the server from running or from ending.
using var said = new LogWriter(Console.Out);
using var complained = new LogWriter(Console.Error);
Log.Output = line => complained.Write(line.ToString());

var options = new ServerOptions
{
    Port = 7300,
    DataFile = dataFile,
};
int? webPort = null;
for (var i = 0; i < args.Length; i++)
{
    var value = i + 1 < args.Length ? args[i + 1] : "";
    switch (args[i])
    {
        case "--port" when ushort.TryParse(value, CultureInfo.InvariantCulture, out var port):
            options = options with { Port = port };
            i++;
            break;
        case "--web-port" when ushort.TryParse(value, CultureInfo.InvariantCulture, out var port):
            webPort = port;
            i++;
            break;
        case "--game-master" when value.Length > 0:
            options = options with { GameMasters = [.. options.GameMasters, value] };
            i++;
            break;
        case "--address" when IPAddress.TryParse(value, out var address):
            options = options with { Address = address };
            i++;
            break;
        case "--data" when value.Length > 0:
            options = options with { DataFile = value };
            i++;
            break;
        case "--content" when Directory.Exists(value):
            options = options with { ContentFolder = value };
            i++;
            break;
        case "--public-name" when Uri.CheckHostName(value) != UriHostNameType.Unknown:
            options = options with { PublicName = value };
            i++;
            break;
        case "--patch" when Uri.IsWellFormedUriString(value, UriKind.Absolute):
            options = options with { PatchAddress = value };
            i++;
            break;
        case "--news" when PageDesk.Has(value):
            options = options with { News = [.. options.News, value] };
            i++;
            break;
        case "--maintenance":
            options = options with { IsInMaintenance = true };
            break;
        case "--help":
            said.Write(usage);
            return 0;
        case "--practice-store":
            options = options with { HasPracticeStore = true };
            break;
        case "--telephone-check":
            options = options with { ChecksTelephones = true };
            break;
        case "--developer":
            options = options with { AllowsTypedLogin = true };
            break;
        default:
            complained.Write($"Can't use {args[i]} {value}\n\n{usage}");
            return 1;
    }
}
options = options with { WebPort = webPort ?? (options.Port is 0 or ushort.MaxValue ? 0 : options.Port + 1) };

using var ended = new ManualResetEventSlim();
using var saved = new ManualResetEventSlim();
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var quit = PosixSignalRegistration.Create(PosixSignal.SIGQUIT, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
using var closedTerminal = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
try
{
    using var server = GameServer.Start(options.ContentFolder.Length > 0 ? options : options with { ContentFolder = ContentFolder.Find() });
    using var web = new WebPort(server, options.WebPort);
    // "Every address" is none that a player could go to.
    var isOnEveryAddress = options.Address.Equals(IPAddress.Any) || options.Address.Equals(IPAddress.IPv6Any);
    said.Write($"binder on {web.Address.Scheme}://{(isOnEveryAddress ? Dns.GetHostName() : web.Address.Host)}:{web.Address.Port}");
    said.Write($"listening on {server.EndPoint}");
    ended.Wait();
    return 0;
}
catch (Exception obstacle) when (obstacle is StartException or FileNotFoundException)
{
    complained.Write(obstacle.Message);
    return 1;
}
finally
{
    saved.Set();
}

void End(PosixSignalContext signal)
{
    signal.Cancel = true;
    ended.Set();
    // Windows ends a program whose terminal is closed as soon as this returns.
    if (OperatingSystem.IsWindows())
        saved.Wait(TimeSpan.FromSeconds(4));
}
