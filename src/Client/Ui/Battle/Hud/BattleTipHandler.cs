using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>A short explanation on a ground that fits it.</summary>
public sealed class BattleTipHandler : Component
{
    private const int Margin = 18;

    public Label lbDescription = null!;
    public Sprite background = null!;

    /// <param name="type">Group of the text; it makes no difference to the look.</param>
    public void SetTip(int type, string text)
    {
        lbDescription.Text = text;
        Fit();
    }

    /// <summary>Which corner of the text stands at the tip's place.</summary>
    public void SetPivot(Pivot pivot)
    {
        lbDescription.Pivot = pivot;
        Fit();
    }

    public void SetActive(bool active) => Object.Active = active;

    private void Fit()
    {
        background.Pivot = lbDescription.Pivot;
        background.SetSize(lbDescription.Width + 2 * Margin, lbDescription.Height + 2 * Margin);
        var way = lbDescription.PivotOffset * 2 - Vector2.One;
        background.Object.LocalPosition = lbDescription.Object.LocalPosition + new Vector3(way.X * Margin, way.Y * Margin, 0);
    }
}
