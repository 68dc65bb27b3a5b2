using System.Security.Cryptography;
using System.Text;
using Runemarch.Server.Messages;
using Runemarch.Server.Storage;

namespace Runemarch.Server.People;

public enum Board
{
    OneOnOne,
    TwoOnTwo,
}

/// <summary>The players' rows in the data file.</summary>
internal sealed class PlayerTable(Ledger ledger)
{
    /// <summary>Columns by which players are looked up. A player who has never won a point stands on no board.</summary>
    public readonly record struct Listing(string? Name, long? Duel, long? Team)
    {
        public static Listing Of(PlayerState state) => new(state.Name.Length > 0 ? state.Name : null, state.OneOnOne.Standing, state.TwoOnTwo.Standing);
    }

    public Ledger Ledger { get; } = ledger;

    private Store Store => Ledger.Store;

    public uint HighestIdBelow(uint limit) => (uint)Store.Number("SELECT max(id) FROM player WHERE id < $1", limit);

    public List<uint> FirstIdsBelow(uint limit, int most) =>
        Store.Rows("SELECT id FROM player WHERE id < $1 ORDER BY id LIMIT $2", static row => (uint)row.GetInt64(0), limit, most);

    public uint? IdOfAccount(string account) => (uint?)(long?)Store.Value("SELECT id FROM player WHERE account = $1", account);

    public uint? IdOfName(string name) => (uint?)(long?)Store.Value("SELECT id FROM player WHERE name_key = $1", Typed.KeyOf(name));

    public string? AccountOf(uint id) => (string?)Store.Value("SELECT account FROM player WHERE id = $1", id);

    public byte[] Load(uint id) =>
        (byte[]?)Store.Value("SELECT state FROM player WHERE id = $1", id) ?? throw new InvalidOperationException($"Player {id} isn't stored.");

    public void Add(uint id, string account) => Store.Write("INSERT INTO player (id, account, state) VALUES ($1, $2, x'7b7d')", id, account);

    /// <param name="listing">Null when it is as before: the indexes are left alone.</param>
    public void Save(uint id, byte[] state, Listing? listing)
    {
        Store.Write("UPDATE player SET state = $2 WHERE id = $1", id, state);
        if (listing is var (name, duel, team))
            Store.Write("UPDATE player SET name_key = $2, duel = $3, team = $4 WHERE id = $1", id, name is null ? null : Typed.KeyOf(name), duel, team);
    }

    /// <summary>Codes are long and drawn by chance, so a plain hash keeps them from whoever reads the file.</summary>
    public void SaveCode(uint id, string code) => Store.Write("UPDATE player SET code_hash = $2 WHERE id = $1", id, Hash(code));

    public bool HasCode(uint id, string code) =>
        Store.Value("SELECT code_hash FROM player WHERE id = $1", id) is byte[] stored && CryptographicOperations.FixedTimeEquals(stored, Hash(code));

    public List<uint> Best(Board board, int most, int skipped) => Store.Rows(
        $"SELECT id FROM player WHERE {ColumnOf(board)} IS NOT NULL ORDER BY {ColumnOf(board)} DESC, id LIMIT $1 OFFSET $2",
        static row => (uint)row.GetInt64(0), most, skipped);

    /// <summary>Equals are counted one by one, so beyond a thousand of them the later ones share a place.</summary>
    public int CountBefore(Board board, long standing, uint id) => (int)(
        Store.Number("SELECT sum(players) FROM standing WHERE board = $1 AND score > $2", ColumnOf(board), standing)
        + Store.Number($"SELECT count(*) FROM (SELECT 1 FROM player WHERE {ColumnOf(board)} = $1 AND id < $2 LIMIT 1000)", standing, id));

    /// <summary>In one statement: one by one they would take seconds.</summary>
    public void NotePlaces(string shelf) => Store.Write(
        """
        INSERT OR REPLACE INTO thing (shelf, id, owner, score, body)
        SELECT $1, id, 0, team, CAST(json_object('Duel', duel, 'Team', team, 'Id', id) AS BLOB) FROM (
            SELECT id,
                iif(duel IS NULL, 0, row_number() OVER (ORDER BY duel DESC, id)) AS duel,
                iif(team IS NULL, 0, row_number() OVER (ORDER BY team DESC, id)) AS team
            FROM player WHERE duel IS NOT NULL OR team IS NOT NULL)
        """, shelf);

    private static string ColumnOf(Board board) => board == Board.OneOnOne ? "duel" : "team";

    private static byte[] Hash(string code) => SHA256.HashData(Encoding.UTF8.GetBytes(code));
}
