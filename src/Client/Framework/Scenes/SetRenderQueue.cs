/*
 * Once, at its start, gives the object's renderer its own copy of the shared material with another
 * queue number, then switches itself off; the copy is destroyed with the component.
 */
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Framework;

/// <summary>Draws one object earlier or later than its material says.</summary>
public sealed class SetRenderQueue : Component
{
    public int renderQueue = 3000;

    private Material? mMat;

    protected override void OnStart()
    {
        if (Get<MaterialRenderer>() is { SharedMaterial: { } shared } renderer && shared.Queue != renderQueue)
        {
            // Changing the shared material itself would move every other object that draws with
            // it.
            mMat = shared.Copy();
            mMat.Queue = renderQueue;
            renderer.Material = mMat;
        }
        Enabled = false;
    }

    protected override void OnDestroyed() => mMat?.Destroy();
}
