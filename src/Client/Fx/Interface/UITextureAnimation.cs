using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>Shows pictures one after the other, in the order of their names. The time chooses the picture, so a slow frame skips some.</summary>
public class UITextureAnimation : Component
{
    public Picture? uiTexture;
    public Texture[] textures = [];
    public int fps = 30;
    public bool loop = true;

    protected double startTime;

    /// <summary>Pictures since the start, however many there are.</summary>
    protected int FramesPassed => (int)Math.Floor((Time.Now - startTime) * fps);

    protected sealed override void OnEnabled() => OnEnableDo();

    protected sealed override void OnStart()
    {
        Array.Sort(textures, static (a, b) => string.CompareOrdinal(a.Name, b.Name));
        StartDo();
    }

    protected sealed override void OnFrame()
    {
        if (textures.Length > 0)
            UpdateDo();
    }

    protected virtual void StartDo()
    {
    }

    protected virtual void OnEnableDo() => startTime = Time.Now;

    protected virtual void UpdateDo()
    {
        var frame = FramesPassed;
        if (!loop && frame >= textures.Length)
            Enabled = false;
        else
            uiTexture?.Texture = textures[frame % textures.Length];
    }

    /// <summary>From one picture to another, both included.</summary>
    public struct Frames(int _begin, int _end)
    {
        public int begin = _begin;
        public int end = _end;

        public readonly int Length => Math.Abs(end - begin) + 1;

        public readonly int Direction => end < begin ? -1 : 1;
    }
}
