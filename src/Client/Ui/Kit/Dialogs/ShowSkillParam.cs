using System.Collections;
using Runemarch.Client.State;

namespace Runemarch.Client.Ui.Kit;

/// <summary>What the pop-up with a skill's details looks like, and whether it shows a skill or a buff.</summary>
public enum SkillShowMode
{
    Equip = 1,
    Skill = 2,
    Buff = 3,
    Status = 4,
    BattleSkill = 5,
    SideSkill = 6,
    SideBuff = 7,
}

/// <summary>Performs the purchase that the player has chosen in the pop-up.</summary>
public delegate IEnumerator ShowSkillCallback(MsgboxAck ack);

/// <summary>Opens "Panel_SkillInfo" with the details of a skill or a buff.</summary>
public sealed class ShowSkillParam
{
    public const string PanelName = "Panel_SkillInfo";

    /// <summary>The skill; for a buff the number of its picture.</summary>
    public int ID;

    /// <summary>The skill that the demonstration shows.</summary>
    public int originID;

    /// <summary>Where the skill can be practised; 0 for nowhere.</summary>
    public int stageID;
    public string title = "";
    public string content = "";
    public SkillShowMode showType;

    /// <summary>With it the skill is for sale.</summary>
    public ShowSkillCallback? callBack;

    /// <summary>Which of the two hints tells how to close the pop-up.</summary>
    public bool closeType;

    /// <summary>The hero whose loadout opens again after the practice; -1 for none.</summary>
    public int openHeroID = -1;
}
