using Runemarch.Client.Net;

namespace Runemarch.Client.State;

public enum GUILD_GRADE : uint
{
    CHIEF,
    VICECHIEF,
    HEAD,
    MEMBER,
    /// <summary>Has applied, and is listed among the members until an officer decides.</summary>
    JOIN,
}

/// <summary>A guild, as lists show one.</summary>
public sealed class SingleGuildBase
{
    public uint GuildID;
    public string GuildName = "";
    public string GuildMsg = "";

    /// <summary>From 0.</summary>
    public int GuildRank;

    public int GuildLastRank;
    public uint GuildConfig;
    public uint GuildPower;
    public uint GuildChiefID;

    /// <summary>A skin.</summary>
    public uint GuildPicture;

    public uint GuildMemberCount;
}

public sealed class SingleGuildMember : SinglePlayer
{
    public uint GuildDevote;
    public GUILD_GRADE GuildGrade;

    /// <summary>The member's score on the ladder.</summary>
    public uint GuildPower;

    public bool IsApplicant => GuildGrade == GUILD_GRADE.JOIN;

    /// <summary>The lists bring only the score.</summary>
    public int RankByPower => PlayerRank.GetRank((int)GuildPower);
}
