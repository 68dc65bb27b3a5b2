/*
 * Sends permission requests to the device and brings the player's answer back to the asker. A
 * request stores a PermissionCallback and then calls the SDK; the answer comes as message "0", "1"
 * or "2", whose handler calls OnCancel, OnConfirm or OnDenied on the stored callback.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Who hears what the player said to a request for permissions.</summary>
public sealed class PermissionCallback
{
    public delegate void PermissionDelegate(string[] permissions);

    /// <summary>
    /// A handler left null leaves its event without a subscriber, and Run then logs that answer as
    /// an error.
    /// </summary>
    public PermissionCallback(PermissionDelegate? confirm = null, PermissionDelegate? cancel = null, PermissionDelegate? denied = null) =>
        (_eventConfirm, _eventCancel, _eventDanied) = (confirm, cancel, denied);

    public event PermissionDelegate? _eventConfirm;

    public event PermissionDelegate? _eventCancel;

    public event PermissionDelegate? _eventDanied;

    public void OnConfirm(string[] permissions) => Run(_eventConfirm, "confirm", permissions);

    public void OnCancel(string[] permissions) => Run(_eventCancel, "cancel", permissions);

    public void OnDenied(string[] permissions) => Run(_eventDanied, "denied", permissions);

    private static void Run(PermissionDelegate? handler, string name, string[] permissions)
    {
        if (handler is null)
            Log.Error("No handler is set for the permission event {0}", name);
        else
            handler(permissions);
    }
}

/// <summary>Asks the device for permissions. Only the last one who asked hears the answer.</summary>
public sealed class PermissionManager : SdkPlatform<PermissionManager>
{
    public const string PERMISSION_MSG_ONCANCEL = "0";
    public const string PERMISSION_MSG_ONCONFIRM = "1";
    public const string PERMISSION_MSG_USRDENIED = "2";

    /// <summary>
    /// Null until the first request, when an answer is ignored. It stays set after an answer, so a
    /// repeated message reaches the same asker again.
    /// </summary>
    private PermissionCallback? _callback;

    public PermissionManager()
    {
        // The lambdas read _callback when a message arrives, not now, so filling the table once is
        // enough.
        Messages[PERMISSION_MSG_ONCANCEL] = args => _callback?.OnCancel(args);
        Messages[PERMISSION_MSG_ONCONFIRM] = args => _callback?.OnConfirm(args);
        Messages[PERMISSION_MSG_USRDENIED] = args => _callback?.OnDenied(args);
    }

    private static IPermissionSdk _permissionManager => Sdk<IPermissionSdk>.Current;

    public void RequestPermission(string permission, PermissionCallback? callback)
    {
        // Stored before the SDK is called, so that an answer during the call finds this asker and
        // not the one before. A null callback becomes an empty one, which still displaces the
        // earlier asker.
        _callback = callback ?? new PermissionCallback();
        Log.Info("RequestPermission call java api");
        _permissionManager.RequestPermission(permission);
    }

    public void RequestPermissions(string[] permissions, PermissionCallback? callback)
    {
        _callback = callback ?? new PermissionCallback();
        _permissionManager.RequestPermissions(permissions);
    }

    public bool CheckPermission(string permission) => _permissionManager.CheckPermission(permission);

    public void OpenPermissionSetting() => _permissionManager.OpenPermissionSetting();
}
