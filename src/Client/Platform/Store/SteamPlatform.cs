/*
 * Offers the calls of a Steam purchase with empty bodies, so that callers need no special case.
 * Only CreateEventRequestGold has an effect: it invokes doEventRequestGold directly, without a
 * message from a store.
 */
namespace Runemarch.Client.Platform;

/// <summary>The purchases of the Steam edition, which do nothing in this one. No answer is routed here.</summary>
public sealed class SteamPlatform : SdkPlatform<SteamPlatform>
{
    public const int Action_RequestPurchase = 1;
    public const int Action_VerifyOrder = 2;
    public const int Action_RequestPYXOrderList = 3;
    public const int Action_QuerySteamOrder = 4;
    public const int Action_RequestPurchaseMultiChar = 5;
    public const int Action_RequestPYXOrderListMultiChar = 6;

    public const string Prefs_Steam_PurchaseInfo = "SteamPurchaseInfo";

    public dEventProcess? doEventRequestGold;

    /// <summary>
    /// Does nothing while nobody has subscribed.
    /// </summary>
    public void CreateEventRequestGold() => doEventRequestGold?.Invoke();

    /// <summary>
    /// Stays 0 after AddPurchaseData too, since that keeps nothing; a loop over this count makes no
    /// turn.
    /// </summary>
    public int GetPurchaseDataCount() => 0;

    public void RequestPurchase(long steamID, int designID)
    {
    }

    public void RequestPurchaseMultiChar(long steamID, int designID, string serverID, string characterID)
    {
    }

    public void VerifyOrder(long orderID)
    {
    }

    public void RequestPYXOrderList()
    {
    }

    public void RequestPYXOrderListMultiChar(string serverID, string characterID)
    {
    }

    public void QuerySteamOrder()
    {
    }

    public void CheckPurchasePrefs()
    {
    }

    public void AddPurchaseData(long orderID)
    {
    }

    public void RemovePurchaseData(long orderID)
    {
    }
}
