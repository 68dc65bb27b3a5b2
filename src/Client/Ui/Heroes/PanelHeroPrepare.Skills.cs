/*
 * Lets the player fill two places with skills by dragging. BindSkills wires the places and the
 * list once, and ListSkills collects the skills on offer for each hero. OnDragSkill empties a
 * place and remembers it in draggingSlot, and OnDropSkill uses that to swap two places. Both write
 * straight into the hero's record, which Choice saves when the hero is sent off.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// The two skills that the player brings along, dragged from a list into their places.
public sealed partial class PanelHeroPrepare
{
    private const int TestStage = 2;

    public SkillPages pageSummon = new();
    public UIDragDropContainer[] dropSummonSkill = [];

    /// <summary>In each place, shown while it holds a skill.</summary>
    public SkillListHandler[] SummonSkill = [];

    private readonly List<SingleSkill> _skillShowList = [];

    private static bool HasAllSkills => GameGlobal.Instance.StageID == TestStage;

    private static void ShowSkill(int id) => HeroFacts.ExplainSkill(id, SkillShowMode.Skill);

    private void BindSkills()
    {
        // Runs at drawing time and reads the current hero then, so one binding serves all heroes
        // that follow. A skill already carried is shown as not available.
        pageSummon.Bind(this, (cell, skill) => cell.SetInfo(skill.ID, !Carries(skill.ID) && HeroFacts.CanUse(_curHeroInfo, skill.ID)), ShowSkill);
        foreach (var (slot, place) in dropSummonSkill.Index())
        {
            // The drag handlers read this number back from UIDragDropContainer.current to learn
            // which place is meant.
            place.parameter = slot;
            place.onDropped = OnDropSkill;
            place.onDragged = OnDragSkill;
            UIEvent(SummonSkill[slot]).onClick = _ => ShowSkill(SummonSkill[slot].GetSkillID());
        }
        // A skill from the list comes out of no place, so the drop must not swap anything.
        foreach (var cell in pageSummon.cells)
            UIDragDropContainer.Get(cell).onDragged = _ => draggingSlot = -1;
    }

    private void ListSkills()
    {
        _skillShowList.Clear();
        foreach (var skill in ManagerSkill.Instance.GetItems())
        {
            if (skill.State || HasAllSkills)
                _skillShowList.Add(skill);
        }
    }

    private void UpdateSommonSkill()
    {
        foreach (var (slot, cell) in SummonSkill.Index())
        {
            var skill = ManagerSkill.Instance.GetItem(_curHeroInfo?.GetSummonSkill(slot) ?? 0);
            cell.SetActive(skill is not null);
            if (skill is not null)
                cell.SetInfo(skill.ID, skill.State || HasAllSkills);
        }
    }

    private bool Carries(int skill) => _curHeroInfo is { } own && (own.GetSummonSkill(0) == skill || own.GetSummonSkill(1) == skill);

    /// <summary>What is dragged out of its place leaves it, and comes back only when it is dropped on one.</summary>
    private void OnDragSkill(SceneObject dragged)
    {
        draggingSlot = -1;
        if (_curHeroInfo is not { } own || UIDragDropContainer.current?.parameter is not int slot)
            return;
        if (own.GetSummonSkill(slot) == 0)
        {
            // An empty place has nothing to give, so the drag ends at once.
            dragged.Get<UIDragDropSkill>()?.StopDragging(null);
            return;
        }
        draggingSlot = slot;
        own.SetSummonSkill(slot, 0);
        MarkUIDirty();
    }

    private void OnDropSkill(SceneObject dragged)
    {
        if (_curHeroInfo is not { } own || UIDragDropContainer.current?.parameter is not int target || dragged.Get<SkillListHandler>()?.GetSkillID() is not (> 0 and var skill))
            return;
        // A skill can't be carried twice. One dragged from a place passes, because OnDragSkill has
        // already taken it out.
        if (Carries(skill))
            return;
        // Skill 5 dragged from place 0 onto skill 7 in place 1: place 0 is empty by now and gets
        // 7, then place 1 gets 5. The target must be read before it is overwritten.
        if (draggingSlot != -1 && draggingSlot != target)
        {
            own.SetSummonSkill(draggingSlot, own.GetSummonSkill(target));
            draggingSlot = -1;
        }
        own.SetSummonSkill(target, skill);
        MarkUIDirty();
    }
}
