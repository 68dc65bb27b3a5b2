using System.Text;
using Runemarch.Server.Storage;

namespace Runemarch.Server.People;

// Data files of the first layout.
public sealed partial class PeopleBook
{
    /// <summary>Everybody had the whole collection then, and keeps it.</summary>
    private void CarryOver()
    {
        var store = _realm.Ledger.Store;
        var rows = store.Rows(
            "SELECT id, account, code, state FROM old_player",
            static row => ((uint)row.GetInt64(0), row.GetString(1), row.GetString(2), row.GetString(3)));
        foreach (var (id, account, code, stored) in rows)
        {
            var state = StoredForm.Read<PlayerState>(Encoding.UTF8.GetBytes(stored));
            // Zeros were left out.
            if (!stored.Contains($"\"{nameof(state.InviteBits)}\":", StringComparison.Ordinal))
                state.InviteBits = 0;
            FirstSteps.GiveEverything(state, _realm.Rules);
            var player = Add(id, account, state);
            if (code.Length > 0)
                IssueCode(player, code);
        }
        store.Write("DROP TABLE old_player");
    }
}
