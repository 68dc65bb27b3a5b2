/*
 * Reports sign-up, tutorial, shop and payment events to the attribution service, if the build has
 * one. OnStart hands over the key and the app id, starts the service and sets the currency; the
 * public methods then each build a name with its values and go through Track. Without a service
 * both OnStart and Track do nothing, so callers needn't ask first.
 */
using System.Globalization;
using Runemarch.Client.Framework;
using Runemarch.Client.State;

namespace Runemarch.Client.Platform;

/// <summary>A service that counts what becomes of those who install the game.</summary>
public interface IAttributionSdk
{
    void SetAppsFlyerKey(string key);

    void SetAppID(string id);

    void Init(string key, string callbackObject);

    void SetCurrencyCode(string code);

    void TrackRichEvent(string name, Dictionary<string, string> values);
}

/// <summary>Tells that service of five moments of a player's stay.</summary>
public sealed class PYXAppsFlyerMgr : SingletonBase<PYXAppsFlyerMgr>
{
    /// <summary>
    /// Used for the service's own setting and for each purchase event, so that the two agree.
    /// </summary>
    private const string Currency = "TWD";

    public void OnFinishRegister() => Track("RegistrationMethod", ("RegistrationMethod", ""));

    public void OnNewPlayerTutorialClear() => Track("Success", ("Success", ""));

    public void OnAppsFlyerTraceEvent(int actID) => OnNewPlayerTutorialClear();

    public void OnClickCashBtn() => Track("ContentType", ("ContentType", ""));

    /// <summary>
    /// The invariant culture keeps the amount's form the same whatever the device's language.
    /// </summary>
    public void OnPuchaseSuccess(int PayNT) =>
        Track("NumItems", ("af_revenue", PayNT.ToString(CultureInfo.InvariantCulture)), ("af_currency", Currency));

    public void OnPaymentInfoAvailable(bool success) => Track("PaymentInfoAvailable", ("ContentType", success ? "1" : "0"));

    protected override void OnStart()
    {
        if (!Sdk<IAttributionSdk>.IsThere)
            return;
        var (service, key) = (Sdk<IAttributionSdk>.Current, VynGlobal.Instance.Setup.attributionKey);
        service.SetAppsFlyerKey(key);
        service.SetAppID(Product.BundleID);
        service.Init(key, Name);
        service.SetCurrencyCode(Currency);
    }

    /// <summary>
    /// ToDictionary throws on a repeated key, so the keys of one event must differ.
    /// </summary>
    private static void Track(string name, params (string Key, string Value)[] values)
    {
        if (Sdk<IAttributionSdk>.IsThere)
            Sdk<IAttributionSdk>.Current.TrackRichEvent(name, values.ToDictionary());
    }
}
