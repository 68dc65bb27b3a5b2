using System.Globalization;
using System.Text.Json.Nodes;
using Runemarch.Client.Data;
using Runemarch.Server.Goods;
using Runemarch.Server.People;
using Runemarch.Server.Storage;

namespace Runemarch.Server.Mail;

/// <summary>Any desk sends mail through here, also to players who aren't connected. Showing and taking it is the mail desk's.</summary>
public sealed class PostOffice
{
    private readonly Realm _realm;

    public PostOffice(Realm realm)
    {
        _realm = realm;
        Letters = new Shelf<Letter>(realm.Ledger, "letter");
        // Not at the start, when the clock may be far ahead: letters that nobody has read would be lost.
        realm.Events.Cleaning += ThrowAwayEnded;
    }

    /// <summary>Within the step that sent it.</summary>
    public event Action<Player, Letter>? Arrived;

    public Shelf<Letter> Letters { get; }

    /// <summary>Title and reward of a row of the mail rewards, which each player reads in the own language.</summary>
    /// <param name="values">Up to three for the title.</param>
    public void Send(Player to, int row, params string[] values)
    {
        var mail = GameData.Instance.GetMailRewardData(row) ?? throw new ArgumentException($"There is no mail reward {row}.", nameof(row));
        var letter = new Letter { Reward = new Reward(mail.reward_type, mail.reward_id, mail.reward_count) };
        if (values.Length == 0)
            letter.Row = row;
        else
            letter.Title = TitleOf(row, values);
        Send(to, letter);
    }

    /// <summary>Made-up people get none.</summary>
    public void Send(Player to, Letter letter)
    {
        if (to.IsMadeUp)
            return;
        (letter.To, letter.Sent) = (to.Id, _realm.Agenda.Seconds);
        Letters.Add(letter);
        Arrived?.Invoke(to, letter);
    }

    /// <summary>Those that can still be taken, the oldest first.</summary>
    public List<Letter> WaitingFor(Player player) => Letters.OfOwner(player.Id).FindAll(letter => letter.ShelfScore > _realm.Agenda.Seconds);

    private void ThrowAwayEnded() => Letters.RemoveBelow(_realm.Agenda.Seconds);

    private static string TitleOf(int row, string[] values)
    {
        var title = new JsonObject { ["id"] = row.ToString(CultureInfo.InvariantCulture) };
        for (var i = 0; i < values.Length; i++)
            title[$"arg{i}"] = values[i];
        return title.ToJsonString();
    }
}
