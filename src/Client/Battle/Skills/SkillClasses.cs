using System.Runtime.CompilerServices;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Tells the board which class stands behind each <c>SkillLogic</c>.</summary>
internal static class SkillClasses
{
    [ModuleInitializer]
    internal static void Register()
    {
        foreach (var (id, make) in all)
            ChessClasses.Skills.Register(id, make);
    }

    private static readonly (int, ChessClasses.MakeSkill)[] all =
    [
        (0, static unit => new Skill_0000(unit)),
        (16, static unit => new Skill_0016(unit)),
        (18, static unit => new Skill_0018(unit)),
        (211, static unit => new Skill_0211(unit)),
        (221, static unit => new Skill_0221(unit)),
        (310, static unit => new Skill_0310(unit)),
        (311, static unit => new Skill_0311(unit)),
        (521, static unit => new Skill_0521(unit)),
        (611, static unit => new Skill_0611(unit)),
        (631, static unit => new Skill_0631(unit)),
        (711, static unit => new Skill_0711(unit)),
        (731, static unit => new Skill_0731(unit)),
        (732, static unit => new Skill_0732(unit)),
        (733, static unit => new Skill_0733(unit)),
        (735, static unit => new Skill_0735(unit)),
        (736, static unit => new Skill_0736(unit)),
        (911, static unit => new Skill_0911(unit)),
        (931, static unit => new Skill_0931(unit)),
        (1031, static unit => new Skill_1031(unit)),
        (1331, static unit => new Skill_1331(unit)),
        (1711, static unit => new Skill_1711(unit)),
        (1911, static unit => new Skill_1911(unit)),
        (2031, static unit => new Skill_2031(unit)),
        (2032, static unit => new Skill_2032(unit)),
        (2211, static unit => new Skill_2211(unit)),
        (2221, static unit => new Skill_2221(unit)),
        (2231, static unit => new Skill_2231(unit)),
        (2411, static unit => new Skill_2411(unit)),
        (2412, static unit => new Skill_2412(unit)),
        (2603, static unit => new Skill_2603(unit)),
        (2604, static unit => new Skill_2604(unit)),
        (2631, static unit => new Skill_2631(unit)),
        (2831, static unit => new Skill_2831(unit)),
        (3511, static unit => new Skill_3511(unit)),
        (10001, static unit => new Skill_10001(unit)),
        (30001, static unit => new Skill_30001(unit)),
    ];
}
