/*
 * Drives the start screen's status text, progress bar, question about a large download and failure
 * box. It doesn't get told about progress: a coroutine polls PyxAssetManager each frame and passes
 * the byte counts to ShowProgress, which writes the text and moves the bar. ScenePrelogin supplies
 * the text format, and a tap on the text or the failure box goes back to that scene. The answer to
 * the question travels through forceDownload on the asset manager.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>Says what the start is doing, shows a download's progress, and asks before a large one.</summary>
public sealed class PanelInit : PanelBase
{
    private const float BarEnd = 280;
    private const float MarkerSeconds = 0.1f;
    private const float MarkerStretch = 6;

    public Label lbTip = null!;
    public SceneObject loadingBorder = null!;
    public UIBasicSprite[] loadingFill = [];
    public SceneObject loadingFillPoint = null!;
    public SceneObject comfirmMsgbox = null!;

    /// <summary>Accept, refuse.</summary>
    public SceneObject[] comfirmBtn = [];
    public Label comfirmText = null!;

    /// <summary>A box behind the status text of a failure, and what to do about that.</summary>
    public SceneObject failure = null!;
    public Label lbWayOn = null!;

    /// <summary>
    /// Takes three values in this order: the fraction done, the size done and the whole size.
    /// </summary>
    private string _tipfmt = "";

    /// <summary>
    /// Null while another scene is current. Then taps do nothing and the progress coroutine isn't
    /// started.
    /// </summary>
    private static ScenePrelogin? Scene => SceneController.Instance.CurScene as ScenePrelogin;

    /// <summary>
    /// Callers take the level from the whole size and use it for both numbers, so that they share a
    /// unit.
    /// </summary>
    public static int GetSizeLevel(int bytes) => bytes < 1000 ? 0 : bytes < 1_024_000 ? 1 : 2;

    /// <summary>With one decimal that is cut, not rounded.</summary>
    public static string GetSizeString(int bytes, int level)
    {
        // Level 1 gives 1024 and level 2 gives 1,048,576. At level 2, 2,000,000 bytes are 1 whole
        // and 951,424 left over, which reads "1.9 MB".
        var unit = 1 << (10 * level);
        return level == 0 ? $"{bytes} B" : $"{bytes / unit}.{(long)(bytes % unit) * 10 / unit} {(level == 1 ? "KB" : "MB")}";
    }

    public static string GetTimeString(int milliseconds)
    {
        var time = TimeSpan.FromMilliseconds(milliseconds);
        // 65,000 ms gives "1:05" and 3,725,000 ms gives "1:02:05". Hours come from the total, so a
        // day and an hour shows as 25.
        return time.TotalHours < 1 ? $"{time.Minutes}:{time.Seconds:D2}" : $"{(int)time.TotalHours}:{time.Minutes:D2}:{time.Seconds:D2}";
    }

    public void UpdateText(string text)
    {
        lbTip.Text = text;
        failure.Active = false;
    }

    /// <summary>
    /// Shows nothing by itself; the format is used when progress is next drawn.
    /// </summary>
    public void UpdateTextFmt(string format) => _tipfmt = format;

    public void ShowFailure(string text, bool mayRetry)
    {
        // Has to come before the box is shown, because UpdateText hides it.
        UpdateText(text);
        lbWayOn.Text = (mayRetry ? SystemText.TapToRetry : SystemText.StartAnew).Read();
        loadingBorder.Active = false;
        failure.Active = true;
    }

    protected override void OnPanelAwake()
    {
        UIEvent(lbTip).onClick = UIEvent(failure).onClick = OnClickText;
        foreach (var button in comfirmBtn)
        {
            // True for the accepting button and false for the other; OnComfirmDownload tells them
            // apart by this alone.
            UIEvent(button).parameter = button == comfirmBtn[0];
            UIEvent(button).onClick = OnComfirmDownload;
        }
        loadingBorder.Active = comfirmMsgbox.Active = false;
    }

    protected override void OnPanelStart()
    {
        _tipfmt = SystemText.Downloading.Read();
        UpdateText(SystemText.Starting.Read());
        comfirmText.Text = SystemText.LargeDownload.Read();
        SetButtonText(comfirmBtn[0], SystemText.Accept.Read());
        SetButtonText(comfirmBtn[1], SystemText.Refuse.Read());
        if (Scene is not null)
            CoroutineWorker.AddParalleledTask(coUpdateDownloadProgress());
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    private static void OnClickText(SceneObject text) => Scene?.OnContinueDownload();

    private void OnComfirmDownload(SceneObject button)
    {
        if (UIEvent(button).parameter is false)
        {
            Object.Host!.Quit();
            return;
        }
        // The flag keeps coUpdateDownloadProgress from asking again, and hiding the box ends its
        // wait.
        PyxAssetManager.Instance.forceDownload = true;
        comfirmMsgbox.Active = false;
        lbTip.Object.Active = true;
    }

    private IEnumerator coUpdateDownloadProgress()
    {
        var assets = PyxAssetManager.Instance;
        // No real percent is -1, so the first call moves the bar even at 0.
        for (var shownPercent = -1; ;)
        {
            if (assets.timesDownloading != 0)
            {
                shownPercent = ShowProgress(assets.bytesDownloaded, assets.bytesDownloading, shownPercent);
            }
            else if (assets is { forceDownload: false, filesDownloaded: >= 0, bytesDownloading: >= PyxAssetManager.FORCE_DOWNLOAD_SIZE })
            {
                lbTip.Object.Active = false;
                comfirmMsgbox.Active = true;
                // Holds the loop until OnComfirmDownload hides the box.
                while (comfirmMsgbox.Active)
                    yield return null;
            }
            yield return null;
        }
    }

    /// <summary>The text follows every byte, the bar every percent. Gives the percent.</summary>
    private int ShowProgress(int done, int all, int shownPercent)
    {
        var level = GetSizeLevel(all);
        // For 2,345 of 10,000 bytes this is 234: the text gets 0.234 and the percent is 23. An
        // empty download counts as 0 and avoids a division by zero.
        var perMille = all == 0 ? 0 : (int)((long)done * 1000 / all);
        var fraction = perMille / 1000f;
        UpdateText(Log.Format(_tipfmt, fraction, GetSizeString(done, level), GetSizeString(all, level)));
        // Moving the bar only on a new percent lets the marker's short tweens run instead of
        // starting them again each frame.
        if (perMille / 10 != shownPercent)
            MoveBar(fraction);
        return perMille / 10;
    }

    private void MoveBar(float fraction)
    {
        // The first move shows the bar and sets the marker at its left end, so that it glides in
        // from there.
        if (!loadingBorder.Active)
        {
            loadingBorder.Active = true;
            loadingFillPoint.LocalPosition = loadingFillPoint.LocalPosition with { X = -BarEnd };
            loadingFillPoint.LocalScale = loadingFillPoint.LocalScale with { X = MarkerStretch };
        }
        // Ends the marker's last move before a new one starts, or two would pull at it together.
        Object.Host!.Tweens.StopAll();
        foreach (var fill in loadingFill)
            fill.fillAmount = fraction;
        // The bar runs from -280 to 280: a fraction of 0.25 puts the marker at -140.
        loadingFillPoint.MoveLocalTo(0, -BarEnd + 2 * BarEnd * fraction, MarkerSeconds);
        // Grows with the fraction and stops at 1: 0.1 gives 0.6, and from one sixth on it has full
        // size.
        loadingFillPoint.ScaleTo(0, Math.Min(1, MarkerStretch * fraction), MarkerSeconds);
    }
}
