using System.Globalization;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Explains its widget while it is held: with a text of its own, or with the one behind the link under the finger.</summary>
public sealed class PYXShowTooltip : Component
{
    public PanelUiDefine UITypeID;

    /// <summary>Negative for a text that isn't in the tables.</summary>
    public int UIStringID = -1;

    public string text = "";
    public bool isShow = true;

    /// <summary>Which tooltip shows it; negative for the default one.</summary>
    public int tooltipIdentify = -1;

    /// <summary>Shows the tooltip at a place of this object instead of the finger's.</summary>
    public SceneObject? fixedPositionReference;
    public Vector3 offset;

    /// <summary>A text with links on the same object.</summary>
    public Label? lbText;

    /// <summary>A click on a link is under way; it shouldn't close the panel.</summary>
    [NotSaved] public bool isClickShow;

    private bool _showTip;

    public void SetUIStringID(int id) => (UIStringID, text) = (id, GameData.GetUIString(UITypeID, id));

    public void OnLongPressShowingTip(SceneObject go)
    {
        if (!isShow)
            return;
        if (fixedPositionReference.IsAlive())
            PYXTooltip.Show(tooltipIdentify, text, GetFixedPosition());
        else
            PYXTooltip.Show(tooltipIdentify, text);
        _showTip = true;
    }

    public void OnPressShowingTip(SceneObject btn, bool isPress)
    {
        if (isPress || !_showTip)
            return;
        _showTip = false;
        PYXTooltip.Hide(tooltipIdentify);
    }

    public void OnShowingTip(SceneObject go, bool state)
    {
        if (!isShow)
            return;
        if (state)
        {
            OnLongPressShowingTip(go);
            return;
        }
        if (PYXTooltip.IsVisible(tooltipIdentify))
            PYXTooltip.Hide(tooltipIdentify);
        _showTip = false;
    }

    public Vector3 GetFixedPosition() => fixedPositionReference.OrNull()?.ToWorldPoint(offset) ?? Vector3.Zero;

    protected override void OnStart()
    {
        lbText = lbText.OrNull() ?? Get<Label>();
        if (UIStringID >= 0)
            text = GameData.GetUIString(UITypeID, UIStringID);
        var listener = UIEventListener.Get(this);
        listener.onLongPress += OnLongPressShowingTip;
        listener.onPress += OnPressShowingTip;
    }

    protected override void OnFrame()
    {
        if (lbText is null || UIStringID >= 0)
            return;
        var input = Object.Host!.Input;
        var link = input.CurrentCamera is { } camera ? lbText.LinkAt(camera.ScreenToWorld(new Vector3(input.LastEventPosition, 0))) : null;
        if (link is not null)
        {
            var explanation = Explain(link);
            isClickShow = explanation == text;
            text = explanation;
        }
        else if (_showTip)
        {
            (isClickShow, text) = (false, "");
        }
    }

    /// <summary>"entry" of the explanations, or "group,entry" of any texts.</summary>
    private static string Explain(string link)
    {
        var parts = link.Split(',', StringSplitOptions.TrimEntries);
        if (!TryRead(parts[0], out var first))
            return "";
        if (parts.Length == 1)
            return GameData.GetUIString(PanelUiDefine.TOOLTIP_LABEL, first);
        return TryRead(parts[1], out var entry) ? GameData.GetUIString((PanelUiDefine)first, entry) : "";
    }

    private static bool TryRead(string text, out int number) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
}
