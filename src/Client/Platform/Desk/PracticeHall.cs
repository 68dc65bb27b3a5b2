/*
 * Signs the device in at the developers' server and hands the reply to the game as a message.
 * InitPlugin has to come first, because it names the object and method that coLogin sends to.
 * Paying, sharing and the hall's own screen are refused with a toast and a return code.
 */
using System.Collections;
using System.Text.Json.Nodes;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Stands in for the mobile hall: it signs this device in at a server that was started for developers, and can do nothing else.</summary>
public sealed class PracticeHall : IMobileHallSdk
{
    public const string LoginPath = "/hall/login";

    private const int Accepted = 0;
    private const int Refused = -1;

    private (string Object, string Method) listener = ("", "");

    public void InitPlugin(string appID, string bundleID, string objectName, string methodName)
    {
        listener = (objectName, methodName);
        Log.Info("The practice hall answers to {0}.{1}", objectName, methodName);
    }

    /// <summary>
    /// Returning Accepted says only that the request was begun; whether the sign-in worked comes
    /// later, through the listener. None of the arguments reaches the server.
    /// </summary>
    public int sendLoginRequest(string gameType, int loginType, string ticketType, int forceLogin)
    {
        DeskSdk.Run(coLogin());
        return Accepted;
    }

    public int sendPayRequest(string gameType, int loginType, string openID, string openKey, string payUrl) => Refuse();

    public int sendShareRequest(string gameType, string title, string summary, string targetUrl, string iconUrl) => Refuse();

    /// <summary>
    /// Refused without a toast, unlike the calls above, as the player didn't ask for a report.
    /// </summary>
    public int sendReportRequest(int eventID, int resultCode, string resultMsg) => Refused;

    public void OnSendMessage(string objectName, string methodName, string text) => Host.Current.Send(objectName, methodName, text);

    public void StartActivity() => Refuse();

    private static int Refuse()
    {
        ZelkTools.SafeToast(SdkText.NotAvailable.Read());
        return Refused;
    }

    private IEnumerator coLogin()
    {
        var door = ServiceDoor.Current;
        var exchange = door.Ask(door.Address + LoginPath, new WebForm().Add("device", ZelkFunction.GetDeviceId()));
        yield return exchange.GetEnumerator();
        // When the reply can't be read as an object, the game gets {"result":-1} instead, so that
        // it isn't left waiting. Refuse runs, and shows its toast, only in that case.
        var answer = JsonMembers.Parse(exchange.Text) ?? new JsonObject { ["result"] = Refuse() };
        OnSendMessage(listener.Object, listener.Method, answer.ToJsonString());
    }
}
