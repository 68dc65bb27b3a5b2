using System.Globalization;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Counts the number on its label towards another one, at a steady rate.</summary>
public sealed class AnimNumber : Component
{
    private const float Instant = 0.001f;

    /// <summary>Stands around the number when it has a "{0}".</summary>
    public string formatString = "";

    public int targetValue;

    private float m_value;
    private float m_durationPerNum = 0.01f;
    private Label? m_label;
    private (int Number, string Format, string Text) shown;

    public void SetBeginValue(int val)
    {
        targetValue = val;
        m_value = val;
    }

    /// <summary>How long the way to the present target takes.</summary>
    public void SetDuration(float val)
    {
        var way = MathF.Abs(targetValue - m_value);
        m_durationPerNum = way == 0 ? 0.01f : val / way;
    }

    protected override void OnEnabled()
    {
        m_value = targetValue;
        m_label = Get<Label>();
    }

    protected override void OnFrame()
    {
        if (m_label is not { } label)
        {
            Enabled = false;
            return;
        }
        Count();
        // A number at rest makes no new text in every frame.
        if (shown == ((int)m_value, formatString, label.Text))
            return;
        var number = ((int)m_value).ToString(CultureInfo.InvariantCulture);
        label.Text = formatString.Contains("{0}", StringComparison.Ordinal) ? formatString.Replace("{0}", number, StringComparison.Ordinal) : number;
        shown = ((int)m_value, formatString, label.Text);
    }

    private void Count()
    {
        var direction = targetValue.CompareTo((int)m_value);
        if (m_durationPerNum > Instant && direction != 0)
            m_value += direction * (float)Time.Delta / m_durationPerNum;
        if (m_durationPerNum <= Instant || direction == 0 || (m_value - targetValue) * direction > 0)
            m_value = targetValue;
    }
}
