/*
 * Takes a newcomer through the first steps, then opens the later features on the server and
 * follows what each one says, with numbered pictures of the lessons.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>A newcomer's way without the lessons, then what is said when each later feature opens.</summary>
internal sealed class GuideTour : Tour
{
    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login", GameRun.Newcomer);
        var count = 0;
        var pupil = new FingerFollower(run);
        pupil.BeforeAct = _ =>
        {
            // Acts outside a lesson are not photographed and don't use up a number.
            if (run.In(PanelTutorial.isTutorial))
                Picture(run, $"{++count:00}");
            if (run.Shows("level2"))
                run.Click("level2");
        };
        pupil.FinishFirstSteps();
        run.OnServer(static (realm, player) =>
        {
            // Rows whose level is NEVER stay closed. The push afterwards tells the client, whose
            // tutorials the last wait works through.
            player.State.Features.UnionWith(FunctionDataPacket.Instance.DataList.Where(static row => row.lv != FunctionGameData.NEVER).Select(static row => row.id));
            player.Send(Server.Messages.PlayerPushes.Features(player.State));
        });
        pupil.Until(static () => !FunctionStateManager.Instance.CheckFunctionTutorialPlay(), pupil.DoTheObvious);
    }
}
