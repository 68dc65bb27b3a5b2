using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>What a chest cell must do so that its chest can be dragged.</summary>
public interface IChestCell
{
    int ChestType { get; }

    /// <summary>Shows a closed chest of this type.</summary>
    void ShowLocked(int chestType);
}

/// <summary>A chest that is dragged from place to place.</summary>
public sealed class UIDragDropChest : UIDragDropCell
{
    protected override SceneObject? FindShared(SceneObject root) => LastWith<IChestCell>(root);

    protected override UIDragDropCell Fill(SceneObject shared)
    {
        if (Get<IChestCell>() is { } chest)
            shared.Get<IChestCell>()!.ShowLocked(chest.ChestType);
        return shared.GetAddComponent<UIDragDropChest>();
    }
}
