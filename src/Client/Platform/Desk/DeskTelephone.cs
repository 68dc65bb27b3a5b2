using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using static Runemarch.Client.Platform.TelephoneVerifyPlatform;

namespace Runemarch.Client.Platform;

/// <summary>What the server says to a question about the telephone.</summary>
public enum TelephoneResult
{
    Done = 1,
    WrongCode,
    NumberTaken,
    Locked,
    NotNow,
}

/// <summary>Real codes from the game's server. It sends no text messages: they are files in its outbox, and the player is told so.</summary>
public sealed class DeskTelephone : ITelephoneSdk
{
    public const string StatusPath = "/telephone/status";
    public const string BindCodePath = "/telephone/bind-code";
    public const string BindPath = "/telephone/bind";
    public const string PassCodePath = "/telephone/pass-code";
    public const string PassPath = "/telephone/pass";

    private static readonly string[] statusMembers = ["bound", "lock", "expiry", "pass", "failures", "history"];

    public void GetTelephoneVerifyStatus() => Ask(StatusPath, new WebForm(), null);

    public void StartTelephoneBind(string telephoneNumber) => Ask(BindCodePath, new WebForm().Add("number", telephoneNumber), HearOfCode);

    public void DoTelephoneBind(string verifyCode) =>
        Ask(BindPath, new WebForm().Add("code", verifyCode), static reply => HearOfCheck(reply, TELEPHONE_VERIFY_PLATFORM_BIND_RESULT_MSG));

    public void RequestTelephoneVerifyPass() => Ask(PassCodePath, new WebForm(), HearOfCode);

    public void DoTelephoneVerifyPass(string verifyCode) =>
        Ask(PassPath, new WebForm().Add("code", verifyCode), static reply => HearOfCheck(reply, TELEPHONE_VERIFY_PLATFORM_REQUEST_PASS_RESLULT_MSG));

    private static void Ask(string path, WebForm form, Action<JsonObject>? hear) => DeskSdk.Run(coAsk(path, form, hear));

    private static IEnumerator coAsk(string path, WebForm form, Action<JsonObject>? hear)
    {
        var exchange = DeskAccounts.Instance.Ask(path, form);
        yield return exchange.GetEnumerator();
        var reply = JsonMembers.Parse(exchange.Text);
        // The game learns only from the status how long a code is good, so that comes with every answer.
        if (reply is not null)
            Answer(TELEPHONE_VERIFY_PLATFORM_SEND_STATUS_MSG, Array.ConvertAll(statusMembers, reply.Number));
        hear?.Invoke(reply ?? []);
    }

    private static void HearOfCode(JsonObject reply)
    {
        var result = Tell(reply, SdkText.InOutbox.Read(reply.Text("file")));
        // A refusal doesn't end the wait for an earlier code; the status has said how that stands.
        if (result == TelephoneResult.Done)
            Answer(TELEPHONE_VERIFY_PLATFORM_SEND_VERIFY_CODE_RESULT_MSG, STATUS_REQUEST_VERIFY_CODE_SUCCESS);
        else if (reply.Number("expiry") == 0)
            Answer(TELEPHONE_VERIFY_PLATFORM_SEND_VERIFY_CODE_RESULT_MSG, result == TelephoneResult.NumberTaken ? STATUS_TELEPHONE_NUMBER_REPEAT : STATUS_REQUEST_VERIFY_CODE_FAIL);
    }

    private static void HearOfCheck(JsonObject reply, string message) =>
        Answer(message, Tell(reply, SdkText.NumberConfirmed.Read()) == TelephoneResult.Done ? STATUS_BIND_SUCCESS : STATUS_BIND_FAIL);

    /// <summary>The game shows nothing of what comes of it.</summary>
    private static TelephoneResult Tell(JsonObject reply, string whenDone)
    {
        var result = (TelephoneResult)reply.Number("result");
        DeskSdk.Say(result switch
        {
            TelephoneResult.Done => whenDone,
            TelephoneResult.WrongCode => SdkText.WrongCode.Read(),
            TelephoneResult.NumberTaken => SdkText.NumberTaken.Read(),
            TelephoneResult.Locked => SdkText.TooManyAttempts.Read(),
            _ => SdkText.NotNow.Read(),
        });
        return result;
    }

    private static void Answer(string message, params long[] args) =>
        Zelk.Answer(Zelk.PALTFORM_TELEPHONE_VERIFY_AGENT, message, Array.ConvertAll(args, static arg => arg.ToString(CultureInfo.InvariantCulture)));
}
