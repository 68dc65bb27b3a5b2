using System.Globalization;
using Runemarch.Client;
using Runemarch.Desktop;
using Runemarch.Engine;
using Runemarch.Tests.Gallery;
using Runemarch.Tests.Play;

const string Help = """
    Pictures of the game, for the eye:
      tour [ROOM …]        walks the real game through the screens of these rooms, or of all, and makes contact sheets
      play SCRIPT          plays the game as the script says: "wait 1", "click NAME", "picture NAME" …
      show TEMPLATE …      opens templates by path, each alone, "gui/panels/Panel_Msgbox"
      moves FIGURE …       figures in all their moves, "asset/model/corin"
      effects ID …         skill effects in several moments each, or all of them
      boxes                a sample of every message box
      cells                cells of the interface kit, filled from the tables
      skills HERO …        a sheet for each hero, by id: every skill aimed, cast and done in its practice stage
      film HERO …          each skill of a hero, by id, as a strip of moments
      demonstrations       records every hero's skills anew, into content/replays
      battle               what a battle's display shows now and then
      matches              what only matches against players bring, before and after them
      sheet                one contact sheet of all panels
    Options: --size 720x1280, --language en (big5, cn), --out FOLDER, --scene NAME
    """;

if (args.Length == 0 || args.Any(static word => word is "--help" or "-h" or "help"))
{
    Console.WriteLine(Help);
    return 0;
}

if (Surroundings.Lack(needsWindow: true) is { } lack)
{
    Console.Error.WriteLine(lack);
    return 2;
}

var words = new List<string>(args);
string Option(string name, string missing)
{
    var at = words.IndexOf("--" + name);
    if (at < 0 || at + 1 >= words.Count)
        return missing;
    var value = words[at + 1];
    words.RemoveRange(at, 2);
    return value;
}

var size = Option("size", "720x1280").Split('x').Select(static side => int.Parse(side, CultureInfo.InvariantCulture)).ToArray();
var folder = Path.GetFullPath(Option("out", "out/gallery"));
var language = Option("language", "en");
var scene = Option("scene", "login");
Directory.CreateDirectory(folder);

using var window = new Window(Product.Name, folder, size[0], size[1]);
HeadlessDevice NewDevice() => new()
{
    Width = size[0],
    Height = size[1],
    DataFolder = Directory.CreateTempSubdirectory("gallery").FullName,
    Language = language switch
    {
        "big5" => "ChineseTraditional",
        "cn" => "ChineseSimplified",
        _ => "English",
    },
};
GameRun.AnyShown = window.TakeSnapshots;
var gallery = new Photographer(window, folder);
switch (words)
{
    case ["tour", .. var rooms]:
        if (rooms.Except(Tour.All.Select(static tour => tour.Name)).FirstOrDefault() is { } unknown)
        {
            Console.Error.WriteLine($"There is no tour \"{unknown}\". Tours: {string.Join(", ", Tour.All.Select(static tour => tour.Name))}.");
            return 2;
        }
        return Tour.All.Where(tour => rooms.Count == 0 || rooms.Contains(tour.Name)).Count(tour => !tour.Take(gallery, NewDevice)) == 0 ? 0 : 1;
    case ["play", var script]:
        using (var run = new GameRun(NewDevice(), scene))
            gallery.Play(run, File.ReadAllLines(script));
        return 0;
    case ["show", .. var templates]:
        using (var run = new GameRun(NewDevice(), "gallery"))
        {
            foreach (var template in templates)
                gallery.Show(run, template);
        }
        return 0;
    case ["moves", .. var figures]:
        using (var run = new GameRun(NewDevice(), "gallery"))
        {
            foreach (var figure in figures)
                gallery.Moves(run, figure);
        }
        return 0;
    case ["effects", .. var effects]:
        using (var run = new GameRun(NewDevice(), "gallery"))
            gallery.Effects(run, effects);
        return 0;
    case ["boxes"]:
        foreach (var (name, ask) in Boxes.All)
        {
            using var run = new GameRun(NewDevice(), "gallery");
            gallery.Ask(run, name, ask);
        }
        return 0;
    case ["cells"]:
        using (var run = new GameRun(NewDevice(), "gallery"))
            gallery.Cells(run);
        return 0;
    case ["skills", .. var heroes]:
        foreach (var hero in heroes)
            gallery.Practise(() => new GameRun(NewDevice(), scene), int.Parse(hero, CultureInfo.InvariantCulture));
        return 0;
    case ["film", .. var heroes]:
        foreach (var hero in heroes)
            gallery.Film(() => new GameRun(NewDevice(), scene), int.Parse(hero, CultureInfo.InvariantCulture));
        return 0;
    case ["demonstrations"]:
        Demonstrations.Record(Path.Combine("content", "replays"));
        return 0;
    case ["battle"]:
        using (var run = new GameRun(NewDevice(), scene))
            gallery.Battle(run, BattleMoments.All);
        return 0;
    case ["matches"]:
        using (var run = new GameRun(NewDevice(), scene))
            gallery.Battle(run, BattleMoments.Matches);
        return 0;
    case ["sheet"]:
        using (var run = new GameRun(NewDevice(), "gallery"))
            gallery.Sheet(run);
        return 0;
    default:
        Console.Error.WriteLine(Help);
        return 2;
}
