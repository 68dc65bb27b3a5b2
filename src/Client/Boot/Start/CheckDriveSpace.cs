using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>How many bytes are free where a path lies.</summary>
public static class CheckDriveSpace
{
    public static DriveInfo[] getDrives() => DriveInfo.GetDrives();

    public static decimal getPersistentFreeSpace() => getAvailableSpaceInBytes(Host.Current.Device.DataFolder);

    public static decimal getAvailableSpaceInBytes(DriveInfo drive) => getAvailableSpaceInBytes(drive.Name);

    /// <summary>Drives may lie inside each other: the innermost counts. 0 for a path on none.</summary>
    public static decimal getAvailableSpaceInBytes(string path) =>
        getDrives().Where(drive => path.StartsWith(drive.Name, StringComparison.Ordinal)).OrderBy(static drive => drive.Name.Length).LastOrDefault()?.AvailableFreeSpace ?? 0;
}
