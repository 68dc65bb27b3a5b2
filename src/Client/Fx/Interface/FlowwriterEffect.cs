using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Lets the text of its label run from right to left, until its end has passed the label's own place.</summary>
public sealed class FlowwriterEffect : Component
{
    public delegate void WriterFinishDelegate();

    private const float FadeSeconds = 0.3f;

    public int MovePerSecond = 4000;
    public bool Loop;

    /// <summary>How far right of its place the text starts.</summary>
    public float mPanelLen = 1000;

    /// <summary>The bar that fades in and out with the text: unless set, the object above that is named like this, else the nearest UI panel.</summary>
    public SceneObject? runHorseLight;

    private Label? mLabel;
    private string? mText = "";
    private float mOffset;
    private float mStartX;
    private float mLableLen;
    private bool isEnd;
    private WriterFinishDelegate? onFinishCallback;

    public void ReStart(string? text, bool bloop)
    {
        mText = text;
        if (mLabel is null)
            return;
        isEnd = false;
        if (text is not null)
            FadeBar(1);
        MoveTo(mPanelLen);
        mLabel.Text = text ?? "";
        mLableLen = mLabel.Width;
        Loop = bloop;
    }

    public bool End() => isEnd;

    /// <summary>Skips the way in.</summary>
    public void ShowText() => mOffset = 0;

    public void SetFinishCallback(WriterFinishDelegate? callback) => onFinishCallback = callback;

    public void SetSpeed(int speed) => MovePerSecond = speed;

    public void setLen(float len) => mPanelLen = len;

    protected override void OnFrame()
    {
        if (isEnd)
            return;
        if (mLabel is null)
            FindLabel();
        var next = mOffset - (float)Time.Delta * MovePerSecond;
        MoveTo(mOffset > 0 ? Math.Max(0, next) : next);
        if (mOffset + mLableLen * 0.5f + 1 < 0)
            Finish();
    }

    private void FindLabel()
    {
        mLabel = Get<Label>()!;
        for (var above = Object.Parent; runHorseLight is null && above is not null; above = above.Parent)
        {
            if (above.Name == nameof(runHorseLight))
                runHorseLight = above;
        }
        runHorseLight ??= mLabel.Panel?.Object;
        (mStartX, mLableLen) = (Object.LocalPosition.X, mLabel.Width);
        if (!string.IsNullOrEmpty(mText))
            ReStart(mText, false);
        mText = "";
    }

    private void MoveTo(float offset)
    {
        mOffset = offset;
        Object.LocalPosition = Object.LocalPosition with { X = mStartX + offset };
    }

    private void Finish()
    {
        isEnd = true;
        FadeBar(0);
        onFinishCallback?.Invoke();
        if (Loop)
            (isEnd, mOffset) = (false, mPanelLen);
    }

    private void FadeBar(float alpha) => runHorseLight?.Get<UiPanel>()?.FadeTo(alpha, FadeSeconds);
}
