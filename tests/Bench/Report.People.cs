/*
 * Fills a game with friends, mails, a ranking and guild chat, and measures what a frame costs
 * while each list is scrolled. People prepares the data on the server and calls Scrolled for each
 * list, which opens the screen, drags the list for 600 frames and reports the times. The data must
 * be there before its screen is opened.
 */
using System.Diagnostics;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

internal sealed partial class Report
{
    private const int ScrolledFrames = 600;

    /// <summary>The long lists of the lobby while they are scrolled through: each frame brings another row into view.</summary>
    public void People()
    {
        Log.Output = static _ => { };
        using var run = new GameRun();
        run.OnServer(static (realm, player) => Company.GiveMails(realm, player, 200));
        run.OnServer(static (realm, player) => Company.GiveFriends(realm, player, 100));
        Scrolled(run, "100 friends", "friend", "svFriends");
        Scrolled(run, "200 mails", "mail", "svMails");
        Scrolled(run, "A full ranking", "playerinfo", "svRankList", tab: "btn01");
        run.OnServer(static (realm, player) => Guildsman.Seed(realm, player, "Chatterers", strangers: 29));
        // Each round adds a shared replay and 19 spoken lines: 25 × 20 = 500.
        for (var round = 0; round < 25; round++)
            run.OnServer(Chatter);
        Scrolled(run, "A guild's chat after 500 lines", "guild", "vhiChat");
    }

    private static void Chatter(Realm realm, Player player)
    {
        Guildsman.ShareReplay(realm, player);
        foreach (var other in Company.Strangers(realm, 19))
            realm.Desk<HallDesk>().Say(other, $"{other.Name} has much to say tonight, and says it at length.");
    }

    /// <summary>
    /// The list has to exist once the screen is open and the tab, if one is named, has been
    /// clicked.
    /// </summary>
    private void Scrolled(GameRun run, string name, string subScene, string listName, string tab = "")
    {
        run.Open(subScene);
        run.HearServer();
        if (tab.Length > 0)
            run.Click(tab);
        run.Wait(1);
        var list = run.Find(listName).Get<ScrollView>()!;
        var times = new List<double>();
        for (var frame = 0; frame < ScrolledFrames; frame++)
        {
            var start = Stopwatch.GetTimestamp();
            // The position runs from 1 down to 0 and back within 200 frames: frame 0 gives 1,
            // frame 50 gives 0.5, frame 100 gives 0. So 600 frames pass through the list six
            // times.
            run.In(() => list.SetDragAmount(0, Math.Abs(frame % 200 - 100) / 100f, false));
            run.Host.Step(FrameLength);
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            // Done after the time is taken, so that the server's messages don't count as
            // scrolling.
            if (frame % 30 == 0)
                run.HearServer();
        }
        // Index 570 of 600 sorted times, where the slowest 30 begin; this one must stay below 4
        // ms.
        var busiest = times.Order().ElementAt(ScrolledFrames * 95 / 100);
        Line($"{name}, scrolled", $"{Middle(times):0.00} ms a frame, {busiest:0.00} ms in the busiest twentieth", busiest < 4);
    }
}
