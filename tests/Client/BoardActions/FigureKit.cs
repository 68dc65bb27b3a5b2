using MemoryPack;
using Runemarch.Client.Data;
using Runemarch.Engine;
using SkiaSharp;

namespace Runemarch.Tests.Client.BoardActions;

/// <summary>Figures with a few clips, and a picture of one pixel to wear.</summary>
internal static class FigureKit
{
    private const string PICTURE = "figures/picture";

    private static readonly string[] states = ["idle", "attack", "hit", "knockback", "into", "skill1", "skill2", "skill3", "skill4", "show", "walk", "die"];

    public static string NameOf(int hash) => Array.Find(states, state => Animator.Hash(state) == hash) ?? "?";

    public static ModelGameData Row(int id, string figure, float scale = 0, float place = 0) =>
        new() { id = id, AssetName = "figures/" + figure, MaterialName = PICTURE, Scale = scale, Pos = [0, 0, place] };

    public static Bundle Bundle()
    {
        using var pixel = new SKBitmap(1, 1);
        return Engine.Bundle.Read("figures", Engine.Bundle.Write(
        [
            (PICTURE, AssetKinds.Picture, pixel.Encode(SKEncodedImageFormat.Png, 100).ToArray()),
            Figure("flat", "idle", "attack", "into", "walk"),
            Figure("solid", "idle", "skill1"),
        ]))!;
    }

    // The animator stands on the root; the model is its first child and carries the mesh on a child of its own.
    private static (string, string, byte[]) Figure(string name, params string[] clips)
    {
        var root = new TemplateNode { Name = name, Components = [new TemplateComponent { Type = "Animator" }] };
        foreach (var clip in clips)
        {
            root.Components.Add(new TemplateComponent
            {
                Type = "Motion",
                Fields = [Field("Plays", clip), Field("Length", "0.5"), Field("Loops", clip is "idle" or "walk" ? "true" : "false")],
            });
        }
        var mesh = new TemplateNode { Name = "mesh", Components = [new TemplateComponent { Type = "FigureMesh" }] };
        var upright = new TemplateNode { Name = "lunge", Children = [new TemplateNode { Name = "upright" }] };
        var aim = new TemplateNode { Name = "aim", Components = [new TemplateComponent { Type = "FigureFacing" }], Children = [upright] };
        root.Children.Add(new TemplateNode { Name = "model", Children = [mesh, aim] });
        return ("figures/" + name, AssetKinds.Template, MemoryPackSerializer.Serialize(new TemplateData { Root = root }));
    }

    private static TemplateField Field(string path, string value) => new() { Path = path, Value = value };
}
