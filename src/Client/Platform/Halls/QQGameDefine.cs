namespace Runemarch.Client.Platform;

/// <summary>The messages between a game and the PC hall: CS goes to the hall, SC comes from it.</summary>
public static class QQGameDefine
{
    public const int CS_GAME_EXIT = 1;
    public const int CS_NAVIGATE_URL = 3;
    public const int CS_REQUEST_UIN = 4;
    public const int CS_Notify_APP_TOP = 8;
    public const int CS_Notify_APP_CLOSE = 9;
    public const int CS_REQUSET_VERSION = 10;
    public const int CS_REQ_NEWCONNECTION = 11;
    public const int CS_REQ_NEWACCOUNT = 12;

    public const int SC_PLAYERINFO = 1;
    public const int SC_NOTIFY_KEY = 2;
    public const int SC_BOSSKEY = 3;
    public const int SC_WND_BRINGTOP = 4;
    public const int SC_OPEN_KEY = 5;
    public const int SC_HALL_CMDPARA = 6;
    public const int SC_RESPONSE_UIN = 7;
    public const int SC_RESPONSE_NEWCONN = 11;
    public const int SC_RESPONSE_NEWCONN_RUFUSE = 12;

    public const int MAX_PROC_START_CMD_SIZE = 128;
    public const int MAX_CONNECTION_NAME_SIZE = 128;
    public const int MAX_PROCMSG_DATABUF_LEN = 65536;

    /// <summary>The command and the length of the data stand before them, each in 32 bits, little-endian.</summary>
    public const int HeadLength = 8;
}
