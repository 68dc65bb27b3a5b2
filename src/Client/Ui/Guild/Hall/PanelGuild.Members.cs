using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

// The members of the own guild, or of one that the player looks at.
public sealed partial class PanelGuild
{
    private const int LeaveText = 21;
    private const int DisbandText = 105;
    private const int LeaveQuestion = 14;
    private const int DisbandQuestion = 106;
    private const int ChiefStaysText = 60;

    public Label lbListName = null!;
    public Sprite spListPicture = null!;
    public Label lbGuildMsg = null!;
    public Label lbOnlineList = null!;
    public PyxScrollView svMember = null!;
    public SceneObject btnGuildSetting = null!;
    public SceneObject btnGuildRetire = null!;
    public SceneObject btnEnterGuild = null!;

    /// <summary>The list was built before on this visit of the page, and stays where it was scrolled to.</summary>
    private bool resetMemberList;

    private static List<SingleGuildMember> ShownMembers => isMyGuild ? Guilds.MemberList : Guilds.SearchMemberList;

    private static bool IsChief => Guilds.HasGuild() && Guilds.Self?.GuildGrade == GUILD_GRADE.CHIEF;

    private static bool MayGrade => Guilds.CheckGradePerm(ManagerGuild.GUILD_PERM_GRADE);

    private static IEnumerator OnAgree(uint playerID) =>
        MayGrade ? Guilds.coGuildGrade(playerID, GUILD_GRADE.JOIN, GUILD_GRADE.MEMBER) : PyxCoroutine.Empty;

    private static IEnumerator OnRefuse(uint playerID) => MayGrade ? Guilds.coLeaveGuild(playerID) : PyxCoroutine.Empty;

    private static IEnumerator coIfSure(string question, Func<IEnumerator> then)
    {
        var box = SceneGlobal.RequestMsgbox_YesNo(question);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return then();
    }

    private static void FillMember(GuildMemberHandler row, SingleGuildMember member, int place)
    {
        row.SetInfo(member);
        if (isMyGuild)
            row.SetOffline();
        if (!member.IsApplicant)
            row.SetRank(place);
        row.btnAgree.Active = row.btnDelete.Active = isMyGuild && member.IsApplicant && MayGrade;
        row.btnAdd.Active = isMyGuild && !member.IsApplicant && member.dwPlayerID != OwnID && ManagerFriend.Instance.GetMyFriendData(member.dwPlayerID) is null;
    }

    private void BindMembers()
    {
        svMember.Reposition<GuildMemberHandler>((row, _) =>
        {
            UIEvent(row!).runClick = _ => coGoStatus(row!.GetPlayerID());
            UIEvent(row!.btnAgree).runClick = _ => OnAgree(row.GetPlayerID());
            UIEvent(row.btnDelete).runClick = _ => OnRefuse(row.GetPlayerID());
            UIEvent(row.btnAdd).onClick = _ => CoroutineWorker.AddParalleledTask(coAddFriend(row.GetPlayerID()));
        });
        SetButtonText(btnGuildSetting, GetUIString(SettingsText));
        UIEvent(btnGuildSetting).onClick = _ => ChangePage(eGuildMode.Config, true);
        UIEvent(btnGuildRetire).runClick = _ => OnLeaveGuild();
        UIEvent(btnEnterGuild).runClick = _ => coJoin(Pages.ShowGuildID);
    }

    private void ShowMembersOf(uint guildID)
    {
        (Pages.ShowGuildID, resetMemberList) = (guildID, false);
        ChangePage(eGuildMode.MemberList, true);
    }

    /// <summary>With every redraw: a row that lagged behind would offer to refuse one who has just been let in.</summary>
    private void UpdateMemberList()
    {
        var guild = isMyGuild ? Guilds.SelfGuild : Listed(Pages.ShowGuildID);
        (lbListName.Text, lbGuildMsg.Text) = (guild?.GuildName ?? "", MessageOf(guild));
        GuildHandler.ShowPicture(spListPicture, (int?)guild?.GuildPicture ?? ManagerGuild.DefaultSkin);

        var members = ShownMembers
            .OrderByDescending(static member => isMyGuild && member.IsApplicant)
            .ThenByDescending(static member => member.GuildPower)
            .ThenBy(static member => member.GuildGrade)
            .ThenByDescending(static member => member.GuildDevote)
            .ThenByDescending(static member => member.dwPlayerID)
            .ToList();
        var unnumbered = isMyGuild ? ManagerGuild.GetJoinMemberCount(members) : 0;
        svMember.SetContent<GuildMemberHandler>(members.Count, (row, index) => FillMember(row!, members[index], index + 1 - unnumbered), resetMemberList);

        lbOnlineList.Object.Active = btnGuildRetire.Active = isMyGuild;
        lbOnlineList.Text = GuildHandler.CountOf(members.Count(static member => member is { isOnline: true, IsApplicant: false }), members.Count - unnumbered);
        btnGuildSetting.Active = isMyGuild && Guilds.CheckGradePerm(ManagerGuild.GUILD_PERM_UPDATE_SETTING);
        btnEnterGuild.Active = !Guilds.HasGuild();
        GuildHandler.ShowAsked(btnEnterGuild, Pages.ShowGuildID);
        SetButtonText(btnGuildRetire, GetUIString(IsChief ? DisbandText : LeaveText));
    }

    private IEnumerator coAddFriend(uint playerID)
    {
        yield return ManagerFriend.Instance.coInvite(playerID);
        MarkUIDirty();
    }

    private IEnumerator OnLeaveGuild()
    {
        if (!LobbyWays.IsFree())
            yield break;
        if (IsChief && Guilds.MemberList.Count > 1)
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(ChiefStaysText));
        else
            yield return coIfSure(GetUIString(IsChief ? DisbandQuestion : LeaveQuestion), Guilds.coLeaveGuild);
    }
}
