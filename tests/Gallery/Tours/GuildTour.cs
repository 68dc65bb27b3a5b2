/*
 * Takes Ada from the list of guilds to founding her own, then through its hall, members, war map
 * and legend. Walk sets the shared run and Guildsman, which the later steps use, and adds Bob as a
 * second client on the same server. The order matters: Fill needs the founded guild and Bob's
 * account, and the hall and member pages need the people Fill admits. Each step ends where the
 * next can find its first button.
 */
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Guild;
using Runemarch.Server;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>From the street of guilds to a hall of one's own, with its members, its legend and its map.</summary>
internal sealed class GuildTour : Tour
{
    private const string Guild = "Bridgewatch";

    private GameRun run = null!;
    private Guildsman ada = null!;

    protected override void Walk()
    {
        using var game = run = new GameRun(Device(), "login", static options => options with
        {
            PrepareNewcomer = static (realm, player) =>
            {
                Seeds.Seasoned(realm, player);
                (player.State.FreeGold, player.State.TwoOnTwo.Score) = (500, 820);
            },
        });
        using var bob = new GameRun(run.Server);
        var party = new Party(run, bob);
        ada = new Guildsman(run, party);
        Street();
        Found();
        run.OnServer(Fill);
        Hall(new Guildsman(bob, party));
        Members();
        War();
        Legend();
    }

    /// <summary>
    /// Runs on the server. Of the eight strangers, number 0 becomes vice chief, 1 head, 2 to 4
    /// plain members together with Bob, and 5 stays an applicant; 6 and 7 are not used here.
    /// </summary>
    private static void Fill(Realm realm, Player chief)
    {
        var (guilds, hall) = (realm.Desk<GuildDesk>(), realm.Desk<HallDesk>());
        var (guild, folk) = (guilds.GuildOf(chief)!, Company.Strangers(realm, 8));
        guilds.Apply(guild, folk[5]);
        guilds.Admit(guild, folk[0], GUILD_GRADE.VICECHIEF);
        guilds.Admit(guild, folk[1], GUILD_GRADE.HEAD);
        // The range 2..5 leaves out its end, so the applicant at 5 is not admitted. Bob must
        // already have an account, or the lookup gives null.
        foreach (var member in folk[2..5].Append(realm.People.FindByName("Bob")!))
            guilds.Admit(guild, member);
        Guildsman.ShareReplay(realm, folk[0]);
        hall.Notify(guild, GuildNotifyType.GUILD_NOTIFY_TYPE_GRADE_UP, chief, folk[0], GUILD_GRADE.VICECHIEF);
        hall.Say(folk[1], "今晚一起去打傳說吧！我帶湯匙。🍺");
    }

    private void Street()
    {
        Click("barGuild", "list");
        Click("btnMagnifier", "search");
        ada.Write("InputName_Search", "ee");
        Click("btnSearch", "found");
        // The search was for "ee", which this name contains. The name is read from its sign inside
        // the game, so the row is looked up by the text the client shows.
        ada.ClickRow(run.In(static () => MadeUpNames.Read(MadeUpNames.Sign("Wildgeese"))));
        Picture(run, "other_members");
        ada.Click("btnGuild");
    }

    private void Found()
    {
        ada.Click("btnMember");
        // Written for the picture alone; the name the guild is founded with is written after it.
        ada.Write("InputName", "Two words");
        Picture(run, "founding");
        ada.Write("InputName", Guild);
        Click("btnDiamonBuild", "empty_hall");
    }

    private void Hall(Guildsman bob)
    {
        run.Wait(1);
        Picture(run, "replay");
        // The message tests two things at once: colour marks typed by a player, and a line too
        // long for one row of the bubble.
        ada.Say("[ff0000]Not red[-], and long enough to be broken in its bubble.");
        // Bob calls for a legend from his own client, so that Ada's chat has something from
        // another member to show.
        bob.Click("barGuild", "PageChat btnGuildLegend", "btnBattleStart");
        Picture(run, "chat");
        run.PassServerTime(TimeSpan.FromSeconds(61));
    }

    private void Members()
    {
        Click("btnMember", "members");
        // The row is found by name, so a member with exactly this name has to be in the guild by
        // now.
        ada.ClickRow("月下獨行的旅人");
        Picture(run, "status");
        Click("btnGradeUp", "promote");
        // Confirms the promotion before going back; the settings are opened from the page behind.
        ada.Click(Party.Yes, "Panel_guild btnBack");
        Click("btnGuildSetting", "settings");
        ada.Click("btnGuild");
    }

    private void War()
    {
        ada.Click("btnGuildWar");
        run.Click(run.Pixels(140, 60));
        run.Wait(0.5);
        Picture(run, "war");
        Click("btnGuildRank", "war_ranking");
        Click("btnShowRule", "war_rules");
        // Each popup is closed before the next button is pressed, since they all open over the
        // same war page.
        ada.Click("btnClosePopRule");
        Click("btnShowTreasure", "war_treasure");
        ada.Click("btnClosePopTreasure");
        Click("btnMagnifier", "war_search");
        ada.Click("btnSearchBack", $"{PanelGuildWar.PanelName} btnBack");
    }

    private void Legend()
    {
        Click("PageChat btnGuildLegend", "legend");
        Click("btnWeaponHuntInfo", "legend_help");
        ada.Click("infoPage btnBack");
        Click("btnSelectFriendWeaponHunt", "legend_members");
        ada.Click("btnFriendBack");
        Click("btnBattleStart", "calling");
    }

    /// <summary>
    /// Presses as Ada and photographs her run; a step that needs no picture calls ada.Click
    /// directly.
    /// </summary>
    private void Click(string name, string picture)
    {
        ada.Click(name);
        Picture(run, picture);
    }
}
