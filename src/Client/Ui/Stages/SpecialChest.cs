/*
 * Draws a stage's chest by switching between three pictures, one for each state. Show sets a state
 * at once, while coWakeUp plays the change from Disable to Able and then calls Show to settle it.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

public enum SpecialRewardState
{
    Disable = 0,
    Able = 1,
    Opened = 2,
}

/// <summary>The chest beside a stage, in its three pictures. A cell may lack any of them.</summary>
internal readonly record struct SpecialChest(Sprite? Disabled, Sprite? Able, Sprite? Opened)
{
    public const float BTN_SPEC_REWARD_OFF_SCALE = 1;
    public const float BTN_SPEC_REWARD_JUMP_SCALE = 1.75f;
    public const float BTN_SPEC_REWARD_ON_SCALE = 1.25f;

    private const float JumpDelay = 0.2f;
    private const float JumpSeconds = 0.4f;
    private const float FadeSeconds = 0.5f;
    /// <summary>
    /// The fade stops just above 0, and the picture is switched off when it gets there.
    /// </summary>
    private const float Gone = 0.005f;

    public void Show(SpecialRewardState state)
    {
        Disabled?.Object.Active = state == SpecialRewardState.Disable;
        Able?.Object.Active = state == SpecialRewardState.Able;
        Opened?.Object.Active = state == SpecialRewardState.Opened;
    }

    /// <summary>The grey chest fades, and the golden one jumps out of it.</summary>
    public IEnumerator coWakeUp(PYXUIPlaysound? sound)
    {
        sound?.Play();
        if (Able is { } able)
        {
            (able.Object.Active, able.Object.LocalScale, able.Alpha) = (true, new Vector3(BTN_SPEC_REWARD_OFF_SCALE), 0);
            // From scale 1 up to 1.75, then back to 1.25, where it stays, for Show doesn't touch
            // the scale.
            able.Object.ScaleTo(BTN_SPEC_REWARD_JUMP_SCALE, JumpSeconds).SetEase(Ease.InOutSine).SetDelay(JumpDelay)
                .OnComplete(() => able.Object.ScaleTo(BTN_SPEC_REWARD_ON_SCALE, JumpSeconds).SetEase(Ease.InOutSine));
            able.FadeTo(1, FadeSeconds);
        }
        if (Disabled is { } grey)
        {
            (grey.Object.Active, grey.Alpha) = (true, 1);
            grey.FadeTo(Gone, FadeSeconds).OnComplete(() => grey.Object.Active = false);
        }
        // As long as the jump: 0.2 of delay, 0.4 up and 0.4 down. The fades are over after half of
        // it.
        yield return new PyxWaitForSeconds(1);
        Show(SpecialRewardState.Able);
        // Show only switches pictures on and off, so without this the grey chest would be all but
        // invisible when next shown.
        Disabled?.Alpha = 1;
    }
}
