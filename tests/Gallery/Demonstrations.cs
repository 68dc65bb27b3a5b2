/*
 * Casts the skill of each practice stage in a game of its own and writes the recording to a file
 * named after the skill's id.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>Records each skill being used once in its practice stage.</summary>
internal static class Demonstrations
{
    public static void Record(string folder)
    {
        Directory.CreateDirectory(folder);
        // This run serves to find the stages; none is played in it.
        using var tables = new GameRun();
        foreach (var stage in tables.In(PracticeRun.FindStages))
        {
            using var run = new GameRun();
            var practice = new PracticeRun(run, stage, ManagerMatch.FIGHT_PRACTICE);
            // sortid counts from 1, the hero's skills from 0.
            var index = stage.sortid - 1;
            var skill = run.In(() => SceneBattle.Instance.CurrentPlayer!.GetHeroSkill(index)!.skillData!.id);
            practice.Cast(index);
            File.WriteAllBytes(Path.Combine(folder, skill.ToText() + ".battle"), practice.Record());
        }
    }
}
