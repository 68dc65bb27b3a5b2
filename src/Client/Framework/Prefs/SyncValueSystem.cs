using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public enum SyncIndex
{
    StringStart = 0,
    HeroEquipStart = 256,
}

/// <summary>
/// Keeps texts and loadouts the same here and on the server: notes what has changed until the server is known to have it, and stores
/// what the server holds. With each login texts go up again here, and loadouts where they are saved.
/// </summary>
public static class SyncValueSystem
{
    /// <summary>Prints of a loadout as it was before each change of which the server may not have heard: it has one of them, or the last.</summary>
    private const string BeforeKey = "Before_";

    private const int PrintLength = 8;
    private const int MostPrints = 32;

    private static readonly WorldValue<ServerBitArray> _SyncUpdateMarkDirty = new(static () => new ServerBitArray());

    /// <summary>Loadouts that are on their way, and those of them that had left before the server was asked for a sign of life.</summary>
    private static readonly WorldValue<ServerBitArray> _sent = new(static () => new ServerBitArray());
    private static readonly WorldValue<ServerBitArray> _asked = new(static () => new ServerBitArray());
    private static readonly WorldValue<DateTime> _SyncUpdateTime = new(static () => DateTime.UnixEpoch);
    private static readonly WorldValue<ISyncServer?> server = new();

    /// <summary>Set when there is a connection. Without it everything stays on this device.</summary>
    public static ISyncServer? Server
    {
        get => server.Value;
        set => server.Value = value;
    }

    private static bool HasMarks => !_SyncUpdateMarkDirty.Value.isEmpty();

    /// <summary>A loadout is on its way, and the server hasn't said yet that it has it.</summary>
    public static bool IsWaiting => !_sent.Value.isEmpty();

    /// <summary>The exchange of a login. A player who was never here before uploads nothing of the last one.</summary>
    public static IEnumerator LoadOrUpdate()
    {
        if (ClientPrefs.SyncUpdateBin is { } marks)
            _SyncUpdateMarkDirty.Value.SetData(marks);
        var since = ClientPrefs.SyncUpdateTime;
        _SyncUpdateTime.Value = DateTime.UnixEpoch.AddTicks(since);
        if (since == 0)
            _SyncUpdateMarkDirty.Value.Clear();
        _sent.Value.Clear();
        _asked.Value.Clear();
        yield return SendSyncDataToServer();
    }

    /// <summary>Uploads the changed texts and stores the server's values. Without an answer the changes stay noted.</summary>
    public static IEnumerator SendSyncDataToServer()
    {
        if (Server is not { } there)
            yield break;
        var changed = TakeChanges();
        var exchange = there.Exchange(changed);
        yield return exchange;
        if (PyxCoroutine.GetResult<SyncEntry[]>(exchange) is not { } values)
        {
            foreach (var entry in changed)
                _SyncUpdateMarkDirty.Value.SetBit(entry.Index, true);
            yield break;
        }

        _SyncUpdateTime.Value = there.UtcNow;
        var heroes = new List<int>();
        foreach (var entry in values.Where(static entry => !IsNewerHere(entry)))
            Store(entry, heroes);
        if (values.Length > 0)
            SaveSyncData();
        there.OnSynchronised(heroes);
    }

    /// <summary>Another player signs in here. Loadouts that the server may not have from the last one wait for that one's return.</summary>
    public static void ChangePlayer(string last, string next)
    {
        var marks = new ServerBitArray();
        marks.SetData(ClientPrefs.SyncUpdateBin ?? []);
        var heroes = GameServices.Current.HeroIDs.ToList();
        foreach (var hero in heroes.Where(hero => marks.GetBit((int)SyncIndex.HeroEquipStart + hero)))
        {
            ClientPrefs.SetSyncBytes($"{last}_{hero}", GetHeroEquip(hero) ?? []);
            ClientPrefs.SetSyncBytes($"{last}_{BeforeKey}{hero}", ClientPrefs.GetSyncBytes(BeforeKey + hero) ?? []);
        }

        ClientPrefs.ChangePlayer(last, next);
        _SyncUpdateMarkDirty.Value.Clear();
        foreach (var hero in heroes)
        {
            if (ClientPrefs.GetSyncBytes($"{next}_{hero}") is not { } waiting)
                continue;
            ClientPrefs.SetSyncBytes($"{next}_{hero}", []);
            ClientPrefs.SetSyncBytes(BeforeKey + hero, ClientPrefs.GetSyncBytes($"{next}_{BeforeKey}{hero}") ?? []);
            ClientPrefs.SetHeroEquipInfo(hero, waiting, waiting.Length);
            Mark((int)SyncIndex.HeroEquipStart + hero);
        }
        // A time of 0 would drop the marks.
        _SyncUpdateTime.Value = HasMarks ? DateTime.UnixEpoch.AddSeconds(1) : DateTime.UnixEpoch;
        SaveSyncData();
    }

    public static void OnSent(int heroID) => _sent.Value.SetBit((int)SyncIndex.HeroEquipStart + heroID, true);

    /// <summary>The server has been asked for a sign of life. Its answer will mean that it has heard everything before the question.</summary>
    public static void OnServerAsked()
    {
        _asked.Value.Clear();
        _asked.Value.copy(_sent.Value);
    }

    public static void OnServerAnswered()
    {
        if (_asked.Value.isEmpty())
            return;
        _SyncUpdateMarkDirty.Value = _SyncUpdateMarkDirty.Value.CompareTo(_asked.Value);
        _sent.Value = _sent.Value.CompareTo(_asked.Value);
        _asked.Value.Clear();
        SaveSyncData();
    }

    public static void SaveSyncData()
    {
        ClientPrefs.SyncUpdateBin = _SyncUpdateMarkDirty.Value.GetData();
        ClientPrefs.SyncUpdateTime = (_SyncUpdateTime.Value - DateTime.UnixEpoch).Ticks;
        ClientPrefs.Save();
    }

    public static byte[]? GetHeroEquip(int heroID) => ClientPrefs.GetHeroEquioInfo(heroID);

    /// <summary>The server may not have heard of this loadout.</summary>
    public static bool IsUnconfirmed(int heroID) => _SyncUpdateMarkDirty.Value.GetBit((int)SyncIndex.HeroEquipStart + heroID);

    public static void SetHeroEquip(int heroID, byte[] value, int size)
    {
        var before = IsUnconfirmed(heroID) ? ClientPrefs.GetSyncBytes(BeforeKey + heroID) ?? [] : [];
        byte[] prints = [.. before, .. PrintOf(GetHeroEquip(heroID) ?? [])];
        ClientPrefs.SetSyncBytes(BeforeKey + heroID, prints[Math.Max(0, prints.Length - MostPrints * PrintLength)..]);
        Mark((int)SyncIndex.HeroEquipStart + heroID);
        ClientPrefs.SetHeroEquipInfo(heroID, value, size);
        SaveSyncData();
    }

    public static string? GetSyncString(int index) => ClientPrefs.GetSyncString(KeyOf(index));

    public static void SetSyncString(int index, string value)
    {
        Mark(index);
        ClientPrefs.SetSyncString(KeyOf(index), value);
        SaveSyncData();
    }

    private static string KeyOf(int index) => index.ToString(CultureInfo.InvariantCulture);

    private static void Mark(int index)
    {
        _SyncUpdateMarkDirty.Value.SetBit(index, true);
        _sent.Value.SetBit(index, false);
        _asked.Value.SetBit(index, false);
    }

    /// <summary>
    /// A text that has changed since the question left; a loadout that the server has as it was before a change. If it has one that this
    /// machine doesn't know, the player has chosen anew on another since.
    /// </summary>
    private static bool IsNewerHere(SyncEntry entry) => _SyncUpdateMarkDirty.Value.GetBit(entry.Index)
        && (HeroOf(entry) <= 0 || (ClientPrefs.GetSyncBytes(BeforeKey + HeroOf(entry)) ?? []).Chunk(PrintLength).Any(print => print.SequenceEqual(PrintOf(entry.Value))));

    private static byte[] PrintOf(byte[] loadout) => SHA256.HashData(loadout)[..PrintLength];

    private static int HeroOf(SyncEntry entry) => entry.Index - (int)SyncIndex.HeroEquipStart;

    // Loadouts go up when it is known what the server has. An empty text never does: its mark is dropped.
    private static List<SyncEntry> TakeChanges()
    {
        var marks = _SyncUpdateMarkDirty.Value;
        var changed = new List<SyncEntry>();
        while (marks.GetFirstBitIndex() is >= 0 and <= (int)SyncIndex.HeroEquipStart and var index)
        {
            marks.SetBit(index, false);
            if (GetSyncString(index) is { Length: > 0 } text)
                changed.Add(new SyncEntry(index, Encoding.UTF8.GetBytes(text)));
        }
        return changed;
    }

    private static void Store(SyncEntry entry, List<int> heroes)
    {
        _SyncUpdateMarkDirty.Value.SetBit(entry.Index, false);
        if (HeroOf(entry) is > 0 and var hero)
        {
            ClientPrefs.SetHeroEquipInfo(hero, entry.Value, entry.Value.Length);
            heroes.Add(hero);
        }
        else
        {
            ClientPrefs.SetSyncString(KeyOf(entry.Index), Encoding.UTF8.GetString(entry.Value));
        }
    }
}
