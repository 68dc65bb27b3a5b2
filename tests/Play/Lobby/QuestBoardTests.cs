/*
 * Plays the daily quests from both ends: the tests click through the lobby as a player would, and
 * reach into the server's player where a state is quicker set than played for. xUnit builds the
 * class anew for each test, so every one gets its own game, prepared by Seeds.Busy, and closes it
 * in Dispose. Touch and GiveUp do the clicking, DoOften reports deeds without a fight, and Papers
 * reads the board as it stands at that moment.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Server.People;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

public sealed class QuestBoardTests : IDisposable
{
    private readonly GameRun game = new(server: static options => options with { PrepareNewcomer = Seeds.Busy });

    /// <summary>
    /// Searched afresh at each read, so a result taken before a click does not follow the board.
    /// Tests that compare before and after keep the IDs, not the papers.
    /// </summary>
    private List<MissionHandler> Papers => game.In(() => game.Find("scrollviewDaily").GetAllBelow<MissionHandler>());

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_tip_leads_to_its_quest_whose_reward_comes_when_it_is_done()
    {
        game.Wait(2);
        // Read before the click, to compare with the tip that was really followed. Single below
        // also demands that exactly one paper carries the indicator.
        var title = game.Text("lbPanelTipLabel");
        Touch("lbPanelTipLabel");
        Assert.Equal(title, Papers.Single(static paper => paper.indicator.Active).lbTitle.Text);

        // A stage that is won ends the morning walk. Its note waits for the lobby.
        game.TurnTo(LobbyType.Home);
        // Taken before the fight. The check below asks for at least 20 more, which leaves room for
        // other experience gained on the way.
        var exp = game.In(static () => PlayerGlobal.Instance.exp);
        game.EnterSkirmish();
        new Party(game).Fight();
        game.Await("Panel_mission_note");
        Assert.Contains("Morning walk", game.Read());
        Assert.True(game.In(static () => PlayerGlobal.Instance.exp) >= exp + 20);
        Assert.True(game.WaitUntil(static () => SceneGlobal.Instance.isMissionNoteEmpty(), 60));
        Touch("btnMenuEvent");
        Touch("btnMissionDaily");
        // Tuples sort by ID first, so the order of the papers does not matter, but a third paper
        // or another count of progress fails.
        Assert.Equal([(102, "1/2"), (107, "1/3")], Papers.Select(static paper => (paper.aData!.ID, paper.lbProgress.Text)).Order());
    }

    [Fact]
    public void A_newcomers_first_lesson_is_not_suggested_once_it_is_done()
    {
        // Both bit arrays are emptied and the tutorial is left as the sole activity in the list,
        // so no other entry there can supply a suggestion.
        game.In(static () =>
        {
            FunctionStateManager.Instance.SetFunctionTutData(new ServerBitArray());
            FunctionStateManager.Instance.SetFunctionStateData(new ServerBitArray());
            ManagerActivity.Instance.GetList().Clear();
            ManagerActivity.Instance.AddItem(new SingleActivity(ManagerActivity.ACTIVITY_DEFINE_TUTORIAL_ONE) { Impact = true });
        });
        game.Wait(1);
        // Waits for the unwanted title: WaitUntil gives false only when the time runs out without
        // it, so the test passes by watching in vain.
        Assert.False(game.WaitUntil(static () => PanelFrame.Loaded!.IsGuideTitleActive, 2));
    }

    [Fact]
    public void A_quest_is_given_up_once_a_day_and_a_refusal_leaves_the_board_as_it_was()
    {
        Touch("btnMenuEvent");
        var before = Papers.ConvertAll(static paper => paper.aData!.ID);
        // One quest given up uses up the day's allowance, so the server refuses the next. Putting
        // it back to 0 below lets the same clicks succeed.
        game.OnServer(static (_, player) => player.State.Today.QuestsGivenUp = 1);
        GiveUp();
        game.Click(Party.Ok);
        game.Wait(1);
        // Only papers that still have their delete button are compared, in board order, so a
        // refusal must keep IDs, order and buttons alike.
        Assert.Equal(before, Papers.Where(static paper => paper.btnDelete.Active).Select(static paper => paper.aData!.ID));

        game.OnServer(static (_, player) => player.State.Today.QuestsGivenUp = 0);
        GiveUp();
        Assert.Equal(before.Count, Papers.Count);
        // With the count unchanged, the single paper marked new must be a replacement, not one of
        // the old quests shown again.
        Assert.DoesNotContain(Papers.Single(static paper => paper.newNotify.Active).aData!.ID, before);
        Assert.False(game.Shows("btnDelete"));
    }

    [Fact]
    public void Every_quest_leads_to_a_screen_where_it_can_be_done()
    {
        // Keyed by gopanel. A quest row with a value not listed here throws at the lookup, so a
        // new destination needs an entry. A FightType of 0 means there is none to check.
        Dictionary<int, (string Panel, int FightType)> places = new()
        {
            [1] = (MatchPanel, ManagerMatch.FIGHT_RANK_1V1),
            [2] = (MatchPanel, ManagerMatch.FIGHT_FREE_1V1),
            [5] = (AdventurePanel, 0),
            [6] = (DailyPanel, 0),
            [8] = (EventPanel, 0),
            [10] = ("Panel_lottery", 0),
            [12] = ("Panel_weapon", 0),
            [13] = ("Panel_rune", 0),
            [15] = ("Panel_shop", 0),
            [18] = ("Panel_friend", 0),
            [19] = (SceneLobby.TutorialListPanel, 0),
        };
        var onBoard = game.In(static () => ActivityDataPacket.Instance.DataList.FindAll(static row => row.post is not (0 or GameDef.ACTIVITY_POST_WEAPONHUNT)));
        // One quest stands for all that share a gopanel: if two rows have 5, only the first is
        // followed.
        foreach (var row in onBoard.DistinctBy(static row => row.gopanel).OrderBy(static row => row.gopanel))
        {
            var (panel, fightType) = places[row.gopanel];
            // Goes back to the same lobby each time, so a trip does not start from the panel that
            // the last one opened.
            game.TurnTo(LobbyType.System);
            game.In(() => QuestWays.Go(new SingleActivity(row.id) { GoPanel = row.gopanel }));
            game.Await(panel);
            if (fightType != 0)
                Assert.Equal(fightType, game.In(static () => ManagerMatch.Instance.FightType));
        }
    }

    [Fact]
    public void The_dot_of_the_quests_goes_when_they_are_done_and_an_achievement_waits_in_the_mail()
    {
        // The dot must be seen first, or its absence at the end would prove nothing.
        game.Await("btnMenuEvent/eventNotice");
        game.Wait(2);
        var suggested = game.Text("lbPanelTipLabel");
        var mails = game.In(static () => ManagerMail.Instance.GetCount());
        // Done in two rounds: the first must change the tip, the second finishes what is left and
        // brings the one extra mail.
        DoOften(ManagerMatch.FIGHT_DAILY, DeedKind.StageWon, DeedKind.MatchPlayed);
        game.Wait(2);
        Assert.NotEqual(suggested, game.Text("lbPanelTipLabel"));

        DoOften(ManagerMatch.FIGHT_HERO_ADVENTURE, DeedKind.StageWon, DeedKind.MatchWon, DeedKind.Crafted);
        Assert.True(game.WaitUntil(static () => SceneGlobal.Instance.isMissionNoteEmpty(), 120));

        Assert.False(game.Shows("btnMenuEvent/eventNotice"));
        Assert.Equal($"{mails + 1}", game.Text("lbMail"));
    }

    /// <summary>
    /// Each kind is reported once with a count of 5, and the fight type goes along as the detail.
    /// </summary>
    private void DoOften(int fightType, params DeedKind[] kinds) => game.OnServer((realm, player) =>
    {
        foreach (var kind in kinds)
            realm.Deeds.Report(player, kind, count: 5, detail: fightType);
    });

    private void Touch(string name)
    {
        game.Click(name);
        game.Wait(1);
    }

    /// <summary>
    /// The second click answers the question that the first one opens, so the wait inside Touch is
    /// needed between them.
    /// </summary>
    private void GiveUp()
    {
        Touch("btnDelete");
        Touch("_yesnoPageBtnYes");
    }
}
