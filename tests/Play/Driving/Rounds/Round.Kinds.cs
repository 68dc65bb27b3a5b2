using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using Stage = Runemarch.Tests.Play.Fellow.Stage;

namespace Runemarch.Tests.Play;

// How matches of each kind come about. The first two always take part.
public sealed partial class Round
{
    private static readonly Kind[] kinds =
    [
        new("free duel", static (round, all) => round.Search(all[..2], "btnFree1v1Select"), false),
        new("ranked duel", static (round, all) => round.SearchRanked(all[..2]), false),
        new("four strangers", static (round, all) => round.Search(all, "btnFree2v2Select"), false),
        new("two pairs", static (round, all) =>
        {
            InvitePair(all[0], all[1]);
            InvitePair(all[2], all[3]);
        }, false),
        new("alone against the computer", static (round, all) => round.Search(all[..1], "btnFree1v1Select"), true),
        new("a pair against the computer", static (round, all) =>
        {
            InvitePair(all[0], all[1]);
            round.MayWatch(all);
        }, true),
        new("friends' duel", static (round, all) =>
        {
            all[0].SetOut(new Stage("btnFriend"), new Stage($"svFriends @{all[1].Name}"));
            round.MayWatch(all);
        }, false),
        new("legend with a friend", static (round, all) =>
        {
            all[0].SetOut(new Stage("btnMenuStage"), new Stage("btnWeaponHuntSelect"), new Stage("btnSelectFriendWeaponHunt"), new Stage($"InviteFriendsv @{all[1].Name}"));
            round.MayWatch(all);
        }, false),
        new("guild legend", static (round, all) =>
        {
            all[0].SetOut(new Stage("barGuild"), new Stage("PageChat btnGuildLegend"), new Stage("Panel_guild_Legend btnBattleStart"));
            all[1].SetOut(new Stage("barGuild"), new Stage("inviteHandler btnInvite"));
            round.MayWatch(all);
        }, false),
        new("cup", static (round, all) =>
        {
            foreach (var fellow in all[..2])
                fellow.SetOut(new Stage("btnMenuPvpEvent"), new Stage("btnPvpEventStart"), new Stage("btnJoinFree"), new Stage("btnEnterStage"));
            round.MayWatch(all);
        }, false),
    ];

    private readonly Kind kind;

    /// <param name="MeetsComputer">The search is short.</param>
    private sealed record Kind(string Name, Action<Round, Fellow[]> Begin, bool MeetsComputer);

    private static void InvitePair(Fellow host, Fellow guest) =>
        host.SetOut(new Stage("btnHeroPvp"), new Stage("btnLadder2v2Select"), new Stage("btnFriendPvp"), new Stage($"InviteFriendsv @{guest.Name}"));

    private static void PrepareGuild(Realm realm, Player player)
    {
        var desk = realm.Desk<GuildDesk>();
        if (realm.Online.FirstOrDefault(other => other != player && desk.GuildOf(other) is not null) is { } mate)
            desk.Admit(desk.GuildOf(mate)!, player);
        else
            desk.Found(player, "Wayfarers");
    }

    private void Search(Fellow[] players, string row)
    {
        foreach (var fellow in players)
            fellow.SetOut(new Stage("btnHeroPvp"), new Stage(row), new Stage("btnFreeStart"));
        MayWatch(fellows);
    }

    /// <summary>No row of the page leads to a ranked duel: quests do.</summary>
    private void SearchRanked(Fellow[] players)
    {
        foreach (var fellow in players)
        {
            fellow.In(static () => ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_RANK_1V1);
            fellow.SetOut(new Stage("btnHeroPvp"), new Stage("btRankStart"));
        }
        MayWatch(fellows);
    }

    /// <summary>Who has nothing else to do looks on, or stays at home.</summary>
    private void MayWatch(Fellow[] all)
    {
        foreach (var fellow in all[1..].Where(static fellow => !fellow.HasPlan).ToList())
        {
            var friend = all[chance.Next(2)];
            if (friend != fellow && chance.Next(2) == 0)
                fellow.SetOut(new Stage("btnFriend", () => friend.IsFighting), new Stage($"svFriends @{friend.Name}", () => friend.IsFighting));
        }
    }
}
