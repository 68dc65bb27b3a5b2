using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Runemarch.Engine.Drawing;

namespace Runemarch.Desktop;

/// <summary>One number for all that decides how a frame looks: a window need not show the same picture again.</summary>
internal static class FrameLook
{
    public static int Of(Frame frame)
    {
        var look = new HashCode();
        look.Add(RuntimeHelpers.GetHashCode(frame));
        look.Add(frame.Version);
        foreach (ref readonly var pass in CollectionsMarshal.AsSpan(frame.Cameras))
        {
            look.Add(pass.ViewProjection);
            look.Add(pass.Viewport);
            look.Add(pass.Clears ? pass.ClearColor : default);
            look.Add(pass.BatchCount);
            for (var i = 0; i < (pass.Effects?.Count ?? 0); i++)
                Add(ref look, pass.Effects![i]);
        }
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(frame.Batches))
        {
            look.Add(batch.FirstIndex);
            look.Add(batch.IndexCount);
            look.Add(batch.Clip);
            Add(ref look, batch.Material);
        }
        return look.ToHashCode();
    }

    private static void Add(ref HashCode look, Material material)
    {
        look.Add(material.InstanceId);
        look.Add(material.Version);
        foreach (var (_, picture) in material.Pictures)
            look.Add(picture is null ? 0 : picture.IsDestroyed ? -1 : HashCode.Combine(picture.InstanceId, picture.Version));
    }
}
