using System.Collections;
using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

// All guilds: the ranking, the search, and asking to be let in.
public sealed partial class PanelGuild
{
    private const uint AnyNumber = 999;

    public PyxScrollView svGuild = null!;
    public SceneObject lbNoMsgTip = null!;
    public SceneObject btnMagnifier = null!;
    public SceneObject fxMagnifier = null!;

    public SceneObject PageSearch = null!;
    public TextInput InputName_Search = null!;
    public SceneObject InputNameBlock_Search = null!;
    public TextInput InputNumDown_Search = null!;
    public TextInput InputNumUp_Search = null!;
    public TextInput InputPower_Search = null!;
    public UISwitch[] Group_btnAdd_Search = [];
    public UISwitch[] Group_btnRank_Search = [];
    public SceneObject btnSearch = null!;
    public SceneObject btnSearchBack = null!;

    /// <summary>The list shows what it showed before, so it stays where it was scrolled to.</summary>
    private bool _isSameList;

    private RuleSwitches SearchRules => new(Group_btnAdd_Search, Group_btnRank_Search);

    /// <summary>What the back key does to the search's form. False when it isn't there.</summary>
    public bool CloseSearch()
    {
        if (!PageSearch.ActiveInHierarchy)
            return false;
        ShowSearch(false);
        return true;
    }

    private static uint NumberIn(TextInput input) => uint.TryParse(input.Text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static SingleGuildBase? Listed(uint guildID) => Guilds.GuildList.Find(guild => guild.GuildID == guildID);

    /// <summary>Whether there is room, and whom the guild takes, may have changed since the list came. The server knows.</summary>
    private IEnumerator coJoin(uint guildID)
    {
        if (Listed(guildID) is null || RefusesInCooldown())
            yield break;
        yield return Guilds.coJoinGuild(guildID);
        MarkUIDirty();
    }

    private void BindList()
    {
        svGuild.Reposition<GuildHandler>((row, _) =>
        {
            UIEvent(row!).runClick = _ => OnMemberList(row!.GetGuildID());
            UIEvent(row!.btnAdd).runClick = _ => coJoin(row.GetGuildID());
        });
        UIEvent(btnMagnifier).onClick = _ => ShowSearch(true);
        UIEvent(btnSearchBack).onClick = _ => ShowSearch(false);
        UIEvent(btnSearch).onClick = _ => CoroutineWorker.AddParalleledTask(coSearch());
        InputName_Search.byteLimit = ManagerGuild.MostNameBytes;
        InputName_Search.onChange = () => InputNameBlock_Search.Active = InputName_Search.Text.Length == 0;
        SearchRules.Bind(this);
    }

    private void UpdateGuildList()
    {
        var isSearch = Pages.ListMode == eGuilListMode.Search;
        ShowMagnifier(isSearch);
        if (TakeInit())
        {
            _ = CoroutineWorker + coLoadRanking();
            _isSameList = false;
        }

        lbNoMsgTip.Active = Guilds.GuildList.Count == 0;
        svGuild.Object.Active = !lbNoMsgTip.Active;
        var guilds = Guilds.GuildList.Where(static guild => guild.GuildMemberCount > 0)
            .OrderBy(static guild => guild.GuildRank).ThenBy(static guild => guild.GuildLastRank).ToList();
        svGuild.SetContent<GuildHandler>(guilds.Count, (row, index) =>
        {
            row!.SetInfo(guilds[index]);
            if (isSearch)
                row.SetSearchRankShow();
            else
                row.SetRank(index + 1);
        }, _isSameList);
        _isSameList = true;
    }

    /// <summary>After leaving a guild the player comes to this page while that request is still under way, so this one waits.</summary>
    private static IEnumerator coLoadRanking()
    {
        while (NetManager.Instance.IsBlocking)
            yield return null;
        yield return Guilds.coGuildList(0);
    }

    private void ShowMagnifier(bool isSearch)
    {
        var button = btnMagnifier.Get<Button>()!;
        (button.NormalSprite, button.PressedSprite) = isSearch ? ("magnifier -5", "magnifier -6") : ("magnifier -1", "magnifier -2");
        btnMagnifier.Get<Sprite>()!.SpriteName = button.NormalSprite;
        fxMagnifier.Active = isSearch;
    }

    private void ShowSearch(bool show)
    {
        PageSearch.Active = show;
        MarkUIDirty();
    }

    private IEnumerator coSearch()
    {
        if (!ManagerGuild.MayAsk())
            yield break;
        SingleGuildBase[] before = [.. Guilds.GuildList];
        Guilds.GuildList.Clear();
        var request = ManagerGuild.Request(GUILD_ACK.GUILD_CMD_SEARCH);
        request.WriteString(MadeUpNames.WriteGuild(InputName_Search.Text));
        request.WriteUInt32(NumberIn(InputNumDown_Search));
        request.WriteUInt32(InputNumUp_Search.Text.Length == 0 ? AnyNumber : NumberIn(InputNumUp_Search));
        request.WriteUInt32(NumberIn(InputPower_Search));
        request.WriteUInt32(SearchRules.Config);
        var isDone = false;
        yield return MsgboxCase.coAskServer(request, () => isDone = true, static ack =>
        {
            Log.Warn("Guild Search Error : {0}", ack);
            return PyxCoroutine.Empty;
        });
        if (isDone)
            ShowFound();
        else
            ListAgain(before);
    }

    /// <summary>A search that failed leaves the list behind its form as it was.</summary>
    private void ListAgain(SingleGuildBase[] before)
    {
        Guilds.GuildList.Clear();
        Guilds.GuildList.AddRange(before);
        MarkUIDirty();
    }

    private void ShowFound()
    {
        (Pages.ListMode, _isSameList) = (eGuilListMode.Search, false);
        ShowSearch(false);
    }

    /// <summary>Without an answer the page would show the members of the guild that was looked at before.</summary>
    private IEnumerator OnMemberList(uint guildID)
    {
        var visit = endedVisits;
        Guilds.SearchMemberList.Clear();
        yield return Guilds.coGuildMemberList(guildID);
        if (visit == endedVisits && Guilds.SearchMemberList.Count > 0)
            ShowMembersOf(guildID);
    }
}
