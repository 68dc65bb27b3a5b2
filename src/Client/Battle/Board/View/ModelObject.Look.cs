using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

public partial class ModelObject
{
    /// <summary>Fully transparent.</summary>
    public bool isInvisible { get; private set; }

    public float currentAlpha
    {
        set => SetAlpha(value);
    }

    public void SetAlpha(float percent)
    {
    }

    public float GetAlpha() => -1;

    public void SetAddColor(Color color)
    {
    }

    /// <summary>In colour, or grey.</summary>
    public void SetSatuState(bool active)
    {
    }

    public void SetFade(float alpha, float delayTime, float fadeTime)
    {
    }

    /// <summary>Several steps, each an opacity, a delay and a duration.</summary>
    public void SetFade(IReadOnlyList<Vector3> steps)
    {
    }
}
