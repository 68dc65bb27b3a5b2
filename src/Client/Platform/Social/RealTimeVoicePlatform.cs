/*
 * Keeps a local copy of voice hosts' profiles by host ID and exchanges them with the voice
 * plug-in. CheckHostInfo and SyncAllHostInfo only ask; the answers arrive as messages, which the
 * constructor ties to handlers that fill _allHostInfo and then raise an event. Edits go the other
 * way: SetHostInfo changes the local copy, and CommitHostInfo must follow to send it. The table
 * texts drives cutting, sending and reading alike, so the three stay in step.
 */
using System.Text.Json.Nodes;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

public interface IVoiceHostSdk
{
    void CheckHostInfo(string hostID);

    /// <summary>
    /// The information is a JSON object with one text for each tag in the table texts; version and
    /// photos are not in it.
    /// </summary>
    void CommitHostInfo(string hostID, string information);

    void SyncAllHostInfo();

    void DeleteRecentImage(string downloadKey);
}

/// <summary>What a host of the voice service says about themselves.</summary>
public sealed class HostInfo
{
    public string height = "";
    public string weight = "";
    public string measurements = "";
    public string like = "";
    public string area = "";
    public string loverType = "";
    public string signature = "";
    /// <summary>
    /// Compared with the version in a host's message to see whether the stored profile is still
    /// current. 0 stands for an empty profile.
    /// </summary>
    public int version;

    /// <summary>Each is the host's id, a slash and a picture's key.</summary>
    public List<string> photoList = [];
}

/// <summary>Keeps the profiles of the voice service's hosts. An event that nobody listens to is no fault here.</summary>
public sealed class RealTimeVoicePlatform : SdkPlatform<RealTimeVoicePlatform>
{
    public const string REAL_TIME_VOICE_PLATFORM_SEND_HOST_INFO = "1";
    public const string REAL_TIME_VOICE_PLATFORM_SYNC_ALL_HOST_INFO = "2";
    public const string REAL_TIME_VOICE_PLATFORM_COMMIT_INFO_RESULT = "3";
    public const string REAL_TIME_VOICE_PLATFORM_DELETE_RECENT_IMAGE_RESULT = "4";

    public const string Tag_Height = "height";
    public const string Tag_Weight = "weight";
    public const string Tag_Measurements = "measurements";
    public const string Tag_Like = "like";
    public const string Tag_Area = "area";
    public const string Tag_LoverType = "loverType";
    public const string Tag_Signature = "signature";

    public const int Length_Normal = 16;
    public const int Length_Signature = 100;

    /// <summary>
    /// One row for each text of a profile: its JSON tag, its greatest length in chars and the way
    /// to its field. A new text needs a row here, or it is neither cut, sent nor read.
    /// </summary>
    private static readonly (string Tag, int Longest, TextOf Of)[] texts =
    [
        (Tag_Height, Length_Normal, static info => ref info.height),
        (Tag_Weight, Length_Normal, static info => ref info.weight),
        (Tag_Measurements, Length_Normal, static info => ref info.measurements),
        (Tag_Like, Length_Normal, static info => ref info.like),
        (Tag_Area, Length_Normal, static info => ref info.area),
        (Tag_LoverType, Length_Normal, static info => ref info.loverType),
        (Tag_Signature, Length_Signature, static info => ref info.signature),
    ];

    public dEventProcess? doEventHostInfoUpdated;
    public dEventProcess? doEventCommitInfoSuccess;
    public dEventProcess? doEventCommitInfoFail;
    public dEventProcess? doEventSyncAllHostInfoDone;
    public dEventProcess? doEventDeleteRecentImageSuccess;
    public dEventProcess? doEventDeleteRecentImageFail;

    private Dictionary<string, HostInfo> _allHostInfo = [];

    public RealTimeVoicePlatform()
    {
        Messages[REAL_TIME_VOICE_PLATFORM_SEND_HOST_INFO] = MsgProcessHostInfo;
        Messages[REAL_TIME_VOICE_PLATFORM_SYNC_ALL_HOST_INFO] = MsgProcessAllHostInfo;
        // Only 1 is a success; another number raises the fail event.
        Messages[REAL_TIME_VOICE_PLATFORM_COMMIT_INFO_RESULT] = args => (NumberAt(args, 0) == 1 ? doEventCommitInfoSuccess : doEventCommitInfoFail)?.Invoke();
        Messages[REAL_TIME_VOICE_PLATFORM_DELETE_RECENT_IMAGE_RESULT] =
            args => (NumberAt(args, 0) == 1 ? doEventDeleteRecentImageSuccess : doEventDeleteRecentImageFail)?.Invoke();
    }

    /// <summary>
    /// Returns a reference to the field itself, so one lambda serves for reading and for writing. A
    /// Func could not return by reference.
    /// </summary>
    private delegate ref string TextOf(HostInfo info);

    private static IVoiceHostSdk Service => Sdk<IVoiceHostSdk>.Current;

    /// <summary>
    /// Changes the given object and returns that same one. Math.Min keeps the range inside the
    /// text: with a limit of 16, 20 chars become 16 and 3 stay 3.
    /// </summary>
    public static HostInfo CutInfoLength(HostInfo info)
    {
        foreach (var (_, longest, of) in texts)
            of(info) = of(info)[..Math.Min(longest, of(info).Length)];
        return info;
    }

    /// <summary>Asks for the profile, and says whether an earlier one is here.</summary>
    public bool CheckHostInfo(string hostID)
    {
        Service.CheckHostInfo(hostID);
        return _allHostInfo.ContainsKey(hostID);
    }

    /// <summary>
    /// Each call also asks the service anew, so the profile returned may be older than the answer
    /// to come. On null, wait for doEventHostInfoUpdated and call again.
    /// </summary>
    public HostInfo? GetHostInfo(string hostID) => CheckHostInfo(hostID) ? _allHostInfo[hostID] : null;

    public void SetHostInfo(string hostID, HostInfo info)
    {
        // A host that is not known yet is ignored. The whole object is swapped, with its version
        // and photoList; the overload with seven texts keeps those two.
        if (_allHostInfo.ContainsKey(hostID))
            _allHostInfo[hostID] = CutInfoLength(info);
    }

    public void SetHostInfo(string hostID, string height, string weight, string measurements, string like, string area, string loverType, string signature)
    {
        if (!_allHostInfo.TryGetValue(hostID, out var info))
            return;
        (info.height, info.weight, info.measurements, info.like, info.area, info.loverType, info.signature) = (height, weight, measurements, like, area, loverType, signature);
        CutInfoLength(info);
    }

    public void CommitHostInfo(string hostID)
    {
        if (!_allHostInfo.TryGetValue(hostID, out var info))
            return;
        var information = new JsonObject();
        foreach (var (tag, _, of) in texts)
            information[tag] = of(info);
        Service.CommitHostInfo(hostID, information.ToJsonString());
    }

    public void SyncAllHostInfo() => Service.SyncAllHostInfo();

    public List<string> GetRecentImageURLList(string hostID) => PhotosOf(hostID).ConvertAll(static photo => $"{ZelkFunction.GetDSSDownloadURL()}/{photo}");

    /// <summary>
    /// The index counts within photoList, in the order of GetRecentImageURLList. An unknown host or
    /// an index out of range, negative ones included, does nothing.
    /// </summary>
    public void DeleteRecentImage(string hostID, int index)
    {
        if (PhotosOf(hostID).ElementAtOrDefault(index) is { } photo)
            DeleteRecentImage(photo);
    }

    public void DeleteRecentImage(string downloadKey) => Service.DeleteRecentImage(downloadKey);

    /// <summary>
    /// Serves both messages: the one for all hosts passes JSON nodes, the one for a single host
    /// passes texts, which C# converts to JsonNode by itself. Photos are read even if the
    /// information is empty; the texts then stay empty.
    /// </summary>
    private static HostInfo Read(string hostID, int version, JsonNode? information, JsonNode? pictures)
    {
        var info = new HostInfo { version = version };
        if (Strictly.Object(information) is { Count: > 0 } given)
        {
            foreach (var (tag, _, of) in texts)
                of(info) = Strictly.Text(given[tag]);
        }
        foreach (var key in Strictly.Array(pictures).Select(Strictly.Text))
        {
            Log.Info("zelk:{0}", key);
            info.photoList.Add($"{hostID}/{key}");
        }
        return info;
    }

    private List<string> PhotosOf(string hostID) => _allHostInfo.GetValueOrDefault(hostID)?.photoList ?? [];

    private void MsgProcessHostInfo(string[] args)
    {
        var (hostID, version) = (TextAt(args, 0), NumberAt(args, 1));
        // Version 0 stores a blank profile. The version already held leaves the object alone, and
        // with it any local edits; with 3 stored, a 3 is skipped and a 4 is read. An unknown host
        // compares null with the version and is read too.
        if (version == 0)
            _allHostInfo[hostID] = new HostInfo();
        else if (_allHostInfo.GetValueOrDefault(hostID)?.version != version)
            _allHostInfo[hostID] = Read(hostID, version, TextAt(args, 2), TextAt(args, 3));
        doEventHostInfoUpdated?.Invoke();
    }

    private void MsgProcessAllHostInfo(string[] args)
    {
        // Builds a new dictionary, so hosts missing from the answer drop out, and an exception on
        // the way leaves the old one in place.
        // {"42":{"version":3,"information":{},"recentImage":["a"]}} gives host 42 the photo
        // "42/a".
        _allHostInfo = Strictly.Object(TextAt(args, 0)).ToDictionary(static host => host.Key, static host =>
        {
            var given = Strictly.Object(host.Value);
            return Read(host.Key, Strictly.Number(given["version"]), given["information"], given["recentImage"]);
        });
        doEventSyncAllHostInfoDone?.Invoke();
    }
}
