/*
 * Sorts the answer code of an e-mail account call into success or error. DoResolve compares the
 * code with Success and, on a match, gives the call's name and the code to MobileMailPlatform's
 * success handler. Any other code gets words from a table, is logged, and goes to the error
 * handler with those words as a third argument.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>What the service of e-mail accounts answers.</summary>
public static class MobileMailPlatformCode
{
    public const string Success = "1";
    public const string OverTime = "-1";
    public const string DBError = "-2";
    public const string NotAllowIP = "-3";
    public const string WrongCheckkey = "-4";
    public const string WrongGameid = "-5";
    public const string WrongChannel = "-6";
    public const string WrongAccountFormat = "-7";
    public const string NotAccountExist = "-8";
    public const string WrongPassword = "-9";
    public const string AccountLock = "-10";
    public const string WrongsrcType = "-11";
    public const string WrongPasswordFormat = "-12";
    public const string AccountExist = "-13";
    public const string SendMailFail = "-14";
}

/// <summary>Turns such a code into the e-mail platform's success or error, with words.</summary>
public static class MobileMailReplyResolver
{
    private const string Unknown = "待解析的錯誤碼";

    /// <summary>
    /// Success has no entry because DoResolve returns before it looks here. A code without an entry
    /// still resolves, with the Unknown text in place of a meaning.
    /// </summary>
    private static readonly Dictionary<string, string> meanings = new()
    {
        [MobileMailPlatformCode.OverTime] = "驗證逾時",
        [MobileMailPlatformCode.DBError] = "PYX平台DB錯誤",
        [MobileMailPlatformCode.NotAllowIP] = "非允許的IP",
        [MobileMailPlatformCode.WrongCheckkey] = "驗証碼錯誤",
        [MobileMailPlatformCode.WrongGameid] = "遊戲編碼錯誤",
        [MobileMailPlatformCode.WrongChannel] = "無此登入管道",
        [MobileMailPlatformCode.WrongAccountFormat] = "帳號格式錯誤",
        [MobileMailPlatformCode.NotAccountExist] = "帳號不存在",
        [MobileMailPlatformCode.WrongPassword] = "密碼錯誤",
        [MobileMailPlatformCode.AccountLock] = "帳號已封鎖",
        [MobileMailPlatformCode.WrongsrcType] = "登入管道錯誤",
        [MobileMailPlatformCode.WrongPasswordFormat] = "密碼格式錯誤",
        [MobileMailPlatformCode.AccountExist] = "帳號已存在",
        [MobileMailPlatformCode.SendMailFail] = "發送信件失敗",
    };

    public static void DoResolve(string api_name, string code)
    {
        if (code == MobileMailPlatformCode.Success)
        {
            MobileMailPlatform.Instance.MsgProcessSuccess([api_name, code]);
            return;
        }
        // Code "-9" gives "密碼錯誤(code:-9)". For a code outside the table, the number behind the
        // fallback words is what tells a reader of the log which answer came. The code must not be
        // null, since the dictionary refuses a null key.
        var message = $"{meanings.GetValueOrDefault(code, Unknown)}(code:{code})";
        Log.Error("[{0}] {1}", api_name, message);
        MobileMailPlatform.Instance.MsgProcessError([api_name, code, message]);
    }
}
