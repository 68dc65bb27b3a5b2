/*
 * Keeps ManagerActivity in step with the server and takes over today's count of deleted quests.
 * initQuests registers both handlers. OnActivityEvent adds, refills or removes one activity for
 * each part, with the part's kind as its id, and leaves the fields to ReadActivity.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

// Quests, events and sales.
public sealed partial class NetReceiverGlobal
{
    private void initQuests()
    {
        SetNetCallbackFunc(Protocol.PRT_ACTIVITY_EVENT, OnActivityEvent);
        SetNetCallbackFunc(Protocol.PRT_QUEST, OnQuestModule);
    }

    private static void OnActivityEvent(FlashResponseBase prt)
    {
        var activities = ManagerActivity.Instance;
        ReadParts(prt, (id, isRemoved) =>
        {
            // A removed activity has only its id and the mark, so nothing more may be read for it.
            if (isRemoved)
            {
                activities.RemoveItem(id);
                return;
            }
            // A known activity is filled again in place. A new one goes through Reload first, so
            // that the server's values are written last.
            if (activities.GetItem(id) is not { } item)
            {
                item = new SingleActivity(id);
                item.Reload();
                activities.AddItem(item);
            }
            ReadActivity(prt, item);
        });
        LobbyState.Instance.UpdateMissionList = true;
        Mark("Panel_lobby");
    }

    /// <summary>
    /// One activity is twenty-four ints and two bytes: four groups of five ints, two ints, two
    /// flags and two ints.
    /// </summary>
    private static void ReadActivity(FlashResponseBase prt, SingleActivity item)
    {
        (item.Post, item.IfType, item.Ifv1, item.Ifv2, item.Ifv3) = ReadFive();
        (item.ThenType, item.ThenID, item.Thenv1, item.Thenv2, item.Thenv3) = ReadFive();
        (item.Then2Type, item.Then2ID, item.Then2v1, item.Then2v2, item.Then2v3) = ReadFive();
        (item.Then3Type, item.Then3ID, item.Then3v1, item.Then3v2, item.Then3v3) = ReadFive();
        (item.IfNum, item.MatchNum) = (prt.ReadC_Int(), prt.ReadC_Int());
        (item.InActivityTime, item.Impact) = (prt.ReadC_BYTE() != 0, prt.ReadC_BYTE() != 0);
        (item.EndTime, item.Adv) = (prt.ReadC_Int(), prt.ReadC_Int());

        (int, int, int, int, int) ReadFive() => (prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int());
    }

    private static void OnQuestModule(FlashResponseBase prt)
    {
        const int givenUpToday = 2;
        ReadParts(prt, (kind, _) =>
        {
            if (kind == givenUpToday)
                ManagerQuest.Instance.TodayDeleteCount = prt.ReadC_WORD();
        });
    }
}
