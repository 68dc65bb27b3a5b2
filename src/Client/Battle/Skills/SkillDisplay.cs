using Runemarch.Engine;

namespace Runemarch.Client.Battle.Skills;

/// <summary>The player's wishes for range displays; the settings screen's owner fills them in.</summary>
public static class SkillDisplay
{
    private static readonly WorldValue<Func<bool>?> alwaysShowAttack = new();

    /// <summary>Attack ranges are shown even when nobody is in reach.</summary>
    public static bool AlwaysShowAttack => alwaysShowAttack.Value?.Invoke() ?? false;

    public static void ReadAlwaysShowAttackFrom(Func<bool> setting) => alwaysShowAttack.Value = setting;
}
