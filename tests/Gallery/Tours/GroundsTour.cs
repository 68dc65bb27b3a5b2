using Runemarch.Client.Data;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>Every ground at the first move, most of them with something in the way.</summary>
internal sealed class GroundsTour : Tour
{
    private static readonly int[] stages = [103, 4013, 4011, 4012, 4022, 4042, 4043, 4023, 8013];

    protected override void Walk()
    {
        foreach (var id in stages)
        {
            using var run = new GameRun(Device(), "login");
            run.Step(3);
            var stage = run.In(() => StageDataPacket.Instance.DataList.Find(row => row.id == id)!);
            _ = new PracticeRun(run, stage);
            run.Wait(2);
            Picture(run, $"{id}_{stage.map}");
        }
    }
}
