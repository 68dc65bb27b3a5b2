using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A weapon that is dragged as an icon.</summary>
public sealed class UIDragDropWeaponSmall : UIDragDropCell
{
    /// <summary>On the same object, or on its last child that has one.</summary>
    [NotSaved] public WeaponSmallHandler? mHandler;

    protected override void OnCreated()
    {
        base.OnCreated();
        mHandler = Get<WeaponSmallHandler>() ?? Object.GetOnChildren<WeaponSmallHandler>();
    }

    protected override SceneObject? FindShared(SceneObject root)
    {
        var shared = LastWith<WeaponSmallHandler>(root);
        if (shared is null)
            Log.Error("WeaponSmallHandler is NULL!!! ");
        return shared;
    }

    protected override UIDragDropCell Fill(SceneObject shared)
    {
        // A place is filled by its screen after it was made.
        mHandler = mHandler.OrNull() ?? Object.GetOnChildren<WeaponSmallHandler>();
        shared.Get<WeaponSmallHandler>()!.SetInfo(mHandler?.GetWeaponID() ?? 0, true);
        return shared.GetAddComponent<UIDragDropWeaponSmall>();
    }
}
