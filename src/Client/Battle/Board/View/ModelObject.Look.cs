using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Battle.Board;

public partial class ModelObject
{
    private const string OPACITY = "_Opacity";
    private const string ADD_COLOR = "_AddColor";
    private const string SATURATION = "_Saturation";

    /// <summary>Fully transparent.</summary>
    public bool isInvisible { get; private set; }

    public float currentAlpha
    {
        set => SetAlpha(value);
    }

    public void SetAlpha(float percent)
    {
        if (root is null)
            return;
        SetNumber(flat.Material, OPACITY, new Vector4(percent, 0, 0, 0));
        SetNumber(_3DMat_Mask, OPACITY, new Vector4(percent, 0, 0, 0));
        SetNumber(solid.Material, OPACITY, new Vector4(percent, 0, 0, 0));
        SetNumber(border.Material, OPACITY, new Vector4(percent, 0, 0, 0));
        isInvisible = percent == 0;
        UpdateModelShow();
    }

    public Material? GetMat() => flat.Material ?? solid.Material ?? _3DMat_Mask ?? border.Material;

    /// <summary>The opacity; -1 when nothing is shown.</summary>
    public float GetAlpha()
    {
        if (GetMat() is not { } material)
            return -1;
        if (material.Has(OPACITY))
            return material.GetFloat(OPACITY);
        Log.Warn("Material Wrong");
        return -1;
    }

    public void SetAddColor(Color color)
    {
        SetNumber(flat.Material, ADD_COLOR, new Vector4(color.R, color.G, color.B, color.A));
        SetNumber(border.Material, ADD_COLOR, new Vector4(color.R, color.G, color.B, color.A));
    }

    /// <summary>In colour, or grey.</summary>
    public void SetSatuState(bool active) => SetNumber(flat.Material, SATURATION, new Vector4(active ? 1 : 0, 0, 0, 0));

    /// <summary>The solid figure in its normal material, or in the one that it wears at the start of an animation.</summary>
    public void SetMasked(bool active)
    {
        if (_3DMat_Mask is not null && (active ? solid.Material : _3DMat_Mask) is { } material)
            solid.Wear(material);
    }

    public void SetFade(float alpha, float delayTime, float fadeTime)
    {
        if (GetMat() is not { } material)
            return;
        Host.Current.Tweens.Stop(material);
        if (alpha != GetAlpha())
            Fade(material, alpha, delayTime, fadeTime);
    }

    /// <summary>Several steps, each an opacity, a delay and a duration. A step's delay counts from the end of the one before.</summary>
    public void SetFade(IReadOnlyList<Vector3> steps)
    {
        if (GetMat() is not { } material)
            return;
        Host.Current.Tweens.Stop(material);
        for (var i = 0; i < steps.Count; i++)
        {
            var before = i == 0 ? 0 : steps[i - 1].Y + steps[i - 1].Z;
            Fade(material, steps[i].X, before + steps[i].Y, steps[i].Z);
        }
    }

    private static void SetNumber(Material? material, string property, Vector4 value)
    {
        if (material is null)
            return;
        if (material.Has(property))
            material.SetVector(property, value);
        else
            Log.Warn("Material Wrong");
    }

    private void Fade(Material material, float alpha, float delay, float time) =>
        Host.Current.Tweens.Value(material, GetAlpha, SetAlpha, alpha, time).SetDelay(delay);
}
