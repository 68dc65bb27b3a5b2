/*
 * Filters the player's skill list by ownership and by typed words, and hands the result to
 * SkillPages, which spreads it over pages of cells. Buttons and text input both go through Filter,
 * which stores the mask and marks the panel dirty; OnPanelDirty then builds the list anew. A
 * separate strip shows a skill's price when BuyInfo is called.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>Every summoner skill, to look through: all of them, those that the player has, or the others.</summary>
public sealed class PanelSkill : PanelAnimate
{
    /// <summary>
    /// HOLD and NOT_HOLD equal the index of their button in btnSearch plus one, so the order of the
    /// buttons must match these values.
    /// </summary>
    public enum eSkillSearchFlag
    {
        NONE = 0,
        HOLD = 1,
        NOT_HOLD = 2,
    }

    public const string PanelName = "Panel_skill";

    public SceneObject thisPanel = null!;
    public SceneObject btnBack = null!;
    public Curve curvePanelIn = Curve.Line(0, 0, 1, 1);
    public SkillPages skillPages = new();
    public SceneObject lbEmpty = null!;

    /// <summary>Those that the player has; the others.</summary>
    public UISwitch[] btnSearch = [];
    public SceneObject PopSearch = null!;
    public SceneObject BtnOpenPopSearch = null!;
    public SceneObject BtnClosePopSearch = null!;
    public TextInput btnSearchInput = null!;

    /// <summary>The strip with a skill's price.</summary>
    public UiPanel BtnGroup = null!;
    public Label TxtSkillDiamond = null!;

    private eSkillSearchFlag _searchMask;
    /// <summary>
    /// Set by Filter and used up by the next redraw: a changed filter starts at the first page,
    /// other redraws keep the current one.
    /// </summary>
    private bool isNewList;

    public void BuyInfo(int skillID)
    {
        // An unknown skill or a negative price leaves the strip as it is; a price of 0 is shown.
        if (GameData.Instance.GetSkillData(skillID) is not { Diamond: >= 0 } row)
            return;
        TxtSkillDiamond.Text = row.Diamond.ToText();
        BtnGroup.Object.Active = true;
        BtnGroup.FadeTo(1, 0.8f);
    }

    protected override void OnPanelAwake()
    {
        UIEvent(btnBack).onClick = static _ => LobbyWays.BackOrHome();
        UIEvent(BtnOpenPopSearch).onClick = _ => PopSearch.Active = true;
        UIEvent(BtnClosePopSearch).onClick = _ => PopSearch.Active = false;
        // A second click on a lit button switches it off. With HOLD (1) set, the first button
        // gives ~1 & 1 = 0, which is NONE, and the second ~1 & 2 = 2, which is NOT_HOLD.
        foreach (var (index, button) in btnSearch.Index())
            UIEvent(button).onClick = _ => Filter(~_searchMask & (eSkillSearchFlag)(index + 1));
        btnSearchInput.onChange += () => Filter(_searchMask);
        skillPages.Bind(this, static (cell, skill) => cell.SetInfo(skill.ID, skill.State), static id => HeroFacts.ExplainSkill(id, SkillShowMode.Equip));
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
        (PanelFrame.bannerTopActive, PanelFrame.bannerBottomMode) = (true, eFrameBottom.Show);
        PanelIn(thisPanel, curvePanelIn, BtnGroup.Object, false);
        // Opening drops the ownership filter, while words left in the search field still count.
        Filter(eSkillSearchFlag.NONE);
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        // A null separator splits at white space, and empty pieces are dropped, so blank input
        // gives no words.
        var words = btnSearchInput.Text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        // Each skill is tested against the one mask that would exclude it: NOT_HOLD for an owned
        // skill, HOLD for another. NONE equals neither and lets both through.
        var skills = ManagerSkill.Instance.GetItems()
            .FindAll(skill => _searchMask != (skill.State ? eSkillSearchFlag.NOT_HOLD : eSkillSearchFlag.HOLD) && skill.IsMatch(words));
        skillPages.Show(skills, fromStart: isNewList);
        (lbEmpty.Active, isNewList) = (skills.Count == 0, false);
    }

    private void Filter(eSkillSearchFlag mask)
    {
        (_searchMask, isNewList) = (mask, true);
        foreach (var (index, button) in btnSearch.Index())
            button.SetToggle((int)mask == index + 1);
        MarkUIDirty();
    }
}
