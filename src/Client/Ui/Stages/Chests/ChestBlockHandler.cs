using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A place in the queue of chests: empty, taken, or still to be bought.</summary>
public sealed class ChestBlockHandler : Component
{
    private const int FreeText = 3;
    private const int HintText = 4;
    private const int PriceText = 5;

    private static readonly Color usable = new(0.20392157f, 0.7921569f, 1);

    public ChestHandler TreasureBox = null!;
    public SceneObject blockOpen = null!;
    public SceneObject blockLock = null!;
    public Label lbTitle = null!;
    public Label lbOpen = null!;
    public Label lbLock = null!;
    public Sprite spTitle = null!;
    public SceneObject fxUnlock = null!;

    public bool Unlock { get; private set; }

    public SceneObject TreasureBoxTrans => TreasureBox.Object;

    /// <summary>The gold that one more place costs.</summary>
    internal static string PlacePrice => GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_CHEST_UNLOCK_SIZE_GOLD, 0).ToText();

    public void SetInfo(byte chestType, bool isOpen)
    {
        var isEmpty = chestType == 0;
        TreasureBox.Object.Active = !isEmpty;
        TreasureBox.SetInfo(chestType, isOpen ? EnumChestState.OPEN : EnumChestState.WAIT);
        lbTitle.Object.Active = lbOpen.Object.Active = isEmpty;
        if (isEmpty)
            (lbTitle.Text, lbOpen.Text) = (ChestHandler.Text(FreeText), ChestHandler.Text(HintText));
        else
            Get<Collider>()!.Enabled = true;
    }

    public void SetUnlock(bool unlock)
    {
        Unlock = blockOpen.Active = unlock;
        Get<Collider>()!.Enabled = blockLock.Active = !unlock;
        spTitle.Color = unlock ? usable : Color.Black;
        if (unlock)
            return;
        SetInfo(0, false);
        lbLock.Text = ChestHandler.Text(PriceText, PlacePrice);
    }

    public void SetTime(string time, bool isTime, bool isCountDown) => TreasureBox.SetTime(time, isTime, isCountDown);

    public void SetPrice(string price) => TreasureBox.SetPrice(price);

    /// <summary>The chest stands where it stood before the queue moved up.</summary>
    public void PrepareFillVacancyAnim(Vector3 startWorldPosition) => TreasureBoxTrans.Position = startWorldPosition;

    public void FillVacancyAnim() => TreasureBoxTrans.MoveLocalTo(Vector3.Zero, 0.5f).SetEase(Ease.OutCubic);

    public void EnabledLabel(bool val) => lbOpen.Enabled = lbTitle.Enabled = val;

    public void UnlockFx() => fxUnlock.Active = true;
}
