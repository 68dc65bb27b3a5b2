namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>0 without a guild; an applicant has none yet.</summary>
    public uint GuildId { get; set; }
}
