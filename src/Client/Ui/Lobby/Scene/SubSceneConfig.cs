/*
 * Shows the settings and turns the plugin's two events into message boxes. Enabling the sub-scene
 * subscribes the static handlers and disabling it takes them off again, both by way of
 * DisconnectPYXPluginEvent. The handlers keep no state: each picks a text and asks SceneGlobal for
 * a confirm box.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Platform;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>The settings. While they are shown, the player hears how the binding of an account has ended.</summary>
public sealed class SubSceneConfig() : LobbySubScene("config", handsOn: true, "Panel_config")
{
    private const int BindReply = 211;

    protected override void OnSceneEnabled()
    {
        // A sub-scene that is shown already can be enabled once more.
        DisconnectPYXPluginEvent();
        PYXPlugin.Instance.OnSuccess += OnBindSuccess;
        PYXPlugin.Instance.OnError += OnBindError;
        base.OnSceneEnabled();
    }

    protected override void OnSceneDisabled()
    {
        DisconnectPYXPluginEvent();
        base.OnSceneDisabled();
    }

    private static void DisconnectPYXPluginEvent()
    {
        // Removing a handler that was not added does nothing, so this may run before the first
        // subscription too.
        PYXPlugin.Instance.OnSuccess -= OnBindSuccess;
        PYXPlugin.Instance.OnError -= OnBindError;
    }

    private static void OnBindSuccess(string msg, JsonObject? data)
    {
        const int bound = 48;
        SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, bound));
    }

    private static void OnBindError(string msg, JsonObject? data)
    {
        const int firstRefusal = 101;
        const int refused = 46;
        const int failed = 47;
        // An error without data is dropped without a message.
        if (data is null)
            return;
        var code = data.Number("code");
        // For reply 211, code 100 gives text 47 and code 101 gives text 46, each with the code
        // filled in. Other replies show the plugin's own message.
        SceneGlobal.RequestMsgbox_Confirm(data.Number("replyID") == BindReply
            ? GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, code < firstRefusal ? failed : refused, code.ToString(CultureInfo.InvariantCulture))
            : msg);
    }
}
