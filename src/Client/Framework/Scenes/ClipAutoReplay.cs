using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Starts an animation again whenever it has come to its end.</summary>
public sealed class ClipAutoReplay : Component
{
    private Animator? _anim;

    protected override void OnCreated() => _anim = Get<Animator>();

    protected override void OnFrame()
    {
        if (_anim is not { NormalizedTime: >= 1 } animator)
            return;
        var state = animator.StateHash;
        if (animator.ClipOf(state) is { } clip && Animator.Hash(clip.Name) == state)
            animator.Play(state);
    }
}
