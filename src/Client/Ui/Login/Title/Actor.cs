using System.Globalization;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

/// <summary>A figure of the board that stands upright in a screen, and plays its moves by the clock.</summary>
public sealed class Actor : Component
{
    /// <summary>Figures lie on the board with their feet below their cell's middle. The same turn sets them up again.</summary>
    private static readonly Vector3 upright = new(90, 180, 0);
    private static readonly Vector3 feet = new(0, 0.28f, 0);

    public string model = "";

    /// <summary>Seconds since it appeared, and moves: "0 walk, 2.5 attack".</summary>
    public string cues = "";

    private readonly Queue<(float At, string Move)> coming = [];
    private Animator? animator;
    private double since;

    protected override void OnStart()
    {
        if (PyxAssetManager.Instance.InstantiateObject("asset/model/" + model, Object) is not { } figure)
            return;
        figure.SetLayerBelow(Object.Layer);
        (figure.LocalEuler, figure.LocalPosition) = (upright, feet);
        animator = figure.Get<Animator>();
        // No two breathe in step.
        animator?.Speed = World.Current.Chance.Range(0.9f, 1.1f);
        Object.GetAbove<DrawWithWidget>()?.Refresh();
        since = Time.Now;
        foreach (var cue in cues.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(static cue => cue.Split(' ')))
            coming.Enqueue((float.Parse(cue[0], CultureInfo.InvariantCulture), cue[1]));
    }

    protected override void OnFrame()
    {
        while (coming.TryPeek(out var cue) && Time.Now - since >= cue.At)
            animator?.Play(coming.Dequeue().Move);
    }
}
