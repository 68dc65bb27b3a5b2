/*
 * Finds for the number of a reply the action that was registered for it. Callers register an
 * action under the reply's enum value; ReplyDispatcher turns an incoming number into that enum and
 * runs the action with the arguments, or logs an error. An action stays registered after it has
 * run.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Further commands that the SDK carries to the maker's servers, and their replies.</summary>
public enum eNetCmd_Extended
{
    /// <summary>
    /// A reply's number can't be worked out from its command: 67 is answered by 68, but 80 by 801.
    /// Use the named member.
    /// </summary>
    BillingActionV2 = 67,
    BillingActionV2_reply = 68,
    RequestMobileMailAccount = 80,
    RequestMobileMailAccount_reply = 801,
    RequestMobileMailAccountbySns = 81,
    RequestMobileMailAccountbySns_reply = 811,
    LoginByMobileMailAccount = 82,
    LoginByMobileMailAccount_reply = 821,
    ForgotMobileMailAccount = 83,
    ForgotMobileMailAccount_reply = 831,
    ModifyMobileMailAccountPassword = 84,
    ModifyMobileMailAccountPassword_reply = 841,
    PYXWEB_BILLING_GETTOKEN = 86,
    PYXWEB_BILLING_GETTOKEN_REPLY = 87,
    RequestTelephoneVerifyStatus = 88,
    RequestTelephoneVerifyStatus_reply = 89,
    RequestTelephoneBindAction = 90,
    RequestTelephoneBindAction_reply = 91,
    RequestTelephonePassAction = 92,
    RequestTelephonePassAction_reply = 93,
    RequestPlayerInfos = 98,
    RequestPlayerInfos_reply = 99,
    SteamAction = 105,
    SteamAction_reply = 106,
}

/// <summary>
/// Numbered apart from eNetCmd_Extended: 105 is RequestMobileMailAccountReply here and SteamAction
/// there, so a value of one must not be cast to the other.
/// </summary>
public enum eSubjectKind_Extended
{
    BillingActionV2Reply = 101,
    RequestTelephoneVerifyStatusReply = 102,
    RequestTelephoneBindActionReply = 103,
    RequestTelephonePassActionReply = 104,
    RequestMobileMailAccountReply = 105,
    LoginByMobileMailAccountReply = 106,
    ForgotMobileMailAccountReply = 107,
    ModifyMobileMailAccountPasswordReply = 108,
}

/// <summary>Knows for each reply who waits for it.</summary>
public static class ZelkAdditionalProtocols
{
    private static readonly WorldValue<Dictionary<eNetCmd_Extended, Action<string[]>>> replyAction = new(static () => []);

    public static void OnReplyRegister(eNetCmd_Extended cmd, Action<string[]> action)
    {
        // These branches differ in the log alone, and the action is stored either way. Registering
        // an equal action again logs nothing.
        if (!replyAction.Value.TryGetValue(cmd, out var old))
            Log.Info("Added new command {0}, action {1}", cmd, action);
        else if (old != action)
            Log.Info("command {0}override action from {1} to {2}", cmd, old, action);
        replyAction.Value[cmd] = action;
    }

    public static void ReplyDispatcher(int cmd_reply, string[] args)
    {
        var cmd = (eNetCmd_Extended)cmd_reply;
        // The cast accepts any int, so the value is checked afterwards: 801 is defined, 800 is
        // not. A command's own number, such as 80, passes too and then needs a registered action
        // like a reply.
        if (!Enum.IsDefined(cmd))
        {
            Log.Error("Reply command {0} is not defined in eNetCmd_Extended", cmd_reply);
        }
        else if (replyAction.Value.TryGetValue(cmd, out var action))
        {
            action(args);
        }
        else
        {
            Log.Error("Reply command {0} is not registed any actions (Maybe not Additional protocal?)", cmd_reply);
            Log.Error("If not additional protocal, please add Subject on ZelkCmdManager _construct!");
        }
    }
}
