/*
 * Lets the player switch between the hero's pages of weapons and of runes and shows what the
 * chosen page holds. BindPages wires both rows of tabs to OnClickSelectPage, which changes one of
 * the two page indices and asks for a redraw; UpdateWeaponPage or UpdateRunePage then draws from
 * that index. The selection stays in the panel's fields until the hero is sent off, when Choice
 * writes it into the hero's record.
 */
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// The hero's pages of weapons and runes: one of each goes into the battle.
public sealed partial class PanelHeroPrepare
{
    [SavedRecord]
    public sealed class PageWeapon
    {
        /// <summary>
        /// A tab's position in the array is the index of the hero's page that it opens.
        /// </summary>
        public TabButton[] tabButtons = [];
        public WeaponSmallHandler[] btnItem = [];
    }

    [SavedRecord]
    public sealed class PageRune
    {
        public TabButton[] tabButtons = [];
        public RuneListHandler[] handlers = [];

        /// <summary>The hero's own numbers, and beside them what the runes add.</summary>
        public Label[] Label_Hero_Num = [];
        public Label[] Label_Rune_Num = [];
        public Label lbRestPoint = null!;
    }

    /// <summary>The tabs lie over it.</summary>
    public Widget pagePaper = null!;
    public PageWeapon pageWeapon = new();
    public PageRune pageRune = new();

    private void BindPages()
    {
        foreach (var tab in pageWeapon.tabButtons.Concat(pageRune.tabButtons))
            tab.tab.mainPage = pagePaper;
        for (var i = 0; i < pageWeapon.tabButtons.Length; i++)
            Bind(pageWeapon.tabButtons[i].tab.Object, i, OnClickSelectPage);
        // Both rows share one handler and both count from 0; the mode of the open page tells which
        // row was meant.
        for (var i = 0; i < pageRune.tabButtons.Length; i++)
            Bind(pageRune.tabButtons[i].tab.Object, i, OnClickSelectPage);
        foreach (var cell in pageWeapon.btnItem)
            cell.InitPressEvent();
        foreach (var cell in pageRune.handlers)
            cell.InitClickEvent(EnumRuneDisplayMode.Normal);
    }

    /// <summary>Only what the hero has can be taken along.</summary>
    private void OnClickSelectPage(int index)
    {
        if (_curHeroInfo is not { } own)
            return;
        // With 3 pages the tabs 0 to 2 work, and a tap on a further one changes nothing.
        if (_pvpEqMode == ePvpEqMode.Weapon && index < own.GetWeaponPageCount())
            _selectWeaponPageIndex = index;
        else if (_pvpEqMode == ePvpEqMode.Rune && index < own.RunePageCount)
            _selectRunePageIndex = index;
        else
            return;
        MarkUIDirty();
    }

    private void UpdateWeaponPage()
    {
        TabButton.Show(pageWeapon.tabButtons, _selectWeaponPageIndex, index => _curHeroInfo?.GetWeaponPage(index)?.PageName);
        PageCells.ShowWeapons(pageWeapon.btnItem, _curHeroInfo?.GetWeaponPage(_selectWeaponPageIndex));
    }

    private void UpdateRunePage()
    {
        var page = _curHeroInfo?.GetRunePage(_selectRunePageIndex);
        // Checked before anything is drawn, so that the cells, the points and the bonus all come
        // from the same state.
        page?.CheckEquipVaild();
        TabButton.Show(pageRune.tabButtons, _selectRunePageIndex, index => _curHeroInfo?.GetRunePage(index)?.PageName);
        // Without a page each cell is given rune 0, which clears what the previous hero left
        // there.
        if (page is null)
            Array.ForEach(pageRune.handlers, static cell => PageCells.ShowRune(cell, 0));
        else
            PageCells.ShowRunes(pageRune.handlers, page);
        pageRune.lbRestPoint.Text = PageCells.PointsLeft(page);
        PageCells.ShowRuneBonus(pageRune.Label_Rune_Num, page);
    }
}
