using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

// A player's standing, numbers and best heroes.
public sealed partial class PanelPlayerInfo
{
    private const int FirstHero = 2;

    /// <summary>The mail reward of the lowest grade; the others follow.</summary>
    private const int SeasonRewards = 100;

    public SceneObject PageWPCT = null!;
    public UiPanel Group_btnRank = null!;
    public SceneObject btnOpenRankResult = null!;
    public Label txtPlayerName = null!;
    public Label lbGuildName = null!;
    public Label lbMasterCount = null!;
    public Sprite spRank1v1 = null!;
    public Label Label_1v1Level = null!;
    public Label Label_1v1Score = null!;
    public Label Label_1v1RankNum = null!;
    public SceneObject[] tf1v1Rank = [];

    /// <summary>Wins, heroes and minions felled, the best score of the season and of all time.</summary>
    public Label[] Label_Num = [];
    public HeroHandler[] HeroHandler = [];
    public Label[] HeroWins = [];
    public SceneObject noHeroesTip = null!;

    /// <summary>The button of the season's reward has made its entrance.</summary>
    private bool _isInit;

    internal static IEnumerable<SinglePlayer.TopHero> OwnTopHeroes() => ManagerHero.Instance.GetSortHerosByWins()
        .Select(static hero => new SinglePlayer.TopHero(hero.ID, hero.wins))
        .DefaultIfEmpty(new SinglePlayer.TopHero(FirstHero, 0));

    private static IEnumerator coShowPrize<T>(int mailReward, string panelName, Func<T, MailRewardDataGameData, IEnumerator> show) where T : class
    {
        if (GameData.Instance.GetMailRewardData(mailReward) is not { } prize)
            yield break;
        yield return SceneController.Instance.CurScene!.ShowPanel(panelName);
        if (PanelManager.Instance.GetPanel<T>(panelName) is { } panel)
            yield return show(panel, prize);
    }

    private static IEnumerator coOpenResultPage(SceneObject button) => coShowPrize<PanelRankResult>(SeasonRewards + Me.RankSeasonHigh.Grade, PanelRankResult.PanelName,
        static (panel, prize) => panel.ShowRankReward(prize.reward_type, prize.reward_id, prize.reward_count));

    private void ShowStatistics()
    {
        ShowRankButton();
        if (ShowsMe || ShowPlayerData is not { } other)
        {
            ShowStanding(Me.Name, ManagerGuild.Instance.SelfGuild?.GuildName ?? "", Me.MasterCount, Me.MyRank);
            Standing.ShowNumbers(Label_Num, Me.RankWin, Me.RankKillHero, Me.RankKillMinion, Me.RankSeasonHigh.Rank_Score, Me.RankLifeHigh.Rank_Score);
            ShowTopHeroes([.. OwnTopHeroes()]);
            return;
        }
        ShowStanding(other.szName, other.GuildName, other.MasterCount, other.MyRank);
        Standing.ShowNumbers(Label_Num, other.RankWin, other.RankKillHero, other.RankKillMinion, other.RankSeasonHigh.Rank_Score, other.RankLifeHigh.Rank_Score);
        if (!other.fullData)
            Log.Error("玩家 \"{0}\" 完整資料沒有被載入....", other.szName);
        ShowTopHeroes(other.fullData ? other.TopHeroList : []);
    }

    private void ShowStanding(string name, string guild, int masterCount, PlayerRank rank)
    {
        (txtPlayerName.Text, lbGuildName.Text) = (name, guild);
        Label_1v1Level.Text = Standing.NameOf(rank);
        Standing.ShowCount(lbMasterCount, masterCount);
        Standing.ShowCount(Label_1v1RankNum, rank.Ranking);
        Standing.ShowScore(Label_1v1Score, rank);
        Standing.ShowGrade(tf1v1Rank, rank.Grade);
        Standing.ShowGrade(spRank1v1, rank.Grade);
    }

    /// <summary>The page about the hero, and from there back to the same player.</summary>
    private void OnClickTopHero(int hero) => LobbyWays.Open("herostatus", new HeroStatusPram { HeroID = hero }, forWayBack: ShowsMe ? null : ShowPlayerData);

    private void ShowTopHeroes(List<SinglePlayer.TopHero> heroes)
    {
        Standing.ShowTopHeroes(HeroHandler, HeroWins, heroes);
        noHeroesTip.Active = heroes.Count == 0;
    }

    /// <summary>The reward is the player's own, so it has no place on another's page.</summary>
    private void ShowRankButton()
    {
        var group = Group_btnRank.Object;
        btnOpenRankResult.Active = ShowsMe;
        if (_isInit)
            return;
        _isInit = true;
        group.Active = false;
        Group_btnRank.Alpha = 0.1f;
        group.ScaleTo(Vector3.One, 0.1f).OnComplete(() => group.Active = true);
        Object.Host!.Tweens.Value(group, () => Group_btnRank.Alpha, alpha => Group_btnRank.Alpha = alpha, 1, 0.8f, TweenKind.Alpha).SetDelay(0.1f);
    }
}
