using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Shows the cells of a picture in turn, up each column from the left. All sheets of one speed keep step, shown or not.</summary>
public sealed class UITextureSheetAnim : Component
{
    public int xCount = 2;
    public int yCount = 2;
    public int startFrame;

    /// <summary>Cells a second.</summary>
    public float speed = 1;

    /// <summary>The one on the same object unless set.</summary>
    public Picture? uitex;

    private int m_frame = -1;

    public int GetFrame() => (int)((startFrame + (long)Math.Floor(Time.Now * speed)) % (xCount * yCount));

    /// <summary>Left, bottom, width and height in 0..1.</summary>
    public Vector4 GetRect(int frame) => new(frame / yCount / (float)xCount, frame % yCount / (float)yCount, 1f / xCount, 1f / yCount);

    protected override void OnFrame()
    {
        uitex ??= Get<Picture>();
        var frame = GetFrame();
        if (uitex is null || frame == m_frame)
            return;
        uitex.Part = GetRect(frame);
        m_frame = frame;
    }
}

/// <summary>Marks a picture that shows a film; it does nothing itself.</summary>
public sealed class PlayUITextureMovie : Component;
