using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

public enum EnumChestState
{
    LOCK = 0,
    OPEN = 1,
    WAIT = 2,
}

/// <summary>A chest that a match has brought: locked, waiting in the queue, or ready to be opened.</summary>
public sealed class ChestHandler : Component
{
    private const int EmptyText = 2;
    private const int LockedText = 6;
    private const int WaitingText = 9;
    private const float Bob = 10;

    public Sprite spTreasureBox = null!;
    public Label? lbLock;
    public Label? lbTime;
    public SceneObject? spTime;
    public Label? lbPrice;
    public Label? lbName;

    /// <summary>Copied onto the picture, where it shines while the chest is ready.</summary>
    public SceneObject? canOpenFxSource;
    public SceneObject? fxCountDown;
    public TweenAlpha? tweenCountDown;

    private SceneObject? canOpenFx;
    private Vector3? defaultBoxPos;

    /// <summary>0 for none.</summary>
    public byte ChestType { get; private set; }

    public int Price { get; set; }

    /// <summary>A type that the tables don't know looks like none.</summary>
    public void SetInfo(byte chestType, EnumChestState state)
    {
        ChestType = chestType;
        var row = GameData.Instance.GetChestData(chestType);
        var isReady = row is not null && state == EnumChestState.OPEN;
        canOpenFx?.Active = isReady;
        spTreasureBox.Object.Active = row is not null;
        lbName?.Text = row?.Name ?? Text(EmptyText);
        lbLock?.Object.Active = row is not null && !isReady;
        SetBobbing(isReady);
        if (row is null)
            return;
        PanelBase.SetUIIcon(spTreasureBox, IconDefineGameData.ICON_DEF_CHEST, isReady ? row.ShapeOpen : row.ShapeClose, resize: true);
        lbLock?.Text = Text(state == EnumChestState.WAIT ? WaitingText : LockedText);
        if (state != EnumChestState.LOCK)
            lbPrice?.Object.Active = !isReady;
    }

    public void SetTime(string time, bool isTime, bool isCountDown)
    {
        if (lbTime is null)
            return;
        lbTime.Text = time;
        spTime?.Active = isTime;
        fxCountDown?.Active = isCountDown;
        if (tweenCountDown is not { } blink || blink.Enabled == isCountDown)
            return;
        if (isCountDown)
            blink.PlayForward();
        else
            blink.ResetToBeginning();
        blink.Enabled = isCountDown;
    }

    public void SetPrice(string Price) => lbPrice?.Text = Price;

    protected override void OnCreated()
    {
        canOpenFx = canOpenFxSource?.Copy(spTreasureBox.Object);
        if (canOpenFx is not null)
            (canOpenFx.LocalPosition, canOpenFx.LocalScale, canOpenFx.Active) = (Vector3.Zero, Vector3.One, false);
    }

    internal static string Text(int number, string value = "") => GameData.GetUIString(PanelUiDefine.PANEL_PVP_REWARD, number, value);

    private void SetBobbing(bool bobs)
    {
        var picture = spTreasureBox.Object;
        var rest = defaultBoxPos ??= picture.LocalPosition;
        var tweens = picture.Host!.Tweens;
        if (tweens.IsRunning(picture) == bobs)
            return;
        tweens.Stop(picture);
        picture.LocalPosition = rest;
        if (bobs)
            picture.MoveLocalTo(1, rest.Y - Bob, 1).SetEase(Ease.InOutSine).SetLoops(-1, backAndForth: true);
    }
}
