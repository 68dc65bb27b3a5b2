/*
 * Photographs the list of lessons, then starts the first and lets a FingerFollower play on until
 * the step T3Win is reached.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>The list of lessons, and every step of the three.</summary>
internal sealed class LessonsTour : Tour
{
    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login");
        run.In(static () => SceneLobby.Current!.ShowPanel(SceneLobby.TutorialListPanel));
        run.Await("lesson1");
        Picture(run, "list");
        run.Click("lesson1");
        // Each picture is named after the step in progress, read before the pupil acts and moves
        // it on.
        var pupil = new FingerFollower(run) { BeforeAct = _ => Picture(run, run.In(static () => $"{SceneBattle.eMessageStep}")) };
        pupil.Until(static () => SceneBattle.eMessageStep == SceneBattle.eTutorial.T3Win);
    }
}
