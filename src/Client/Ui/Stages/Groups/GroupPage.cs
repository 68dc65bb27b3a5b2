using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A page with a sign for each open group of stages. The hero in the middle plays the first stage of the chosen one.</summary>
public abstract class GroupPage : StagePage
{
    private const int EachWinText = 417;

    public InfoPageHandler infoPage = null!;
    public SceneObject btnBattleStart = null!;

    /// <summary>The chosen stage's place and who waits there.</summary>
    public StageIconHandler stageIcon = null!;

    private MenuColumn? _column;
    private bool _isHeroDisable;
    private int _selectGroup;

    /// <summary>The stage that a start would enter; null when no group is open.</summary>
    public SingleStage? ChosenStage => Stages.GetItem(FirstStageOf(_selectGroup));

    protected List<int> OpenGroups { get; private set; } = [];

    protected abstract int FightType { get; }

    /// <summary>Rows at the top of the column that stay hidden.</summary>
    protected abstract int BlankCount { get; }

    private protected MenuColumn Column => _column ??= MakeColumn();

    private int ChosenRow => BlankCount + Math.Max(0, OpenGroups.IndexOf(_selectGroup));

    protected override void InitEventListener()
    {
        base.InitEventListener();
        Column.Bind(OnGroupCmd);
        SetButtonText(btnBattleStart, GetUIString(StartText));
        UIEventListener.Get(btnBattleStart).onClick = OnBattleStart;
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
            return;
        Carousel.isLockHero = false;
        _selectGroup = 0;
        Column.Reset();
        _ = CoroutineWorker / coInit();
    }

    protected override void OnPanelDirty()
    {
        var before = ChosenRow;
        FindGroups();
        if (ChosenRow != before && !_isHeroDisable)
            Column.Choose(ChosenRow);
        foreach (var (index, row) in Column.Rows.Index())
        {
            var stage = Stages.GetItem(FirstStageOf(OpenGroups.ElementAtOrDefault(index - BlankCount)));
            row.SetActive(stage is not null);
            if (stage is null)
                continue;
            row.text = stage.Name;
            row.enable = Stages.IsStageOpen(stage.ID);
        }
        ShowChosenStage();
    }

    protected override void HeroButtonUpdate()
    {
        if (Carousel.IsSwipeing())
        {
            HideHeroButtons();
            return;
        }
        if (CentreHero is not { } hero)
            return;
        if (_isHeroDisable == hero.isEnablePVE)
            SlideColumn();
        if (hero.isEnablePVE && OpenGroups.Count > 0)
            HeroButtonAnim.ShowGroupOnly(StartGroup);
        else
            HideHeroButtons();
    }

    private protected abstract MenuColumn MakeColumn();

    protected abstract List<int> GetOpenGroups();

    /// <summary>The page comes in.</summary>
    protected abstract IEnumerator coInit();

    protected abstract void UpdateInfo(SingleStage? stage);

    /// <summary>The column comes in for a hero who may play stages, and says whether it did.</summary>
    protected bool Open(SceneObject content)
    {
        content.Active = true;
        FadeIn(content);
        FindGroups();
        ForgetEnergy();
        SlideColumn();
        return !_isHeroDisable;
    }

    protected IEnumerator coRequestBattle()
    {
        if (ChosenStage is { } stage)
            yield return coStartStage(stage.ID, FightType);
    }

    protected void ShowInfoPage(Func<SingleStage, InfoPageHandler.Info[]> chapters, params InfoPageHandler.Reward[] cards)
    {
        if (StageToExplain(FirstStageOf(_selectGroup)) is not { } stage)
            return;
        infoPage.SetInfo(stage.Name, chapters(stage), cards, null);
        infoPage.Show();
    }

    /// <summary>The choice stays as long as its group is open: what starts is what is marked.</summary>
    private void FindGroups()
    {
        OpenGroups = GetOpenGroups();
        if (!OpenGroups.Contains(_selectGroup))
            _selectGroup = OpenGroups.FirstOrDefault();
    }

    private void SlideColumn()
    {
        _isHeroDisable = CentreHero is not { isEnablePVE: true };
        if (_isHeroDisable)
            Column.SlideOut(ChosenRow);
        else
            Column.SlideIn(ChosenRow, BlankCount);
    }

    private void ShowChosenStage()
    {
        var stage = ChosenStage;
        selectIndicator.Active = stageIcon.Object.Active = lbInfoText.Object.Parent!.Active = stage is not null;
        if (stage is not null)
        {
            stageIcon.ShowPlace(stage.ID, FightType);
            lbInfoText.Text = $"{GoalOf(stage)}\n{PrizesOf(stage)}";
        }
        UpdateInfo(stage);
    }

    /// <summary>What each win brings.</summary>
    private string PrizesOf(SingleStage stage)
    {
        var prizes = stage.WinRewardType.Index()
            .Where(static prize => prize.Item != GameDef.REWARD_TYPE_NONE)
            .Select(prize => (GameData.GetRewardName(prize.Item, stage.WinRewardID[prize.Index]), stage.WinRewardNum[prize.Index]))
            .Prepend((GameData.GetRewardName(GameDef.REWARD_TYPE_MONEY, 0), stage.WinMoney));
        return GetUIString(EachWinText, string.Join(", ", prizes.Select(static prize => FormattableString.Invariant($"{prize.Item1} x {prize.Item2}"))));
    }

    private void OnGroupCmd(int row)
    {
        if (OpenGroups.ElementAtOrDefault(row - BlankCount) is not (> 0 and var group))
            return;
        _selectGroup = group;
        Column.Choose(row);
        ShowChosenStage();
    }

    private void OnBattleStart(SceneObject btn)
    {
        if (IsAtRest)
            _ = CoroutineWorker + coRequestBattle();
    }
}
