/*
 * Registers the handlers for two server messages and copies their contents into ManagerChallenge
 * and ManagerChest. OnInit calls initPrizes, which ties each message to its handler; the handler
 * then walks the message with ReadParts, and the kind of a part decides which fields are read.
 * Parts carry no length, so each branch has to read exactly the fields that were sent, in their
 * order.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

// What matches bring besides a rank: the run in a PvP event, and chests.
public sealed partial class NetReceiverGlobal
{
    private void initPrizes()
    {
        SetNetCallbackFunc(Protocol.PRT_CHALLENGE, OnChallengeModule);
        SetNetCallbackFunc(Protocol.PRT_CHEST, OnChest);
    }

    private static void OnChallengeModule(FlashResponseBase prt)
    {
        const int lastGroup = 100, run = 102, specialsTaken = 104, rewardsTaken = 105, completed = 106;
        var events = ManagerChallenge.Instance;
        ReadParts(prt, (kind, _) =>
        {
            switch (kind)
            {
                // Up to 100 the kind is itself the group of an event: kind 3 is read as the
                // challenge of group 3.
                case <= lastGroup:
                    events.AddItem(ReadChallenge(prt, kind));
                    break;
                case run:
                    events.SetJoinChallengeInfo(prt.ReadC_DWORD(), prt.ReadC_Int(), prt.ReadC_Int());
                    break;
                case specialsTaken:
                    events.SetSpRewardStatus(prt.readC_BitArray());
                    break;
                case rewardsTaken:
                    events.SetRewardStatus(prt.readC_BitArray());
                    break;
                case completed:
                    events.SetCompletedStatus(prt.readC_BitArray());
                    break;
            }
        });
    }

    private static SingleChallenge ReadChallenge(FlashResponseBase prt, int group)
    {
        var info = new SingleChallenge(group, 0) { bStatus = prt.ReadC_BYTE() > 0, nBuyCount = prt.ReadC_WORD() };
        info.StartTime.Start(prt.ReadC_Int());
        info.EndTime.Start(prt.ReadC_Int());
        // No count is sent: the length of Price in a new SingleChallenge settles how many triples
        // are read.
        for (var i = 0; i < info.Price.Length; i++)
            (info.PriceType[i], info.PriceID[i], info.Price[i]) = (prt.ReadC_WORD(), prt.ReadC_Int(), prt.ReadC_Int());
        return info;
    }

    private static void OnChest(FlashResponseBase prt)
    {
        const int clock = 1, places = 2, queue = 3;
        var chests = ManagerChest.Instance;
        ReadParts(prt, (kind, _) =>
        {
            switch (kind)
            {
                case clock:
                    chests.SetTime(prt.ReadC_DWORDLONG());
                    chests.SetUnlockSize(prt.ReadC_BYTE());
                    break;
                case places:
                    // The places come all together, one byte for each and without a count, so
                    // MAX_CHEST_NUM is part of the message's format.
                    for (var i = 0; i < ManagerChest.MAX_CHEST_NUM; i++)
                        chests.ChestArray[i] = new ManagerChest.Chest(prt.ReadC_BYTE());
                    break;
                case queue:
                    chests.UnlockList.Clear();
                    // The queue brings its own count and replaces the old queue whole; a count of
                    // 4 with two bytes left adds two chests.
                    for (int left = prt.ReadC_BYTE(); left > 0 && prt.Left > 0; left--)
                        chests.UnlockList.Add(new ManagerChest.Chest(prt.ReadC_BYTE()));
                    break;
            }
            Mark("Panel_pvp_reward");
        });
        // A chest without its time would pass for one that is ready.
        chests.UpdateChestTime();
    }
}
