namespace Runemarch.Client.Ui.Lobby;

// PENDING(boot): while enabled, PYXPlugin.OnSuccess += OnBindSuccess and PYXPlugin.OnError += OnBindError (lobby connects it)
public sealed class SubSceneConfig() : LobbySubScene("config", handsOn: true, "Panel_config");
