using Runemarch.Client.Data;

namespace Runemarch.Client.Boot;

/// <summary>The texts that the program carries itself, for the time before the content is there.</summary>
public enum SystemText
{
    Accept = 1,
    Refuse = 2,
    Starting = 3,
    DownloadFailed = 4,
    NoContent = 5,
    Downloading = 6,
    NoServices = 7,
    AskStorage = 8,
    AskStorageAgain = 9,
    NoRoom = 11,
    LargeDownload = 12,
    Allow = 13,
    StorageDenied = 14,
    OpenSettings = 15,
    Unpacking = 16,
    TapToRetry = 200,
    StartAnew = 201,
    GoOn = 202,
    Quit = 203,
    SettingsDamaged = 204,
    PlayersDamaged = 205,
    NothingIsKept = 206,
    FolderInUse = 207,
    NoOwnServer = 208,
    SettingsDamagedToo = 209,
}

public static class SystemTexts
{
    public static string Read(this SystemText text) => GameDataInternal.Instance.GetSystemString((int)text);

    public static string Read(this SystemText text, string value) => GameDataInternal.Instance.GetSystemString((int)text, value);
}

/// <summary>What the program has met before the game began, and the player must read.</summary>
/// <param name="Value">Stands in the text: a file, a folder.</param>
/// <param name="IsFinal">The game can't go on.</param>
public sealed record StartTrouble(SystemText Text, string Value, bool IsFinal = false);
