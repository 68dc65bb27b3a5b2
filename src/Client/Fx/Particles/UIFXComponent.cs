/*
 * Ties an effect's materials to a widget and to the panel above it. OnStart finds both and
 * subscribes; from then on the widget's drawing sets the render queue, and changes of the panel or
 * of the widget's size lead to Clipping, which writes the window into the materials. Disabling
 * gives the renderer its earlier materials back, and destroying ends the subscriptions.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>Makes the effect on its object part of a list: drawn right after a widget, and cut off where the list's window ends.</summary>
public sealed class UIFXComponent : Component
{
    private const string CutByPicture = " (TextureClip)";
    private const string CutSoftly = " (World Clip)";

    private static readonly int ClipTex = ShaderProperty.Id("_ClipTex");
    private static readonly int ClipRange = ShaderProperty.Id("_ClipRange0");
    private static readonly int ClipArgs = ShaderProperty.Id("_ClipArgs0");

    /// <summary>The first widget on the object or below unless set.</summary>
    public Widget? refUI;

    public bool autoActiveRefUI;

    /// <summary>What the renderer gets back when this is disabled.</summary>
    public Material?[]? originMaterials;

    /// <summary>Destroyed when this is disabled.</summary>
    public Material?[]? instanceMaterials;

    private UiPanel? panel;
    private MaterialRenderer? ren;
    private Material[] materials = [];
    private int seenPose;

    /// <summary>
    /// The local box holds two opposite corners, X with Y and Z with W. Without a panel the result
    /// is an empty box.
    /// </summary>
    public static Box CalculatePanelBounds(UiPanel? p) =>
        p is { LocalBox: var box } ? new Box(new Vector3(box.X, box.Y, 0), new Vector3(box.Z, box.W, 0)).In(p.Object.ToWorld) : default;

    public void Clipping()
    {
        if (panel is not { Clips: true, Root: { } root })
            return;
        // Noted only when clipping is really done, so OnRender keeps trying while the panel has no
        // root or doesn't clip.
        seenPose = panel.Object.PoseVersion;
        var bounds = CalculatePanelBounds(panel);
        var (centre, half) = (bounds.Center, bounds.Size / 2);
        // Offset and scale that bring the window to -1..1: with centre 3 and half 2 they are -1.5
        // and 0.5, so the edges 1 and 5 become -1 and 1.
        var range = new Vector4(-centre.X / half.X, -centre.Y / half.Y, 1 / half.X, 1 / half.Y);
        // The root's scale brings the softness to world units: half 2, scale 0.01 and softness 20
        // give 2 / 0.2 = 10.
        var sharpness = half.AsVector2() / (root.Object.LocalScale.X * panel.ClipSoftness);
        var isSoft = panel.Clipping == Engine.Clipping.Soft;
        foreach (var material in materials)
        {
            // Has to come before the checks below, which ask the shader now in use for its
            // properties.
            UseTwin(material, isSoft ? CutSoftly : CutByPicture);
            if (material.Has(ClipRange))
                material.SetVector(ClipRange, range);
            if (isSoft && material.Has(ClipArgs))
                material.SetVector(ClipArgs, new Vector4(sharpness, 0, 1));
            if (!isSoft && material.Has(ClipTex))
                material.SetTexture(ClipTex, panel.ClipTexture);
        }
    }

    public void OnClipMove(UiPanel p)
    {
        if (p == panel)
            Clipping();
    }

    public void OnRender(Material mat)
    {
        // Keeps the materials in their order: a widget at 3000 puts them at 3000, 3001 and so on.
        for (var i = 0; i < materials.Length; i++)
            materials[i].Queue = mat.Queue + i;
        // A screen that slides as a whole rebuilds nothing and tells nobody.
        if (panel is not null && seenPose != panel.Object.PoseVersion)
            Clipping();
    }

    protected override void OnStart()
    {
        refUI ??= Object.GetBelow<Widget>();
        // Nothing has been subscribed yet and materials is still empty, so the component stays
        // idle.
        if (refUI is null || (panel = Object.GetAbove<UiPanel>()) is null)
            return;
        if (autoActiveRefUI)
            refUI.Object.Active = true;
        refUI.Drawn += OnRender;
        refUI.SizeChanged += Clipping;
        ren = Get<MaterialRenderer>();
        materials = [.. ren?.Materials.OfType<Material>() ?? []];
        panel.ClipMoved += OnClipMove;
        panel.GeometryRebuilt += Clipping;
        // Needs the panel and the filled materials, and sets the first window without waiting for
        // an event.
        Clipping();
    }

    protected override void OnDisabled()
    {
        if (originMaterials is not null)
        {
            if (ren is null || originMaterials.Length == 0)
                return;
            // The renderer lets go of the instances before they are destroyed below.
            ren.SharedMaterials = originMaterials;
            refUI?.Drawn -= OnRender;
        }
        foreach (var material in instanceMaterials ?? [])
            material?.Destroy();
        instanceMaterials = null;
    }

    protected override void OnDestroyed()
    {
        // Taking off a handler that is already gone, as after OnDisabled, does nothing.
        refUI?.Drawn -= OnRender;
        refUI?.SizeChanged -= Clipping;
        panel?.ClipMoved -= OnClipMove;
        panel?.GeometryRebuilt -= Clipping;
    }

    private static void UseTwin(Material material, string ending)
    {
        // A twin has no twin.
        if (!material.Shader.EndsWith(')') && Shaders.Find("Hidden/" + material.Shader + ending) is { } twin)
            material.Shader = twin;
    }
}
