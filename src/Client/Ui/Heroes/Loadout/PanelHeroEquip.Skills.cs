using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// The two summoner skills, dragged from a list into their places, and the hero's own skills beside them.
public sealed partial class PanelHeroEquip
{
    public SkillPages skillPages = new();

    /// <summary>To the list of all skills, which can be searched.</summary>
    public SceneObject btnAllSkills = null!;
    public SkillListHandler[] btnSummonSkill = [];
    public UIDragDropContainer[] dropSummonSkill = [];

    /// <summary>The hero's own skills, the passive one first: beside the pages, and beside the story.</summary>
    public SkillListHandler[] skillHandler = [];
    public SkillListHandler[] skillHandlerInfoPgae = [];

    private int _selectSkillID;

    /// <summary>The place that the dragged skill has left; -1 when it comes from the list.</summary>
    private int _curDragIndex = -1;

    /// <summary>One stage for each active skill, in the order of the skills.</summary>
    public static List<int> GetPracticeSortedStageList(int heroID) =>
        [.. StageManager.Instance.GetPracticeStage(heroID).OrderBy(static id => StageManager.Instance.GetItem(id) is { } stage ? Math.Max(0, stage.SortID) : int.MaxValue).ThenBy(static id => id)];

    private void BindSkills()
    {
        skillPages.Bind(this, ShowListed, OnClickSkillInfo);
        UIEvent(btnAllSkills).onClick = static _ => LobbyWays.Open("skill");
        foreach (var cell in skillPages.cells)
            UIDragDropContainer.Get(cell).onDragged = _ => _curDragIndex = -1;
        foreach (var (slot, place) in dropSummonSkill.Index())
        {
            UIEvent(btnSummonSkill[slot]).onClick = _ => OnClickSkillInfo(Hero!.GetSummonSkill(slot));
            place.onDragged = _ => OnDragSkill(slot);
            place.onDropped = dragged => OnDropSkill(slot, dragged.Get<SkillListHandler>()!.GetSkillID());
        }
        foreach (var (index, cell) in skillHandler.Index().Concat(skillHandlerInfoPgae.Index()))
            UIEvent(cell).onClick = _ => OnClickSkill(index, cell.GetSkillID());
    }

    private void ShowListed(SkillListHandler cell, SingleSkill skill)
    {
        cell.SetInfo(skill.ID, skill.State && HeroFacts.CanUse(Hero, skill.ID));
        cell.IsSelect = skill.ID == _selectSkillID;
    }

    private void UpdateSkillPage() => skillPages.Show(
    [
        .. ManagerSkill.Instance.GetItems()
            .Where(static skill => skill.State || ManagerShop.Instance.GetItemBySkill(skill.ID) is not null)
            .OrderByDescending(static skill => skill.State),
    ]);

    private void UpdateSummonSkill(SingleHero hero)
    {
        foreach (var (slot, cell) in btnSummonSkill.Index())
        {
            var skill = ManagerSkill.Instance.GetItem(hero.GetSummonSkill(slot));
            cell.SetActive(skill is not null);
            if (skill is not null)
                cell.SetInfo(skill.ID, skill.State);
        }
    }

    /// <summary>What is dragged out of its place leaves it, and comes back only when it is dropped on one.</summary>
    private void OnDragSkill(int slot)
    {
        (_selectSkillID, _curDragIndex) = (Hero!.GetSummonSkill(slot), slot);
        Hero.SetSummonSkill(slot, 0);
        MarkUIDirty();
    }

    private void OnDropSkill(int slot, int skill)
    {
        var other = 1 - slot;
        if (Hero!.GetSummonSkill(other) == skill || _curDragIndex == other)
            Hero.SetSummonSkill(other, Hero.GetSummonSkill(slot));
        Hero.SetSummonSkill(slot, skill);
        _curDragIndex = -1;
        MarkUIDirty();
    }

    private void OnClickSkillInfo(int skill)
    {
        _selectSkillID = skill;
        HeroFacts.ExplainSkill(skill, SkillShowMode.Equip, new ShowSkillParam { callBack = ack => cbBuySkill(ack, skill) });
        MarkUIDirty();
    }

    /// <summary>Every skin is shown and practised with the skills of the first one.</summary>
    private void OnClickSkill(int index, int skill) => HeroFacts.ExplainSkill(skill, SkillShowMode.Status, new ShowSkillParam
    {
        originID = index == 0 ? skill : HeroFacts.UnitOf(Hero!.SkinList[0])?.Skill.ElementAtOrDefault(index - 1) ?? 0,
        stageID = GetPracticeSortedStageList(Hero!.ID).ElementAtOrDefault(index - 1),
        openHeroID = Hero.ID,
    });
}
