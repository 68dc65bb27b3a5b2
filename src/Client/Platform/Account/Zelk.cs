/*
 * Takes apart the texts of the account SDK and hands each to a platform singleton. Answer joins
 * platform, message and arguments into one text and sends it by name to the object that carries
 * this component. MsgReceiver splits it again, finds the platform in a table and calls its
 * DoMessageProcess.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Takes the answers of the device's account SDK, and hands each to the platform that it names.</summary>
public sealed class Zelk : Component
{
    public const string ObjectName = "ZelkObject";

    public const string PERMISSIONMANARGER_AGENT = "0";
    public const string PLATFORM_ZELK_AGENT = "1";
    public const string PLATFORM_GOOGLE_AGENT = "2";
    public const string PLATFORM_QUORVEX_AGENT = "3";
    public const string PLATFORM_FACEBOOK_AGENT = "4";
    public const string PLATFORM_IOS_AGENT = "5";
    public const string PLATFORM_TWITTER_AGENT = "6";
    public const string PALTFORM_TELEPHONE_VERIFY_AGENT = "7";
    public const string PLATFORM_INSTAGRAM_AGENT = "8";
    public const string PLATFORM_MOBILEMAIL_AGENT = "9";
    public const string PLATFORM_REAL_TIME_VOICE_AGENT = "10";

    public const string NETWORK_ERROR_EXCEPTION = "1";
    public const string NETWORK_ERROR_CODE = "2";
    public const string NETWORK_CONNECT_HOST_FAIL = "-100";
    public const string NETWORK_NOT_FOUND = "-1";

    /// <summary>
    /// Parts platform, message and arguments; DELIMITER_CHARS_V parts the arguments from each
    /// other. Nothing is escaped, so an argument must contain neither.
    /// </summary>
    public const string DELIMITER_CHARS = "@@@";
    public const string DELIMITER_CHARS_V = "###";

    private static readonly WorldValue<Zelk?> instance = new();

    /// <summary>
    /// Holds functions, not instances, so a platform is asked for its Instance when a message for
    /// it arrives and not when the table is built.
    /// </summary>
    private static readonly Dictionary<string, Func<ISdkPlatform>> platforms = new()
    {
        [PERMISSIONMANARGER_AGENT] = static () => PermissionManager.Instance,
        [PLATFORM_ZELK_AGENT] = static () => ZelkPlatform.Instance,
        [PLATFORM_GOOGLE_AGENT] = static () => GooglePlatform.Instance,
        [PLATFORM_MOBILEMAIL_AGENT] = static () => MobileMailPlatform.Instance,
        [PLATFORM_FACEBOOK_AGENT] = static () => FacebookPlatform.Instance,
        [PLATFORM_IOS_AGENT] = static () => IOSPlatform.Instance,
        [PLATFORM_TWITTER_AGENT] = static () => TwitterPlatform.Instance,
        [PALTFORM_TELEPHONE_VERIFY_AGENT] = static () => TelephoneVerifyPlatform.Instance,
        [PLATFORM_INSTAGRAM_AGENT] = static () => InstagramPlatform.Instance,
        [PLATFORM_REAL_TIME_VOICE_AGENT] = static () => RealTimeVoicePlatform.Instance,
    };

    public static Zelk? Instance => instance.Value;

    /// <summary>How the SDK speaks: the text arrives between two frames.</summary>
    public static void Answer(string platform, string message, params string[] args) =>
        Host.Current.Send(ObjectName, nameof(MsgReceiver), string.Join(DELIMITER_CHARS, platform, message, string.Join(DELIMITER_CHARS_V, args)));

    /// <summary>Empty pieces keep no place: what follows them moves up.</summary>
    public void MsgReceiver(string text)
    {
        var pieces = text.Split(DELIMITER_CHARS, StringSplitOptions.RemoveEmptyEntries);
        if (pieces.Length < 2)
        {
            // Not the text itself: it may hold a token.
            Log.Error("An answer of the account SDK names no message.");
            return;
        }
        // Without a third piece the handler gets an empty array, not null. Pieces past the third
        // are ignored.
        var args = pieces.Length > 2 ? pieces[2].Split(DELIMITER_CHARS_V, StringSplitOptions.RemoveEmptyEntries) : [];
        // A platform number without an entry, such as PLATFORM_QUORVEX_AGENT, ends here without a
        // log line.
        if (platforms.TryGetValue(pieces[0], out var receiver))
            receiver().DoMessageProcess(pieces[1], args);
    }

    protected override void OnCreated()
    {
        // Set before the check for the SDK, so Instance is there even when the login SDK isn't and
        // the rest is skipped.
        instance.Value = this;
        if (!Sdk<ILoginSdk>.IsThere)
        {
            Log.Error("Initialize Failed!!");
            return;
        }
        FacebookPlatform.Instance.SetDoubleLogin(true);
    }
}
