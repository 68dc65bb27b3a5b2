using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

// The game server's side of a payment: it is made, then waited for while the store runs.
public sealed partial class ManagerPayStore
{
    private const float AnswerSeconds = 30;
    private const float SettleSeconds = 180;
    private const int NotOnSale = 5;
    private const int Refused = 1;
    private const int NoAnswer = 4;

    /// <param name="request">Asks for the settlement. The server holds its reply until the store's order has come.</param>
    public sealed class PaymentRequest(SinglePayItemInfo payitem, string tradeId, FlashAsyncRequest request)
    {
        public SinglePayItemInfo payitem { get; } = payitem;

        public string tradeId { get; } = tradeId;

        public FlashAsyncRequest request { get; } = request;

        public int ack { get; set; } = 1;

        /// <summary>The store's number of the order, once it is settled.</summary>
        public string tp_orderId { get; set; } = "";
    }

    public IEnumerator coIsBillingSupport()
    {
        yield return PyxCoroutine.Return(true);
    }

    public IEnumerator coIsBillingReady() => coIsBillingSupport();

    /// <summary>Result: the <see cref="PaymentRequest"/>; none when it failed, which a box has said by then.</summary>
    public IEnumerator coCreatePayment(int payitemID)
    {
        if (GetSellTProduct(payitemID) is not { } product)
        {
            yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_SHOP_CASH, NotOnSale));
            yield break;
        }
        var request = new FlashAsyncRequest(Protocol.CMD_CREATE_PAYMENT) { autoResend = true };
        request.WriteUInt16(payitemID);
        request.WriteUInt8((int)curPaymentType);
        request.WriteString(product.TProductID);
        request.WriteInt32(product.PriceUSD);
        NetManager.Instance.SendAsync(request);
        var answer = coAwait(request, AnswerSeconds);
        yield return answer;
        if (PyxCoroutine.GetResult<FlashAsyncResponse>(answer)?.ReadString() is { } tradeId)
            yield return PyxCoroutine.Return(new PaymentRequest(product, tradeId, AskForSettlement(tradeId)));
    }

    /// <summary>Result: true when the gold has been credited.</summary>
    public IEnumerator coSettledPayment(PaymentRequest req)
    {
        var answer = coAwait(req.request, SettleSeconds);
        yield return answer;
        if (PyxCoroutine.GetResult<FlashAsyncResponse>(answer) is not { } reply)
            yield break;
        // The account platform's own number of the trade
        reply.ReadString();
        req.tp_orderId = reply.ReadString();
        yield return PyxCoroutine.Return(true);
    }

    /// <summary>Asks once more for a trade, and speaks only of a failure.</summary>
    public IEnumerator coRequestSettledPayment(string tradeId)
    {
        yield return coAwait(AskForSettlement(tradeId), AnswerSeconds);
    }

    /// <summary>Both steps, for a store that is paid elsewhere. Result: the settled <see cref="PaymentRequest"/>.</summary>
    public IEnumerator coPurchase(int payItemID)
    {
        var created = coCreatePayment(payItemID);
        yield return created;
        if (PyxCoroutine.GetResult<PaymentRequest>(created) is not { } payment)
            yield break;
        var settled = coSettledPayment(payment);
        yield return settled;
        if (PyxCoroutine.GetResult<bool>(settled))
            yield return PyxCoroutine.Return(payment);
    }

    /// <summary>Lets the server look for paid orders; an empty id names no particular one.</summary>
    public void RequestUpdateZelkPayment(string tradeID)
    {
        var message = new FlashBaseRequest(Protocol.CMD_UPDATE_ZELK_PAYMENT);
        message.WriteString(tradeID);
        NetManager.Instance.Send(message);
    }

    public IEnumerator coRequestUpdateZelkPayment(string tradeID)
    {
        RequestUpdateZelkPayment(tradeID);
        yield break;
    }

    private static FlashAsyncRequest AskForSettlement(string tradeId)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_SETTLED_PAYMENT) { autoResend = true };
        request.WriteString(tradeId);
        NetManager.Instance.SendAsync(request);
        return request;
    }

    /// <summary>Result: a good reply, behind its result code.</summary>
    private static IEnumerator coAwait(FlashAsyncRequest request, float seconds)
    {
        yield return PyxCoroutine.WhenAny(request, new PyxWaitForSeconds(seconds));
        NetManager.Instance.CancelAsync(request);
        if (request.response is not { } reply)
            yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PAYMENT_ERROR, NoAnswer));
        else if (reply.ReadUInt8() is not 0 and var code)
            yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PAYMENT_ERROR, Refused, $"{code}"));
        else
            yield return PyxCoroutine.Return(reply);
    }
}
