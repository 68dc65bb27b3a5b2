/*
 * Runs two wanderers against one server and gives them the means to meet. WalkTogether prepares
 * the first newcomer by InGuild and the second as friend and guild fellow of those online, then
 * walks one on the calling thread and the other on a thread beside it. A pair of linked Turn
 * objects decides which of them may run, and WalkInTurn puts Begin and End around each walk.
 * Approach presses the buttons that lead to a meeting.
 */
using Runemarch.Server;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using Runemarch.Server.Social;

namespace Runemarch.Tests.Play;

// Two on one server, who meet by invitations, in rooms, matches and their guild.
public sealed partial class Wanderer
{
    private const int SeedBeside = 1_000_000;

    /// <summary>What brings two together. Chance alone would seldom press it on both sides.</summary>
    private static readonly HashSet<string> approaches =
    [
        "Panel_lobby btnFriend", "Panel_friend btnFunction", "Panel_frame btnInvite", "Panel_Msgbox _InvitePageBtnYes", "Panel_lobby_Match btnFriendPvp",
        "Panel_lobby_Match btnBattleReady", "Panel_lobby_Match btnFreeStart", "Panel_guild btnInvite", "Panel_guild_Legend btnInvitePVP",
        "Panel_guild_Legend btnBattleStart", "Panel_lobby_Legend btnBattleStart",
    ];

    private bool Approach()
    {
        // Names must match whole, panel and thing, as Reach writes them. Former presses don't
        // lower the chance here, as they do in Choose.
        var ways = Targets().FindAll(static target => approaches.Contains(target.Name));
        if (ways.Count == 0)
            return false;
        Click(ways[chance.Next(ways.Count)]);
        return true;
    }

    private static Wander WalkTogether(int seed, double minutes)
    {
        var coming = new Queue<Action<Realm, Player>>([InGuild, BesideTheFirst]);
        // Making up others during a preparation calls Prepare again. Without this flag such a call
        // would take the entry meant for the second player.
        var isBusy = false;
        // Those who are made up on the way begin as everybody does.
        void Prepare(Realm realm, Player player)
        {
            if (isBusy || !coming.TryDequeue(out var prepare))
                return;
            isBusy = true;
            prepare(realm, player);
            isBusy = false;
        }

        using var server = new TestServer(options => options with { Chance = new Random(seed), PrepareNewcomer = Prepare, SearchTime = (20, 40) }, waitsForClient: true);
        var (mine, yours) = Turn.Two();
        using var first = new Wanderer(seed, new GameRun(server), mine);
        using var second = new Wanderer(seed + SeedBeside, new GameRun(server), yours);
        // This walk blocks whenever the other has the turn, so it gets a long-running task rather
        // than holding up a pool thread.
        var beside = Task.Factory.StartNew(() => second.WalkInTurn(minutes), TaskCreationOptions.LongRunning);
        var (one, two) = (first.WalkInTurn(minutes), beside.GetAwaiter().GetResult());
        // The first one's fault goes before the second's. The seed is put back to the one given,
        // since the second walked with seed + SeedBeside.
        return (one.Fault is null ? two : one) with { Seed = seed, Seen = one.Seen.Union(two.Seen).ToHashSet() };
    }

    private static void BesideTheFirst(Realm realm, Player player)
    {
        Rich(realm, player);
        player.State.Friends.Clear();
        var guild = realm.Desk<GuildDesk>();
        // Whoever is online must have a guild by now, so this preparation comes second in the
        // queue.
        foreach (var other in realm.Online.Where(other => other != player))
        {
            other.State.Friends.Clear();
            FriendDesk.Befriend(other, player);
            guild.Admit(guild.GuildOf(other)!, player);
        }
    }

    private Wander WalkInTurn(double minutes)
    {
        turn!.Begin();
        try
        {
            return Walk(minutes * 60);
        }
        finally
        {
            // Also when Walk throws: otherwise the partner would wait in Pass for ever.
            turn.End();
        }
    }

    /// <summary>Two clients, each on a thread of its own, live through their frames in turn: so a seed goes the same way again.</summary>
    private sealed class Turn
    {
        private readonly SemaphoreSlim isMine = new(0);
        private Turn? other;
        private bool isOver;

        public static (Turn First, Turn Second) Two()
        {
            var (first, second) = (new Turn(), new Turn());
            (first.other, second.other) = (second, first);
            // One permit for the first: its Begin returns at once, while the second's waits for a
            // Pass or an End.
            first.isMine.Release();
            return (first, second);
        }

        public void Begin() => isMine.Wait();

        public void Pass()
        {
            if (other!.isOver)
                return;
            // Release comes before the wait; the other way round, both would sleep.
            other.isMine.Release();
            isMine.Wait();
        }

        public void End()
        {
            // The flag is set before the release, so the partner sees it when it wakes, and its
            // later calls of Pass return at once.
            isOver = true;
            other!.isMine.Release();
        }
    }
}
