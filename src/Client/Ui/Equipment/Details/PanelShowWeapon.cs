using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>
/// Shows a weapon or a rune large. It comes out of the cell that was touched, and goes back into it. An item of the inventory is crafted,
/// broken and refined here.
/// </summary>
public sealed partial class PanelShowWeapon : PanelBase
{
    private const float ANIM_DURATION = 0.15f;
    private const float BackgroundAlpha = 0.9f;
    private const float Unseen = 0.0001f;
    private const int CraftText = 1;
    private const int BreakText = 2;
    private const int RefineText = 3;
    private const int UndoText = 4;

    private static readonly Vector3 weaponPlace = new(14, 144, 0);
    private static readonly Vector3 runePlace = new(-3, 82, 0);
    private static readonly Vector3 displayPlace = new(0, -130, -5100);
    private static readonly Vector3 workshopPlace = new(0, 0, -5100);

    public SceneObject MainPage = null!;
    public SceneObject topAnchor = null!;
    public WeaponCardHandler WeaponPage = null!;
    public RuneListHandler RunePage = null!;

    /// <summary>The dark ground behind it all: a tap on it closes.</summary>
    public Sprite btnClose = null!;
    public SceneObject btnCloseDrag = null!;
    public SceneObject btnBack = null!;

    /// <summary>The bench on which the buttons stand.</summary>
    public SceneObject goRefresh = null!;
    public aFuncButton btnFuncJoin = new();
    public aFuncButton btnFuncBreak = new();
    public aFuncButton btnFuncRefine0 = new();
    public aFuncButton btnFuncRefine1 = new();

    public Label txtChip = null!;
    public Label txtRefineStone = null!;
    public Label txtDiamon = null!;
    public SceneObject btnDiamon = null!;

    public SceneObject BtnPopInfo = null!;
    public SceneObject BtnClosePop = null!;
    public SceneObject InfoPage = null!;
    public SceneObject TutorialPage = null!;
    public SceneObject TutorialtextPage = null!;
    public TutorialHandler[] btnTUT = [];
    public SceneObject[] TutorialText = [];

    private ShowWeaponPram item = new();
    private aFuncButton[] buttons = [];
    private int m_count;
    private int m_craft;
    private bool isPlayingFx;

    /// <summary>How many are shown.</summary>
    public int Count
    {
        get => m_count;
        set => m_count = Math.Max(0, value);
    }

    public int ItemId => item.ItemId;

    public eShowType ShowType
    {
        get => item.ShowType;
        private set => item.ShowType = value;
    }

    /// <summary>An effect plays or an answer is awaited: no button does anything.</summary>
    public bool IsBusy => isPlayingFx;

    private bool IsRune => item.ItemType == eShowItemType.RUNE;

    private EquipmentKind Kind => IsRune ? EquipmentKind.Runes : EquipmentKind.Weapons;

    private IEquipment? Record => Kind.GetItem(ItemId);

    private SceneObject Cell => IsRune ? RunePage.Object : WeaponPage.Object;

    private Tweens Tweens => Object.Host!.Tweens;

    /// <summary>Shows another item in the open pop-up.</summary>
    public void OnSetUpdate(ShowWeaponPram value)
    {
        (item.ItemId, item.ShowType, item.ItemType) = (value.ItemId, value.ShowType, value.ItemType);
        Count = Record?.Count ?? 0;
        MarkUIDirty();
    }

    public override void onPanelRecvKeyCode(Key key)
    {
        if (key == Key.Escape && CoroutineWorker.isDone)
            _ = CoroutineWorker / coClickClose();
    }

    public override void OnFarewell() => SendHeld();

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_SHOW_WEAPON);
        buttons = [btnFuncJoin, btnFuncBreak, btnFuncRefine0, btnFuncRefine1];
        foreach (var button in (ReadOnlySpan<SceneObject>)[btnClose.Object, btnCloseDrag, btnBack])
            UIEvent(button).runClick = _ => coClickClose();
        UIEvent(btnDiamon).onClick = _ => OnClickDiamod();
        BindWorkshop();
        BindHelp();
        InitEffect();
    }

    protected override void OnPanelStart()
    {
        btnFuncRefine0.SetButtonText(GetUIString(RefineText));
        btnFuncRefine1.SetButtonText(GetUIString(RefineText));
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active || value is not ShowWeaponPram pram)
            return;
        SendHeld();
        item = pram;
        m_craft = PlayerGlobal.Instance.Crafting;
        // A cell may count only the copies that aren't on a page; crafting and breaking go by all of them.
        Count = pram is { count: not 0, ShowType: eShowType.INFO } ? pram.count : Record?.Count ?? 0;
        UpdateTopInfo();
        if (pram.useAnim)
            FlyIn();
        if (!isPlayingFx || !IsActive)
            MarkUIDirty();
    }

    protected override void OnPanelEnable()
    {
        isPlayingFx = false;
        if (SceneLobby.Current is not null)
            topAnchor.LocalPosition = PanelFrame.GetTopAnchor();
    }

    protected override void OnPanelDisable()
    {
        // Whatever closes it, what the player has seen done is done.
        SendHeld();
        RunePage.ShowRuneAnime(false);
        HideInfo();
        StopEffect();
        ResetAnim();
        InfoPage.Active = false;
        ClientPrefs.NotificationWeapon = false;
        CoroutineWorker.Clear();
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        UpdateTopInfo();
        MarkLists();
        WeaponPage.SetActive(false);
        RunePage.SetActive(false);
        HideInfo();
        switch (Record)
        {
            case SingleWeapon weapon:
                UpdateWeaponInfo(weapon);
                break;
            case SingleRune rune:
                UpdateRuneInfo(rune);
                break;
        }
    }

    private static bool IsOpen(int feature) => FunctionStateManager.Instance.CheckFunctionState(feature);

    private void MarkLists()
    {
        foreach (var panel in Kind.Panels)
            PanelManager.Instance.MarkPanelDirty(panel);
    }

    private void UpdateTopInfo()
    {
        var isWorkshop = ShowType != eShowType.INFO;
        txtChip.Text = m_craft.ToText();
        txtRefineStone.Text = PlayerGlobal.Instance.UpgradeStone.ToText();
        txtDiamon.Text = ManagerPayStore.Instance.nTotalPoint.ToText();
        ShowBalances(isWorkshop);
        BtnPopInfo.Active = isWorkshop;
        MainPage.LocalPosition = isWorkshop ? workshopPlace : displayPlace;
    }

    private void ShowBalances(bool show)
    {
        txtChip.Object.Active = show;
        txtRefineStone.Object.Active = txtDiamon.Object.Active = show && !IsRune;
    }

    private void UpdateWeaponInfo(SingleWeapon weapon)
    {
        var look = Count > 0 ? EnumWeaponDisplayMode.Normal
            : weapon.isFusible && m_craft >= weapon.Fusion ? EnumWeaponDisplayMode.Enabled
            : EnumWeaponDisplayMode.Disabled;
        WeaponPage.SetInfo(ItemId, Count, look, eShowType.EQUIP);
        WeaponPage.SetActive(true);
        ShowButtons(weapon);
        if (ShowType != eShowType.EQUIP || !weapon.IsUnique || Count < 1)
            return;
        foreach (var (button, way) in (ReadOnlySpan<(aFuncButton, int)>)[(btnFuncRefine0, Net.Refine_ACK.UpgradeStone), (btnFuncRefine1, Net.Refine_ACK.Diamond)])
        {
            button.SetActive(true);
            button.SetEnable(true, IsOpen(FunctionStateManager.FUNCTION_TYPE_WEAPON_REFINE));
            button.SetCountText(RefinePrice(way), "-");
        }
    }

    private void UpdateRuneInfo(SingleRune rune)
    {
        RunePage.SetActive(true);
        RunePage.SetRuneID(ItemId, Count, Count < 1 ? EnumRuneDisplayMode.Enabled : EnumRuneDisplayMode.Normal, eShowType.EQUIP);
        RunePage.SetNameShow(false);
        RunePage.SetDescriptionShow(true);
        RunePage.SetCountShow(Count > 0 && ShowType != eShowType.INFO);
        RunePage.ShowRuneAnime(true);
        RunePage.Get<RuneCaption>()!.Show(rune);
        ShowButtons(rune);
    }

    /// <summary>While a craft or a break is held back, the other button takes it back.</summary>
    private void ShowButtons(IEquipment record)
    {
        if (ShowType == eShowType.INFO)
            return;
        var (undoesBreak, undoesCraft) = (ShowType == eShowType.DESTORY_RECOVER, ShowType == eShowType.COMPOSE_RECOVER);
        goRefresh.Active = true;
        btnFuncJoin.SetActive(true);
        btnFuncJoin.SetButtonText(GetUIString(undoesBreak ? UndoText : CraftText));
        btnFuncJoin.SetCountText(undoesBreak ? record.Division : record.Fusion, "-");
        btnFuncJoin.SetEnable(true, IsOpen(FunctionStateManager.FUNCTION_TYPE_MARK));
        btnFuncBreak.SetActive(true);
        btnFuncBreak.SetButtonText(GetUIString(undoesCraft ? UndoText : BreakText));
        btnFuncBreak.SetCountText(undoesCraft ? record.Fusion : record.Division, "+");
        btnFuncBreak.SetEnable(Count > 0, IsOpen(FunctionStateManager.FUNCTION_TYPE_BREAK));
        btnFuncBreak.SetCountTextEnable(Count > 0);
    }

    private void HideInfo()
    {
        goRefresh.Active = false;
        Array.ForEach(buttons, static button => button.SetActive(false));
    }

    private void BindHelp()
    {
        UIEvent(BtnPopInfo).onClick = _ => ShowHelp(null);
        UIEvent(BtnClosePop).onClick = _ =>
        {
            if (TutorialPage.Active)
                InfoPage.Active = false;
            else
                ShowHelp(null);
        };
        foreach (var (entry, text) in btnTUT.Zip(TutorialText))
            UIEvent(entry.btnReplay).onClick = _ => ShowHelp(text);
    }

    /// <param name="chapter">None for the list of them.</param>
    private void ShowHelp(SceneObject? chapter)
    {
        (InfoPage.Active, TutorialPage.Active, TutorialtextPage.Active) = (true, chapter is null, chapter is not null);
        foreach (var text in TutorialText)
            text.Active = text == chapter;
    }

    private void OnClickDiamod()
    {
        SceneGlobal.Show_Cash();
        _ = CoroutineWorker + coClickClose();
    }

    private float GetBackgroundAlpha() => Get<UiPanel>()?.Alpha ?? 1;

    private void SetBackgroundAlpha(float v)
    {
        btnClose.Alpha = BackgroundAlpha * v;
        if (Get<UiPanel>() is { } panel)
            panel.Alpha = v;
    }

    private void FadeBackground(float to) => Tweens.Value(this, GetBackgroundAlpha, SetBackgroundAlpha, to, ANIM_DURATION);

    private void FlyIn()
    {
        SetBackgroundAlpha(Unseen);
        FadeBackground(1);
        Cell.Position = item.oPos;
        Cell.LocalScale = item.oScale;
        Cell.MoveLocalTo(IsRune ? runePlace : weaponPlace, ANIM_DURATION).SetEase(Ease.InOutSine);
        Cell.ScaleTo(1, ANIM_DURATION).SetEase(Ease.InOutSine);
    }

    private IEnumerator coFlyOut()
    {
        if (item.useAnim)
        {
            isPlayingFx = true;
            HideInfo();
            ShowBalances(false);
            btnBack.Active = false;
            Cell.MoveTo(item.oPos, ANIM_DURATION).SetEase(Ease.InOutSine);
            Cell.ScaleTo(item.oScale, ANIM_DURATION).SetEase(Ease.InOutSine);
            FadeBackground(Unseen);
            yield return new PyxWaitForSeconds(ANIM_DURATION);
            isPlayingFx = false;
        }
        yield return null;
        SetActive(false);
    }

    private void ResetAnim()
    {
        item.useAnim = false;
        foreach (var (cell, place) in (ReadOnlySpan<(SceneObject, Vector3)>)[(WeaponPage.Object, weaponPlace), (RunePage.Object, runePlace)])
        {
            Tweens.Stop(cell);
            (cell.LocalPosition, cell.LocalScale) = (place, Vector3.One);
            cell.Active = false;
        }
        btnBack.Active = true;
        Tweens.Stop(this);
        SetBackgroundAlpha(1);
    }
}
