using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>On the top of an effect template: its copies live as long as this says, whatever the track says.</summary>
public sealed class SkillFxDurationOverrider : Component
{
    public float duration = 1;
}
