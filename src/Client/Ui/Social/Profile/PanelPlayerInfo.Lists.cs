using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

// The ranking, and the two lists of replays.
public sealed partial class PanelPlayerInfo
{
    private const int MostRanked = 100;
    private const int RowsInView = 5;
    private const int LastWithBonus = 10;
    private const int SeasonText = 38;
    private const int NoMasterFightsText = 203;
    private const int NoOwnReplaysText = 204;
    private const uint InDays = 5;

    /// <summary>The mail reward before that of the first place.</summary>
    private const int PlaceRewards = 105;

    public SceneObject PageInfo = null!;
    public PyxScrollView svRankList = null!;
    public Label Label_CountDay = null!;

    public SceneObject PageREPLAY = null!;
    public UIVariableHeightItemList vhiReplaylist = null!;
    public ReplayExpandableHandler replayExpandableHandlerTemplate = null!;
    public Label lbNoReplays = null!;

    /// <summary>The profile of somebody in the ranking is being fetched. Leaving the page ends that: a late answer opens nothing.</summary>
    private bool isLookingUp;

    /// <summary>How far the ranking is scrolled to show the place above a player's, from 0 to 1.</summary>
    public static float ScrollShare(List<SinglePlayer> ranking, int place) => ranking.Count <= RowsInView
        ? 0
        : Math.Clamp((float)ranking.FindIndex(above => above.Rank_Ranking + 1 == place) / (ranking.Count - RowsInView), 0, 1);

    private static IEnumerator coOpenBonusRewardPage(int place) => coShowPrize<PanelRankBonus>(place <= LastWithBonus ? PlaceRewards + place : SeasonRewards, PanelRankBonus.PanelName,
        static (panel, prize) => panel.ShowRankBonus(prize.reward_type, prize.reward_id, prize.reward_count));

    private void ShowRanking()
    {
        var ranking = ManagerRank.Instance.TopRank1v1list;
        SinglePlayer[] rows = [.. ranking.Take(MostRanked)];
        svRankList.Reposition(null);
        svRankList.SetContent<RankHandler>(rows.Length, (row, index) => FillRank(row!, rows[index]), keepPostiton: false);
        if (ShowPlayerData is { } viewed && rows.Length > RowsInView)
            svRankList.SetDragAmount(0, ScrollShare(ranking, viewed.Rank_Ranking), updateScrollbars: false);
        Label_CountDay.Text = GetUIString(SeasonText, Me.MyRank.SeasonTime.GetTimeString(InDays));
    }

    private void FillRank(RankHandler row, SinglePlayer player)
    {
        row.SetInfo(player, (int)ManagerRank.RankType.TopRank1v1);
        UIEvent(row).onClick = _ => CoroutineWorker.AddParalleledTask(coClickHeroIcon(player));
        if (row.btnRankBonus is { } bonus)
            UIEvent(bonus).runClick = _ => coOpenBonusRewardPage(player.Rank_Ranking);
    }

    private IEnumerator coClickHeroIcon(SinglePlayer player)
    {
        isLookingUp = true;
        var fetching = Profiles.coFetch(player, ManagerRank.PlayerInfoType.Rank);
        yield return fetching;
        if (!isLookingUp || !PyxCoroutine.GetResult<bool>(fetching))
            yield break;
        // A new ranking may have come meanwhile, and with it a new record, which the answer has filled.
        ShowOther(ManagerRank.Instance.TopRank1v1list.Find(listed => listed.dwPlayerID == player.dwPlayerID) ?? player, eEntrance.TopRank);
        GoTo(ePlayerInfoMode.WPCT);
    }

    private void ShowReplays(bool isOwn)
    {
        List<SingleReplay> replays = isOwn
            ? ManagerReplay.Instance.PersonalReplay.FindAll(static replay => replay.PlayerList.Count > 1)
            : [.. ManagerReplay.Instance.MasterFight];
        vhiReplaylist.SetContent<ReplayExpandableHandler>(replayExpandableHandlerTemplate, replays.Count, (row, index) =>
        {
            row.SetInfo(index, replays[index]);
            row.SetType(isOwn ? ReplayExpandableHandler.ReplayType.ClientReplay : ReplayExpandableHandler.ReplayType.MasterFight);
        });
        lbNoReplays.Object.Active = replays.Count == 0;
        lbNoReplays.Text = GetUIString(isOwn ? NoOwnReplaysText : NoMasterFightsText);
    }
}
