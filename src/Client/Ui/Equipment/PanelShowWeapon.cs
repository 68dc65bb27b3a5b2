/*
 * Enlarges one weapon or rune from its cell, with the stored `item` deciding which of the two
 * pages is used. OnSetActive takes the request, settles the count and may start FlyIn; the dirty
 * refresh then fills the page. A tap runs coClickClose, which flies the page back if the request
 * asked for animation, then hides the panel. OnPanelDisable ends in ResetAnim, so each new show
 * starts with tweens stopped and both pages at rest.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>Shows a weapon or a rune large. It comes out of the cell that was touched, and goes back into it.</summary>
public sealed class PanelShowWeapon : PanelBase
{
    /// <summary>
    /// Shared by both flights, the fade and the wait in coClickClose, so the panel is hidden just
    /// as the cell arrives.
    /// </summary>
    private const float ANIM_DURATION = 0.15f;
    private const float BackgroundAlpha = 0.9f;
    private const float Unseen = 0.0001f;

    private static readonly Vector3 weaponPlace = new(14, 144, 0);
    private static readonly Vector3 runePlace = new(-3, 82, 0);
    private static readonly Vector3 displayPlace = new(0, -130, -5100);

    public SceneObject MainPage = null!;
    public WeaponCardHandler WeaponPage = null!;
    public RuneListHandler RunePage = null!;

    /// <summary>The dark ground behind it all: a tap on it closes.</summary>
    public Sprite btnClose = null!;
    public SceneObject btnCloseDrag = null!;
    public SceneObject btnBack = null!;

    private ShowWeaponPram item = new();
    private int m_count;
    /// <summary>
    /// True only during the flight back, while coClickClose ignores further taps.
    /// </summary>
    private bool isPlayingFx;

    /// <summary>How many are shown.</summary>
    public int Count
    {
        get => m_count;
        set => m_count = Math.Max(0, value);
    }

    private bool IsRune => item.ItemType == eShowItemType.RUNE;

    private SceneObject Cell => IsRune ? RunePage.Object : WeaponPage.Object;

    private Vector3 Place => IsRune ? runePlace : weaponPlace;

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_SHOW_WEAPON);
        foreach (var button in (ReadOnlySpan<SceneObject>)[btnClose.Object, btnCloseDrag, btnBack])
            UIEvent(button).runClick = _ => coClickClose();
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active || value is not ShowWeaponPram pram)
            return;
        item = pram;
        // A requested count of 0 means "as many as are owned", while 3 shows 3 whatever is owned.
        // OwnedCount and FlyIn both read `item`, so it has to be stored first.
        Count = pram.count != 0 ? pram.count : OwnedCount();
        if (pram.useAnim)
            FlyIn();
        MarkUIDirty();
    }

    protected override void OnPanelEnable() => isPlayingFx = false;

    protected override void OnPanelDisable()
    {
        RunePage.ShowRuneAnime(false);
        isPlayingFx = false;
        // Runs however the panel gets hidden, so a flight cut short leaves no cell halfway.
        ResetAnim();
        ClientPrefs.NotificationWeapon = false;
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        MainPage.LocalPosition = displayPlace;
        RunePage.SetActive(IsRune);
        // Stays hidden until UpdateWeaponInfo has found and filled it; an unknown id leaves it
        // hidden.
        WeaponPage.SetActive(false);
        if (IsRune)
            UpdateRuneInfo();
        else
            UpdateWeaponInfo();
    }

    private int OwnedCount() => (IsRune ? ManagerRune.Instance.GetItem(item.ItemId)?.Count : ManagerWeapon.Instance.GetItem(item.ItemId)?.Count) ?? 0;

    private void UpdateWeaponInfo()
    {
        if (ManagerWeapon.Instance.GetItem(item.ItemId) is not { } weapon)
            return;
        var canCraft = weapon.isFusible && PlayerGlobal.Instance.Crafting >= weapon.Fusion;
        // With none owned, the player's crafting decides: at a Fusion of 80, a fusible weapon is
        // Enabled from 80 upwards and Disabled at 79.
        var mode = Count > 0 ? EnumWeaponDisplayMode.Normal
            : canCraft ? EnumWeaponDisplayMode.Enabled
            : EnumWeaponDisplayMode.Disabled;
        WeaponPage.SetInfo(item.ItemId, Count, mode, eShowType.EQUIP);
        WeaponPage.SetActive(true);
    }

    private void UpdateRuneInfo()
    {
        if (ManagerRune.Instance.GetItem(item.ItemId) is null)
            return;
        RunePage.SetRuneID(item.ItemId, Count, Count < 1 ? EnumRuneDisplayMode.Enabled : EnumRuneDisplayMode.Normal, eShowType.EQUIP);
        RunePage.SetNameShow(true);
        RunePage.SetDescriptionShow(true);
        RunePage.SetCountShow(false);
        RunePage.ShowRuneAnime(true);
    }

    private float GetBackgroundAlpha() => Get<UiPanel>()?.Alpha ?? 1;

    private void SetBackgroundAlpha(float v)
    {
        // Scaled so that the ground stops at 0.9 when the panel reaches 1; at v = 0.5 it has 0.45.
        btnClose.Alpha = BackgroundAlpha * v;
        if (Get<UiPanel>() is { } panel)
            panel.Alpha = v;
    }

    private void FlyIn()
    {
        // The same place that OnPanelDirty sets, so the refresh that follows doesn't shift the
        // page in mid-flight.
        MainPage.LocalPosition = displayPlace;
        SetBackgroundAlpha(Unseen);
        FadeBackground(1);
        // The start is the touched cell's place in the world, but the goal is local to the page,
        // the same spot where ResetAnim puts the cell.
        Cell.Position = item.oPos;
        Cell.LocalScale = item.oScale;
        Cell.MoveLocalTo(Place, ANIM_DURATION).SetEase(Ease.InOutSine);
        Cell.ScaleTo(1, ANIM_DURATION).SetEase(Ease.InOutSine);
    }

    private void FadeBackground(float to) => Object.Host!.Tweens.Value(this, GetBackgroundAlpha, SetBackgroundAlpha, to, ANIM_DURATION);

    private IEnumerator coClickClose()
    {
        if (isPlayingFx)
            yield break;
        if (item.useAnim)
        {
            isPlayingFx = true;
            // ResetAnim brings it back once the panel is hidden.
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
        // If the panel is shown again without a new request, closing it then skips the flight.
        item.useAnim = false;
        foreach (var (cell, place) in (ReadOnlySpan<(SceneObject, Vector3)>)[(WeaponPage.Object, weaponPlace), (RunePage.Object, runePlace)])
        {
            // Stopped before the values are set, or a running tween would overwrite them.
            Object.Host!.Tweens.Stop(cell);
            (cell.LocalPosition, cell.LocalScale) = (place, Vector3.One);
            cell.Active = false;
        }
        btnBack.Active = true;
        Object.Host!.Tweens.Stop(this);
        SetBackgroundAlpha(1);
    }
}
