using System.Collections;

namespace Runemarch.Client.Boot;

/// <summary>Screens that hold back mission notes as long as they are open.</summary>
[Flags]
public enum eMissionNoteLock
{
    NONE = 0,
    CHOICE = 1,
    LOTTERY = 2,
    ITEM_PACK = 4,
    LOGIN_BONUS = 8,
    SHOP = 16,
    BATTLE = 32,
    REWARD = 64,
    NEWS = 128,
}

/// <summary>News about a mission, and what to do when the player has seen them.</summary>
public sealed class MissionNoteParam
{
    public int type;
    public int nID;
    public int thenType;
    public int thenV1;
    public int thenV2;
    public int thenV3;
    public int then2Type;
    public int then2V1;
    public int then2V2;
    public int then2V3;
    public int then3Type;
    public int then3V1;
    public int then3V2;
    public int then3V3;
}

/// <summary>The panel of the mission notes.</summary>
public interface IMissionNotePanel
{
    /// <summary>Ends when the note is gone.</summary>
    IEnumerator ShowMissionNote(MissionNoteParam note);
}
