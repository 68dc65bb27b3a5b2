using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

// One member: grade, standing and best heroes, and what an officer can do about them.
public sealed partial class PanelGuild
{
    private const int RemoveQuestion = 43;
    private const int PromoteQuestion = 44;
    private const int DemoteQuestion = 45;

    public Label lbMemberName = null!;
    public Label lbMemberGrade = null!;
    public Label lbMemberDevote = null!;
    public Sprite spMemberHero = null!;
    public Label lbLevel1v1 = null!;
    public RankNum RankNum1v1 = null!;
    public SceneObject[] tf1v1Rank = [];

    /// <summary>Wins, heroes and minions beaten, the best score of the season and of all.</summary>
    public Label[] lbNumbers = [];

    public HeroHandler[] HeroHandler = [];
    public Label[] HeroWins = [];
    public SceneObject noHeroesTip = null!;
    public SceneObject btnGradeUp = null!;
    public SceneObject btnGradeDown = null!;
    public SceneObject btnRemove = null!;

    private uint _showPlayerID;

    /// <summary>The record that the profile came to; a new list of members has none.</summary>
    private SingleGuildMember? _showPlayer;

    private SingleGuildMember? ShownMember => ShownMembers.Find(member => member.dwPlayerID == _showPlayerID);

    private void BindStatus()
    {
        UIEvent(btnRemove).runClick = _ => ShownMember is { } member ? OnRemove(member) : PyxCoroutine.Empty;
        UIEvent(btnGradeUp).runClick = _ => ShownMember is { } member ? coRegrade(member, member.GuildGrade - 1, PromoteQuestion) : PyxCoroutine.Empty;
        UIEvent(btnGradeDown).runClick = _ => ShownMember is { } member ? coRegrade(member, member.GuildGrade + 1, DemoteQuestion) : PyxCoroutine.Empty;
    }

    private IEnumerator coGoStatus(uint playerID)
    {
        _showPlayerID = playerID;
        if (ShownMember is not { } member)
            yield break;
        var visit = endedVisits;
        var fetching = Profiles.coFetch(member, isMyGuild ? ManagerRank.PlayerInfoType.guild : ManagerRank.PlayerInfoType.guildSearch);
        yield return fetching;
        if (visit == endedVisits && PyxCoroutine.GetResult<bool>(fetching))
            ChangePage(eGuildMode.Status, true);
    }

    private void UpdateStatus()
    {
        if (ShownMember is not { } member)
        {
            ChangePage(eGuildMode.MemberList, true);
            return;
        }
        if (TakeInit() || _showPlayer is null)
            ShowTopHeroes(_showPlayer = member);
        ShowOfficersButtons(member);
        (lbMemberName.Text, lbMemberGrade.Text) = (member.szName, ManagerGuild.GetGradeName(member.GuildGrade));
        Standing.ShowNumber(lbMemberDevote, (int)member.GuildDevote);
        GuildHandler.ShowPicture(spMemberHero, member.nHeroID);
        ShowStanding(_showPlayer);
    }

    private void ShowOfficersButtons(SingleGuildMember member)
    {
        var isBelow = isMyGuild && !member.IsApplicant && Guilds.Self?.GuildGrade < member.GuildGrade;
        btnRemove.Active = isBelow && Guilds.CheckGradePerm(ManagerGuild.GUILD_PERM_KICK);
        btnGradeUp.Active = isBelow && MayGrade;
        btnGradeDown.Active = btnGradeUp.Active && member.GuildGrade < GUILD_GRADE.MEMBER;
    }

    private void ShowStanding(SingleGuildMember member)
    {
        member.MyRank.Rank = member.RankByPower;
        RankNum1v1.Object.Active = member.Rank_Ranking > 0;
        RankNum1v1.SetInfo(member.Rank_Ranking);
        Standing.ShowGrade(tf1v1Rank, member.Rank_Grade);
        lbLevel1v1.Text = Standing.NameOf(member.MyRank);
        Standing.ShowNumbers(lbNumbers, member.RankWin, member.RankKillHero, member.RankKillMinion, member.RankSeasonHigh.Rank_Score, member.RankLifeHigh.Rank_Score);
    }

    private void ShowTopHeroes(SingleGuildMember member)
    {
        if (member.dwPlayerID != OwnID && !member.fullData)
            Log.Error("玩家 \"{0}\" 完整資料沒有被載入....", member.szName);
        var heroes = member.dwPlayerID == OwnID ? [.. PanelPlayerInfo.OwnTopHeroes()] : member.TopHeroList;
        Standing.ShowTopHeroes(HeroHandler, HeroWins, heroes);
        noHeroesTip.Active = heroes.Count == 0;
    }

    private IEnumerator OnRemove(SingleGuildMember member) => coIfSure(GetUIString(RemoveQuestion, Label.Literally(member.szName)), () => coRemove(member));

    private IEnumerator coRemove(SingleGuildMember member)
    {
        yield return Guilds.coLeaveGuild(member.dwPlayerID);
        // The new list of members may have turned the page already.
        if (Pages.Mode == eGuildMode.Status)
            OnBack();
    }

    private IEnumerator coRegrade(SingleGuildMember member, GUILD_GRADE grade, int question) => grade > GUILD_GRADE.MEMBER
        ? PyxCoroutine.Empty
        : coIfSure(
            GetUIString(question, Label.Literally(member.szName), ManagerGuild.GetGradeName(grade)),
            () => Guilds.coGuildGrade(member.dwPlayerID, member.GuildGrade, grade));
}
