namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>0 without a guild; an applicant has none yet.</summary>
    public uint GuildId { get; set; }

    /// <summary>A guild's name never changes, so lists of players needn't look it up.</summary>
    public string GuildName { get; set; } = "";

    /// <summary>The one guild whose answer the player waits for.</summary>
    public uint AppliedTo { get; set; }

    /// <summary>When one who has left a guild may have one again, in seconds since 1970.</summary>
    public long MayJoinGuildAt { get; set; }

    /// <summary>The guild has removed the player, who hasn't read so yet.</summary>
    public bool WasRemoved { get; set; }

    /// <summary>The player has had a guild or an invitation, and isn't invited again.</summary>
    public bool KnowsGuilds { get; set; }
}
