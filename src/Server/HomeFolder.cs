using Runemarch.Client.Boot;
using Runemarch.Engine;

namespace Runemarch.Server;

/// <summary>
/// The data folder of one window, and the server that keeps its players there. Whatever is wrong with it becomes something
/// that the player reads; nothing in it is overwritten, and the game goes on where it can.
/// </summary>
public sealed class HomeFolder : IDisposable
{
    private const string PlayersFile = "players.db";
    private const string SettingsFile = "preferences.json";

    private static readonly string[] journals = ["-wal", "-shm"];
    private static readonly TimeSpan lastWords = TimeSpan.FromSeconds(1);

    private readonly string _wanted;
    private readonly FileStream? _claim;
    private DirectoryInfo? _spare;

    public HomeFolder(string folder)
    {
        Folder = _wanted = Path.GetFullPath(folder);
        if (!CanWrite())
            MoveToSpare();
        else if ((_claim = Claim()) is null)
            GiveUp(new StartTrouble(SystemText.FolderInUse, folder, IsFinal: true));
    }

    /// <summary>Where the game writes; empty when it mustn't.</summary>
    public string Folder { get; private set; }

    public List<StartTrouble> Troubles { get; } = [];

    public GameServer? Server { get; private set; }

    /// <summary>Starts the game's own server on the players of this folder, unless the game can't go on anyway.</summary>
    public void StartServer(ServerOptions options)
    {
        // At most: once as it is, once without a damaged file, once on a copy.
        for (var wasDamaged = false; Server is null && Folder.Length > 0;)
        {
            var file = Path.Combine(Folder, PlayersFile);
            try
            {
                Server = GameServer.Start(options with { DataFile = file });
            }
            catch (StartException obstacle)
            {
                if (obstacle.IsDamage && !wasDamaged && DamagedFile.PutAside(file, journals) is { } aside)
                    Troubles.Add(new StartTrouble(SystemText.PlayersDamaged, _spare is null ? aside : Path.Combine(_wanted, PlayersFile)));
                else if (_spare is null && !CanOpen(file))
                    MoveToSpare();
                else
                    GiveUp(new StartTrouble(SystemText.NoOwnServer, obstacle.Message, IsFinal: true));
                wasDamaged |= obstacle.IsDamage;
            }
        }
    }

    /// <summary>The same beside the game. Where the game writes is settled on return; nothing else may be asked until the task has ended.</summary>
    public Task StartServerAside(ServerOptions options)
    {
        var file = Path.Combine(Folder, PlayersFile);
        if (Folder.Length > 0 && _spare is null && File.Exists(file) && !CanOpen(file))
            MoveToSpare();
        return Task.Run(() => StartServer(options));
    }

    /// <summary>Reads the settings now, so that the player hears if they were damaged.</summary>
    public void Check(Preferences settings)
    {
        if (settings.Damaged.Length == 0)
            return;
        // The usual text says that the progress is safe: not after another one has said that it is lost.
        var text = Troubles.Exists(static trouble => trouble.Text == SystemText.PlayersDamaged) ? SystemText.SettingsDamagedToo : SystemText.SettingsDamaged;
        Troubles.Add(new StartTrouble(text, _spare is null ? settings.Damaged : Path.Combine(_wanted, SettingsFile)));
    }

    public void Dispose()
    {
        // The game has just hung up, and its last words are still read.
        if (Server is { } server)
            SpinWait.SpinUntil(() => server is { Connections: 0, IsAtRest: true }, lastWords);
        Server?.Dispose();
        _claim?.Dispose();
        Succeeds(() => _spare?.Delete(recursive: true));
    }

    private static bool Succeeds(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private static bool CanOpen(string file) => Succeeds(() => File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite).Dispose());

    private bool CanWrite() => Succeeds(() =>
    {
        var probe = Path.Combine(Directory.CreateDirectory(Folder).FullName, Path.GetRandomFileName());
        using var file = new FileStream(probe, FileMode.CreateNew, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose);
        file.WriteByte(0);
    });

    /// <summary>The system ends the claim with the process, however that ends.</summary>
    private FileStream? Claim()
    {
        FileStream? claim = null;
        Succeeds(() => claim = new FileStream(Path.Combine(Folder, "in-use"), FileMode.OpenOrCreate, FileAccess.Read, FileShare.None));
        return claim;
    }

    /// <summary>The player goes on with a copy of what can be read, which ends with the game.</summary>
    private void MoveToSpare()
    {
        var trouble = new StartTrouble(SystemText.NothingIsKept, _wanted);
        if (!Succeeds(() => _spare = Directory.CreateTempSubdirectory("runemarch")))
        {
            GiveUp(trouble with { Text = SystemText.NoRoom, IsFinal = true });
            return;
        }
        Folder = _spare!.FullName;
        Troubles.Add(trouble);
        foreach (var name in new[] { SettingsFile, PlayersFile, PlayersFile + journals[0] })
            Succeeds(() => File.WriteAllBytes(Path.Combine(Folder, name), File.ReadAllBytes(Path.Combine(_wanted, name))));
    }

    private void GiveUp(StartTrouble trouble)
    {
        Folder = "";
        Troubles.Add(trouble);
    }
}
