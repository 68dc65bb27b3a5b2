using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Storage;

namespace Runemarch.Server.Entry;

/// <summary>Keeps a player's settings and loadouts as they come. All of them together must fit into one answer.</summary>
public sealed class PreferenceDesk
{
    private const int FirstLoadout = 257;
    private const int LastNumber = 1024;
    private const int MostText = 1024;
    private const int MostLoadout = 16384;
    private const int MostInAll = 65000;
    private const int EntryHead = 6;

    private readonly Realm _realm;

    public PreferenceDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnTell(Protocol.CMD_SYNC_DATA, Save);
        realm.Commands.OnAsk(Protocol.CMD_SYNC_DATA, Exchange);
    }

    private Store Store => _realm.Ledger.Store;

    /// <summary>On all pages that need it: the player's program may never hear what has become of the weapon.</summary>
    /// <param name="left">Copies that are still what they were.</param>
    public void ReplaceWeapon(Player player, int old, int refined, long left)
    {
        var loadouts = Store.Rows(
            "SELECT number, value FROM preference WHERE player = $1 AND number >= $2",
            static row => (Number: row.GetInt32(0), Value: row.GetFieldValue<byte[]>(1)), player.Id, FirstLoadout);
        foreach (var (number, loadout) in loadouts.Where(one => SingleHero.ReplaceWeapon(one.Value, old, refined, left)))
            Store.Write("UPDATE preference SET value = $3 WHERE player = $1 AND number = $2", player.Id, number, loadout);
    }

    private void Save(Session from, FlashAsyncResponse body)
    {
        body.ReadUInt16();
        Keep(from.Player!, Read(body));
    }

    private void Exchange(Session from, FlashAsyncResponse body, Question question)
    {
        Keep(from.Player!, Read(body));
        var stored = Store.Rows(
            "SELECT number, value FROM preference WHERE player = $1 ORDER BY number",
            static row => (Number: row.GetInt32(0), Value: row.GetFieldValue<byte[]>(1)), from.Player!.Id);
        // Files of earlier servers may hold more than fits.
        var room = MostInAll;
        stored.RemoveAll(entry => (room -= EntryHead + entry.Value.Length) < 0);
        var answer = new FlashBaseRequest(0).U16(stored.Count);
        foreach (var (number, value) in stored)
            answer.I32(number).U16(value.Length).Write(value);
        question.Reply(answer);
        _realm.Desk<EntryDesk>().SendHeroesIfDue(from);
    }

    /// <summary>Of two entries with one number the later counts.</summary>
    private static Dictionary<int, byte[]> Read(FlashAsyncResponse body)
    {
        var entries = new Dictionary<int, byte[]>();
        for (int left = body.ReadUInt16(); left > 0 && body.Left >= EntryHead; left--)
        {
            var number = body.ReadInt32();
            if (body.ReadBytes(body.ReadUInt16()) is not { } value)
                break;
            if (number is >= 0 and <= LastNumber && value.Length <= (number >= FirstLoadout ? MostLoadout : MostText))
                entries[number] = value;
        }
        return entries;
    }

    /// <summary>An entry that doesn't fit is left out, and the one before it stays.</summary>
    private void Keep(Player player, Dictionary<int, byte[]> entries)
    {
        if (entries.Count == 0)
            return;
        var sizes = Store.Rows(
            "SELECT number, length(value) FROM preference WHERE player = $1",
            static row => (row.GetInt32(0), EntryHead + row.GetInt32(1)), player.Id).ToDictionary();
        var inAll = sizes.Values.Sum();
        foreach (var (number, value) in entries)
        {
            var growth = EntryHead + value.Length - sizes.GetValueOrDefault(number);
            if (growth > 0 && inAll + growth > MostInAll)
                continue;
            inAll += growth;
            Store.Write("INSERT OR REPLACE INTO preference (player, number, value) VALUES ($1, $2, $3)", player.Id, number, value);
        }
    }
}
