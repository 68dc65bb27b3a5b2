namespace Runemarch.Client.Platform;

/// <summary>The words of the mobile hall. Kinds of games and tickets travel by their names, the kind of login by its number.</summary>
public static class MobileDefine
{
    public enum eGameType
    {
        FIRST_ENGINE = 0,
        SECOND_ENGINE = 1,
        APK = 2,
    }

    public enum eLoginType
    {
        CURRENT = 0,
        QQ = 1,
        WECHAT = 2,
    }

    public enum eTicketType
    {
        OPEN_ID = 0,
    }

    public static class ReportEvent
    {
        public const int EVENT_ID_GAME_START_RESULT = 10001;
    }

    public static class RequestType
    {
        public const int REQUEST_TYPE_LOGIN = 1;
        public const int REQUEST_TYPE_PAY = 2;
    }
}
