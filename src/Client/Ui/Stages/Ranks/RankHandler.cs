/*
 * Fills one row of a ranking from a SinglePlayer. SetInfo does the whole row and hands scores and
 * grades to Standing; SetRank and SetBonusReward can also be called alone. Labels and pictures
 * declared as nullable may be missing from a layout, and are then passed over.
 */
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A player in the ranking: place, name, score, and how far up or down since the last list.</summary>
public sealed class RankHandler : Component
{
    private const int LastWithBonus = 10;

    private static readonly Color climbed = new(0, 0.545f, 1);
    private static readonly Color fell = new(0.851f, 0.184f, 0.184f);

    public HeroHandler playerIcon = null!;
    public Label lbGuild = null!;
    public Label? lbRankScore;
    public Label? lbMasterCount;
    public Label? lbRankChange;
    public Sprite? spArrow;
    public QQVip? gpQQVip;
    public RankNum Rank = null!;
    public SceneObject? btnRankBonus;

    /// <summary>One badge a grade.</summary>
    public SceneObject[] tf1v1Rank = [];

    private SinglePlayer? _Data;

    /// <param name="type">Which ranking; only the present one of one against one has places and grades.</param>
    public void SetInfo(SinglePlayer Data, int type)
    {
        _Data = Data;
        playerIcon.SetWebSkin("");
        playerIcon.SetSkin(Data.nHeroID);
        playerIcon.SetName(Data.szName);
        lbGuild.Text = Data.GuildName;
        Standing.ShowScore(lbRankScore, Data.MyRank);
        Standing.ShowCount(lbMasterCount, Data.MasterCount);
        // A place in the past list below 1 counts as no change. From 8 to 5 gives 3, a climb; from
        // 5 to 8 gives -3, a fall.
        ShowChange(Data.nRankPast < 1 ? 0 : Data.nRankPast - Data.MyRank.Ranking);
        gpQQVip?.SetInfo(Data.isYearQQVip, Data.isSuperQQVip, Data.nQQVipLevel);
        // For another ranking, place, bonus button and badge stay as they were, so a row that is
        // used again keeps its old ones unless the caller sets them.
        if (type != (int)ManagerRank.RankType.TopRank1v1)
            return;
        SetRank(Data.MyRank.Ranking);
        SetBonusReward(Data.MyRank.Ranking);
        Standing.ShowGrade(tf1v1Rank, Data.Rank_Grade);
    }

    public void SetRank(int rank) => Rank.SetInfo(rank);

    public void SetBonusReward(int rank) => btnRankBonus?.Active = rank is >= 1 and <= LastWithBonus;

    /// <summary>
    /// 0 until SetInfo has been called.
    /// </summary>
    public uint GetPlayerID() => _Data?.dwPlayerID ?? 0;

    public string RankNumSprite(int num) => Rank.RankNumSprite(num);

    /// <summary>
    /// Without the label the arrow isn't touched either. At 0 both are hidden.
    /// </summary>
    private void ShowChange(int places)
    {
        if (lbRankChange is null)
            return;
        (lbRankChange.Object.Active, lbRankChange.Text, lbRankChange.Color) = (places != 0, places.ToText(), places > 0 ? climbed : fell);
        spArrow?.Object.Active = places != 0;
        spArrow?.SpriteName = places > 0 ? "guild_rankUp" : "guild_rankDown";
    }
}
