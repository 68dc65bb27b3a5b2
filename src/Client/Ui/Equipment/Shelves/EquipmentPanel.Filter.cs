using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

// A bar with the rarities, and behind the magnifier a larger one with every stat and a search.
public abstract partial class EquipmentPanel
{
    private const ulong RaritySwitches = (1 << AbilityFilter.Rarities) - 1;
    private const float SearchSeconds = 0.25f;
    private const float PaperLift = 48;

    public ItemFilter itemFilterCompact = null!;
    public ItemFilter itemFilterFull = null!;
    public TextInput btnSearchInput = null!;
    public Button btnShowPopSearch = null!;
    public SceneObject fxShowPopSearch = null!;

    /// <summary>Shows that more is filtered than the small bar tells.</summary>
    public SceneObject fxFilteredHiddenTip = null!;

    /// <summary>The hero's page, on the screens that fill one.</summary>
    public SceneObject? equipsGroup;

    private AbilityFilter _searchMask;
    private bool isSearchOpen;

    protected bool IsSearchOpen => isSearchOpen;

    /// <summary>Whether another search begins on the first page.</summary>
    protected virtual bool SearchTurnsBack => true;

    /// <summary>Moves what gives way to the large bar.</summary>
    /// <param name="open">0 with the small bar, 1 with the large one.</param>
    protected virtual void SlidePopSearch(float open)
    {
        if (equipsGroup is not null)
            return;
        paperRoot.LocalPosition = new Vector3(0, PaperLift * open, 0);
        topAnchor.Get<UiPanel>()!.Alpha = 1 - open;
    }

    /// <summary>For a lesson: lights a switch of the small bar and asks for abilities of its own choice.</summary>
    protected void AddFilter(int index, int abilities)
    {
        itemFilterCompact.SetSelection(index, true);
        _searchMask = _searchMask with { Flat = _searchMask.Flat | abilities };
        MarkUIDirty();
    }

    private void ClearSearchFlag()
    {
        Tweens.Stop(itemFilterFull);
        _searchMask = default;
        itemFilterCompact.Flags = itemFilterFull.Flags = 0;
        btnSearchInput.Text = "";
        ShowSearchState(false);
        ShowBars(0);
        EndPopSearch();
    }

    private void BindFilter()
    {
        itemFilterCompact.onMultiSelect = itemFilterFull.onMultiSelect = OnItemFilterSelect;
        btnSearchInput.onChange += OnSearchInputChange;
        UIEvent(btnShowPopSearch).onClick = _ => OnPressMagnifier();
    }

    private void OnItemFilterSelect(ItemFilter filter, int index, ulong flags)
    {
        if (index < AbilityFilter.Rarities)
            flags &= ~RaritySwitches | 1UL << index;
        itemFilterCompact.Flags = itemFilterFull.Flags = flags;
        _searchMask = AbilityFilter.Of(Kind.Switches, flags);
        TurnToFirstPage();
    }

    private void OnSearchInputChange() => ChangePage(SearchTurnsBack ? 0 : _curPage);

    private void OnPressMagnifier()
    {
        // Both are shown while one becomes the other.
        if (itemFilterCompact.Object.Active != itemFilterFull.Object.Active)
            showPopSearch(itemFilterCompact.Object.Active);
    }

    private void showPopSearch(bool show)
    {
        var (from, to) = show ? (itemFilterCompact, itemFilterFull) : (itemFilterFull, itemFilterCompact);
        to.Flags = to.Flags & ~RaritySwitches | from.Flags & RaritySwitches;
        to.Object.Active = true;
        ShowSearchState(show);
        MarkUIDirty();
        Tweens.Value(itemFilterFull, () => show ? 0f : 1f, ShowBars, show ? 1f : 0f, SearchSeconds).SetEase(Ease.OutSine).OnComplete(EndPopSearch);
    }

    private void ShowSearchState(bool show)
    {
        isSearchOpen = show;
        var isHidden = (itemFilterCompact.Flags & ~RaritySwitches) != 0 || btnSearchInput.Text.Length > 0;
        var look = show ? 3 : isHidden ? 5 : 1;
        btnShowPopSearch.NormalSprite = $"magnifier -{look}";
        btnShowPopSearch.PressedSprite = $"magnifier -{look + 1}";
        fxFilteredHiddenTip.Active = isHidden && !show;
        fxShowPopSearch.Active = show;
        // The large bar lies where the buttons are, and the frame's bar under an inventory.
        BtnGroup.Object.Active = btnBack.Active = !show;
        PanelFrame.bannerBottomMode = show || equipsGroup is not null ? eFrameBottom.Hide : eFrameBottom.Show;
        if (equipsGroup is not null)
            equipsGroup.Active = true;
    }

    private void ShowBars(float open)
    {
        FirstPart.Alpha = itemFilterCompact.Get<UiPanel>()!.Alpha = 1 - open;
        itemFilterFull.Get<UiPanel>()!.Alpha = open;
        SlidePopSearch(open);
    }

    private void EndPopSearch()
    {
        itemFilterCompact.Object.Active = !isSearchOpen;
        itemFilterFull.Object.Active = isSearchOpen;
        if (equipsGroup is not null)
            equipsGroup.Active = !isSearchOpen;
    }
}
