using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.People;

namespace Runemarch.Server.Messages;

public static class StagePushes
{
    private const int Everything = 8;
    private const int OneStage = 100;

    public const int DailyRuns = 3;

    /// <summary>All that the player has opened and won.</summary>
    public static FlashBaseRequest All(PlayerState state)
    {
        var message = new Parts(Protocol.PRT_STAGE).Add(Everything);
        var openToAll = StageDataPacket.Instance.DataList.FindAll(static row => row.ifopen == StageGameData.STAGE_ACTIVE_DEFAULT_OPEN);
        foreach (var progress in new[] { state.Stages, state.Groups })
        {
            var isGroups = progress == state.Groups;
            message.Bits(openToAll.Where(row => row.group != 0 == isGroups).Select(row => isGroups ? row.group : row.id).Concat(Ids(progress, static p => p.IsOpen)));
            for (var star = 0; star < 3; star++)
            {
                var index = star;
                message.Bits(Ids(progress, p => p.Stars[index]));
            }
            message.Bits(Ids(progress, static p => p.IsSpecialTaken));
        }
        return message.I32(DailyRuns).I32(state.Today.DailyRuns);
    }

    public static FlashBaseRequest One(int stage, StageProgress progress) =>
        new Parts(Protocol.PRT_STAGE).Add(OneStage + stage)
            .U8(progress.IsOpen ? 1 : 0)
            .U8(progress.Stars[0] ? 1 : 0)
            .U8(progress.Stars[1] ? 1 : 0)
            .U8(progress.Stars[2] ? 1 : 0)
            .U8(progress.IsSpecialTaken ? 1 : 0);

    private static IEnumerable<int> Ids(SortedDictionary<int, StageProgress> progress, Func<StageProgress, bool> isSet) =>
        progress.Where(entry => isSet(entry.Value)).Select(static entry => entry.Key);
}
