namespace Runemarch.Client.Platform;

/// <summary>The device's store. It answers through <see cref="Zelk.Answer"/>, and must answer every purchase.</summary>
public interface IStoreSdk
{
    void InitGoogleIAB(string publicKey);

    void DoPurchase(string designID);

    void DoPurchaseMultiChar(string designID, string serverID, string characterID);

    void RequestPYXOrderList();

    void RequestPYXOrderListMultiChar(string serverID, string characterID);

    string GetSkuPrice(string sku);

    string GetSkuCurrency(string sku);

    /// <summary>"-1" for a product that the store doesn't know.</summary>
    string GetSkuFormatPrice(string sku);

    void ConsumeAllForTest();
}

/// <summary>Achievements and notices, which the same company offers beside its store.</summary>
public interface IGameServicesSdk
{
    void InitGooglePlayApi();

    void ShowArchievemet();

    void UnlockAchievement(string achievementId, bool showsCompletionNotification);

    void IncrementAchievements(string achievementId, int steps);

    void Notify(string iconName, int notifyID, string title, string msg, long time);

    void NotifyWithImage(string iconName, int notifyID, string title, string msg, long time, byte[] imageData);

    void NotifyWithURL(string iconName, int notifyID, string title, string msg, long time, string url);

    void CancelNotify(int notifyID);

    void CancelAllNotify();
}
