using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A picture of the window, as a file among the game's data.</summary>
public static class ScreenPicture
{
    /// <summary>Result: the file's path; none when it hasn't come in time. An older file of that name never counts.</summary>
    public static IEnumerator coTake(string fileName, float longestWait)
    {
        var device = Host.Current.Device;
        var path = Path.Combine(device.DataFolder, fileName);
        if (device.DataFolder.Length == 0 || !TryRemove(path))
            yield break;
        device.SaveScreenshot(path);
        for (var end = Time.Now + longestWait; !File.Exists(path);)
        {
            if (Time.Now > end)
                yield break;
            yield return new PyxWaitForSeconds(0.1f);
        }
        yield return PyxCoroutine.Return(path);
    }

    private static bool TryRemove(string path)
    {
        try
        {
            File.Delete(path);
            return true;
        }
        catch (Exception obstacle) when (obstacle is IOException or UnauthorizedAccessException)
        {
            Log.Warn("{0} can't be replaced: {1}", path, obstacle.Message);
            return false;
        }
    }
}
