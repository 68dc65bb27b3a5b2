using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A picture of the window, as a file among the game's data.</summary>
public static class ScreenPicture
{
    public const string SharedName = "Screenshot.png";

    /// <summary>Result: the file's path; none when it hasn't come in time. An older file of that name never counts.</summary>
    public static IEnumerator coTake(string fileName, float longestWait)
    {
        var device = Host.Current.Device;
        var path = Path.Combine(device.DataFolder, fileName);
        if (device.DataFolder.Length == 0 || !Try(path, () => File.Delete(path)))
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

    public static byte[]? Read(string path)
    {
        byte[]? picture = null;
        Try(path, () => picture = File.ReadAllBytes(path));
        return picture;
    }

    /// <summary>Gives the file's path, or none when it couldn't be written.</summary>
    public static string? Keep(string fileName, byte[] picture)
    {
        var folder = Host.Current.Device.DataFolder;
        var path = Path.Combine(folder, fileName);
        return folder.Length > 0 && Try(path, () => File.WriteAllBytes(path, picture)) ? path : null;
    }

    private static bool Try(string path, Action use)
    {
        try
        {
            use();
            return true;
        }
        catch (Exception obstacle) when (obstacle is IOException or UnauthorizedAccessException)
        {
            Log.Warn("{0} can't be used: {1}", path, obstacle.Message);
            return false;
        }
    }
}
