/*
 * Shows the player's runes, with modes for crafting and breaking. The base class rebuilds the list
 * with each redraw and asks IsListed about each rune, while the overrides here set the buttons,
 * the title's looks and the frame. The tutorial drives the same panel through onPanelTutorial.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>The player's runes.</summary>
public sealed class PanelRune : RuneShelf
{
    public const string PanelName = "Panel_rune";

    public SceneObject fxTitle_default = null!;
    public SceneObject fxTitle_craft = null!;

    protected override Color ModeColor => new(0, 0.667f, 1);

    public override void onPanelTutorial(int[] parm)
    {
        switch (parm)
        {
            case [1, ..]:
                // Goes straight to the mode, without the feature check, the sound and the 0.75
                // second lock of Toggle.
                SwitchMode(ePageMode.COMPOSE);
                break;
            case [2, ..]:
                pvCard.GoNextPage(1);
                break;
            case [3, ..]:
                ShowLessonRune();
                break;
            case [4, ..]:
                OnHero();
                break;
            case [5, ..]:
                AddFilter(EpicSwitch, (int)EnumSearchRuneFlags.zEpic);
                break;
        }
    }

    protected override void OnPanelEnable()
    {
        base.OnPanelEnable();
        PanelFrame.panelFrameMode = eFrameMode.Rune;
    }

    /// <summary>
    /// Crafting offers only runes that the player has none of: one with Count 2 is listed in NORMAL
    /// and DESTORY, but not in COMPOSE.
    /// </summary>
    protected override bool IsListed(IEquipment item) =>
        Mode == ePageMode.COMPOSE ? item is SingleRune { Count: 0, isQuest: false } : item.Count > 0;

    protected override void UpdateScreen()
    {
        // Checked with each redraw, so a feature unlocked meanwhile lights its button at the next
        // one.
        EnableButton(btnCraft, FunctionStateManager.FUNCTION_TYPE_MARK);
        EnableButton(btnDiscraft, FunctionStateManager.FUNCTION_TYPE_BREAK);
    }

    protected override void DressTitle()
    {
        var isUsual = Mode == ePageMode.NORMAL;
        (titleLabel.Color, titleLabel.HasGradient) = (isUsual ? paleYellow : Color.White, !isUsual);
        (fxTitle_default.Active, fxTitle_craft.Active) = (isUsual, !isUsual);
    }
}
