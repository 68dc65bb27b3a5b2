using Runemarch.Client.State;
using Runemarch.Server.Storage;

namespace Runemarch.Server.Guilds;

public sealed class Guild : Thing
{
    public string Name { get; set; } = "";

    public string Message { get; set; } = "";

    /// <summary>The way in and the lowest grade of the ladder, a bit each.</summary>
    public uint Config { get; set; }

    /// <summary>A skin.</summary>
    public int Picture { get; set; }

    /// <summary>The sum of the members' scores.</summary>
    public int Power { get; set; }

    /// <summary>When the day began, from 0; or when the server was first on since.</summary>
    public int LastPlace { get; set; }

    /// <summary>Members and applicants.</summary>
    public List<GuildPlace> Places { get; set; } = [];

    protected internal override string ShelfKey => Name;

    protected internal override long ShelfScore => Power;

    public List<GuildPlace> Members() => Places.FindAll(static place => place.Grade != GUILD_GRADE.JOIN);

    public uint ChiefId() => Places.Find(static place => place.Grade == GUILD_GRADE.CHIEF)!.Player;

    public GuildPlace? PlaceOf(uint player) => Places.Find(place => place.Player == player);
}

/// <summary>What a player is in a guild.</summary>
public sealed class GuildPlace
{
    public uint Player { get; set; }

    public GUILD_GRADE Grade { get; set; }

    public int Devotion { get; set; }
}

/// <summary>An entry of a guild's chat, with its speaker as they were then. Its id gives the order.</summary>
public sealed class GuildLine : Thing
{
    public uint Guild { get; set; }

    public GuildChatType Type { get; set; }

    public uint Speaker { get; set; }

    public string Name { get; set; } = "";

    /// <summary>Of a notice: its kind.</summary>
    public int Rank { get; set; }

    /// <summary>Of a notice: the new grade.</summary>
    public int Skin { get; set; }

    /// <summary>Seconds since 1970.</summary>
    public long Time { get; set; }

    public byte[] Body { get; set; } = [];

    protected internal override long ShelfOwner => Guild;
}
