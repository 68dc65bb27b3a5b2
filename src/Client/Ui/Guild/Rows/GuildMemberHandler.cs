using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

/// <summary>A member or an applicant as a row. Which buttons it shows is up to its list.</summary>
public sealed class GuildMemberHandler : Component
{
    private const int PointsText = 104;

    public HeroHandler playerIcon = null!;
    public Label lbPlayerName = null!;
    public Label lbPlayerStatus = null!;
    public Label lbMasterCount = null!;
    public Label lbJob = null!;

    /// <summary>The score, and what it is called.</summary>
    public Label lbPoint1 = null!;

    public Label lbPoint2 = null!;

    /// <summary>One badge a grade of the ladder.</summary>
    public SceneObject[] tfRank = [];

    public RankNum Rank = null!;
    public QQVip gpQQVip = null!;
    public SceneObject btnAdd = null!;
    public SceneObject btnAgree = null!;
    public SceneObject btnDelete = null!;
    public SceneObject btnInvitePVP = null!;

    private SingleGuildMember _Data = new();

    public void SetInfo(SingleGuildMember Data)
    {
        _Data = Data;
        playerIcon.SetWebSkin("");
        playerIcon.SetSkin(Data.nHeroID);
        playerIcon.SetColor(Color.White);
        lbPlayerName.Text = Data.szName;
        Standing.ShowGrade(tfRank, PlayerRank.GetGrade(Data.RankByPower));
        Standing.ShowCount(lbMasterCount, Data.MasterCount);
        lbJob.Text = ManagerGuild.GetGradeName(Data.GuildGrade);
        lbPoint1.Object.Active = !Data.IsApplicant;
        Standing.ShowNumber(lbPoint1, (int)Data.GuildPower);
        gpQQVip.SetInfo(Data.isYearQQVip, Data.isSuperQQVip, Data.nQQVipLevel);
        lbPlayerStatus.Object.Active = Rank.Object.Active = false;
    }

    public uint GetPlayerID() => _Data.dwPlayerID;

    /// <summary>Shows whether the member is there, and doing what.</summary>
    public void SetOffline()
    {
        playerIcon.SetColor(_Data.isOnline ? Color.White : Color.Gray);
        lbPlayerStatus.Object.Active = _Data is { isOnline: true, IsApplicant: false };
        lbPlayerStatus.Text = ManagerGuild.GetMemberState(_Data.dwPlayerState);
    }

    public void SetRank(int rank)
    {
        Rank.Object.Active = true;
        Rank.SetInfo(rank);
    }

    protected override void OnStart() => lbPoint2.Text = GameData.GetUIString(PanelUiDefine.PANEL_GUILD, PointsText);
}
