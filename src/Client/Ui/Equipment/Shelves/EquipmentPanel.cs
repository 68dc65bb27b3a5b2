using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>
/// Pages of weapons or runes: those that the player has, those that can be crafted, or those to choose from for breaking. The two
/// inventories and the two screens that fill a hero's page are made of it.
/// </summary>
public abstract partial class EquipmentPanel : PanelAnimate
{
    private const int PageText = 200;
    private const int NothingOwnedText = 201;
    private const int NothingToCraftText = 202;
    private const int NothingFoundText = 203;

    public SceneObject topAnchor = null!;
    public UiPanel FirstPart = null!;
    public SceneObject SecondPart = null!;
    public UiPanel BtnGroup = null!;
    public SceneObject btnBack = null!;
    public Curve curvePanelIn = Curve.Line(0, 0, 1, 1);

    public UIPageView pvCard = null!;

    /// <summary>One for each card of a page.</summary>
    public SceneObject[] rootsBtnCard = [];
    public SceneObject btnNextPage = null!;
    public SceneObject btnBackPage = null!;
    public Label lbPage = null!;
    public Label lbEmpty = null!;
    public PYXUIPlaysound seFlipPage = null!;
    public PYXUIPlaysound seFlipPageCraft = null!;

    private readonly List<IEquipment> _currList = [];
    private int _currMaxPage;
    private int _curPage;
    private bool isPanelReady;
    private bool wasDragging;

    /// <summary>What passes the mode, the filter and the search, in the order of the pages.</summary>
    public IReadOnlyList<IEquipment> Listed => _currList;

    protected abstract EquipmentKind Kind { get; }

    /// <summary>The objects of a page's cards.</summary>
    protected SceneObject[] cards { get; private set; } = [];

    /// <summary>Whether turning to the page that is shown already makes a sound, as every redraw does.</summary>
    protected virtual bool RustlesAlways => false;

    public void ChangePage(int page)
    {
        _curPage = Math.Clamp(page, 0, _currMaxPage);
        MarkUIDirty();
    }

    /// <summary>Makes a card under each root.</summary>
    protected abstract SceneObject[] MakeCards();

    protected abstract void ShowCard(int index, IEquipment item);

    /// <summary>Whether the present mode lists it, whatever the filter says.</summary>
    protected abstract bool IsListed(IEquipment item);

    /// <summary>An inventory has lit a button of the frame's bar.</summary>
    protected void OnBack()
    {
        if (equipsGroup is null)
            LobbyWays.BackWithBar();
        else
            LobbyWays.BackOrHome();
    }

    /// <summary>What the screen draws beside its list.</summary>
    protected abstract void UpdateScreen();

    /// <summary>Dropped or not.</summary>
    protected virtual void OnDragEnded()
    {
    }

    protected override void OnPanelAwake()
    {
        cards = MakeCards();
        cardScale = cards[0].LocalScale;
        UIEvent(btnBack).onClick = _ => OnBack();
        UIEvent(btnNextPage).onClick = _ => pvCard.GoNextPage(-1);
        UIEvent(btnBackPage).onClick = _ => pvCard.GoPrevPage(-1);
        pvCard.onPageChanged = OnPageChanged;
        BindModes();
        BindFilter();
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
        isPanelReady = false;
        topAnchor.LocalPosition = PanelFrame.GetTopAnchor();
        PanelFrame.bannerTopActive = false;
        Mode = ePageMode.NORMAL;
        Kind.ClearChosen();
        ClearSearchFlag();
        ResetPaperBurnAnimation();
        ShowCrafting();
        PanelInStep(FirstPart.Object, SecondPart, curvePanelIn, BtnGroup.Object, true);
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnFrame()
    {
        // A card counts its dragged copy by itself, and a redraw in between has made that count wrong.
        var isDragging = UIDragDropItem.draggedItems.Count > 0;
        if (wasDragging && !isDragging)
        {
            OnDragEnded();
            MarkUIDirty();
        }
        wasDragging = isDragging;
        base.OnFrame();
    }

    protected sealed override void OnPanelDirty()
    {
        UpdateScreen();
        var words = btnSearchInput.Text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        _currList.Clear();
        foreach (var item in Kind.GetItems())
        {
            if (IsListed(item) && _searchMask.Passes(item) && item.IsMatch(words))
                _currList.Add(item);
        }
        ShowEmptyHint(isNarrowed: _searchMask != default || words.Length > 0);
        _currMaxPage = Math.Max(0, _currList.Count - 1) / cards.Length;
        pvCard.SetPage(_currMaxPage, _curPage);
        ShowCrafting();
    }

    protected void TurnToFirstPage() => ChangePage(0);

    protected string Text(int number) => GameData.GetUIString(Kind.Texts, number);

    private void OnPageChanged(int index)
    {
        if (isPanelReady && !isSwitchingMode && (index != _curPage || RustlesAlways))
            (Mode == ePageMode.COMPOSE ? seFlipPageCraft : seFlipPage).Play();
        (_curPage, isPanelReady) = (index, true);
        btnNextPage.Active = index < _currMaxPage;
        btnBackPage.Active = index > 0;
        lbPage.Text = GameData.GetUIString(Kind.Texts, PageText, (index + 1).ToText(), (_currMaxPage + 1).ToText());
        for (var i = 0; i < cards.Length; i++)
        {
            var item = _currList.ElementAtOrDefault(index * cards.Length + i);
            cards[i].Active = item is not null;
            if (item is not null)
                ShowCard(i, item);
        }
    }

    private void ShowEmptyHint(bool isNarrowed) =>
        lbEmpty.Text = _currList.Count > 0 ? ""
            : Text(isNarrowed ? NothingFoundText : Mode == ePageMode.COMPOSE ? NothingToCraftText : NothingOwnedText);
}
