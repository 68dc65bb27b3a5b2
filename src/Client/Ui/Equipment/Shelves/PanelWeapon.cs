/*
 * Shows the player's weapons and adds to the shelf what only the inventory needs: the frame's
 * mode, the state of the craft button and of dropRent, and the colours of the title. The tutorial
 * can narrow the list to unique weapons and then open the first one.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>The player's weapons.</summary>
public sealed class PanelWeapon : WeaponShelf
{
    public const string PanelName = "Panel_weapon";

    private const int UniqueSwitch = 3;

    private static readonly Color orange = new(1, 0.525f, 0);

    public override void onPanelTutorial(int[] parm)
    {
        switch (parm)
        {
            case [1, ..]:
                AddFilter(UniqueSwitch, (int)EnumSearchWeaponFlags.zUnique);
                // The filter shortens the list, so the tutorial starts again from page 0.
                TurnToFirstPage();
                break;
            // Listed holds what the last redraw found; if that is nothing, the pattern fails and
            // no details open.
            case [2, ..] when Listed is [var first, ..]:
                ItemCells.ShowDetails(new ShowWeaponPram { ItemId = first.ID, ShowType = eShowType.EQUIP, count = first.Count });
                break;
        }
    }

    protected override void OnPanelEnable()
    {
        base.OnPanelEnable();
        PanelFrame.panelFrameMode = eFrameMode.Weapon;
    }

    protected override void UpdateScreen()
    {
        base.UpdateScreen();
        EnableButton(btnCraft, FunctionStateManager.FUNCTION_TYPE_MARK);
        dropRent.Object.Active = FunctionStateManager.Instance.CheckFunctionState(FunctionStateManager.FUNCTION_TYPE_RENT_WEAPON);
    }

    protected override void ColorTexts(Color color, bool isBack)
    {
        // Only the call with isBack set differs from the shelf: NORMAL has fixed colours, and the
        // other modes give the passed colour to the title and orange to lbCraft.
        if (!isBack)
            base.ColorTexts(color, isBack);
        else
            (titleLabel.Color, lbCraft.Color) = Mode == ePageMode.NORMAL ? (paleYellow, Color.White) : (color, orange);
    }
}
