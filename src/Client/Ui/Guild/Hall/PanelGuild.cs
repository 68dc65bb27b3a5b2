using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

/// <summary>The guild's hall and the street of all guilds: five pages under two tabs.</summary>
public sealed partial class PanelGuild : PanelBase
{
    public const string PanelName = "Panel_guild";

    private const float TickSeconds = 0.1f;
    private const int TutorialMemberTab = 1;
    private const int FoundText = 3;
    private const int SettingsText = 20;
    private const int MembersText = 49;
    private const int WaitText = 10;

    /// <summary>The list of guilds, where one without a guild finds or founds one.</summary>
    public SceneObject PageCreate = null!;

    public SceneObject PageConfig = null!;
    public SceneObject PageChat = null!;
    public SceneObject PageList = null!;
    public SceneObject PageStatus = null!;

    /// <summary>The ground of every page but the list.</summary>
    public SceneObject hall = null!;

    public SceneObject btnMember = null!;
    public SceneObject btnGuild = null!;
    public SceneObject btnMemberSprite = null!;
    public SceneObject btnGuildSprite = null!;
    public Label lbJoinCount = null!;
    public SceneObject btnBack = null!;
    public SceneObject btnHome = null!;
    public Label lbAwaited = null!;

    /// <summary>How others find the guild, for its only member.</summary>
    public SceneObject[] aloneTips = [];

    /// <summary>For one whom an invitation has led past the first lesson; any other way in hides it.</summary>
    public SceneObject btnFirstTutorial = null!;

    /// <summary>An answer that comes after the visit on which it was asked for opens no page.</summary>
    private int endedVisits;

    private static ManagerGuild Guilds => ManagerGuild.Instance;

    private static GuildPages Pages => Guilds.Pages;

    private static ManagerMatch Match => ManagerMatch.Instance;

    private static uint OwnID => PlayerGlobal.Instance.playerID;

    private static bool isMyGuild => Guilds.HasGuild() && Pages.ShowGuildID == Guilds.SelfGuildID;

    /// <summary>Holds from the next redraw on.</summary>
    public static void SetPage(eGuildMode mode, eGuilListMode listMode) => Pages.Set(mode, listMode);

    public static eGuildMode GetPage() => Pages.Mode;

    public static void SetShowGuild(uint guildID) => Pages.ShowGuildID = guildID;

    public override void onPanelTutorial(int[] parm)
    {
        if (parm is [TutorialMemberTab, ..])
            OnMemberTab();
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_GUILD);
        UIEvent(btnMember).onClick = _ => OnMemberTab();
        UIEvent(btnGuild).onClick = _ => OnGuildTab();
        UIEvent(btnBack).onClick = _ => OnBack();
        UIEvent(btnHome).onClick = _ => OnHome();
        UIEvent(btnFirstTutorial).onClick = _ => OnFirstTutorial();
        BindList();
        BindForm();
        BindChat();
        BindMembers();
        BindStatus();
    }

    protected override void OnPanelStart() => _ = CoroutineWorker + coTick() + coWatchKeyboard();

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
            return;
        if (value is eGuildMode page)
        {
            Pages.Mode = page;
        }
        else
        {
            OnGuildTab();
            _SetDragAmountTimes = 2;
            btnFirstTutorial.Active = false;
            if (!Guilds.HasGuild())
                Lessons.Offer(this, FunctionStateManager.TUTORIAL_TYPE_GUILD, FunctionStateManager.TUTORIAL_DEFINE_GUILD_MOBILE);
        }
    }

    protected override void OnPanelEnable() => PageSearch.Active = false;

    protected override void OnPanelDisable() => endedVisits++;

    protected override void OnPanelDirty()
    {
        // A page of the own guild may be asked for by one who has just lost it.
        if (Pages.Mode == eGuildMode.Chat && !Guilds.HasGuild())
            Pages.Set(eGuildMode.GuildList, eGuilListMode.Rank);
        var page = Pages.Mode;
        ShowOnly(page);
        ShowTabs(page);
        if (!Match.isMapStateBattle)
            PanelFrame.panelFrameMode = eFrameMode.Guild;
        (PanelFrame.bannerBottomMode, PanelFrame.bannerTopActive) = (eFrameBottom.Show, false);

        Action draw = page switch
        {
            eGuildMode.Config => UpdateForm,
            eGuildMode.Chat => UpdateChat,
            eGuildMode.MemberList => UpdateMemberList,
            eGuildMode.Status => UpdateStatus,
            _ => UpdateGuildList,
        };
        draw();
        foreach (var tip in aloneTips)
            tip.Active = Guilds.MemberList.Count == 1 && (page == eGuildMode.Chat || isMyGuild);
        resetMemberList = page == eGuildMode.MemberList;
    }

    protected override void OnPanelDestroy()
    {
    }

    /// <summary>True, with a box that counts down, for one who has left a guild a short while ago.</summary>
    private static bool RefusesInCooldown()
    {
        var left = Guilds.GetCooldownTime();
        if (left > 0)
            SceneGlobal.RequestMsgbox_TimeCost(GameData.GetUIString(PanelUiDefine.GUILD_ERROR, WaitText), left);
        return left > 0;
    }

    /// <summary>True once each time that a page is to begin anew.</summary>
    private static bool TakeInit()
    {
        var init = Pages.Init;
        Pages.Init = false;
        return init;
    }

    private void ChangePage(eGuildMode page, bool init)
    {
        if (page == eGuildMode.GuildList && init)
            Pages.ListMode = eGuilListMode.Rank;
        (Pages.Mode, Pages.Init) = (page, init);
        MarkUIDirty();
    }

    private void ShowOnly(eGuildMode page)
    {
        foreach (var (index, one) in ((SceneObject[])[PageCreate, PageConfig, PageChat, PageList, PageStatus]).Index())
            one.Active = page == eGuildMode.GuildList + index;
        hall.Active = !PageCreate.Active;
        PageSearch.Active &= PageCreate.Active;
        btnBack.Active = !PageSearch.Active;
    }

    private void ShowTabs(eGuildMode page)
    {
        // The legends' page sets its kind of match before there is a room.
        btnMember.Active = btnGuild.Active = Match is not { isFriendWeaponMode: true, isMapStateBattle: true };
        SetButtonText(btnMember, GetUIString(!Guilds.HasGuild() ? FoundText : page == eGuildMode.Config ? SettingsText : MembersText));
        lbJoinCount.Count(ManagerGuild.GetJoinMemberCount(Guilds.MemberList), Guilds.CheckGradePerm(ManagerGuild.GUILD_PERM_GRADE));
        btnGuildSprite.Active = page is eGuildMode.GuildList or eGuildMode.Chat;
        btnMemberSprite.Active = page is eGuildMode.Config or eGuildMode.Status || (page == eGuildMode.MemberList && isMyGuild);
    }

    private IEnumerator coTick()
    {
        while (true)
        {
            UpdateRewardTime();
            UpdateHomeLabel();
            yield return new PyxWaitForSeconds(TickSeconds);
        }
    }

    private void OnGuildTab()
    {
        Pages.Set(Guilds.HasGuild() ? eGuildMode.Chat : eGuildMode.GuildList, eGuilListMode.Rank);
        _SetDragAmountTimes = 1;
        MarkUIDirty();
    }

    private void OnFirstTutorial()
    {
        ChangePage(eGuildMode.GuildList, false);
        PlayTutorial(FunctionStateManager.TUTORIAL_DEFINE_GUILD_PC);
        FunctionStateManager.Instance.SetUITutorial(FunctionStateManager.TUTORIAL_TYPE_GUILD);
        btnFirstTutorial.Active = false;
    }

    private void OnMemberTab()
    {
        if (Guilds.HasGuild())
            ShowMembersOf(Guilds.SelfGuildID);
        else if (LobbyWays.Passes(FunctionStateManager.FUNCTION_TYPE_GUILD) && !RefusesInCooldown())
            ChangePage(eGuildMode.Config, true);
    }

    private void OnBack()
    {
        if (!LobbyWays.IsFree())
            return;
        switch (Pages.Mode)
        {
            case eGuildMode.GuildList when Pages.ListMode == eGuilListMode.Search:
                ChangePage(eGuildMode.GuildList, true);
                break;
            case eGuildMode.GuildList when Guilds.HasGuild():
                ChangePage(eGuildMode.Chat, false);
                _SetDragAmountTimes = 1;
                break;
            case eGuildMode.Config or eGuildMode.Status:
                ChangePage(Guilds.HasGuild() ? eGuildMode.MemberList : eGuildMode.GuildList, false);
                break;
            case eGuildMode.MemberList when !isMyGuild:
                ChangePage(eGuildMode.GuildList, false);
                break;
            default:
                LobbyWays.BackWithBar();
                break;
        }
    }

    /// <summary>In a room it is the button that closes the room.</summary>
    private void OnHome()
    {
        if (!Match.isMapStateBattle)
        {
            LobbyWays.GoToPage(SubSceneHome.LobbyType.Home);
            PanelFrame.BackHomeMode();
        }
        else if (PanelLobby_Legend.MatchTimer.IsTimeUp())
        {
            _ = CoroutineWorker + PanelFrame.coCancelBattle();
        }
        else
        {
            FriendRoom.SayInvited();
        }
    }

    private void UpdateHomeLabel()
    {
        const int homeText = 1;
        FriendRoom.ShowAwaited(lbAwaited, Guilds.SelfGuild?.GuildName);
        if (Match.isMapStateBattle)
        {
            FriendRoom.ShowPatience(btnHome, PanelLobby_Legend.MatchTimer);
            return;
        }
        btnHome.Find("patience")!.Active = false;
        SetButtonText(btnHome, GameData.GetUIString(PanelUiDefine.PANEL_FRAME, homeText));
    }
}
