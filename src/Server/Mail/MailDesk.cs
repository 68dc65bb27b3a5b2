using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Mail;

/// <summary>Shows players their mail, and gives each letter's reward once.</summary>
public sealed class MailDesk
{
    public const int WelcomeRow = 120;

    private const int MostAtOnce = 200;
    private const int InOneMessage = 50;

    private readonly Realm _realm;

    public MailDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_MAIL_TAKE_REWARD, (from, body, question) => Take(from.Player!, [body.ReadUInt32()], question));
        realm.Commands.OnAsk(Protocol.CMD_MAIL_TAKE_REWARD_ALL, TakeAll);
        realm.Events.Created += Welcome;
        realm.Events.Entered.Tell += player => List(player, realm.Mail.WaitingFor(player));
        realm.Mail.Arrived += (player, letter) => List(player, [letter]);
    }

    private static FlashBaseRequest Failure(int code) => PlayerPushes.Value(Protocol.PRO_DEF_GET_MAIL_REWARD_FAIL, code);

    private void Welcome(Player newcomer)
    {
        if (GameData.Instance.GetMailRewardData(WelcomeRow) is not null)
            _realm.Mail.Send(newcomer, WelcomeRow);
    }

    private void TakeAll(Session from, FlashAsyncResponse body, Question question)
    {
        int count = body.ReadUInt8();
        Refusal.If(count is 0 or > MostAtOnce || body.Left < count * sizeof(int), Ack.BadData);
        Take(from.Player!, [.. Enumerable.Range(0, count).Select(_ => body.ReadUInt32()).Distinct()], question);
    }

    /// <summary>
    /// All in one step, for one pop-up. If the purse refuses, all letters stay: the client puts them back at the refusal. A
    /// letter that isn't there is no refusal, or it would come back for ever.
    /// </summary>
    private void Take(Player player, uint[] ids, Question question)
    {
        var letters = ids.Select(_realm.Mail.Letters.Find).OfType<Letter>().Where(letter => letter.To == player.Id && !HasEnded(letter)).ToList();
        // After the step, whatever becomes of it.
        _realm.Ledger.OnUndo(() => _realm.Post(() => player.Send(Failure(Ack.RewardFailed))));
        letters.ForEach(_realm.Mail.Letters.Remove);
        _realm.Purse.Grant(player, RewardCause.Mail, Reward.Summed(letters.Select(static letter => letter.Reward)));
        if (letters.Count < ids.Length)
            player.Send(Failure(Ack.BadData));
        question.Reply(Ack.Done);
    }

    private bool HasEnded(Letter letter) => letter.Ends != 0 && letter.Ends <= _realm.Agenda.Seconds;

    private void List(Player to, List<Letter> letters)
    {
        foreach (var some in letters.Where(letter => !HasEnded(letter)).Chunk(InOneMessage))
        {
            var message = new FlashBaseRequest(Protocol.PRT_GETMAILLIST).I32(some.Length);
            foreach (var letter in some)
            {
                letter.Sent = _realm.Agenda.Past(letter.Sent);
                message.U32(letter.Id).I32(letter.Row).Text(letter.Title).U32(0).U32((uint)letter.Sent)
                    .I32(letter.Ends == 0 ? 0 : (int)Math.Min(int.MaxValue, letter.Ends - _realm.Agenda.Seconds))
                    .U8(letter.Reward.Type).I32(letter.Reward.Id).I32(letter.Reward.Count);
            }
            to.Send(message);
        }
    }
}
