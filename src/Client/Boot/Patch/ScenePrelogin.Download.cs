/*
 * Brings the content up to date during the prelogin scene. coCheckAndDownloadBundle wraps
 * coUpdate, which unpacks, fetches the patch list and downloads, and hands back a Failure as its
 * coroutine result if a step goes wrong. The panel gets the matching text format before each long
 * step.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;

namespace Runemarch.Client.Boot;

public sealed partial class ScenePrelogin
{
    private const float ListSeconds = 30;
    private const int DownloadFrameRate = 60;

    /// <summary>Where the binder names no patch server, the content that came with the program counts.</summary>
    private IEnumerator coCheckAndDownloadBundle()
    {
        // LAN has to be set by now; a null here would throw.
        if (PYXPlugin.Instance.LAN!.patchURL is not { Length: > 0 } address)
            yield break;
        Hurry(true);
        // Kept in a variable, because the result is read from the same coroutine once it has
        // ended.
        var update = coUpdate((address.EndsWith('/') ? address : address + "/") + "android/");
        yield return update;
        Hurry(false);
        // The pattern doesn't match null, so an update without a failure simply runs on to the
        // end.
        if (PyxCoroutine.GetResult<Failure>(update) is var (text, mayRetry))
            yield return Stop(text.Read(), mayRetry);
    }

    private void Hurry(bool isOn)
    {
        Object.Host!.Device.KeepAwake = isOn;
        Object.Host.TargetFrameRate = isOn ? DownloadFrameRate : SceneSplash.UsualFrameRate;
    }

    /// <summary>Its result is a failure, or none.</summary>
    private IEnumerator coUpdate(string host)
    {
        var assets = PyxAssetManager.Instance;
        _panel.UpdateTextFmt(SystemText.Unpacking.Read());
        yield return assets.UnpackObjects();

        var list = new PatchList(host);
        // The wait is stepped by hand as a timer, so the loop ends with the list or after 30
        // seconds.
        for (var limit = new PyxWaitForSeconds(ListSeconds); !list.IsDone && limit.MoveNext();)
            yield return null;
        if (list.End() is not { } text)
        {
            yield return PyxCoroutine.Return(new Failure(SystemText.DownloadFailed));
            yield break;
        }
        if (PatchList.FindPatch(text, Product.Version) is not (> 0 and var patch))
        {
            yield return PyxCoroutine.Return(new Failure(SystemText.NoContent));
            yield break;
        }

        _panel.UpdateTextFmt(SystemText.Downloading.Read());
        yield return assets.CheckAndDownloadObjects(host, patch);
        // Of the failures here, only an incomplete download may be retried.
        if (assets.filesDownloaded < 0)
            yield return PyxCoroutine.Return(new Failure(SystemText.NoRoom));
        else if (assets.filesDownloaded != assets.filesDownloading)
            yield return PyxCoroutine.Return(new Failure(SystemText.DownloadFailed, MayRetry: true));
    }

    private sealed record Failure(SystemText Text, bool MayRetry = false);
}
