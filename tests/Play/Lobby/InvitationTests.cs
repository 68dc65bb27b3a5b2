using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Lobby;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>What the frame does with invitations that come to nothing.</summary>
public sealed class InvitationTests : IDisposable
{
    private const int Refused = 84;

    private readonly GameRun game = new();

    private bool SaysRefused => game.Read().Contains(game.In(static () => GameData.GetCommonString(Refused)));

    public void Dispose() => game.Dispose();

    [Fact]
    public void An_unwelcome_one_is_refused_unseen()
    {
        game.In(static () => PlayerGlobal.Instance.SetInviteConfig(4, add: false));
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        Assert.False(game.WaitUntil(() => game.Shows("btnInvite"), 1));
        Assert.True(SaysRefused);
    }

    [Fact]
    public void One_that_runs_out_is_refused_once()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1, seconds: 3);
        game.Await("btnInvite");
        game.Wait(4);
        Assert.True(SaysRefused);
        game.Click(Party.Ok);
        game.TurnTo(SubSceneHome.LobbyType.Adventure);
        Assert.False(SaysRefused);
    }

    [Fact]
    public void A_tap_that_comes_as_the_sign_flies_off_still_opens_it()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        game.Await("btnInvite");
        var middle = game.PlaceOf("inviteReach");
        Assert.True(game.WaitUntil(() => Vector2.Distance(game.PlaceOf("btnInvite"), middle) > 300, 2));
        game.Click(middle);
        game.Await("_InvitePageBtnYes");
    }

    [Fact]
    public void The_sign_at_rest_leaves_the_bar_to_the_player()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        game.Await("btnInvite");
        game.Wait(3);
        Assert.True(game.CanPress("btnInvite"));
        Assert.All(["barMail", "barShop", "barGuild"], bar => Assert.True(game.CanPress(bar), bar));
    }

    [Fact]
    public void The_one_on_the_page_is_the_one_that_is_answered_and_the_next_waits()
    {
        Invite(ManagerMatch.FIGHT_RANK_1V1);
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        Accept();
        Assert.Equal((SubSceneHome.LobbyType.Match, ManagerMatch.FIGHT_RANK_1V1), game.In(static () => (SubSceneHome.LobbyShowType, ManagerMatch.Instance.FightType)));
    }

    [Fact]
    public void A_room_that_is_gone_leaves_no_fight_type_behind()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        Accept();
        Assert.Equal(ManagerMatch.FIGHT_NONE, game.In(static () => ManagerMatch.Instance.FightType));
    }

    [Fact]
    public void One_to_a_stage_says_where_it_leads_and_what_that_costs()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON, stage: 2001);
        game.Wait(2);
        game.Click("btnInvite");
        game.Wait(1);
        Assert.Equal("Bob invites you: Legend together\nHill Gate I, for 12 energy", game.Text("_InvitePageMsg"));
    }

    [Fact]
    public void One_that_comes_while_the_guide_speaks_can_be_answered()
    {
        game.In(static () => PanelManager.Instance.GetPanel(PanelLobby.PanelName)!.PlayTutorial(FunctionStateManager.TUTORIAL_DEFINE_PVE));
        game.Wait(2);
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        game.Wait(2);
        game.Click("btnInvite");
        game.Wait(1);
        Assert.True(game.CanPress("_InvitePageBtnYes"), game.Read());
    }

    [Fact]
    public void Without_the_energy_yes_becomes_no()
    {
        game.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, (int)realm.Purse.Has(player, GameDef.REWARD_TYPE_ENERGY)));
        Invite(ManagerMatch.FIGHT_FREE_2V2, stage: 2001);
        Accept();
        game.Click(Party.Ok);
        game.Wait(1);
        Assert.True(SaysRefused);
    }

    [Theory]
    [InlineData(SubSceneHome.LobbyType.Legend_Friend, "btnSelectFriendWeaponHunt")]
    [InlineData(SubSceneHome.LobbyType.Match, "btnFreeStart")]
    public void One_that_leads_nowhere_leaves_the_page_its_buttons(SubSceneHome.LobbyType page, string button)
    {
        game.TurnTo(page);
        game.Await(button);
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON, stage: 2001);
        Accept();
        game.Click(Party.Ok);
        game.Wait(2);
        Assert.True(game.Shows(button), game.Read());
    }

    private void Invite(int fightType, float seconds = 60, int stage = 0) => game.In(() =>
    {
        var invite = new SingleInvite { FightType = fightType, StageID = stage, PlayerID = 999, PlayerName = "Bob", HeroID = 2 };
        invite.timer.Start(seconds);
        ManagerMatch.Instance.AddInvite(invite);
    });

    private void Accept()
    {
        game.Wait(2);
        game.Click("btnInvite");
        game.Wait(2);
        game.Click("_InvitePageBtnYes");
        game.Wait(1);
    }
}
