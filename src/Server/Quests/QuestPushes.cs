using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Quests;

public static class QuestPushes
{
    /// <summary>Server notices about a feature or an event have its id and this much.</summary>
    public const int NoticeOffset = 100;

    /// <summary>Adds an activity to a push of them.</summary>
    /// <param name="isMet">A quest is done; an event is in force.</param>
    public static void Activity(this Parts message, ActivityGameData row, int reached, bool isMet, int secondsLeft)
    {
        message.Add(row.id).I32(row.post).I32(row.goal).I32(row.goal_id).I32(0).I32(0);
        message.I32(OutcomeOf(row)).I32(0).I32(row.reward_type).I32(row.reward_id).I32(row.reward_count);
        Zeros(message, 10);
        message.I32(row.goal_num).I32(reached).U8(1).U8(isMet ? 1 : 0).I32(secondsLeft).I32(row.adv);
    }

    public static FlashBaseRequest GivenUp(DayCounts today) => new Parts(Protocol.PRT_QUEST).Add(2).U16(today.QuestsGivenUp);

    /// <summary>The note with the reward's card. The client keeps it until the battle is over.</summary>
    public static FlashBaseRequest DoneNote(ActivityGameData row)
    {
        const int withReward = 6;
        var message = new FlashBaseRequest(Protocol.PRT_MISSION_NOTE).U16(0).U8(withReward).I32(row.id);
        message.I32(OutcomeOf(row)).I32(row.reward_type).I32(row.reward_id).I32(row.reward_count);
        Zeros(message, 9);
        return message;
    }

    /// <summary>Only some features and events have a notice.</summary>
    public static void Announce(this Player player, int featureOrEvent)
    {
        if (UiStringDataPacket.Instance.GetString(PanelUiDefine.NOTICE_TYPE_SERVER, NoticeOffset + featureOrEvent) is not null)
            player.Send(PlayerPushes.Notice(NoticeOffset + featureOrEvent));
    }

    private static int OutcomeOf(ActivityGameData row) =>
        row.reward_type == GameDef.REWARD_TYPE_NONE ? 0 : row.mail != 0 ? SingleActivity.THENTYPE_MAIL : SingleActivity.THENTYPE_REWARD;

    private static void Zeros(FlashBaseRequest message, int count)
    {
        for (var i = 0; i < count; i++)
            message.WriteInt32(0);
    }
}
