using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// The two skills that the player brings along, dragged from a list into their places.
public sealed partial class PanelHeroPrepare
{
    [SavedRecord]
    public sealed class PageSummon
    {
        public SceneObject btnNext = null!;
        public SceneObject btnBefore = null!;
        public UIPageView pvSkillPage = null!;
        public UIDragDropContainer[] dropSummonSkill = [];

        /// <summary>Shown while the place holds a skill.</summary>
        public SceneObject[] dummySkillItem = [];

        /// <summary>The cells of one page of the list.</summary>
        public SkillListHandler[] Grid_button = [];
        [NotSaved] public SkillListHandler[] SummonSkill = [];
    }

    private const int TestStage = 2;

    public PageSummon pageSummon = new();

    /// <summary>The same cells, as what they are clicked for.</summary>
    public SkillListHandler[] skillHandler = [];

    private readonly List<SingleSkill> _skillShowList = [];
    private int _maxSkillPageNum = 1;

    private static bool HasAllSkills => GameGlobal.Instance.StageID == TestStage;

    private void BindSkills()
    {
        pageSummon.SummonSkill = Array.ConvertAll(pageSummon.dropSummonSkill, static place => place.Object.GetBelow<SkillListHandler>(true)!);
        UIEvent(pageSummon.btnNext).onClick = _ => pageSummon.pvSkillPage.GoNextPage(-1);
        UIEvent(pageSummon.btnBefore).onClick = _ => pageSummon.pvSkillPage.GoPrevPage(-1);
        pageSummon.pvSkillPage.onPageChanged = OnSkillPageChanged;
        foreach (var cell in skillHandler)
            UIEvent(cell).onClick = _ => ShowSkill(cell.GetSkillID());
        for (var slot = 0; slot < pageSummon.dropSummonSkill.Length; slot++)
        {
            var place = pageSummon.dropSummonSkill[slot];
            var cell = pageSummon.SummonSkill[slot];
            place.parameter = slot;
            place.onDropped = OnDropSkill;
            place.onDragged = OnDragSkill;
            UIEvent(cell).onClick = _ => ShowSkill(cell.GetSkillID());
        }
        foreach (var cell in pageSummon.Grid_button)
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
        for (var slot = 0; slot < pageSummon.SummonSkill.Length; slot++)
        {
            var skill = _curHeroInfo is { } own ? ManagerSkill.Instance.GetItem(own.GetSummonSkill(slot)) : null;
            if (skill is not null)
                pageSummon.SummonSkill[slot].SetInfo(skill.ID, skill.State || HasAllSkills);
            pageSummon.dummySkillItem[slot].Active = skill is not null;
        }
    }

    private void UpdateSkillPage()
    {
        var before = _maxSkillPageNum;
        _maxSkillPageNum = (_skillShowList.Count - 1) / pageSummon.Grid_button.Length;
        pageSummon.pvSkillPage.SetPage(_maxSkillPageNum, before < 0 ? 0 : -1);
    }

    private void OnSkillPageChanged(int page)
    {
        pageSummon.btnNext.Active = page < _maxSkillPageNum;
        pageSummon.btnBefore.Active = page > 0;
        var cells = pageSummon.Grid_button;
        for (var i = 0; i < cells.Length; i++)
        {
            var skill = _skillShowList.ElementAtOrDefault(page * cells.Length + i);
            cells[i].SetActive(skill is not null);
            if (skill is not null)
                cells[i].SetInfo(skill.ID, (skill.State || HasAllSkills) && !Carries(skill.ID));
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
        if (Carries(skill))
            return;
        if (draggingSlot != -1 && draggingSlot != target)
        {
            own.SetSummonSkill(draggingSlot, own.GetSummonSkill(target));
            draggingSlot = -1;
        }
        own.SetSummonSkill(target, skill);
        MarkUIDirty();
    }

    private static void ShowSkill(int id)
    {
        if (ManagerSkill.Instance.GetItem(id) is not { } skill)
            return;
        PanelManager.Instance.SetPanelActive(ShowSkillParam.PanelName, true, new ShowSkillParam
        {
            title = skill.Name,
            content = GameData.Instance.GetSkillFormatDes(id, null),
            ID = id,
            showType = SkillShowMode.Skill,
        });
    }
}
