/*
 * Animates panels with tweens that change alpha, scale and position, while coroutines wait out the
 * matching seconds and decide what follows. Opening and closing queue on the panel's ordered chain
 * and share a counter that tells whether a close is outdated. A slide first puts its part above
 * the resting place and hides the buttons; when buttons are to be shown, a paralleled task moves
 * the part and locks the scene until they are active.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A panel that pops up and away, or slides in from above with its buttons last.</summary>
public abstract class PanelAnimate : PanelBase
{
    private const float PopSeconds = 0.1f;
    private const float SlideSeconds = 0.4f;
    private const float SlideDelay = 0.1f;
    private const float DimAlpha = 0.1f;

    /// <summary>
    /// Height over the progress of the pop: from 32 below, through 32 above at half, to rest at 0.
    /// Closing runs both curves backwards, so their last point has to be the resting pose.
    /// </summary>
    public Curve posCurve = Curve.Flat((0, -32), (0.5f, 32), (1, 0));
    public Curve scaleCurve = Curve.Flat((0, 0.8f), (0.5f, 1.1f), (1, 1));

    /// <summary>A way out ends the opening in which it began, not the next one.</summary>
    private int openings;

    private Tweens Tweens => Object.Host!.Tweens;

    /// <summary>Rises, grows and fades in.</summary>
    public IEnumerator coPanelIn(SceneObject thisPanel, Curve posCurve, Curve scaleCurve)
    {
        Pop(thisPanel, posCurve, scaleCurve, from: 0, to: 1);
        yield return new PyxWaitForSeconds(PopSeconds);
    }

    public IEnumerator coPanelOut(SceneObject thisPanel, Curve posCurve, Curve scaleCurve)
    {
        foreach (var particles in thisPanel.GetAllBelow<ParticleSystem>(true))
        {
            particles.Stop(below: false);
            particles.Clear(below: false);
        }
        Pop(thisPanel, posCurve, scaleCurve, from: 1, to: 0);
        yield return new PyxWaitForSeconds(PopSeconds);
    }

    /// <summary>
    /// Doesn't show the panel itself, and the queued task advances only in the frames of a shown
    /// one.
    /// </summary>
    public void OpenPanelAnimation(Curve posCurve, Curve scaleCurve)
    {
        // Counted at the call and not in the task, so that a close still queued or playing finds
        // itself outdated.
        openings++;
        CoroutineWorker.AddOrderedTask(coPanelIn(Object, posCurve, scaleCurve));
    }

    /// <summary>Hides the panel when it is gone.</summary>
    public void ClosePanelAnimation(Curve posCurve, Curve scaleCurve) =>
        CoroutineWorker.AddOrderedTask(coClose(posCurve, scaleCurve, openings));

    /// <summary>Fades and slides a panel in from above; with its buttons, the scene is silent until they are there.</summary>
    public void PanelIn(SceneObject thisPanel, Curve curveSet, SceneObject? BtnGroup, bool showBtn)
    {
        const float start = 1.8f;
        thisPanel.LocalPosition = new Vector3(0, start, thisPanel.LocalPosition.Z);
        SetAlpha(thisPanel, DimAlpha);
        HideButtons(BtnGroup);
        FadeTo(thisPanel, 1, 0.6f).SetDelay(SlideDelay);
        // Without showBtn, a group that was given stays inactive, and nothing here brings it back.
        if (showBtn && BtnGroup is not null)
            CoroutineWorker.AddParalleledTask(PanelBtnIn(thisPanel, curveSet, BtnGroup));
        else
            Slide(thisPanel, curveSet, SlideDelay);
    }

    /// <summary>Slides in the second part of a panel whose first part stands.</summary>
    public void PanelInStep(SceneObject FirstPart, SceneObject SecondPart, Curve curveSet, SceneObject? BtnGroup, bool showBtn)
    {
        const float start = 2;
        SecondPart.LocalPosition = new Vector3(0, start, 0);
        HideButtons(BtnGroup);
        if (showBtn && BtnGroup is not null)
            CoroutineWorker.AddParalleledTask(PanelBtnInStep(FirstPart, SecondPart, curveSet, BtnGroup));
        else
            Slide(SecondPart, curveSet, delay: 0);
    }

    public IEnumerator PanelBtnIn(SceneObject thisPanel, Curve curveSet, SceneObject BtnGroup) =>
        coSlideThenButtons(thisPanel, curveSet, SlideDelay, BtnGroup);

    public IEnumerator PanelBtnInStep(SceneObject FirstPart, SceneObject SecondPart, Curve curveSet, SceneObject BtnGroup) =>
        coSlideThenButtons(SecondPart, curveSet, 0, BtnGroup);

    private static void SetAlpha(SceneObject thing, float alpha)
    {
        if (thing.Get<UiPanel>() is { } panel)
            panel.Alpha = alpha;
    }

    private static void HideButtons(SceneObject? BtnGroup)
    {
        if (BtnGroup is null)
            return;
        SetAlpha(BtnGroup, DimAlpha);
        BtnGroup.Active = false;
    }

    /// <summary>
    /// The opening is the count at the time of the call. If a close holds 1 and a new opening makes
    /// it 2, a close that hasn't begun does nothing; one that is already popping out finishes that,
    /// but the second check keeps it from hiding the reopened panel.
    /// </summary>
    private IEnumerator coClose(Curve posCurve, Curve scaleCurve, int opening)
    {
        if (opening == openings)
            yield return coPanelOut(Object, posCurve, scaleCurve);
        if (opening == openings)
            HideUI();
    }

    private IEnumerator coSlideThenButtons(SceneObject part, Curve curveSet, float delay, SceneObject BtnGroup)
    {
        // A paralleled task doesn't silence the widgets, so the lock is taken here, under the
        // panel's name. Hiding or destroying the panel gives it back too.
        SetColliderEnable(false);
        Slide(part, curveSet, delay);
        // The wait leaves out the delay: with 0.1 the slide ends at 0.5 s, while the buttons'
        // first fade begins at 0.4 s. They become active at 0.6 s, and the last fade runs on
        // unlocked.
        yield return new PyxWaitForSeconds(SlideSeconds);
        FadeTo(BtnGroup, 0.2f, 0.2f);
        yield return new PyxWaitForSeconds(0.2f);
        BtnGroup.Active = true;
        FadeTo(BtnGroup, 1, 0.8f);
        SetColliderEnable(true);
    }

    /// <summary>
    /// Alpha is the progress itself. Each step sets X and Z to 0, so a panel placed elsewhere loses
    /// that place.
    /// </summary>
    private void Pop(SceneObject thisPanel, Curve posCurve, Curve scaleCurve, float from, float to) =>
        Tweens.Value(thisPanel, () => from, v =>
        {
            var scale = scaleCurve.Evaluate(v);
            SetAlpha(thisPanel, v);
            thisPanel.LocalScale = new Vector3(scale, scale, 1);
            thisPanel.LocalPosition = new Vector3(0, posCurve.Evaluate(v), 0);
        }, to, PopSeconds);

    /// <summary>
    /// Starts from the present alpha. Without a UiPanel it reads 1 and changes nothing.
    /// </summary>
    private Tween FadeTo(SceneObject thing, float alpha, float seconds) =>
        Tweens.Value(thing, () => thing.Get<UiPanel>()?.Alpha ?? 1, v => SetAlpha(thing, v), alpha, seconds, TweenKind.Alpha);

    private static void Slide(SceneObject part, Curve curveSet, float delay) =>
        part.MoveLocalTo(1, 0, SlideSeconds).SetEase(curveSet).SetDelay(delay);
}
