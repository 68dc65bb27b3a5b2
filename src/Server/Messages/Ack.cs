namespace Runemarch.Server.Messages;

/// <summary>Results that several desks give; the client has a text for each.</summary>
public static class Ack
{
    public const int Done = 0;
    public const int Failed = 1;
    public const int BadData = 2;
    public const int NotEnoughMoney = 3;
    public const int RewardFailed = 5;
    public const int BadInput = 6;
    public const int NotNow = 7;
    public const int InBattle = 10;
    public const int WrongFightType = 11;
    public const int UnknownPlayer = 12;
    public const int RoomGone = 14;
    public const int ForbiddenLetters = 20;
    public const int NameTaken = 21;
    public const int HeroNotBought = 32;
    public const int AlreadyBought = 34;
    public const int NotEnoughGold = 35;
    public const int DailyRunsUsedUp = 37;
    public const int NotEnoughEnergy = 42;
    public const int PlayerBusy = 54;
    public const int InvitationRefused = 55;
}
