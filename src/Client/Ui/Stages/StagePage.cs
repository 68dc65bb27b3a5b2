using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A page of stages against the computer: they cost energy, so it shows how much there is.</summary>
public abstract class StagePage : LobbyPage
{
    protected const string NoCost = "-";
    protected const int StartGroup = 4;

    public Label lbPlayerEnergy = null!;
    public UIEnergyWater uiEnergyWater = null!;
    public SceneObject btnPopEnergy = null!;

    /// <summary>Marks the chosen row of the page's column.</summary>
    public SceneObject selectIndicator = null!;

    /// <summary>What wins the chosen stage.</summary>
    public Label lbInfoText = null!;

    private int _targetEnergy = -1;

    protected override void InitEventListener() => UIEvent(btnPopEnergy).runClick = MsgboxCase.showPopEnergy;

    protected override void Poll()
    {
        HeroButtonUpdate();
        UpdateEnergy();
    }

    protected abstract void HeroButtonUpdate();

    protected void ForgetEnergy() => _targetEnergy = -1;

    protected void UpdateEnergy()
    {
        var player = PlayerGlobal.Instance;
        if (_targetEnergy == player.Energy)
            return;
        _targetEnergy = player.Energy;
        lbPlayerEnergy.Text = FormattableString.Invariant($"{_targetEnergy}/{player.MaxEnergy}");
        uiEnergyWater.SetValue(player.GetEnergyPercent());
    }

    protected static string CostOf(SingleStage stage) => stage.CostAP.ToText();

    protected string? GoalOf(SingleStage? stage) => stage?.Description is [> 0 and var goal, ..] ? GetUIString(goal) : null;

    /// <summary>A group stands for its first stage; 0 when it has none.</summary>
    protected static int FirstStageOf(int group) => group > 0 && Stages.GetItemsByGroup(group) is [var first, ..] ? first.ID : 0;

    /// <summary>The stage that a help page is about.</summary>
    protected static SingleStage? StageToExplain(int stageID)
    {
        var stage = Stages.GetItem(stageID);
        if (stage is null)
            Log.Warn("stageInfo {0} = NULL!!", stageID);
        return stage;
    }

    /// <summary>The chapters that a stage brings along; empty ones when it has too few.</summary>
    protected InfoPageHandler.Info[] ChaptersOf(SingleStage stage, int count)
    {
        if (stage.Description.Length >= count)
            return Chapters(stage.Description[..count]);
        Log.Warn("stageInfo Descriptio is too SMALL!!");
        return EmptyChapters(count);
    }

    protected static InfoPageHandler.Reward DropCard(int drop, float x, float y = -210) =>
        new(PrizeChapter, GameDef.REWARD_TYPE_DROP, drop, -1, new Vector2(x, y), 1);

    protected static void FadeIn(SceneObject content)
    {
        const float dim = 0.1f;
        const float seconds = 0.1f;
        var panel = content.Get<UiPanel>()!;
        panel.Alpha = dim;
        panel.FadeTo(1, seconds);
    }
}
