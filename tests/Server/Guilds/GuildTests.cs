using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using Runemarch.Server.Replays;
using Runemarch.Server.Stages;
using Runemarch.Tests.Play;
using static Runemarch.Client.Net.GUILD_ACK;
using static Runemarch.Client.State.GUILD_GRADE;
using static Runemarch.Client.State.ManagerGuild;
using static Runemarch.Client.State.MsgboxCase;

namespace Runemarch.Tests.Server;

public sealed class GuildTests : IDisposable
{
    private const uint Open = GUILD_CONFIG_JOIN | GUILD_CONFIG_RANK_0;
    private const uint OnRequest = GUILD_CONFIG_CHECK | GUILD_CONFIG_RANK_0;

    private readonly TestRealm home = TestRealm.WithContent(Seeds.Seasoned);
    private readonly TestClient ada, bob, cyd;
    private readonly uint id;

    public GuildTests()
    {
        (ada, bob, cyd) = (home.Enter("a"), home.Enter("b"), home.Enter("c"));
        id = Desk.Found(ada.Player, "Watch").Id;
        home.Step();
    }

    private GuildDesk Desk => home.Realm.Desk<GuildDesk>();

    private Guild Guild => Desk.Find(id)!;

    public void Dispose() => home.Dispose();

    /// <summary>Of the pairs of grades "own>other", and for a change of grade the new one too; whatever isn't named is refused.</summary>
    [Fact]
    public void Every_grade_may_do_exactly_what_it_should()
    {
        const string removes = "0>1 0>2 0>3 0>4 1>2 1>3 1>4";
        const string regrades = "0>1:0 0>1:2 0>2:1 0>2:3 0>3:2 0>4:3 1>2:1 1>2:3 1>3:2 1>4:3";
        var grades = Enum.GetValues<GUILD_GRADE>();
        var (removed, regraded, configured, left, spoke, called) = (new List<string>(), new List<string>(), "", "", "", "");
        foreach (var own in grades)
        {
            var mark = $"{(int)own}";
            configured += Tries(own, MEMBER, () => Configure(bob, $"by {own}", Open)) ? mark : "";
            spoke += Tries(own, MEMBER, () => Say(bob, "Hello")) ? mark : "";
            called += Tries(own, MEMBER, () => Call(bob)) ? mark : "";
            bob.Ask(Protocol.CMD_CANCEL_FRIEND);
            left += Tries(own, MEMBER, () => Ask(bob, GUILD_CMD_LEAVE, bob.Id)) ? mark : "";
            foreach (var other in grades.Where(other => other != CHIEF || own != CHIEF))
            {
                if (Tries(own, other, () => Ask(bob, GUILD_CMD_LEAVE, cyd.Id)))
                    removed.Add($"{mark}>{(int)other}");
                foreach (var (claimed, to) in grades.SelectMany(claimed => grades.Append(JOIN + 1).Select(to => (claimed, to))))
                {
                    if (Tries(own, other, () => Regrade(bob, cyd, claimed, to)))
                        regraded.Add(claimed == other ? $"{mark}>{(int)other}:{(int)to}" : "a false claim");
                }
            }
        }
        Assert.Equal((removes, regrades), (string.Join(' ', removed), string.Join(' ', regraded)));
        Assert.Equal(("01", "0123", "0123", "1234"), (configured, spoke, called, left));
    }

    [Fact]
    public void An_officer_of_another_guild_can_do_nothing_here()
    {
        Desk.Admit(Guild, cyd.Player);
        Desk.Found(bob.Player, "Rivals");

        Assert.NotEqual(0, Ask(bob, GUILD_CMD_LEAVE, cyd.Id));
        Assert.NotEqual(0, Regrade(bob, cyd, MEMBER, HEAD));
        Assert.Equal(MEMBER, Guild.PlaceOf(cyd.Id)!.Grade);
    }

    [Fact]
    public void Of_two_decisions_about_the_lead_only_the_first_counts()
    {
        Desk.Admit(Guild, bob.Player, VICECHIEF);
        Desk.Admit(Guild, cyd.Player, VICECHIEF);

        Assert.Equal((0, ACK_TYPE_GUILD_PERM_ERROR), (Regrade(ada, bob, VICECHIEF, CHIEF), Regrade(ada, cyd, VICECHIEF, CHIEF)));
        Assert.Equal([VICECHIEF, CHIEF, VICECHIEF], Guild.Places.Select(static place => place.Grade));
    }

    [Fact]
    public void Two_guilds_that_accept_one_player_get_them_once()
    {
        var other = Desk.Found(bob.Player, "Rivals").Id;
        Assert.Equal((0, 0), (Ask(cyd, GUILD_CMD_JOIN, id), Ask(cyd, GUILD_CMD_JOIN, other)));

        Assert.Equal((Ack.UnknownPlayer, 0), (Regrade(ada, cyd, JOIN, MEMBER), Regrade(bob, cyd, JOIN, MEMBER)));
        Assert.Equal(ACK_TYPE_GUILD_JOIN_ERROR, Ask(cyd, GUILD_CMD_JOIN, id));
        Assert.Equal((other, 1), (cyd.Player.State.GuildId, Guild.Places.Count));
    }

    [Fact]
    public void Who_applies_and_withdraws_again_and_again_is_heard_of_once_a_second()
    {
        Guild.Config = OnRequest;
        home.Pass(2);
        ada.Clear();
        for (var i = 0; i < 5; i++)
        {
            Assert.Equal(Ack.Done, bob.Ask(Protocol.CMD_GUILD, message => message.U8(GUILD_CMD_JOIN).U32(id)).ReadUInt8());
            Assert.Equal(Ack.Done, bob.Ask(Protocol.CMD_GUILD, message => message.U8(GUILD_CMD_LEAVE).U32(bob.Id)).ReadUInt8());
        }
        home.Pass(1.5);
        Assert.Single(ada.HeardIds, static id => id == Protocol.PRT_GUILD_DATA);
    }

    [Fact]
    public void Matches_that_are_won_and_days_on_which_one_comes_are_a_members_devotion()
    {
        Desk.Admit(Guild, bob.Player);
        home.Pass(2);
        bob.Clear();
        home.Realm.Deeds.Report(ada.Player, DeedKind.MatchWon);
        home.Realm.Deeds.Report(bob.Player, DeedKind.MatchPlayed);
        home.Step();
        Assert.Equal([3, 0], Devotion());
        Assert.Contains((int)Protocol.PRT_GUILD_DATA, bob.HeardIds);

        bob.Drop();
        home.Sleep(TimeSpan.FromDays(1));
        Assert.Equal([8, 0], Devotion());
        home.Enter("b");
        home.Restart();
        home.Enter("b");
        Assert.Equal([8, 5], Devotion());

        int[] Devotion() => [.. Guild.Places.Select(static place => place.Devotion)];
    }

    /// <summary>At home the server is hardly ever on at midnight.</summary>
    [Fact]
    public void A_guild_that_has_climbed_is_shown_so_for_the_rest_of_that_day()
    {
        home.Restart(TimeSpan.FromDays(1));
        var before = Guild.LastPlace;
        home.Enter("a").Player.State.TwoOnTwo.Score = 100_000;
        home.Step();
        home.Enter("a");
        home.Restart();
        Assert.Equal((before, true), (Guild.LastPlace, before > 0));

        home.Restart(TimeSpan.FromDays(1));
        Assert.Equal(0, Guild.LastPlace);
    }

    /// <summary>The client has written the names, and all members read them.</summary>
    [Theory]
    [InlineData("Ada", "Watch", 0)]
    [InlineData("you bastard", "", ACK_TYPE_GUILD_CHAT_ERROR)]
    [InlineData("Ada", "two\nlines", ACK_TYPE_GUILD_CHAT_ERROR)]
    public void A_shared_replay_names_nobody_as_the_chat_may_not(string player, string guild, int ack)
    {
        Assert.Equal(0, ada.Ask(341, static message => message.I32(4011).I32(ManagerMatch.FIGHT_HERO_ADVENTURE)).ReadUInt8());
        var header = ManagerReplay.PackHeader("", 14, DateTime.UnixEpoch, 4011, [new MatchPlayer { PlayerName = player, GuildName = guild, TeamID = 1 }]);
        ada.Tell(Protocol.CMD_REPLAY_DATA, message => message.U16(header.Length).Write(header));
        ada.Tell(Protocol.CMD_BATTLE_UPLOAD_LOG, static message => message.Write(new byte[100]));
        var index = home.Realm.Desk<ReplayDesk>().HeadersOf(ada.Player)[0].Id;
        Assert.Equal(ack, ada.Ask(Protocol.CMD_RCB_SIMP_CMD1, message => message.U32(Protocol.CSIMP_CMD_SHARE_REPLAY).U32(index)).ReadUInt8());
    }

    [Fact]
    public void The_last_place_is_given_once()
    {
        Assert.Equal((0, 0), (Ask(bob, GUILD_CMD_JOIN, id), Ask(cyd, GUILD_CMD_JOIN, id)));
        for (var number = 2; number < GUILD_MEMBER_MAX; number++)
            Desk.Admit(Guild, home.Realm.People.FindOrMake($"stranger{number}"));

        Assert.Equal((0, ACK_TYPE_GUILD_MEMBER_FULL), (Regrade(ada, bob, JOIN, MEMBER), Regrade(ada, cyd, JOIN, MEMBER)));
        Assert.Equal((30, JOIN, 0u), (Guild.Members().Count, Guild.PlaceOf(cyd.Id)!.Grade, cyd.Player.State.GuildId));
        Assert.Equal(ACK_TYPE_GUILD_MEMBER_FULL, Ask(home.Enter("d"), GUILD_CMD_JOIN, id));
    }

    [Theory]
    [InlineData(Open, 500, 0, MEMBER)]
    [InlineData(OnRequest, 500, 0, JOIN)]
    [InlineData(GUILD_CONFIG_CLOSE | GUILD_CONFIG_RANK_0, 3000, ACK_TYPE_GUILD_JOIN_ERROR, null)]
    [InlineData(GUILD_CONFIG_JOIN | GUILD_CONFIG_RANK_2, 1499, ACK_TYPE_GUILD_JOIN_ERROR, null)]
    [InlineData(GUILD_CONFIG_JOIN | GUILD_CONFIG_RANK_2, 1500, 0, MEMBER)]
    public void The_rules_decide_who_comes_in(uint config, int score, int ack, GUILD_GRADE? grade)
    {
        (Guild.Config, bob.Player.State.TwoOnTwo.Score) = (config, score);

        Assert.Equal((ack, grade), (Ask(bob, GUILD_CMD_JOIN, id), Guild.PlaceOf(bob.Id)?.Grade));
    }

    [Theory]
    [InlineData("Seven七七七七七", Open, 0, GameDef.REWARD_TYPE_GOLD, 0)]
    [InlineData("wATCH", Open, 0, GameDef.REWARD_TYPE_GOLD, ACK_TYPE_GUILD_EXIST_NAME)]
    [InlineData("Seven七七七七七七", Open, 0, GameDef.REWARD_TYPE_GOLD, Ack.ForbiddenLetters)]
    [InlineData("Lanterns (NPC)", Open, 0, GameDef.REWARD_TYPE_GOLD, Ack.ForbiddenLetters)]
    [InlineData("bastards", Open, 0, GameDef.REWARD_TYPE_GOLD, Ack.ForbiddenLetters)]
    [InlineData("New", Open | GUILD_CONFIG_CHECK, 0, GameDef.REWARD_TYPE_GOLD, Ack.BadData)]
    [InlineData("New", GUILD_CONFIG_JOIN | 256, 0, GameDef.REWARD_TYPE_GOLD, Ack.BadData)]
    [InlineData("New", Open, 99999, GameDef.REWARD_TYPE_GOLD, Ack.HeroNotBought)]
    [InlineData("New", Open, 0, GameDef.REWARD_TYPE_ENERGY, Ack.BadData)]
    [InlineData("New", Open, 0, GameDef.REWARD_TYPE_MONEY, Ack.NotEnoughMoney)]
    public void Founding_is_paid_for_or_changes_nothing(string name, uint config, int picture, int currency, int ack)
    {
        (bob.Player.State.FreeGold, bob.Player.State.Money) = (GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_BUILD_GUILD_GOLD, 0), GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_BUILD_GUILD_MONEY, 0) - 1);
        var before = bob.Stored();

        Assert.Equal(ack, bob.Ask(Protocol.CMD_GUILD, message => message.U8(GUILD_CMD_CREATE).Text(name).Text("").U32(config).I32(picture != 0 ? picture : DefaultSkin).I32(currency)).ReadUInt8());

        if (ack == 0)
            Assert.Equal((0, bob.Id), (bob.Player.State.FreeGold, Desk.GuildOf(bob.Player)!.ChiefId()));
        else
            Assert.Equal(before, bob.Stored());
    }

    [Fact]
    public void The_last_member_ends_the_guild_and_waits_before_joining_another()
    {
        Ask(bob, GUILD_CMD_JOIN, id);
        var other = Desk.Found(cyd.Player, "Rivals", config: Open).Id;

        Assert.Equal(0, Ask(ada, GUILD_CMD_LEAVE, ada.Id));
        Assert.Equal((null, 0u), (Desk.Find(id), bob.Player.State.AppliedTo));
        Assert.Equal(ACK_TYPE_GUILD_COOLDOWN, Ask(ada, GUILD_CMD_JOIN, other));
        home.Sleep(TimeSpan.FromSeconds(GuildDesk.CooldownSeconds));
        Assert.Equal(0, Ask(ada, GUILD_CMD_JOIN, other));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_removed_reads_so_once(bool isAway)
    {
        Desk.Admit(Guild, cyd.Player);
        if (isAway)
            cyd.Drop();
        cyd.Clear();

        Assert.Equal(0, Ask(ada, GUILD_CMD_LEAVE, cyd.Player.Id));

        var (later, evenLater) = (home.Arrive("c"), home.Arrive("c"));
        Assert.Equal((isAway ? 0 : 1, isAway ? 1 : 0, 0), (BoxesOf(cyd), BoxesOf(later), BoxesOf(evenLater)));

        static int BoxesOf(TestClient client) => client.Heard.Count(static message => message is [(byte)Protocol.PRT_SERVER_NOTICE, 0, 2, 22, 0]);
    }

    [Theory]
    [InlineData("", 0, 999, 0, 0, 6)]
    [InlineData("ATC", 0, 999, 0, 0, 1)]
    [InlineData("%", 0, 999, 0, 0, 0)]
    [InlineData("", 7, 8, 0, 0, 2)]
    [InlineData("", 0, 999, 9000, 0, 2)]
    [InlineData("", 0, 999, 0, OnRequest, 2)]
    public void A_search_finds_what_meets_every_bound(string name, int fewest, int most, int power, uint rules, int found)
    {
        bob.Ask(Protocol.CMD_GUILD, message => message.U8(GUILD_CMD_SEARCH).Text(name).I32(fewest).I32(most).I32(power).U32(rules));

        Assert.Equal(found, bob.Take(Protocol.PRT_GUILD_SEARCH).ReadUInt8());
    }

    [Fact]
    public void Lines_are_cleaned_cut_between_letters_and_not_too_fast()
    {
        Desk.Admit(Guild, bob.Player);
        home.Step();
        bob.Clear();
        Assert.Equal(0, Say(ada, "a\0b\u202E" + new string('好', 60)));
        Assert.Equal("ab" + new string('好', 20), System.Text.Encoding.UTF8.GetString(bob.Take(Protocol.PRT_GUILD_CHAT).Whole[^67..]).TrimEnd('\0'));
        for (var i = 0; i < 20; i++)
            Say(ada, "again");
        Assert.Equal(4, bob.Heard.Count);
    }

    [Fact]
    public void A_call_is_followed_by_the_first_mate_only()
    {
        var dee = home.Enter("d");
        Desk.Admit(Guild, bob.Player);
        Desk.Admit(Guild, cyd.Player);
        cyd.Clear();
        Assert.Equal(0, Call(ada));
        Assert.Contains(cyd.Heard, static message => message is [(byte)Protocol.PRT_SERVER_NOTICE, 0, 0, 24, 0]);
        var line = ada.Player.Room!.Call;
        bob.Player.State.Energy = 0;

        Assert.Equal([2, 1, 4, 0], new[] { Follow(dee, line), Follow(ada, line), Follow(bob, line), Follow(cyd, line) });
        bob.Player.State.Energy = 60;
        Assert.Equal(2, Follow(bob, line));
        Assert.Equal([ada.Id, cyd.Id], ada.Player.Room!.Seats.Select(static seat => seat.Player.Id));
        Assert.Equal(0, LinesAtLogin("b"));
    }

    [Fact]
    public void A_call_ends_with_its_time_its_caller_or_its_server()
    {
        Desk.Admit(Guild, bob.Player);
        Call(bob);
        home.Pass(61);
        Assert.Equal((null, 0), (bob.Player.Room, LinesAtLogin("c", joins: true)));

        Call(bob);
        Ask(ada, GUILD_CMD_LEAVE, bob.Id);
        Assert.Null(bob.Player.Room);

        Call(ada);
        home.Restart();
        Assert.Equal(1, LinesAtLogin("a"));
    }

    [Fact]
    public void A_lone_player_is_invited_once_and_finds_a_partner_among_made_up_mates()
    {
        bob.Player.State.KnowsGuilds = false;
        Assert.DoesNotContain((int)Protocol.PRT_GUILD_INVITE, home.Arrive("b").HeardIds);
        home.Sleep(TimeSpan.FromDays(1));
        var host = home.Arrive("b").Take(Protocol.PRT_GUILD_INVITE).ReadUInt32();
        var lone = home.Arrive("b");
        Assert.DoesNotContain((int)Protocol.PRT_GUILD_INVITE, lone.HeardIds);

        Assert.Equal((0, 0), (Ask(lone, GUILD_CMD_JOIN, host), Call(lone)));
        home.Pass(5);
        Assert.Equal(host, lone.Player.Room!.Seats[1].Player.Glance.GuildId);
    }

    private int Ask(TestClient who, int operation, uint about, Action<FlashBaseRequest>? more = null)
    {
        home.Sleep(TimeSpan.FromSeconds(1));
        return who.Ask(Protocol.CMD_GUILD, message => (more ?? (static _ => { }))(message.U8(operation).U32(about))).ReadUInt8();
    }

    private int Regrade(TestClient who, TestClient other, GUILD_GRADE from, GUILD_GRADE to) =>
        Ask(who, GUILD_CMD_GRADE, other.Id, message => message.U8((int)from).U8((int)to));

    private static int Configure(TestClient who, string text, uint config) =>
        who.Ask(Protocol.CMD_GUILD, message => message.U8(GUILD_CMD_CONFIG).Text(text).U32(config).I32(DefaultSkin)).ReadUInt8();

    private static int Say(TestClient who, string text) => who.Ask(Protocol.CMD_GUILD_CHAT, message => message.Text(text)).ReadUInt8();

    private int Call(TestClient who)
    {
        var stage = home.Realm.Rules.Stages.First(row => StageKinds.Fits(row.id, ManagerMatch.FIGHT_FRIEND_WEAPON) && StageDesk.IsOpen(who.Player.State, row)).id;
        return who.Ask(Protocol.CMD_GUILD_LEGEND, message => message.U8(ManagerMatch.FIGHT_FRIEND_WEAPON).I32(stage).Text("")).ReadUInt8();
    }

    private int Follow(TestClient who, uint line) =>
        who.Ask(Protocol.CMD_GUILD_BATTLE_REPLY, message => message.U8(ManagerMatch.FIGHT_FRIEND_WEAPON).I32(ada.Player.Room!.Stage).U32(line).U32(ada.Id)).ReadUInt8();

    /// <summary>The last message about the chat is the one that lists it.</summary>
    private int LinesAtLogin(string account, bool joins = false)
    {
        if (joins)
            Desk.Admit(Guild, home.Realm.People.FindKnown(account)!);
        return home.Arrive(account).Heard.Last(static message => BitConverter.ToUInt16(message) == Protocol.PRT_GUILD_CHAT)[2];
    }

    /// <summary>Bob acts and Cyd suffers it; Ada is the chief unless one of them is. A refusal changes nothing, and one chief stays.</summary>
    private bool Tries(GUILD_GRADE own, GUILD_GRADE other, Func<int> act)
    {
        Guild.Places = [Seat(ada.Player, own == CHIEF || other == CHIEF ? MEMBER : CHIEF), Seat(bob.Player, own), Seat(cyd.Player, other)];
        var before = Grades();
        var isDone = act() == 0;
        Assert.True(isDone || before == Grades());
        Assert.Single(Guild.Places, static place => place.Grade == CHIEF);
        Array.ForEach([ada, bob, cyd], static client => client.Clear());
        return isDone;

        string Grades() => string.Join(' ', Guild.Places.Select(static place => (place.Player, place.Grade)));

        GuildPlace Seat(Player player, GUILD_GRADE grade)
        {
            (player.State.GuildId, player.State.AppliedTo) = grade == JOIN ? (0, id) : (id, 0u);
            return new GuildPlace { Player = player.Id, Grade = grade };
        }
    }
}
