namespace Runemarch.Client.State;

public enum eGuildMode
{
    GuildList = 1,
    Config,
    Chat,
    MemberList,
    Status,
}

public enum eGuilListMode
{
    Rank = 1,
    Search,
}

/// <summary>Where the guild's screen stands. The server's messages turn its pages too, also while there is no such screen.</summary>
public sealed class GuildPages
{
    public eGuildMode Mode = eGuildMode.GuildList;
    public eGuilListMode ListMode = eGuilListMode.Rank;

    /// <summary>The page begins anew at its next redraw.</summary>
    public bool Init = true;

    /// <summary>Whose members are shown.</summary>
    public uint ShowGuildID;

    public void Set(eGuildMode mode, eGuilListMode listMode) => (Mode, ListMode, Init) = (mode, listMode, listMode == eGuilListMode.Rank);
}
