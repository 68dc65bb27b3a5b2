using Runemarch.Client.Framework;

namespace Runemarch.Client.Net;

/// <summary>An invitation to a battle.</summary>
public class SingleInvite
{
    public int FightType;
    public int StageID;

    /// <summary>Who invites.</summary>
    public uint PlayerID;

    public string PlayerName = "";
    public int HeroID;
    public int Rank;
    public int Score;
    public readonly PYXTimeCost timer = new();

    /// <summary>The player is looking at it.</summary>
    public bool isFocus;

    public bool isDone => isFocus || timer.IsTimeUp();
}
