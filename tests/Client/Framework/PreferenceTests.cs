using System.Collections;
using System.Text;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

public sealed class PreferenceTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("client").FullName;
    private readonly List<string> log = [];

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Settings_survive_a_restart_and_keep_their_first_default()
    {
        Run(() =>
        {
            Assert.Equal((2, "", true), (ClientPrefs.LastUseHeroID, ClientPrefs.LoginAccount, ClientPrefs.isFirstLogin));
            GameServices.Current = new Player(seen: true);
            ClientPrefs.adventureLevel = 4;
            ClientPrefs.VolumeBgm = 0.25f;
            ClientPrefs.BannerShowTime = TimeSpan.FromSeconds(90.9).Ticks;
        });

        Run(() =>
        {
            Assert.Equal((2, 4, 0.25f, 1f), (ClientPrefs.LastUseHeroID, ClientPrefs.adventureLevel, ClientPrefs.VolumeBgm, ClientPrefs.VolumeSfx));
            Assert.Equal(TimeSpan.FromSeconds(90).Ticks, ClientPrefs.BannerShowTime);
            GameServices.Current = new Player(seen: true);
            Assert.True(ClientPrefs.isFirstLogin);
            Assert.True(Host.Current.Preferences.Has("VynConf_LastUseHeroID"));
            Assert.False(Host.Current.Preferences.Has("VynConf_LoginAccount"));
        });
    }

    /// <summary>The safe place gets a password at once, also one that an older installation left in the file.</summary>
    [Fact]
    public void Passwords_never_lie_in_the_file_or_the_log()
    {
        var secrets = new[] { "code-4711", "word-4712", "word-4713" };
        var safe = new CredentialsInMemory();
        Run(() =>
        {
            Host.Current.Credentials = safe;
            Host.Current.Preferences.Set("VynConf_LoginPXNPwd", secrets[1]);
            Host.Current.Preferences.Set("VynConf_LoginAuthCode", "an older one");
            Host.Current.Preferences.Save();
            ClientPrefs.LoginAuthCode = secrets[0];
            ClientPrefs.LoginGuessPwd = secrets[2];
            Assert.Equal((secrets[0], secrets[1]), (ClientPrefs.LoginAuthCode, ClientPrefs.LoginPXNPwd));
            ClientPrefs.Save();
        });

        var written = string.Join('\n', Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(File.ReadAllText));
        Assert.DoesNotContain(secrets, secret => written.Contains(secret) || log.Any(line => line.Contains(secret)));
        Assert.Equal(secrets[1], safe.Get("VynConf_LoginPXNPwd"));
        Run(() =>
        {
            Host.Current.Credentials = safe;
            ClientPrefs.DeleteAll();
            Assert.Equal("", ClientPrefs.LoginPXNPwd);
        });
    }

    [Fact]
    public void Replays_take_ten_places_in_turn()
    {
        Run(() =>
        {
            for (byte i = 0; i < 11; i++)
                ClientPrefs.SetReplayData([i, 99], 1);

            Assert.Equal(1, ClientPrefs.GetReplayDataCount());
            Assert.Equal([10], ClientPrefs.GetReplayData(0)!);
            Assert.Equal([1], ClientPrefs.GetReplayData(1)!);
            ClientPrefs.DelReplayData(1);
            Assert.Null(ClientPrefs.GetReplayData(1));
        });
    }

    [Fact]
    public void Choosing_speed_takes_decoration_away()
    {
        Run(() =>
        {
            var toggle = new SceneObject("toggle").Add<PerformanceToggle>();
            var decoration = new SceneObject("decoration");
            toggle.objects = [decoration];

            ClientPrefs.ScreenQuality = 0;
            Assert.False(decoration.Active);
            ClientPrefs.ScreenQuality = 2;
            Assert.True(decoration.Active);
            toggle.Object.Destroy();
            Host.Current.Step(0.1);
            ClientPrefs.ScreenQuality = 0;
            Assert.True(decoration.Active);
        });
    }

    [Fact]
    public void Changed_texts_go_up_and_the_servers_values_come_down()
    {
        Run(() =>
        {
            var server = new Server { Answer = [new SyncEntry(257, [1, 2]), new SyncEntry(256, "z"u8.ToArray())] };
            SyncValueSystem.Server = server;
            ClientPrefs.SyncUpdateTime = TimeSpan.TicksPerDay;
            SyncValueSystem.SetSyncString(3, "old");
            ClientPrefs.SyncUpdateTime = TimeSpan.TicksPerDay;

            Finish(SyncValueSystem.LoadOrUpdate());

            Assert.Equal(["3 old"], server.Received);
            Assert.Equal([1], server.Heroes);
            Assert.Equal(("z", 2), (SyncValueSystem.GetSyncString(256), SyncValueSystem.GetHeroEquip(1)!.Length));
            Finish(SyncValueSystem.LoadOrUpdate());
            Assert.Single(server.Received);
        });
    }

    [Fact]
    public void Changes_without_an_answer_go_up_at_the_next_login()
    {
        Run(() =>
        {
            SyncValueSystem.Server = new Server { Answer = [] };
            Finish(SyncValueSystem.LoadOrUpdate());
            SyncValueSystem.SetSyncString(3, "text");
            SyncValueSystem.Server = new Server();
            Finish(SyncValueSystem.LoadOrUpdate());
            SyncValueSystem.SaveSyncData();
        });

        Run(() =>
        {
            var server = new Server { Answer = [] };
            SyncValueSystem.Server = server;
            Finish(SyncValueSystem.LoadOrUpdate());
            Assert.Equal(["3 text"], server.Received);
        });
    }

    /// <summary>The server has heard the last change or not, or the player has chosen anew on another machine since.</summary>
    [Theory]
    [InlineData("old", "new", true)]
    [InlineData("first", "new", true)]
    [InlineData("new", "new", false)]
    [InlineData("other", "other", false)]
    public void A_loadout_is_the_last_choice_wherever_it_was_made(string onServer, string chosen, bool isUnconfirmed)
    {
        Run(() =>
        {
            SyncValueSystem.Server = new Server { Answer = [new SyncEntry(258, "old"u8.ToArray())] };
            Finish(SyncValueSystem.LoadOrUpdate());
            SyncValueSystem.SetSyncString(3, "text");
            Choose(1, "a");
            Choose(2, "first");
            SyncValueSystem.OnServerAsked();
            // The answer says nothing about a change after the question, or about a text.
            Choose(2, "new");
            SyncValueSystem.OnServerAnswered();
            Assert.Equal((false, true), (SyncValueSystem.IsUnconfirmed(1), SyncValueSystem.IsUnconfirmed(2)));
        });

        Run(() =>
        {
            var server = new Server { Answer = [new SyncEntry(257, "A"u8.ToArray()), new SyncEntry(258, Encoding.UTF8.GetBytes(onServer))] };
            SyncValueSystem.Server = server;
            Finish(SyncValueSystem.LoadOrUpdate());
            Assert.Equal(["3 text"], server.Received);
            Assert.Equal(("A", chosen, isUnconfirmed), (Loadout(1), Loadout(2), SyncValueSystem.IsUnconfirmed(2)));
        });

        static void Choose(int hero, string loadout)
        {
            SyncValueSystem.SetHeroEquip(hero, Encoding.UTF8.GetBytes(loadout), loadout.Length);
            SyncValueSystem.OnSent(hero);
        }

        static string Loadout(int hero) => Encoding.UTF8.GetString(SyncValueSystem.GetHeroEquip(hero)!);
    }

    [Fact]
    public void Another_player_uploads_nothing_of_the_last_one()
    {
        Run(() =>
        {
            var server = new Server { Answer = [] };
            SyncValueSystem.Server = server;
            SyncValueSystem.SetSyncString(3, "text");
            ClientPrefs.SyncUpdateTime = 0;

            Finish(SyncValueSystem.LoadOrUpdate());

            Assert.Empty(server.Received);
        });
    }

    /// <summary>The program may be killed at any moment: also right after another one has signed in.</summary>
    [Fact]
    public void Players_who_take_turns_find_their_own_settings_again()
    {
        var file = Path.Combine(folder, "preferences.json");
        byte[] leftByKill = [];
        Run(() =>
        {
            SignIn("ada");
            (ClientPrefs.LastUseHeroID, ClientPrefs.adventureLevel, ClientPrefs.VolumeBgm) = (5, 2, 0.25f);
            ClientPrefs.SetNewProductsViewedInfo(3, [7], 1);
            ClientPrefs.SetNewPVPEventsViewedInfo(0, 5);
            SignIn("bob");
            Assert.Equal((2, 1, 0.25f, 0, 0), Settings());
            leftByKill = File.ReadAllBytes(file);
        });
        File.WriteAllBytes(file, leftByKill);

        Run(() =>
        {
            SignIn("bob");
            ClientPrefs.adventureLevel = 3;
            SignIn("ada");
            Assert.Equal((5, 2, 0.25f, 1, 5), Settings());
            SignIn("bob");
            Assert.Equal((2, 3, 0.25f, 0, 0), Settings());
        });

        static void SignIn(string player) => SceneLogin.SaveLoginInfoToCache("", "code", player);

        static (int, int, float, int, int) Settings() => (
            ClientPrefs.LastUseHeroID, ClientPrefs.adventureLevel, ClientPrefs.VolumeBgm,
            ClientPrefs.GetNewProductsViewedInfo(3)?.Length ?? 0, ClientPrefs.GetNewPVPEventsViewedInfo(0));
    }

    private static void Finish(IEnumerator task)
    {
        var executer = new PyxCoroutineExecuter();
        executer.AddOrderedTask(task);
        executer.Update();
        Assert.True(executer.isIdle);
    }

    /// <summary>One run of the program.</summary>
    private void Run(Action game)
    {
        using var host = new Host { Device = new HeadlessDevice { DataFolder = folder } };
        using var scope = host.Enter();
        Log.Written += line => log.Add(line.Text);
        game();
    }

    private sealed class Player(bool seen) : IGameServices
    {
        public bool? HasSeenTutorialList => seen;
    }

    private sealed class Server : ISyncServer
    {
        public SyncEntry[]? Answer { get; init; }

        public List<string> Received { get; } = [];

        public IReadOnlyList<int> Heroes { get; private set; } = [];

        public DateTime UtcNow => DateTime.UnixEpoch.AddDays(9);

        public IEnumerator Exchange(IReadOnlyList<SyncEntry> changed)
        {
            Received.AddRange(changed.Select(entry => $"{entry.Index} {Encoding.UTF8.GetString(entry.Value)}"));
            yield return PyxCoroutine.Return(Answer);
        }

        public void OnSynchronised(IReadOnlyList<int> heroIDs) => Heroes = heroIDs;
    }
}
