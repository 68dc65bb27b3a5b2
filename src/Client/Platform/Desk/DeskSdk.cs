using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>
/// What a desktop has in the place of a phone's account SDK. Each service does its work for real, or says that it isn't
/// available: none makes up a success.
/// </summary>
public static class DeskSdk
{
    /// <summary>The error code of whatever isn't available.</summary>
    public const string NotAvailableCode = "-1";

    /// <summary>Puts in every service that the program hasn't brought itself.</summary>
    public static void Install()
    {
        Offer<ILoginSdk>(DeskAccounts.Instance);
        Offer<IAccountSdk>(DeskAccounts.Instance);
        Offer<IMakerWebSdk>(new DeskMakerWeb());
        Offer<IToolsSdk>(new DeskTools());
        Offer<IPermissionSdk>(new DeskPermissions());
        Offer<IMediaSdk>(new DeskMedia());
        Offer<IMailSdk>(new DeskMailAccounts());
        Offer<ITelephoneSdk>(new DeskTelephone());
        Offer<IFacebookSdk>(new NoSocialNetworks());
        Offer<ITwitterSdk>(new NoSocialNetworks());
        Offer<IInstagramSdk>(new NoSocialNetworks());
        Offer<IVoiceHostSdk>(new NoVoiceHosts());
        Offer<IPartyTrackSdk>(new PartyTrackJournal());
        Offer<IMobileHallSdk>(new PracticeHall());
        Offer<IHallClientSdk>(new SocketHallClient());
        Offer<IGameServicesSdk>(new NoGameServices());
        Offer<IAttributionSdk>(new AttributionJournal());
        Offer<IStoreSdk>(new PracticeStore());
    }

    /// <summary>Tells the player so, and answers the game as given.</summary>
    public static void NotAvailable(string platform, string message, params string[] args)
    {
        ZelkTools.SafeToast(SdkText.NotAvailable.Read());
        Zelk.Answer(platform, message, args);
    }

    /// <summary>The same, answered with the account service's error.</summary>
    public static void NotAvailable() => NotAvailable(Zelk.PLATFORM_ZELK_AGENT, ZelkPlatform.ZELK_PLATFORM_MSG_ERROR, NotAvailableCode);

    /// <summary>The SDK's screens lie over the game's, whichever scene is there.</summary>
    public static void Show(string panel, object? value) => SceneGlobal.Instance.ShowPanel(panel, value);

    /// <summary>For what a toast would take away too soon.</summary>
    public static void Say(string text) => SceneGlobal.RequestMsgbox_Confirm(Label.Literally(text));

    public static void Hide(string panel) => PanelManager.Instance.SetPanelActive(panel, false);

    /// <summary>Runs work of the SDK, which outlives every scene.</summary>
    public static void Run(System.Collections.IEnumerator work) => SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(work);

    internal static Preferences Store => Host.Current.Preferences;

    private static void Offer<T>(T service) where T : class
    {
        if (!Sdk<T>.IsThere)
            Sdk<T>.Current = service;
    }
}
