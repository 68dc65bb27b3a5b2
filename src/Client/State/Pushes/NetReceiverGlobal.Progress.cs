/*
 * Copies the server's news of stages into StageManager and of matches into PlayerGlobal. Both
 * handlers are registered in initProgress and take their message apart with ReadParts, where the
 * kind picks the fields to read. A stage part changes one stage, resends them all as bit arrays,
 * or brings the daily numbers alone; a match part brings counters, reward amounts or one of two
 * ladders, which share ReadLadder. The order of the reads is the layout of the message and can't
 * be rearranged.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

// Stages that were won, and the record of matches.
public sealed partial class NetReceiverGlobal
{
    /// <summary>
    /// Kinds above this carry the id of one stage: kind 137 is stage 37.
    /// </summary>
    private const int SingleStages = 100;

    private void initProgress()
    {
        SetNetCallbackFunc(Protocol.PRT_STAGE, OnStageModule);
        SetNetCallbackFunc(Protocol.PRT_MATCH_MODULE, OnMatchModule);
    }

    private static void OnStageModule(FlashResponseBase prt)
    {
        const int dailyRuns = 7;
        const int everything = 8;
        var stages = StageManager.Instance;
        ReadParts(prt, (kind, _) =>
        {
            if (kind > SingleStages)
            {
                var id = kind - SingleStages;
                stages.SetStageOpen(id, prt.ReadC_BYTE() > 0);
                for (var star = 0; star < StageManager.MAX_STAR_NUM; star++)
                    stages.SetStagefinishStar(id, star, prt.ReadC_BYTE() > 0);
                stages.SetSpecialCollect(id, prt.ReadC_BYTE() > 0);
                // Leaves this part only: the loop goes on to the next one, and the panels are
                // still marked at the end.
                return;
            }
            if (kind == everything)
            {
                stages.SetStageOpen(prt.readC_BitArray());
                for (var star = 0; star < StageManager.MAX_STAR_NUM; star++)
                    stages.SetStagefinishStar(star, prt.readC_BitArray());
                stages.SetSpecialCollect(prt.readC_BitArray());
                stages.SetGroupOpen(prt.readC_BitArray());
                for (var star = 0; star < StageManager.MAX_STAR_NUM; star++)
                    stages.SetGroupfinishStar(star, prt.readC_BitArray());
                stages.SetGroupSpecialCollect(prt.readC_BitArray());
            }
            // The full resend ends with the same two numbers that dailyRuns brings alone, so kind
            // 8 passes through both blocks.
            if (kind is dailyRuns or everything)
            {
                stages.MaxDailyStageTime = prt.ReadC_Int();
                stages.DailyCompleteTime = prt.ReadC_Int();
            }
        });
        Mark("Panel_lobby_Adventure", "Panel_lobby_Daily", "Panel_lobby_Legend", "Panel_lobby_Event", "Panel_guild_Legend");
    }

    private static void OnMatchModule(FlashResponseBase prt)
    {
        var player = PlayerGlobal.Instance;
        var ranks = player._Ranks;
        ReadParts(prt, (kind, _) =>
        {
            switch (kind)
            {
                // The right side of a tuple assignment is evaluated from left to right, so the
                // numbers are read in the order in which the fields are named.
                case 1:
                    (player.FreeWin, player.FreeKillHero, player.FreeKillMinion) = (prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int());
                    Mark("Panel_Playerinfo");
                    break;
                case 2:
                    (player.RankWin, player.RankKillHero, player.RankKillMinion) = (prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int());
                    player.MasterCount = prt.ReadC_Int();
                    Mark("Panel_Playerinfo");
                    break;
                case 3:
                    ReadLadder(prt, ranks.Rank1, ranks.RankSeasonHigh, ranks.RankLifeHigh);
                    break;
                case 4:
                    (player.TodayPvpMoney, player.MaxPvpMoney) = (prt.ReadC_DWORD(), prt.ReadC_DWORD());
                    break;
                case 5:
                    (player.TodayPvpRewardEnergy, player.MaxPvpRewardEnergy) = (prt.ReadC_DWORD(), prt.ReadC_DWORD());
                    break;
                case 6:
                    ReadLadder(prt, ranks.Rank2, ranks.Rank2SeasonHigh, ranks.Rank2LifeHigh);
                    break;
            }
        });
    }

    /// <summary>
    /// Fills three records from one part. Only the current rank comes with its grade; the two highs
    /// get a score each, and the current record's over-score and season time follow after them, so
    /// the reads can't be grouped by record.
    /// </summary>
    private static void ReadLadder(FlashResponseBase prt, PlayerRank now, PlayerRank seasonHigh, PlayerRank lifeHigh)
    {
        now.Rank = prt.ReadC_BYTE();
        now.Rank_Score = prt.ReadC_Int();
        // A score gives no grade where there is one already, and prizes go by the best grade.
        seasonHigh.Rank = lifeHigh.Rank = 0;
        seasonHigh.Rank_Score = prt.ReadC_Int();
        lifeHigh.Rank_Score = prt.ReadC_Int();
        now.Rank_OverScore = prt.ReadC_Int();
        now.SeasonTime.Start(prt.ReadC_DWORDLONG());
        LobbyState.Instance.UpdateHeroList();
        Mark("Panel_Playerinfo", "Panel_frame");
    }
}
