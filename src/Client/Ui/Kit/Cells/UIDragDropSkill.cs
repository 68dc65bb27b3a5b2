/*
 * Drags a skill by showing its id on the shared object in the bright state. No count is taken from
 * the cell, so GiveBack stays the empty one of the base class.
 */
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A skill that is dragged onto a place for it.</summary>
public sealed class UIDragDropSkill : UIDragDropCell
{
    protected override SceneObject? FindShared(SceneObject root) => LastWith<SkillListHandler>(root);

    protected override UIDragDropCell Fill(SceneObject shared)
    {
        if (Get<SkillListHandler>() is { } skill)
            shared.Get<SkillListHandler>()!.SetInfo(skill.GetSkillID(), true);
        return shared.GetAddComponent<UIDragDropSkill>();
    }
}
