using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.People;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Messages;

public static class StagePushes
{
    private const int RunsOfDay = 7;
    private const int Everything = 8;
    private const int OneStage = 100;

    public const int DailyRuns = 3;

    /// <summary>All that the player has opened and won.</summary>
    public static FlashBaseRequest All(PlayerState state)
    {
        var message = new Parts(Protocol.PRT_STAGE).Add(Everything);
        var open = StageDataPacket.Instance.DataList.FindAll(row => StageDesk.IsOpen(state, row));
        foreach (var progress in new[] { state.Stages, state.Groups })
        {
            var isGroups = progress == state.Groups;
            message.Bits(open.Where(row => row.group != 0 == isGroups).Select(row => isGroups ? row.group : row.id));
            for (var star = 0; star < 3; star++)
            {
                var index = star;
                message.Bits(Ids(progress, p => p.Stars[index]));
            }
            message.Bits(Ids(progress, static p => p.IsSpecialTaken));
        }
        return message.I32(DailyRuns).I32(state.Today.DailyRuns);
    }

    public static FlashBaseRequest Runs(PlayerState state) => new Parts(Protocol.PRT_STAGE).Add(RunsOfDay).I32(DailyRuns).I32(state.Today.DailyRuns);

    public static FlashBaseRequest One(PlayerState state, StageGameData row, StageProgress progress) =>
        new Parts(Protocol.PRT_STAGE).Add(OneStage + row.id)
            .U8(StageDesk.IsOpen(state, row) ? 1 : 0)
            .U8(progress.Stars[0] ? 1 : 0)
            .U8(progress.Stars[1] ? 1 : 0)
            .U8(progress.Stars[2] ? 1 : 0)
            .U8(progress.IsSpecialTaken ? 1 : 0);

    private static IEnumerable<int> Ids(SortedDictionary<int, StageProgress> progress, Func<StageProgress, bool> isSet) =>
        progress.Where(entry => isSet(entry.Value)).Select(static entry => entry.Key);
}
