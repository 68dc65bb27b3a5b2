namespace Runemarch.Client.State;

public enum MsgboxType
{
    None = 0,
    YesNo = 1,
    InputPage = 2,
    Confirm = 3,
    Warning = 4,
    BuyEnergy = 5,
    Disassemble = 6,
    Invite = 7,
    Exp = 8,
    PayMoneyOrDiamond = 9,
    Friend = 10,
    InviteSocial = 11,
    TimeCost = 12,
    YesNoReward = 13,
    MaxNum = 14,
}

public enum MsgboxAck
{
    Yes = 0,
    No = 1,
    Close = 2,
    MoneyBuy = 3,
    GoldBuy = 4,
}

/// <summary>What a message box shows. The numbers mean something else for each type.</summary>
public class MsgboxPram
{
    public MsgboxType msgType;
    public string title = "";
    public string content = "";
    public string parm1 = "";
    public string parm2 = "";
    public int Icon_1;
    public int itemValue_1;
    public int itemValue_2;
    public int itemValue_3;
}
