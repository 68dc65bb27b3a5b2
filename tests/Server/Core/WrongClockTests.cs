using System.Text.RegularExpressions;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Bonuses;
using Runemarch.Server.Goods;
using Runemarch.Server.Guilds;
using Runemarch.Server.Mail;
using Runemarch.Server.People;
using Runemarch.Server.Replays;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Server;

/// <summary>The machine's date is wrong for an evening, and then right again.</summary>
public sealed partial class WrongClockTests
{
    /// <summary>A whole number of weeks and seasons, so that the same things are on offer.</summary>
    private static readonly TimeSpan ages = TimeSpan.FromDays(420);

    /// <summary>Two lives, one of them with a wrong date on its second evening, are one and the same from then on.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_played_under_a_wrong_date_is_none_the_worse_for_it(bool whileTheServerRuns)
    {
        var (right, wrong) = (Live(TimeSpan.Zero, whileTheServerRuns), Live(ages, whileTheServerRuns));
        foreach (var (one, other) in right.Zip(wrong))
            Assert.Equal(Rounded(one, other), other);
    }

    [Fact]
    public void Whoever_plays_while_the_date_is_set_right_reads_how_long_things_take_now()
    {
        using var home = TestRealm.WithContent(Seeds.Seasoned);
        home.SetDateAhead(ages);
        var ada = home.Enter("ada");
        home.Realm.Purse.Give(ada.Player, new Reward(GameDef.REWARD_TYPE_CHEST, 3, 1));
        home.Step();
        ada.Ask(Protocol.CMD_CHEST, static message => message.U8(CHEST_ACK.UNLOCK).U8(0));
        ada.Clear();
        home.SetDateAhead(TimeSpan.Zero);
        home.Pass(601);
        var push = ada.Take(Protocol.PRT_CHEST);
        // Before the clock's seconds stand the list's head and that of its first part.
        push.ReadBytes(13);
        Assert.InRange(push.ReadInt64(), 1, Agenda.SecondsOfDay);
    }

    /// <summary>What was stored weeks ago by the date alone is no older for that; it goes once the date has held for a day.</summary>
    [Fact]
    public void Nothing_is_thrown_away_because_the_date_jumps()
    {
        using var home = TestRealm.WithContent(Prepare);
        var ada = home.Enter("ada");
        ada.Player.State.Battle = new StageBattle { Name = "last", FightType = ManagerMatch.FIGHT_HERO_ADVENTURE };
        ada.Tell(Protocol.CMD_BATTLE_UPLOAD_LOG, static message => message.Write(new byte[9]));
        (TimeSpan Ahead, double Days, bool IsKept, bool AtStart)[] times =
            [(ages, 0.9, true, true), (TimeSpan.Zero, 0.5, true, false), (ages, 0.5, true, false), (TimeSpan.Zero, 2, true, false), (ages, 2, false, false)];
        foreach (var (ahead, days, isKept, atStart) in times)
        {
            home.SetDateAhead(ahead);
            if (atStart)
                home.Restart();
            for (var hour = 0; hour < 24 * days; hour++)
                home.Sleep(TimeSpan.FromHours(1));
            Assert.Equal((isKept, isKept), (home.Realm.Desk<ReplayDesk>().Find("last") is not null, home.Realm.Mail.Letters.OfOwner(ada.Id).Exists(static letter => letter.Ends != 0)));
        }
    }

    /// <summary>Players are looked after every ten minutes, so that their dates may be off by as much.</summary>
    private static string Rounded(string one, string other)
    {
        const int most = 601;
        var dates = new Queue<long>(Dates().Matches(other).Select(static date => long.Parse(date.Value)));
        return Dates().Replace(one, date => dates.TryDequeue(out var there) && Math.Abs(there - long.Parse(date.Value)) <= most ? $"{there}" : date.Value);
    }

    private static List<string> Live(TimeSpan ahead, bool whileTheServerRuns)
    {
        using var home = new TestRealm(static options => options with { ContentFolder = ContentFolder.Find(), Chance = new Random(7), PrepareNewcomer = Prepare });
        home.Enter("ada");
        home.Realm.Desk<GuildDesk>().Found(home.Enter("bob").Player, "Watch");
        home.Restart(TimeSpan.FromDays(1));
        home.SetDateAhead(ahead);
        home.Restart();
        Spend(home, home.Enter("ada"));
        List<string> seen = [];
        home.SetDateAhead(TimeSpan.Zero);
        if (whileTheServerRuns)
            home.Pass(601);
        else
            home.Sleep(TimeSpan.FromSeconds(601));
        for (var day = 0; day < 3; day++)
        {
            if (day > 0 || !whileTheServerRuns)
                home.Restart(TimeSpan.FromDays(day));
            home.Enter("ada");
            home.Enter("bob");
            // The ladders have had their new season, and count on from there; the guilds' places are noted anew at the next midnight.
            string[] others = ["season ", "past places ", "guild places noted ", $"{MadeUpPeople.FirstId / 100}"];
            seen.AddRange(home.Stored().Where(line => !Array.Exists(others, other => line.StartsWith(other, StringComparison.Ordinal)))
                .Select(static line => Seasons().Replace(line, "")));
        }
        return seen;
    }

    private static void Prepare(Realm realm, Player player)
    {
        Seeds.Seasoned(realm, player);
        player.State.Quests = new QuestBook { Done = Seeds.WithoutQuests().Done };
        player.State.Calendars.Clear();
        realm.Mail.Send(player, new Letter { Title = "Good for a week", Reward = Reward.Money(1), Ends = realm.Agenda.Seconds + 7 * Agenda.SecondsOfDay });
    }

    /// <summary>Everything for which one waits afterwards.</summary>
    private static void Spend(TestRealm home, TestClient ada)
    {
        const int cup = 1;
        var player = ada.Player;
        home.Realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, 50);
        home.Realm.Purse.Give(player, new Reward(GameDef.REWARD_TYPE_CHEST, 3, 1));
        home.Step();
        Assert.Equal(0, ada.Ask(Protocol.CMD_CHEST, static message => message.U8(CHEST_ACK.UNLOCK).U8(0)).ReadUInt8());
        Assert.Equal(0, ada.Ask(Protocol.CMD_DAILY_BONUS, static message => message.I32(CalendarDesk.EveryDay)).ReadUInt8());
        Assert.Equal(0, ada.Ask(Protocol.CMD_LOTTERY, static message => message.U8(LOTTERY_ACK.PICK).U8(GameDef.REWARD_TYPE_ENERGY)).ReadUInt8());
        Assert.Equal(0, ada.Ask(Protocol.CMD_RCB_SIMP_CMD3, static message => message.U32(Protocol.CSIMP_CMD_JOIN_CHALLENGE).I32(cup).I32(-1).I32(0)).ReadUInt8());
        // A guild that is left again: no other one may be joined for a day.
        var guilds = home.Realm.Desk<GuildDesk>();
        guilds.Admit(guilds.GuildOf(home.Realm.People.FindKnown("bob")!)!, player);
        home.Step();
        Assert.Equal(0, ada.Ask(Protocol.CMD_LOGIN_BONUS, static message => message.U8(LOGINBONUS_ACK.PICK).U8(0)).ReadUInt8());
        Assert.Equal(0, ada.Ask(Protocol.CMD_GUILD, message => message.U8(GUILD_ACK.GUILD_CMD_LEAVE).U32(player.Id)).ReadUInt8());
    }

    [GeneratedRegex(@"\b\d{10}\b")]
    private static partial Regex Dates();

    [GeneratedRegex("\"Season\":\\d+")]
    private static partial Regex Seasons();
}
