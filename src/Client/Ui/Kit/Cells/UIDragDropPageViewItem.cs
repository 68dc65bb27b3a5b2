using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A cell that stays where it is and only lets swipes turn the page.</summary>
public sealed class UIDragDropPageViewItem : UIDragDropCell
{
    public override void StartDragging()
    {
    }

    public override void OnDragDropRelease(SceneObject? surface)
    {
    }

    protected override SceneObject? FindShared(SceneObject root) => null;

    protected override UIDragDropCell Fill(SceneObject shared) => this;
}
