/*
 * Lets a chest be dragged by showing its type on the shared object that the base class finds and
 * moves. The dragged chest is given LOCK, whatever state the cell's own chest has.
 */
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A chest that is dragged from place to place.</summary>
public sealed class UIDragDropChest : UIDragDropCell
{
    protected override SceneObject? FindShared(SceneObject root) => LastWith<ChestHandler>(root);

    protected override UIDragDropCell Fill(SceneObject shared)
    {
        if (Get<ChestHandler>() is { } chest)
            shared.Get<ChestHandler>()!.SetInfo(chest.ChestType, EnumChestState.LOCK);
        return shared.GetAddComponent<UIDragDropChest>();
    }
}
