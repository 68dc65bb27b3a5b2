/*
 * Drives the opening of packs as a state machine. SetPlayPackList takes the packs and sets Init;
 * SetCurAnimState stores a state and asks for a redraw, and OnPanelDirty then runs that state's
 * entry step once. Entry steps, finished animations and touches set the next state in turn, so a
 * pack goes from closed box through turning and breaking its cards to the next pack or to GoBack.
 * The pack index, the turned slots and the crafting numbers are shared with the animation code,
 * and InitPackInfo sets them up for each pack. OnPanelDisable queues unfinished packs when a match
 * takes over.
 */
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>
/// The opening of packs, one by one or all at once. The server has credited them already: all that happens here is for the eye, and the
/// player may leave at any moment.
/// </summary>
public sealed partial class PanelItemPack : PanelBase
{
    /// <summary>
    /// One by one, a pack goes Init, WaitOpenPack, OnOpenPackAnim, WaitOpenCard, WaitDestory,
    /// OnDestoryAnim, WaitNext, and WaitDestory goes straight to WaitNext if nothing breaks.
    /// WaitClose follows the last pack if it had nothing to break. The values with All in their
    /// name belong to opening the packs at once.
    /// </summary>
    public enum eCardPackAnimState
    {
        Init = 0,
        WaitOpenPack = 1,
        OnOpenPackAnim = 2,
        WaitOpenCard = 3,
        WaitDestory = 4,
        OnDestoryAnim = 5,
        OnOpenAllCardAnim = 6,
        ShowAllCard = 7,
        WaitShowAllDestory = 8,
        OnShowAllDestoryAnim = 9,
        WaitNext = 10,
        WaitClose = 11,
    }

    public enum BuyType
    {
        None = 0,
        Weapon = 1,
        Rune = 2,
    }

    private const int BreakText = 1;
    private const int OpenAllText = 2;
    private const int CloseText = 4;
    private const int NextPackText = 5;
    private const int SpareText = 206;

    /// <summary>Where the cards of a pack of one, four or five lie. Others go by the grid.</summary>
    private static readonly Dictionary<int, Vector2[]> spreads = new()
    {
        [1] = [new(0, 30)],
        [4] = [new(-250, 175), new(250, 175), new(-250, -175), new(250, -175)],
        [5] = [new(-250, 175), new(0, -11), new(250, 175), new(-250, -175), new(250, -175)],
    };

    public Widget _btnPackBox = null!;
    public ItemPackBoxHandler ipbox_weapon = null!;
    public ItemPackBoxHandler ipbox_rune = null!;
    public Label _lbPackNum = null!;
    public SceneObject _cardGroupObj = null!;
    public Grid _grid_card = null!;
    public RewardItemHandler[] m_cards = [];
    public Label[] spares = [];

    /// <summary>
    /// Slots turned in this pack. As a set it counts a slot once, however often it is touched.
    /// </summary>
    private readonly HashSet<int> _openState = [];
    private List<List<GashaBuyData>> _packlist = [];
    private BuyType buyType;
    private int _curPackIndex;

    /// <summary>What the counter shows: the player's crafting material without what the packs still have to bring.</summary>
    private int _oldCraftingNum;
    private int _curPackGetCraftNum;

    /// <summary>The state has had its redraw: another one must not start its animation again.</summary>
    private bool isStateShown;

    public eCardPackAnimState _curAnimState { get; private set; }

    /// <summary>The pack had cards to break.</summary>
    public bool haveDestroy { get; private set; }

    private List<GashaBuyData> Pack => _packlist.ElementAtOrDefault(_curPackIndex) ?? [];

    private bool HasMorePacks => _curPackIndex + 1 < _packlist.Count;

    private bool IsRunes => buyType == BuyType.Rune;

    private ItemPackBoxHandler Box => IsRunes ? ipbox_rune : ipbox_weapon;

    private CardBackSprite CardBack => IsRunes ? CardBackSprite.Rune : CardBackSprite.Weapon;

    public void SetPlayPackList(List<List<GashaBuyData>> packList)
    {
        // Empty packs are dropped here, which is why a pack that is played has at least one card.
        _packlist = packList.FindAll(static pack => pack.Count > 0);
        // The first card of the first pack sets the box and card back for the whole list, even for
        // a later pack of the other kind. Anything but a rune counts as a weapon.
        buyType = _packlist is [[var first, ..], ..] ? first.nType == GameDef.REWARD_TYPE_RUNE ? BuyType.Rune : BuyType.Weapon : BuyType.None;
        _curPackIndex = 0;
        StopAnimations();
        SetCurAnimState(eCardPackAnimState.Init);
    }

    /// <summary>On to the packs that wait, or out.</summary>
    public void GoBack()
    {
        if (ManagerGashapon.Instance.NextPlayPack() is { Count: > 0 } packs)
            SetPlayPackList(packs);
        else if (!LobbyWays.Back())
            LobbyWays.Open("shop", new[] { (int)PanelShop.eShopMode.Cardpack });
    }

    /// <summary>
    /// Does not act by itself: the entry step runs at the next redraw. Setting the same state again
    /// runs its step again, as SetPlayPackList may do with Init.
    /// </summary>
    public void SetCurAnimState(eCardPackAnimState state)
    {
        (_curAnimState, isStateShown) = (state, false);
        MarkUIDirty();
    }

    /// <summary>
    /// A pack smaller than the table needs fewer turns: four cards on five slots are done at 4.
    /// With no pack it is true.
    /// </summary>
    public bool IsOpenFinish() => _openState.Count >= Math.Min(m_cards.Length, Pack.Count);

    public override void onPanelWaitTutorial(int[] parm)
    {
        // A tutorial that waits with 1 goes on when cards can be turned, with 2 when the last is
        // turned; null or an empty array matches neither.
        if ((parm, _curAnimState) is ([1, ..], eCardPackAnimState.WaitOpenCard) or ([2, ..], eCardPackAnimState.WaitDestory))
            CompleteTutorialStep();
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_ITEM_PACK);
        UIEvent(_lbText).onClick = _ => OnClickBtnText();
        UIEvent(_lbDecomp).onClick = _ => OnClickBtnDecomp();
        UIEvent(_btnPackBox).onClick = _ => OnClickBox();
        UIEvent(btnFBshare).runClick = _ => coFBSharePhoto();
        BindTimeline();
        foreach (var (slot, card) in m_cards.Index())
            UIEvent(card).onClick = _ => OnClickCard(slot);
        foreach (var (slot, card) in m_uniqueCards.Index())
            UIEvent(card).onClick = _ => ShowDetails(_uniqueBuyDataList[slot]);
        // Taken once, before an animation moves anything. The rune box is raised to the weapon
        // box's place too.
        boxPlaces = (_btnPackBox.Object.LocalPosition, ipbox_weapon.GetBoxTransform().LocalPosition);
        openAllCards.Initialize();
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (value is List<List<GashaBuyData>> packs)
            SetPlayPackList(packs);
    }

    protected override void OnPanelEnable()
    {
        SceneGlobal.Instance.SetMissionNoteLock(true, eMissionNoteLock.ITEM_PACK);
        PanelFrame.bannerTopActive = false;
        SceneLobby.Current?.SceneLobbySideMode = SceneLobby.eSceneLobbySide.Hide;
        SceneLobby.Current?.SetSideEventLock(true, eSideLock.ITEM_PACK);
    }

    /// <summary>
    /// The list is read before it is emptied. With three packs and the second on the table, the
    /// queue gets the second and third, or just the third if the second is fully turned.
    /// </summary>
    protected override void OnPanelDisable()
    {
        StopAnimations();
        // A room or a match takes the player away. Packs with a card still face down are opened after it.
        if (IsDestroyed || ManagerMatch.Instance.MapState >= ManagerMatch.MAP_STATE_CHAR)
            ManagerGashapon.Instance.AddWaitPlayGashaList([.. _packlist.Skip(IsOpenFinish() ? _curPackIndex + 1 : _curPackIndex)]);
        (_packlist, _curAnimState, isStateShown) = ([], eCardPackAnimState.Init, false);
        SceneGlobal.Instance.SetMissionNoteLock(false, eMissionNoteLock.ITEM_PACK);
        SceneLobby.Current?.SceneLobbySideMode = SceneLobby.eSceneLobbySide.Show;
        SceneLobby.Current?.SetSideEventLock(false, eSideLock.ITEM_PACK);
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        if (isStateShown)
            return;
        // Set before the step runs, because steps such as InitPackInfo set a new state themselves.
        // Set afterwards, it would mark that new state as shown and its step would be lost.
        isStateShown = true;
        Action? enter = _curAnimState switch
        {
            // Somebody has come "back" here, and the packs are long open.
            _ when _packlist.Count == 0 => GoBack,
            eCardPackAnimState.Init => InitPackInfo,
            eCardPackAnimState.WaitOpenPack => ShowClosedBox,
            eCardPackAnimState.OnOpenPackAnim => ClearTable,
            eCardPackAnimState.WaitOpenCard => ShowCards,
            eCardPackAnimState.WaitDestory => OfferToBreak,
            eCardPackAnimState.OnDestoryAnim => PlayCardDestoryAnim,
            eCardPackAnimState.ShowAllCard => CountAllCards,
            eCardPackAnimState.WaitShowAllDestory => ShowUniqueCards,
            eCardPackAnimState.OnShowAllDestoryAnim => PlayAllPackDestoryAnim,
            eCardPackAnimState.WaitNext => EndPack,
            eCardPackAnimState.WaitClose => OfferToGoOn,
            _ => null,
        };
        enter?.Invoke();
    }

    private static void TellFriends(GashaBuyData item)
    {
        if (item.nType == GameDef.REWARD_TYPE_RUNE)
            ManagerRune.Instance.RuneNotice(item.nID);
        else if (item.nType == GameDef.REWARD_TYPE_WEAPON)
            ManagerWeapon.Instance.WeaponNotice(item.nID);
    }

    private static void ShowDetails(GashaBuyData item)
    {
        if (PanelManager.Instance.PanelIsActive(ShowWeaponPram.PanelName))
            return;
        PanelManager.Instance.SetPanelActive(ShowWeaponPram.PanelName, true, new ShowWeaponPram
        {
            ItemId = item.nID,
            ItemType = item.nType == GameDef.REWARD_TYPE_RUNE ? eShowItemType.RUNE : eShowItemType.WEAPON,
            ShowType = eShowType.INFO,
        });
    }

    private static int CraftingOf(IEnumerable<GashaBuyData> items) => items.Sum(static item => item.RewardReCount);

    private IEnumerable<GashaBuyData> ItemsToCome() => _packlist.Skip(_curPackIndex).SelectMany(static pack => pack);

    private void InitPackInfo()
    {
        StopAnimations();
        // The player's total holds the material already, so what is still to come is taken off.
        // With 500 credited and packs of 30 and 20 left, the first starts at 450 and the second at
        // 480.
        _oldCraftingNum = PlayerGlobal.Instance.Crafting - CraftingOf(ItemsToCome());
        _curPackGetCraftNum = CraftingOf(Pack);
        ShowCrafting(_oldCraftingNum);
        _lbPackNum.Text = $"x{_packlist.Count - _curPackIndex}";
        _openState.Clear();
        FillCards();
        LayCards();
        SetCurAnimState(eCardPackAnimState.WaitOpenPack);
    }

    /// <summary>
    /// Goes over the unused slots too. Scale and rotation are reset because a flight that was
    /// stopped midway leaves a card tilted and at the wrong size; spares needs as many entries as
    /// m_cards.
    /// </summary>
    private void FillCards()
    {
        foreach (var (slot, card) in m_cards.Index())
        {
            (card.Object.Active, card.Object.LocalScale, card.Object.LocalRotation) = (slot < Pack.Count, Vector3.One, Quaternion.Identity);
            if (slot < Pack.Count)
                card.SetInfo(Pack[slot].nType, Pack[slot].nID, Pack[slot].nCount, LayoutSize.Big, active: false);
            card.ShowCardBack(CardBack);
            spares[slot].Object.Active = false;
        }
    }

    /// <summary>On a card that the player can't keep: the crafting material that it becomes.</summary>
    private void MarkSpare(Label mark, GashaBuyData item)
    {
        mark.Object.Active = item.RewardReCount > 0;
        mark.Text = GetUIString(SpareText, item.RewardReCount.ToText());
    }

    /// <summary>
    /// Positions are set anew for each pack, since flying out left the cards 960 higher. Packs of
    /// one, four or five use the fixed places; a pack of three, for example, leaves spread null and
    /// goes by the grid.
    /// </summary>
    private void LayCards()
    {
        _grid_card.Object.LocalPosition = new Vector3(0, Pack.Count > 5 ? -50 : -125, 0);
        if (!spreads.TryGetValue(Pack.Count, out var spread))
            _grid_card.Reposition();
        foreach (var (slot, place) in (spread ?? []).Index())
            m_cards[slot].Object.LocalPosition = new Vector3(place, 0);
    }

    private void ShowClosedBox()
    {
        _lbPackNum.Object.Active = _packlist.Count > 1;
        _btnPackBox.Object.Active = true;
        Box.SetActive(true);
        // The box has to be reset before it rises, as the last pack left it open and hidden.
        ResetBoxAnimation();
        _lbText.Text = GetUIString(OpenAllText);
        InitialBoxAnimation(offersAll: _packlist.Count > 1);
    }

    private void ClearTable()
    {
        _btnPackBox.Object.Active = _lbPackNum.Object.Active = false;
        SetCraftingIconActive(false);
        ShowButton(null);
    }

    private void ShowCards()
    {
        _cardGroupObj.Active = lbTurnCards.Active = true;
        Box.SetActive(false);
    }

    private void OfferToBreak()
    {
        lbTurnCards.Active = false;
        haveDestroy = _curPackGetCraftNum >= 1;
        // Nothing to break: the step skips ahead, and EndPack offers the button instead.
        if (!haveDestroy)
        {
            SetCurAnimState(eCardPackAnimState.WaitNext);
            return;
        }
        SetCraftingIconActive(true);
        _lbDecomp.Text = GetUIString(BreakText);
        ShowButton(_lbDecomp);
    }

    /// <summary>
    /// After a breaking the cards have left already, so play goes on without another touch.
    /// Otherwise the cards still lie there and a button waits: in WaitNext while packs remain, in
    /// WaitClose after the last.
    /// </summary>
    private void EndPack()
    {
        if (haveDestroy && HasMorePacks)
            NextPack();
        else if (haveDestroy)
            GoBack();
        else if (HasMorePacks)
            OfferToGoOn();
        else
            SetCurAnimState(eCardPackAnimState.WaitClose);
    }

    private void OfferToGoOn()
    {
        _lbText.Text = GetUIString(HasMorePacks ? NextPackText : CloseText);
        ShowButton(_lbText);
    }

    private void NextPack()
    {
        _curPackIndex++;
        SetCurAnimState(eCardPackAnimState.Init);
    }

    private void OnClickBox()
    {
        if (_curAnimState != eCardPackAnimState.WaitOpenPack)
            return;
        // Changed at once, so a second touch is turned away above; PlayBoxAnimation starts here
        // and ClearTable follows at the redraw.
        SetCurAnimState(eCardPackAnimState.OnOpenPackAnim);
        PlayBoxAnimation();
    }

    private void OnClickCard(int slot)
    {
        if (RewardItemHandler.IsPeformingCard || m_cards[slot].opening)
            return;
        // A touch brings a flying card straight to its place, even while cards can't be turned
        // yet.
        flights.GetValueOrDefault(slot)?.Complete();
        if (_curAnimState is eCardPackAnimState.OnOpenPackAnim or eCardPackAnimState.OnDestoryAnim or eCardPackAnimState.OnShowAllDestoryAnim)
            return;
        if (_curAnimState != eCardPackAnimState.WaitOpenCard)
        {
            ShowDetails(Pack[slot]);
        }
        else if (_openState.Add(slot))
        {
            PlayOpenCardAnim(slot);
            TellFriends(Pack[slot]);
            // The last turn moves on; a touch on a card already turned does nothing before that.
            if (IsOpenFinish())
                SetCurAnimState(eCardPackAnimState.WaitDestory);
        }
    }

    /// <summary>
    /// One label serves three states, and its touch is off from the moment the cards start to
    /// leave, so the flight can't be started twice.
    /// </summary>
    private void OnClickBtnText()
    {
        switch (_curAnimState)
        {
            case eCardPackAnimState.WaitOpenPack:
                PlayOpenAllCardAnimation();
                break;
            case eCardPackAnimState.WaitNext:
                InterfaceSound.Play(audioAfterOpenPack);
                PlayCardsFlyoutAnim(0.4f, NextPack);
                break;
            case eCardPackAnimState.WaitClose:
                PlayCardsFlyoutAnim(0.4f, GoBack);
                break;
        }
    }

    private void OnClickBtnDecomp()
    {
        ShowButton(null);
        if (_curAnimState == eCardPackAnimState.WaitDestory)
            SetCurAnimState(eCardPackAnimState.OnDestoryAnim);
        else if (_curAnimState == eCardPackAnimState.WaitShowAllDestory)
            SetCurAnimState(eCardPackAnimState.OnShowAllDestoryAnim);
    }
}
