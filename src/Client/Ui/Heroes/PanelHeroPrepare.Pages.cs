using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// The hero's pages of weapons and runes: one of each goes into the battle.
public sealed partial class PanelHeroPrepare
{
    [SavedRecord]
    public sealed class TabButton
    {
        public UITab tab = null!;
        public Label lbName = null!;
        public Widget spLock = null!;

        public void SetActive(bool b)
        {
            lbName.Enabled = b;
            spLock.Enabled = !b;
            if (!b)
                tab.SetActiveState(false);
        }

        public void Select(bool b) => tab.SetActiveState(b);

        public void SetText(string t) => lbName.Text = t;
    }

    [SavedRecord]
    public sealed class PageWeapon
    {
        public TabButton[] tabButtons = [];
        public WeaponSmallHandler btnItemTemplate = null!;
        public SceneObject[] rootsBtnItem = [];
        [NotSaved] public WeaponSmallHandler[] btnItem = [];
    }

    [SavedRecord]
    public sealed class PageRune
    {
        public TabButton[] tabButtons = [];
        public RuneListHandler handlersTemplate = null!;
        public SceneObject[] rootsHandlers = [];
        [NotSaved] public RuneListHandler[] handlers = [];

        /// <summary>The hero's own numbers, and beside them what the runes add.</summary>
        public Label[] Label_Hero_Num = [];
        public Label[] Label_Rune_Num = [];
        public Label lbRestPoint = null!;
    }

    private const int PointsText = 14;
    private const int FlatText = 38;
    private const int PercentText = 39;
    private const int EmptySlot = 0;
    private const int LockedSlot = -1;

    /// <summary>The tabs lie over it.</summary>
    public Widget pagePaper = null!;
    public PageWeapon pageWeapon = new();
    public PageRune pageRune = new();

    private void MakeCells()
    {
        foreach (var tab in pageWeapon.tabButtons.Concat(pageRune.tabButtons))
            tab.tab.mainPage = pagePaper;
        pageWeapon.btnItem = CellCopies.Spread(pageWeapon.btnItemTemplate, pageWeapon.rootsBtnItem);
        pageRune.handlers = CellCopies.Spread(pageRune.handlersTemplate, pageRune.rootsHandlers);
    }

    private void BindPages()
    {
        for (var i = 0; i < pageWeapon.tabButtons.Length; i++)
            Bind(pageWeapon.tabButtons[i].tab.Object, i, OnClickSelectPage);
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
        if (_curHeroInfo is not { } own)
            return;
        ShowTabs(pageWeapon.tabButtons, _selectWeaponPageIndex, index => own.GetWeaponPage(index)?.PageName);
        var page = own.GetWeaponPage(_selectWeaponPageIndex);
        for (var i = 0; i < pageWeapon.btnItem.Length; i++)
        {
            var weapon = page is null || i >= page.SlotLimit ? LockedSlot
                : i < page.EquipList.Count ? page.EquipList[i]
                : EmptySlot;
            pageWeapon.btnItem[i].SetInfo(weapon, true);
        }
    }

    private static void ShowTabs(TabButton[] tabs, int selected, Func<int, string?> nameOf)
    {
        for (var i = 0; i < tabs.Length; i++)
        {
            var name = nameOf(i);
            tabs[i].SetActive(name is not null);
            if (name is not null)
                tabs[i].SetText(name);
            tabs[i].Select(i == selected);
        }
    }

    private void InitRunePage()
    {
        foreach (var tab in pageRune.tabButtons)
            tab.SetActive(false);
        ShowPoints(GameDef.MAX_HERO_RUNE_POINT);
        foreach (var cell in pageRune.handlers)
            ShowRune(cell, 0, 0);
    }

    private void UpdateRunePage()
    {
        if (_curHeroInfo is not { } own)
            return;
        ShowTabs(pageRune.tabButtons, _selectRunePageIndex, index => own.GetRunePage(index)?.PageName);
        if (own.GetRunePage(_selectRunePageIndex) is not { } page)
            return;
        ShowPoints(page.EquipPonit);
        for (var slot = 0; slot < pageRune.handlers.Length; slot++)
            ShowSlot(page, slot, pageRune.handlers[slot]);
        ShowRuneBonus(page);
    }

    private void ShowPoints(int points) =>
        pageRune.lbRestPoint.Text = GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, PointsText, points.ToString(CultureInfo.InvariantCulture));

    private static void ShowSlot(SingleEquipRune page, int slot, RuneListHandler cell)
    {
        var isOpen = page.CheckPosVaild(slot);
        var isGolden = slot <= GameDef.UNIQUE_RUNE_EQUIP_POS;
        cell.SetActive(true);
        cell.SetRuneSlotType((byte)((isGolden ? 2 : 0) + (isOpen ? 1 : 0)));
        if (!isOpen || page.GetRuneID(slot) is not (> 0 and var id) || ManagerRune.Instance.GetItem(id) is not { } rune)
            return;
        if (rune.Count < page.GetEquipCountByRuneID(id, GameDef.MAX_HERO_RUNE_EQUIP_NUM))
            page.RemoveRune(slot);
        else if (GameData.Instance.GetRunesData(id) is not null)
            ShowRune(cell, id, 1);
    }

    private static void ShowRune(RuneListHandler cell, int id, int count)
    {
        cell.SetRuneID(id, count, EnumRuneDisplayMode.Normal, eShowType.INFO);
        cell.SetDescriptionShow(false);
        cell.SetCountShow(false);
    }

    private void ShowBaseStats()
    {
        var labels = pageRune.Label_Hero_Num;
        if (_curHeroInfo is not { } own || own.SkinList.ElementAtOrDefault(own.UseSkinIndex) is not { } skin || GameData.Instance.GetMonsterData(skin.monID) is not { } row)
        {
            foreach (var label in labels)
                label.Text = "";
            return;
        }
        int[] values =
        [
            row.VAttackDamage, row.VAttackResistance, row.VAttackPenetration, row.LifeSteal, row.VMagicDamage, row.VMagicResistance,
            row.VMagicPenetration, row.LifeRecover, row.RealHurt, row.Speed, 0, row.AttackReflect,
        ];
        for (var i = 0; i < labels.Length; i++)
            labels[i].Text = values[i].ToString(CultureInfo.InvariantCulture);
    }

    private void ShowRuneBonus(SingleEquipRune page)
    {
        foreach (var label in pageRune.Label_Rune_Num)
            label.Text = "";
        foreach (var ability in page.AbilityValue)
        {
            if (RuneBonus.LabelOf(ability.AttrFlag) is not var (index, isPercent))
                continue;
            var label = pageRune.Label_Rune_Num[index];
            var text = GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, isPercent ? PercentText : FlatText, ability.AttrValue.ToString(CultureInfo.InvariantCulture));
            label.Text = !isPercent || label.Text.Length == 0 ? text : label.Text + "\n" + text;
        }
    }
}
