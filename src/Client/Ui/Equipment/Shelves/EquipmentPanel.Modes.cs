using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>What the pages of an equipment screen list.</summary>
public enum ePageMode
{
    /// <summary>What the player has.</summary>
    NORMAL = 1,
    /// <summary>What can be crafted.</summary>
    COMPOSE = 2,
    /// <summary>What the player has, to choose from for breaking.</summary>
    DESTORY = 3,
}

// The three modes, their two buttons, and the counter of crafting material.
public abstract partial class EquipmentPanel
{
    /// <summary>Numbers of the texts of one mode.</summary>
    protected readonly record struct ModeTexts(int Title, int Craft, int Break);

    private const float SwitchSeconds = 0.75f;
    private const float CountSeconds = 1;

    private const int NormalHint = 207;
    private const int CraftHint = 221;
    private const int BreakHint = 222;

    public Label titleLabel = null!;
    public ButtonHandler btnCraft = null!;
    public Label lbCraft = null!;
    public ButtonHandler btnDiscraft = null!;
    public Label txtChip = null!;

    /// <summary>What a tap on a card does in this mode.</summary>
    public Label? lbHint;
    public PYXUIPlaysound seEnterMode = null!;
    public PYXUIPlaysound seLeaveMode = null!;

    private bool isSwitchingMode;
    private int _displayCrafting;
    private int _displayTotalCrafting;

    public ePageMode Mode { get; private set; } = ePageMode.NORMAL;

    /// <summary>The number that the counter shows.</summary>
    public int displayCrafting
    {
        get => _displayCrafting;
        set => txtChip.Text = (_displayCrafting = value).ToText();
    }

    protected abstract ModeTexts Texts { get; }

    protected virtual string Title => Text(Texts.Title);

    /// <summary>Whether crafting and breaking must be unlocked to look at their modes.</summary>
    protected virtual bool AsksFeatures => true;

    /// <summary>What the list of heroes is opened for.</summary>
    protected abstract ePanelHeroMode HeroList { get; }

    /// <summary>The mode is new, and its looks are on their way.</summary>
    protected virtual void OnModeChanged()
    {
    }

    protected void OnHero() => LobbyWays.Open("hero", new PanelHeroParm { PanelHeroMode = HeroList });

    protected void SwitchMode(ePageMode mode)
    {
        if (Mode == ePageMode.DESTORY)
            Kind.ClearChosen();
        Mode = mode;
        PlayModeChange();
        OnModeChanged();
        MarkUIDirty();
    }

    /// <summary>The button of a locked feature is grey.</summary>
    protected static void EnableButton(ButtonHandler button, int feature)
    {
        var isOn = FunctionStateManager.Instance.CheckFunctionState(feature);
        if (button.enable != isOn)
            button.enable = isOn;
    }

    private void BindModes()
    {
        UIEvent(btnCraft).onClick = _ => OnCraftButton();
        UIEvent(btnDiscraft).onClick = _ => OnBreakButton();
    }

    private void OnCraftButton()
    {
        if (Mode == ePageMode.DESTORY)
            OnClickBatchDestory();
        else
            Toggle(ePageMode.COMPOSE, FunctionStateManager.FUNCTION_TYPE_MARK);
    }

    private void OnBreakButton()
    {
        if (Mode == ePageMode.COMPOSE)
            OnHero();
        else
            Toggle(ePageMode.DESTORY, FunctionStateManager.FUNCTION_TYPE_BREAK);
    }

    private void Toggle(ePageMode target, int feature)
    {
        if ((AsksFeatures && !LobbyWays.Passes(feature)) || isSwitchingMode)
            return;
        isSwitchingMode = true;
        Tweens.Call(SwitchSeconds, () => isSwitchingMode = false, Object);
        var isEntering = Mode == ePageMode.NORMAL;
        (isEntering ? seEnterMode : seLeaveMode).Play();
        SwitchMode(isEntering ? target : ePageMode.NORMAL);
    }

    /// <summary>What the player will have when all that is chosen is broken.</summary>
    private void ShowCrafting()
    {
        Tweens.Stop(txtChip);
        displayCrafting = _displayTotalCrafting = PlayerGlobal.Instance.Crafting + Kind.GetChosen().Sum(static item => item.Division * item.Count);
    }

    private void UpdateCrafting(int value)
    {
        Tweens.Stop(txtChip);
        Tweens.Value(txtChip, () => displayCrafting, shown => displayCrafting = shown, value, CountSeconds);
    }
}
