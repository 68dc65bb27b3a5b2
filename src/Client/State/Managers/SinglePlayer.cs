namespace Runemarch.Client.State;

/// <summary>Another player, as lists of players show one.</summary>
public sealed class SinglePlayer
{
    public const int FRIEND_RELATION_TYPE_NONE = 0;
    public const int FRIEND_RELATION_TYPE_FANS = 1;
    public const int FRIEND_RELATION_TYPE_FRIEND = 2;
    public const int FRIEND_RELATION_TYPE_FOCUS = 3;

    /// <summary>0 for somebody who was made up.</summary>
    public uint dwPlayerID;

    public int nRelationType;
    public string szName = "";

    /// <summary>What the player lends; below 1 for nothing.</summary>
    public int nWeapon;
}
