/*
 * Schedules the call-back notices when the game is paused and cancels them when it resumes.
 * OnStart hooks the host's pause event. On a pause each kind goes through SendLocalNotification,
 * which checks the player's switch and the time left and queues a notice in NotificationMgr; one
 * SendAllNotification then sends the queue.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;

namespace Runemarch.Client.Platform;

/// <summary>Calls a player back who has put the game away: when a chest is open, and when the energy is full.</summary>
public sealed class PYXNotificationMgr : SingletonBase<PYXNotificationMgr>
{
    [Flags]
    public enum eLocalNotiType
    {
        NONE = 0,
        TreasureBoxUnlocked = 1,
        EnergyFull = 2,
        ALL = 3,
    }

    /// <summary>Notices are to call the player back. They end with the return, even if the link was cut meanwhile.</summary>
    private bool isAwaited;

    /// <summary>
    /// True if any bit of the type is set: NONE always gives false, ALL gives true with just one
    /// switch on.
    /// </summary>
    public bool GetPushStatus(eLocalNotiType type) => (ClientPrefs.PushNotificationStatus & (int)type) != 0;

    public void SetPushStatus(eLocalNotiType type, bool status)
    {
        // Changes only the bits of this type: from 3, switching off TreasureBoxUnlocked (1) leaves
        // 2.
        ClientPrefs.PushNotificationStatus = status ? ClientPrefs.PushNotificationStatus | (int)type : ClientPrefs.PushNotificationStatus & ~(int)type;
        ClientPrefs.Save();
    }

    public void SendLocalNotification(eLocalNotiType sendType)
    {
        if (!GetPushStatus(sendType) || SecondsUntil(sendType) is not (>= 1 and var seconds))
            return;
        var text = GameData.GetUIString(PanelUiDefine.LOCAL_NOTIFICATION, (int)sendType);
        // The kind's number picks the text and serves as request code, so the queue holds at most
        // one notice of each kind.
        NotificationMgr.Instance.scheduleNotification(seconds, Product.Name, text, text, "", (int)sendType, forceSend: false);
    }

    protected override void OnStart()
    {
        NotificationMgr.Instance.RegisterNotification();
        Object.Host!.Paused += OnApplicationPause;
    }

    private static int SecondsUntil(eLocalNotiType kind) => kind switch
    {
        eLocalNotiType.TreasureBoxUnlocked => ManagerChest.Instance.GetFirstChestTime(),
        eLocalNotiType.EnergyFull when PlayerGlobal.Instance is var player && player.Energy < player.MaxEnergy => (int)player.FullEnergyTime.GetLifeSeconds(),
        _ => 0,
    };

    private void OnApplicationPause(bool paused)
    {
        // A pause counts only once the map is reached; a resume counts also if a counted pause
        // came before it.
        if (!(isAwaited || SceneGlobal.LoginState >= eLoginState.Map_Ok) || !PYXLocalNotificationAndroid.CanUse())
            return;
        isAwaited = paused;
        if (!paused)
        {
            NotificationMgr.Instance.cancelAllNotifications();
            return;
        }
        // The loop meets NONE and ALL too: NONE fails the switch test, and ALL has 0 seconds, so
        // neither makes a notice.
        foreach (var kind in Enum.GetValues<eLocalNotiType>())
            SendLocalNotification(kind);
        NotificationMgr.Instance.SendAllNotification();
    }
}
