/*
 * Shows the social screens, with a second client, Bob, on the same server to talk to. Walk seeds
 * the player's record and friends, then goes through friends, chat, mail, profile, settings and a
 * duel on one run. Some states are written straight into the client's managers or the server's
 * realm between the clicks. Code inside run.In or bob.In sees the singletons of that client, while
 * run.OnServer reaches the realm. Friends leaves its panel open, and Chat goes on working in it.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Runemarch.Server.Mail;
using Runemarch.Server.People;
using Runemarch.Server.Social;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>Friends and a conversation, the mail, the profile with ranking and replays, and the settings.</summary>
internal sealed class SocialTour : Tour
{
    private GameRun run = null!;

    protected override void Walk()
    {
        using var game = run = new GameRun(Device(), "login", static options => options with
        {
            PrepareNewcomer = static (realm, player) =>
            {
                Seeds.Seasoned(realm, player);
                player.State.TwoOnTwo = new Ladder { Score = 1565, SeasonHigh = 1610, LifeHigh = 2105 };
                player.State.Ranked = new MatchCounts { Wins = 87, HeroKills = 240, MinionKills = 1312 };
            },
        });
        // Bob lives on the server of the first run, so he must be disposed before it; the reverse
        // order of using declarations sees to that.
        using var bob = new GameRun(run.Server);
        var bobID = bob.In(static () => PlayerGlobal.Instance.playerID);
        run.OnServer((realm, player) =>
        {
            // Chat later takes friends by their place in the list, the first to talk to and the
            // second as the one away, so the order made here may matter to it.
            FriendDesk.Befriend(player, realm.People.Find(bobID)!);
            Company.GiveFriends(realm, player, friends: 7, askers: 1);
        });
        Friends();
        Chat(bob);
        Mail();
        Profile();
        Settings();
        Challenge();
    }

    private void Friends()
    {
        run.Open("friend");
        Picture(run, "friends");
        Click("btnSort", "friends_by_rank");
        Click("btnDeleteMode", "friends_delete");
        run.Click("btnCancel");
        run.Click("btnSort");
        Click("btnAddFriend", "add");
        run.Click("inputName");
        run.Type("Tansy (computer)");
        Click("btnSearch", "found");
        Click("_friendPageBtnNo");
        Click("Panel_friend_Add/btnBack");
        // No search is started; only the client's state says so. It is set back after the picture
        // to keep it out of the later screens.
        run.In(static () => ManagerMatch.Instance.SwitchMapState(ManagerMatch.MAP_STATE_LOOK));
        run.Open("friend");
        Picture(run, "friends_while_searching");
        run.In(static () => ManagerMatch.Instance.SwitchMapState(ManagerMatch.MAP_STATE_NONE));
        run.In(() => run.Find("Panel_friend").Get<PanelFriend>()!.ChangePage(PanelFriend.eFriendMode.Line, true));
        run.Step(2);
        Picture(run, "friends_of_a_messenger");
    }

    private void Chat(GameRun bob)
    {
        Say("Are you up for a duel?");
        Picture(run, "notice");
        run.Wait(5);
        run.In(() =>
        {
            var away = ManagerFriend.Instance.FriendList[1];
            (away.nMapSvrID, away.GuildName) = (0, "The Hedge Wardens");
            run.Find("Panel_friend").Get<PanelFriend>()!.ChangePage(PanelFriend.eFriendMode.Myfriend, true);
        });
        run.Step(2);
        Picture(run, "friends_away");
        run.In(() => SceneController.Instance.CurScene!.ShowPanel(PanelChat.PanelName, new ShowChatParam { p = ManagerFriend.Instance.FriendList[0] }));
        run.Step(2);
        foreach (var line in new[] { "Always ⚔😄", "[ff0000]not red[-], and a line that is long enough to be broken twice or so in its bubble" })
        {
            run.Click("_lbInputContent");
            run.Type(line);
            run.Press(Key.Return);
            run.HearServer();
        }
        Say("好啊，今晚在老地方見！👍🍺");
        // Bob's session is closed first, so the next line is written to a friend who has left.
        run.OnServer(static (realm, _) => realm.Close(realm.People.FindByName("Bob")!.Session!));
        run.Click("_lbInputContent");
        run.Type("Still there?");
        Click("btnSend", "chat");
        Click("window/btnBack");

        void Say(string text)
        {
            // Our ID is fetched before entering Bob's client, where the same singleton would give
            // his own.
            var to = run.In(static () => PlayerGlobal.Instance.playerID);
            bob.In(() =>
            {
                var message = NetSenderGlobal.Instance.MakeChatCrossPass(Protocol.PASS_TYPE_FRIEND_CHAT, to);
                message.writeStringSerial(text);
                NetSenderGlobal.Instance.Send(message);
            });
            // Bob's exchange with the server comes before ours, so that his words can be there
            // when we ask.
            bob.HearServer();
            run.HearServer();
            run.Wait(1.2);
        }
    }

    private void Mail()
    {
        run.OnServer(static (realm, player) =>
        {
            realm.Mail.Send(player, 103);
            // Ends is counted in the agenda's seconds: 5000 leaves about 1 hour 23 minutes and
            // 600,000 nearly 7 days, so the letters have different times to show.
            realm.Mail.Send(player, new Letter { Row = 108, Reward = Reward.Gold(80), Ends = realm.Agenda.Seconds + 5000 });
            realm.Mail.Send(player, new Letter { Row = 409, Reward = new(GameDef.REWARD_TYPE_WEAPON, 101, 1), Ends = realm.Agenda.Seconds + 600_000 });
            Company.GiveMails(realm, player, 3);
        });
        run.Open("mail");
        Picture(run, "mail");
        Click("btnReciveAll", "mail_taken");
        new Party(run).TakeRewards();
        Picture(run, "mail_empty");
    }

    private void Profile()
    {
        run.Open("playerinfo");
        Picture(run, "profile");
        Click("btn01", "ranking");
        Click("svRankList/svi01", "profile_of_another");
        Click("topAnchor/btnBack");
        Click("btn04", "replays_empty");
        // Replay reads the friend list, so it has to be called inside run.In. The second click on
        // btn04 is what shows the page with the new replays.
        run.In(static () => ManagerReplay.Instance.MasterFight = [Replay(2), Replay(4), Replay(3)]);
        Click("btn04", "replays");
        Click("btnInfoPage", "help");
        Click("infoPage/btnBack");
    }

    private void Settings()
    {
        run.Open("config");
        Picture(run, "account");
        run.In(() => run.Find("Panel_config").Get<PanelConfig>()!.inputMyWord.Object.Parent!.Active = true);
        Picture(run, "account_with_motto");
        // Index numbers the pages before Where drops the blank one, so the blank still holds its
        // row. The height falls by 74 a row: settings at 500, language at 426, story at 352, and
        // about, with index 4, at 204.
        foreach (var (row, name) in new[] { "settings", "language", "story", "", "about" }.Index().Where(static page => page.Item.Length > 0))
        {
            run.Click(run.Pixels(253, 574 - 74 * (row + 1)));
            run.Wait(1);
            Picture(run, name);
        }
    }

    /// <summary>A made-up friend comes to a duel; then the computer is a teammate who could be talked to.</summary>
    private void Challenge()
    {
        run.Open("friend");
        Click("svi01/btnFunction");
        Click("_conformPageClose");
        run.PassServerTime(TimeSpan.FromSeconds(3));
        run.Wait(1.5);
        Picture(run, "challenge");
        var party = new Party(run);
        party.Click("Panel_lobby_Match btnExit");
        party.Until(static _ => !ManagerMatch.Instance.isMapStateBattle, 5);
        party.Wait(1);
        run.EnterMatch(ManagerMatch.FIGHT_FREE_2V2, 2);
        run.Step(2);
        run.HearServer();
        run.PassServerTime(TimeSpan.FromSeconds(21));
        run.Await("Btn_start");
        run.Wait(1.5);
        Picture(run, "voice");
    }

    private static SingleReplay Replay(int players)
    {
        // For 4 players this gives round 28 and 1244 views. The players are the last 4 friends
        // with heroes 2 to 5, the first and third of them in a guild. With a shorter friend list
        // there are simply fewer players, as TakeLast does not fail.
        var replay = new SingleReplay { MasterIndex = players, Round = 7 * players, Views = 311 * players };
        foreach (var (number, friend) in ManagerFriend.Instance.FriendList.TakeLast(players).Index())
        {
            var player = new MatchPlayer { PlayerName = friend.szName, GuildName = number % 2 == 0 ? "Marching band" : "", Rank = friend.Rank_Rank, MasterCount = number };
            player.HeroID[0] = 2 + number;
            replay.AddPlayer(player);
        }
        return replay;
    }

    /// <summary>
    /// The wait comes with or without a picture, so the next click finds the screen settled.
    /// </summary>
    private void Click(string name, string picture = "")
    {
        run.Click(name);
        run.Wait(1.2);
        if (picture.Length > 0)
            Picture(run, picture);
    }
}
