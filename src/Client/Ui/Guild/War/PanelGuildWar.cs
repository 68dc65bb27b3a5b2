using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

/// <summary>The map of the lands that guilds could fight over. It can be looked at; no war is fought on it.</summary>
public sealed class PanelGuildWar : PanelBase
{
    public enum eGuildWarMode
    {
        GuildMap = 1,
        GuildRank,
    }

    public const string PanelName = "Panel_guild_war";

    private static readonly WorldValue<eGuildWarMode> _mode = new(static () => eGuildWarMode.GuildMap);

    public SceneObject btnBack = null!;
    public SceneObject btnMap = null!;
    public SceneObject spBtnMap = null!;
    public SceneObject btnGuildRank = null!;
    public SceneObject spBtnGuildRank = null!;
    public SceneObject PageMap = null!;
    public GuildWarMapHandler[] MapHandler = [];
    public SceneObject PageGuildRank = null!;
    public SceneObject PopRule = null!;
    public SceneObject btnShowRule = null!;
    public SceneObject btnClosePopRule = null!;
    public SceneObject PopTreasure = null!;
    public SceneObject btnShowTreasure = null!;
    public SceneObject btnClosePopTreasure = null!;
    public SceneObject[] btnMagnifier = [];
    public SceneObject PageSearch = null!;
    public SceneObject btnSearchBack = null!;

    public void ChangePage(eGuildWarMode mode)
    {
        _mode.Value = mode;
        MarkUIDirty();
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_GUILD);
        UIEvent(btnBack).onClick = static _ => OnBack();
        UIEvent(btnMap).onClick = _ => ChangePage(eGuildWarMode.GuildMap);
        UIEvent(btnGuildRank).onClick = _ => ChangePage(eGuildWarMode.GuildRank);
        UIEvent(btnShowRule).onClick = _ => PopRule.Active = true;
        UIEvent(btnClosePopRule).onClick = _ => PopRule.Active = false;
        UIEvent(btnShowTreasure).onClick = _ => PopTreasure.Active = true;
        UIEvent(btnClosePopTreasure).onClick = _ => PopTreasure.Active = false;
        UIEvent(btnSearchBack).onClick = _ => ShowSearch(false);
        foreach (var button in btnMagnifier)
            UIEvent(button).onClick = _ => GoSearch();
        foreach (var land in MapHandler)
            UIEvent(land.btnLand).onClick = _ => Array.ForEach(MapHandler, other => other.OnSelectLand(other == land));
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDirty()
    {
        spBtnMap.Active = PageMap.Active = _mode.Value == eGuildWarMode.GuildMap;
        spBtnGuildRank.Active = PageGuildRank.Active = _mode.Value == eGuildWarMode.GuildRank;
    }

    protected override void OnPanelDestroy()
    {
    }

    /// <summary>To the guild's hall.</summary>
    private static void OnBack()
    {
        PanelManager.Instance.SetPanelActive(PanelName, false);
        PanelManager.Instance.SetPanelActive(PanelGuild.PanelName, true);
    }

    private void GoSearch()
    {
        ChangePage(eGuildWarMode.GuildMap);
        ShowSearch(true);
    }

    private void ShowSearch(bool show) => (PageSearch.Active, btnBack.Active) = (show, !show);
}
