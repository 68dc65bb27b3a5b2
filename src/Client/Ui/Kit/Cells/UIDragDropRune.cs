/*
 * Drags a rune by showing it on the screen's shared object while its list counts one less. Fill
 * runs on the cell but stores takenFrom in the shared object's component, because the release
 * arrives there and calls GiveBack before the drop is handled.
 */
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A rune that is dragged out of a list, which shows one less meanwhile.</summary>
public sealed class UIDragDropRune : UIDragDropCell
{
    private const float BelowFinger = 60;

    [NotSaved] public RuneListHandler? handler;

    private RuneListHandler? takenFrom;

    protected override void OnCreated()
    {
        base.OnCreated();
        handler = Get<RuneListHandler>();
    }

    protected override SceneObject? FindShared(SceneObject root) => LastWith<RuneListHandler>(root);

    protected override UIDragDropCell Fill(SceneObject shared)
    {
        shared.LocalPosition -= new Vector3(0, BelowFinger, 0);
        shared.Get<RuneListHandler>()!.SetRuneID(handler?.RuneID ?? 0, 1, EnumRuneDisplayMode.Normal, eShowType.EQUIP);
        var item = shared.GetAddComponent<UIDragDropRune>();
        // A list at 0 isn't charged, so its count can't become -1 and GiveBack returns nothing.
        item.takenFrom = handler is { RuneCount: > 0 } ? handler : null;
        item.takenFrom?.SetRuneCount(item.takenFrom.RuneCount - 1);
        return item;
    }

    protected override void GiveBack()
    {
        if (takenFrom.IsAlive())
            takenFrom.SetRuneCount(takenFrom.RuneCount + 1);
        // Forgotten after use, so that a second release can't add the rune twice.
        takenFrom = null;
    }
}
