using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Goods;

/// <summary>Gifts of the player's choice: one card of a drop that was offered. They wait, one behind the other, until it is made.</summary>
public sealed class ChoiceDesk
{
    private const int Accepted = 1;

    /// <summary>A client forgets the gift when it has read the answer, and would forget a next one that came with it.</summary>
    private const double PauseSeconds = 1;

    private readonly Realm _realm;

    public ChoiceDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_CHOICE, Choose);
        realm.Events.Entered.Tell += OfferNext;
    }

    private void Choose(Session from, FlashAsyncResponse body, Question question)
    {
        var (drop, card) = (body.ReadInt32(), body.ReadInt32());
        var player = from.Player!;
        Refusal.Unless(player.State.Choices.Remove(drop));
        var row = GameData.Instance.GetDropData(drop);
        Refusal.If(row is null || card < 0 || card >= row.GetItemCount());
        _realm.Purse.Grant(player, RewardCause.Prize, new Reward(row.itemtype[card], row.itemid[card], row.itemcount[card]));
        question.Reply(Accepted);
        _realm.Agenda.In(PauseSeconds, () => OfferNext(player));
    }

    private static void OfferNext(Player player)
    {
        if (player.Glance.Choices is [var drop, ..])
            player.Send(GoodsPushes.Choice(drop));
    }
}
