/*
 * Drags a weapon on a shared object that can hold both a large card and a small icon, and swaps
 * them by the card's size. Fill prepares both and takes one from the source card's count, which
 * GiveBack returns at the release. OnDragDropMove notes whether a place for weapons is under the
 * finger; OnFrame reads that flag, so the card goes on shrinking or growing while the finger
 * rests.
 */
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A weapon that is dragged as a card and becomes an icon over a place that takes it.</summary>
public sealed class UIDragDropWeapon : UIDragDropCell
{
    private const float FirstScale = 0.5f;
    private const float SmallestScale = 0.25f;
    private const float LargestScale = 0.6f;
    /// <summary>
    /// Must stay above SmallestScale, or the clamped scale would never fall below it and the icon
    /// would never show. From 0.5 at 4 a second the card gets here in about 0.06 seconds.
    /// </summary>
    private const float HiddenBelow = 0.26f;
    private const float ScaleSpeed = 4;
    private const float GlideSpeed = 16;

    /// <summary>The card shows one less while its weapon is dragged.</summary>
    public bool changeWeaponCount = true;

    [NotSaved] public WeaponCardHandler? handler;
    [NotSaved] public WeaponSmallHandler? smallHandler;

    private WeaponCardHandler? takenFrom;
    private bool dropArea;

    public override void OnDragDropMove(Vector2 delta)
    {
        base.OnDragDropMove(delta);
        var below = touch?.Current.OrNull();
        dropArea = below?.GetAbove<UIDragDropContainer>() is not null || below?.Get<WeaponSmallHandler>() is not null;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        handler = Get<WeaponCardHandler>();
        smallHandler = Get<WeaponSmallHandler>();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (dragging)
            FollowFinger();
    }

    protected override SceneObject? FindShared(SceneObject root) => LastWith<UIDragDropWeapon>(root) ?? LastWith<WeaponSmallHandler>(root);

    protected override UIDragDropCell Fill(SceneObject shared)
    {
        var id = handler?.GetWeaponID() ?? smallHandler?.GetWeaponID() ?? 0;
        var icon = shared.GetBelow<WeaponSmallHandler>(true);
        icon?.SetInfo(id, true);
        if (shared.GetOnChildren<WeaponCardHandler>() is { } card)
        {
            // The count of -1 hides the badges on the dragged card.
            card.SetInfo(id, -1, handler?.GetDisplayMode() ?? EnumWeaponDisplayMode.Normal, eShowType.EQUIP);
            card.Object.LocalScale = new Vector3(FirstScale, FirstScale, 1);
            // The card starts where the cell is; FollowFinger then draws its local position to
            // zero, which is the shared object under the finger.
            card.Object.Position = Object.Position;
        }
        var item = shared.GetAddComponent<UIDragDropWeapon>();
        item.takenFrom = changeWeaponCount ? handler : null;
        // Taking the last one sets 0, which darkens the source card and stops further drags from
        // it until GiveBack.
        item.takenFrom?.SetWeaponCount(item.takenFrom.GetWeaponCount() - 1);
        return item;
    }

    protected override void GiveBack()
    {
        if (takenFrom.IsAlive())
            takenFrom.SetWeaponCount(takenFrom.GetWeaponCount() + 1);
        takenFrom = null;
    }

    /// <summary>The card glides under the finger, shrinks over a place for it and grows elsewhere.</summary>
    private void FollowFinger()
    {
        var icon = Object.GetOnChildren<WeaponSmallHandler>();
        if (Object.GetOnChildren<WeaponCardHandler>() is not { } card)
        {
            icon?.SetActive(true);
            return;
        }
        var dt = (float)Time.Delta;
        var thing = card.Object;
        // Covers a share of the way left: at 60 frames a second 16/60, about 27%. The cap of 1
        // keeps a frame longer than 1/16 second from overshooting.
        if (thing.LocalPosition.LengthSquared() > 0.001f)
            thing.LocalPosition = Vector3.Lerp(thing.LocalPosition, Vector3.Zero, Math.Min(1, GlideSpeed * dt));
        var scale = Math.Clamp(thing.LocalScale.X + ScaleSpeed * dt * (dropArea ? -1 : 1), SmallestScale, LargestScale);
        thing.LocalScale = new Vector3(scale, scale, thing.LocalScale.Z);
        card.SetActive(scale >= HiddenBelow);
        icon?.SetActive(scale < HiddenBelow);
    }
}
