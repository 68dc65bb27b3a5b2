/*
 * Leads an account with no screen lessons behind it through the lobby, an adventure, a reward, a
 * hunt and a match, so that each visit sets off its lesson. A FingerFollower does what the lesson
 * asks and takes a numbered picture before each act. The local functions share that pupil and the
 * run: Visit presses a button, Play asks for a lesson by id, and both end in Follow, which sees
 * the lesson through. GoHome resets the page between visits, since the next button is looked for
 * there.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Server.Goods;
using Runemarch.Server.People;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>What screens say of themselves at the first visit, and what their help pages show again.</summary>
internal sealed class FirstVisitsTour : Tour
{
    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login", static options => options with
        {
            PrepareNewcomer = static (realm, player) =>
            {
                Seeds.Seasoned(realm, player);
                // Cleared after seeding, so no lesson counts as seen, whatever the seed recorded.
                player.State.ScreenTutorials.Clear();
                // Stages 4021 and 4022 get their first two stars; 4023 is open but has none.
                foreach (var stage in new[] { 4021, 4022, 4023 })
                    player.State.Stages[stage] = new StageProgress { IsOpen = true, Stars = [stage != 4023, stage != 4023, false] };
            },
        });
        var count = 0;
        var pupil = new FingerFollower(run) { BeforeAct = _ => Picture(run, $"{++count:00}") };
        run.In(static () => SubSceneHome.LobbyHeroScroller.SlideTo(2, 0, false));
        Play(FunctionStateManager.TUTORIAL_DEFINE_FRAME_TIP);
        Visit("btnMenuStage");
        new Party(run).Click("btnAdvStart");
        run.Wait(2);
        Visit("btnEnterStage");
        new Party(run).Fight();
        Follow();
        run.Wait(3);
        // No lesson leads through the reward panel, so the pupil is given its own way to act until
        // the panel is gone.
        pupil.Until(static () => !PanelManager.Instance.PanelIsActive("Panel_reward"), pupil.DoTheObvious);
        GoHome();
        Visit("btnPlayerInfo");
        GoHome();
        run.Give(new Reward(GameDef.REWARD_TYPE_CHEST, 2, 1));
        Visit("btnPvpReward");
        new Party(run).Click("Panel_pvp_reward btnBack");
        GoHome();
        run.Click(run.Pixels(0, -70));
        run.Wait(2);
        Play(8);
        Play(9);
        GoHome();
        // The hunt takes stage 2001 if the game has it open, and 2011 otherwise.
        run.EnterStage(run.In(static () => Client.State.StageManager.Instance.IsStageOpen(2001)) ? 2001 : 2011, ManagerMatch.FIGHT_WEAPON_HUNT, 2);
        new Party(run).Click("Btn_start");
        Follow();
        run.In(static () => GameGlobal.Instance.SwitchLobby());
        run.Wait(1);
        run.WaitForLobby();
        run.EnterMatch(ManagerMatch.FIGHT_FREE_1V1, 2);
        run.Wait(1);
        run.PassServerTime(TimeSpan.FromSeconds(20));
        Follow();

        void GoHome()
        {
            run.In(static () => LobbyWays.GoToPage(SubSceneHome.LobbyType.Home));
            run.Wait(2);
        }

        void Visit(string button)
        {
            run.Click(button);
            Follow();
        }

        void Play(int id)
        {
            run.In(() => SceneLobby.Current!.GMTutorialID = id);
            Follow();
        }

        void Follow()
        {
            // Waits for the lesson to start before waiting for its end; without this, the second
            // condition would already hold and the visit would finish at once.
            pupil.Until(PanelTutorial.isTutorial);
            pupil.Until(static () => !PanelTutorial.isTutorial());
        }
    }
}
