using System.Globalization;
using Runemarch.Client;
using Runemarch.Client.Boot;

namespace Runemarch.Desktop;

/// <summary>What the command line says.</summary>
internal sealed record Switches
{
    public const string Usage = """
        Starts the game, with a server of its own.

          --server URL      plays on another server instead: http://HOST:7301, with that machine's name or address
          --data FOLDER     keeps settings and progress there; a second window needs a folder of its own
          --developer       offers any account by its name, test battles, and the console behind the ` key
          --scene NAME      begins in that scene; test_sdk, test_hall and test_notifications try the platform
          --picture FILE    saves the window's picture and quits
          --after SECONDS   when that picture is taken
        """;

    public Uri? Server { get; private init; }

    public string Data { get; private init; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), Product.Name);

    public bool IsDeveloper { get; private init; }

    public string Scene { get; private init; } = GameStart.FirstScene;

    public string Picture { get; private init; } = "";

    public double After { get; private init; }

    /// <exception cref="FormatException">Says which switch is to blame.</exception>
    public static Switches Read(string[] args)
    {
        var read = new Switches();
        var rest = new Queue<string>(args);
        while (rest.TryDequeue(out var name))
        {
            var value = name == "--developer" || !rest.TryDequeue(out var next) ? "" : next;
            read = name switch
            {
                "--developer" => read with { IsDeveloper = true },
                "--server" when Uri.TryCreate(value, UriKind.Absolute, out var server) && server.Scheme is "http" or "https" => read with { Server = server },
                "--data" when value.Length > 0 => read with { Data = value },
                "--scene" when value.Length > 0 => read with { Scene = value },
                "--picture" when value.Length > 0 => read with { Picture = Path.GetFullPath(value) },
                "--after" when double.TryParse(value, CultureInfo.InvariantCulture, out var seconds) && double.IsFinite(seconds) => read with { After = seconds },
                _ => throw new FormatException($"Can't use {name} {value}"),
            };
        }
        return read;
    }
}
