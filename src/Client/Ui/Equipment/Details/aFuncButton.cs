using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>A button under an item's details: what it does, and what that costs or yields.</summary>
[SavedRecord]
public sealed class aFuncButton
{
    private static readonly Color disabledColor = new(0.4f, 0.4f, 0.4f);

    public SceneObject buttonObject = null!;
    public Collider btnFunc = null!;
    public Label lbName = null!;
    public Label lbCount = null!;
    public Sprite spIcon = null!;
    public Sprite spLock = null!;
    public Color lbNameColor = Color.White;
    public Color lbCountColor = Color.White;
    public SceneObject effect = null!;

    /// <summary>Under the button: a click on it while it is grey mustn't close the details.</summary>
    public SceneObject actionBlocker = null!;

    /// <summary>Whirls up where the button lands.</summary>
    public SceneObject fxDust = null!;

    /// <summary>Where it flies to while something is made.</summary>
    public Vector3 away;
    [NotSaved] public Vector3 originPos;

    public void SetActive(bool active) => buttonObject.Active = actionBlocker.Active = active;

    public void SetButtonText(string caption) => lbName.Text = caption;

    public void SetCountText(int count, string prefix) => lbCount.Text = prefix + count.ToText();

    public void SetCountTextEnable(bool enable) => lbCount.Enabled = enable;

    /// <param name="functionState">The feature is unlocked. A locked one takes clicks, to say what opens it.</param>
    public void SetEnable(bool enable, bool functionState)
    {
        var isUsable = enable && functionState;
        btnFunc.Enabled = enable || !functionState;
        (lbName.Color, lbCount.Color, spIcon.Color) = isUsable ? (lbNameColor, lbCountColor, Color.White) : (disabledColor, disabledColor, disabledColor);
        (spIcon.Object.Active, spLock.Object.Active, effect.Active) = (functionState, !functionState, isUsable);
    }

    public void SetEffectState(bool enable) => effect.LocalScale = enable ? Vector3.One : Vector3.Zero;
}
