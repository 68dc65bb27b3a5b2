using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>A list of summoner skills on pages that are turned by a swipe or by two arrows.</summary>
[SavedRecord]
public sealed class SkillPages
{
    public UIPageView pvSkillPage = null!;
    public SceneObject btnNext = null!;
    public SceneObject btnBefore = null!;

    /// <summary>Of one page.</summary>
    public SkillListHandler[] cells = [];

    private IReadOnlyList<SingleSkill> skills = [];
    private Action<SkillListHandler, SingleSkill>? showCell;

    private int LastPage => Math.Max(0, skills.Count - 1) / cells.Length;

    /// <param name="onClick">Is told the skill.</param>
    public void Bind(PanelBase panel, Action<SkillListHandler, SingleSkill> show, Action<int> onClick)
    {
        showCell = show;
        pvSkillPage.onPageChanged = OnSkillPageChanged;
        panel.UIEvent(btnNext).onClick = _ => pvSkillPage.GoNextPage(-1);
        panel.UIEvent(btnBefore).onClick = _ => pvSkillPage.GoPrevPage(-1);
        foreach (var cell in cells)
            panel.UIEvent(cell).onClick = _ => onClick(cell.GetSkillID());
    }

    /// <summary>The page that is shown stays, as far as the list still has it.</summary>
    public void Show(IReadOnlyList<SingleSkill> list, bool fromStart = false)
    {
        skills = list;
        pvSkillPage.SetPage(LastPage, fromStart ? 0 : -1);
    }

    private void OnSkillPageChanged(int page)
    {
        btnNext.Active = page < LastPage;
        btnBefore.Active = page > 0;
        for (var i = 0; i < cells.Length; i++)
        {
            var skill = skills.ElementAtOrDefault(page * cells.Length + i);
            cells[i].SetActive(skill is not null);
            if (skill is not null)
                showCell!(cells[i], skill);
        }
    }
}
