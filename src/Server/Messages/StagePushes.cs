using Runemarch.Client.Framework;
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
        foreach (var progress in new[] { state.Stages, state.Groups })
        {
            message.Bits(progress, static p => p.IsOpen);
            for (var star = 0; star < 3; star++)
            {
                var index = star;
                message.Bits(progress, p => p.Stars[index]);
            }
            message.Bits(progress, static p => p.IsSpecialTaken);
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

    private static void Bits(this Parts message, SortedDictionary<int, StageProgress> progress, Func<StageProgress, bool> isSet)
    {
        var bits = new ServerBitArray();
        foreach (var (id, stage) in progress)
        {
            if (isSet(stage))
                bits.SetBit(id, true);
        }
        message.Bits(bits);
    }
}
