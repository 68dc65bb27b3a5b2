namespace Runemarch.Client.Ui.Lobby;

/// <summary>Reasons for which the side panels take no input.</summary>
[Flags]
public enum eSideLock
{
    NONE = 0,
    SCENE_LOBBY = 1,
    NEWBIE_TUTORIAL = 2,
    ITEM_PACK = 4,
    DAILY_BONUS = 8,
    LOBBY_ADVENTURE = 16,
    SHOW_WEAPON = 32,
    SHOW_VS = NEWBIE_TUTORIAL | LOBBY_ADVENTURE | SHOW_WEAPON,
    REWARD = 64,
    QQVIP = 128,
}
