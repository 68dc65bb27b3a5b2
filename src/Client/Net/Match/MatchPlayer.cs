namespace Runemarch.Client.Net;

/// <summary>One participant of a match: a player, or a computer player with id 0.</summary>
public sealed class MatchPlayer
{
    public const int HeroSlots = 2;

    public uint PlayerID;
    public string PlayerName = "";
    public string GuildName = "";
    public uint AIControlID;
    public readonly int[] HeroID = new int[HeroSlots];
    public readonly int[] SkinIndex = new int[HeroSlots];
    public readonly int[] RebornCount = new int[HeroSlots];
    public int TowerRebornCount;

    /// <summary>The hero still needs its equipment before the battle starts.</summary>
    public readonly bool[] isNeedSetEquip = [true, true];

    /// <summary>1 or 2; 0 only watches.</summary>
    public int TeamID;

    public bool isLock;
    public int Rank;
    public int Score;
    public int OverScore;

    /// <summary>Loading progress in percent.</summary>
    public int Loading;

    /// <summary>Position on the ranking list, -1 when none.</summary>
    public int Ranking;

    public int BlueVip;
    public bool isYearVip;
    public bool isSuperVip;
    public int MasterCount;

    /// <summary>Slots up to the last one with a hero.</summary>
    public int HeroCount => HeroID[1] != 0 ? 2 : HeroID[0] != 0 ? 1 : 0;
}
